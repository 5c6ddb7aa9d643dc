using Pb;
using Protocol;

/// <summary>How popular the player's home is, its level, and the levels whose gifts are still to come, oldest first.</summary>
public sealed class PopularityChapterItemData
{
    public int AllPopularity, curLevel = 1;
    public List<int> NeedFetchIds = [];
}

public sealed class PopularityChapterItemClientData(kDataLogicTag tag) : PulledRecord<PopularityChapterItemData, GamePullItemChapterPopularityRsp>(
    tag, MSGID.CsGamePullItemChapterPopularityReq, new GamePullItemChapterPopularityReq { Uid = 1 }, "[PopularityService][OnRspChapterItemData]")
{
    public bool IsTake(int id) => Data.curLevel >= id;

    protected override void Take(GamePullItemChapterPopularityRsp reply, PopularityChapterItemData old)
    {
        if (reply.Data is not { } told) return;
        (Data.AllPopularity, Data.curLevel) = (told.AllPopularity, told.CurrentGrade);
        Data.NeedFetchIds.AddRange(told.NeedFetchIds);
    }

    public override void Upload(GamePlayerUploadReq player) =>
        player.Popularity = new() { AllPopularity = Data.AllPopularity, CurrentGrade = Data.curLevel, NeedFetchIds = { Data.NeedFetchIds } };
}

public sealed class PopularityPraiseData
{
    public int PraisePopularity;
}

public sealed class PopularityPraiseCliendData(kDataLogicTag tag) : PulledRecord<PopularityPraiseData, GamePullPraisePopularityRsp>(
    tag, MSGID.CsGamePullPraisePopularityReq, new GamePullPraisePopularityReq { Uid = 1 }, "[PopularityService][OnRspPraiseItemData]")
{
    protected override void Take(GamePullPraisePopularityRsp reply, PopularityPraiseData old) => Data.PraisePopularity = reply.Data;
}
