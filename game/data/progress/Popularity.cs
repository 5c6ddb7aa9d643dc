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
        if (reply.Data is { } told) Note(told.AllPopularity, told.CurrentGrade, told.NeedFetchIds, old.curLevel);
    }

    /// <summary>Takes over what the server tells. Some things wait for a higher level than the one before.</summary>
    public void Note(int popularity, int level, IEnumerable<int> gifts, int before)
    {
        (Data.AllPopularity, Data.curLevel, Data.NeedFetchIds) = (popularity, level, [.. gifts]);
        if (level > before) GameEventManager.Instance.RaiseEvent(GameEventDefine.OnProperityAwardStepUpdate);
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
