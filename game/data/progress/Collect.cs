/*
 * Keeps the player's stage in the collecting activity and the progress within it. The request is
 * handed to the PulledRecord base, Take moves the reply into the record, and Upload sends the same
 * two numbers back.
 */
using Nrbf;
using Pb;
using Protocol;
using tbl;

namespace VX.Game;

/// <summary>The stage of the collecting activity, and how many pieces the player has for it.</summary>
[StoredName("VX.Game.Collect.CollectInfo")]
public sealed class CollectInfo
{
    public int dqCollectId = FirstStage, dqCollectProcess;

    /// <summary>
    /// The key of the table's first entry, or 0 when the table is missing or empty.
    /// </summary>
    static int FirstStage => TableCollectTasksRewardUtility.Instance.Data is { Count: > 0 } stages ? stages.GetAt(0).Key : 0;
}

[StoredName("VX.Game.Collect.CollectData")]
public sealed class CollectData
{
    public CollectInfo loginRewardInfo = new();
}

public sealed class CollectClientData(kDataLogicTag tag) : PulledRecord<CollectData, GameCollectRateRsp>(
    tag, MSGID.CsGameCollectRateReq, new GameCollectRateReq { Uid = 1 }, "[CollectServiceData][OnRspLoginData]")
{
    protected override void Take(GameCollectRateRsp reply, CollectData old)
    {
        // An ActivityID of 0 is taken as no answer, and Data keeps what it has.
        if (reply.ActivityID != 0) Data.loginRewardInfo = new() { dqCollectId = reply.ActivityID, dqCollectProcess = reply.Rate };
    }

    public override void Upload(GamePlayerUploadReq player) =>
        player.Collecting = new() { ActivityID = Data.loginRewardInfo.dqCollectId, Rate = Data.loginRewardInfo.dqCollectProcess };
}
