using Google.Protobuf;
using Lua;
using Pb;

// What both sides know, and what becomes of the rest when they have gone apart.
public sealed partial class DataSyncController
{
    /// <summary>Empty when nobody knows it, as after damage to the file.</summary>
    GameOfflineBaseInfo Agreed
    {
        get
        {
            try
            {
                return GameOfflineBaseInfo.Parser.ParseFrom(mDataSyncMeta.agreed);
            }
            catch (InvalidProtocolBufferException)
            {
                return new();
            }
        }
    }

    /// <summary>Notes the last request that the server knows as well.</summary>
    internal void Agree(GameOfflineBaseInfo known)
    {
        mDataSyncMeta.agreed = known.ToByteArray();
        SaveMetaData();
    }

    void Agree(GameLogonRsp reply) => Agree(new GameOfflineBaseInfo { Syncid = reply.SyncId, SvrOccurTime = reply.ToldAt, UserData = TwoSides.BalancesOf(reply) });

    internal kGoesOn Compare(GameLogonRsp reply) => new TwoSides(Agreed, ValidationQueue, IsOutdated ? null : Player?.Snapshot(), reply).GoesOn;

    /// <summary>Shows the player both. The scripts answer by <see cref="DataSyncExport.ChooseProgress"/>.</summary>
    internal void AskWhatGoesOn(GameLogonRsp reply) => LuaService.Instance.FireEvent("OnChooseProgress",
        Describe(Player!.Snapshot(), ValidationQueue.Waiting.LastOrDefault()?.time ?? Agreed.SvrOccurTime), Describe(TwoSides.BalancesOf(reply), reply.ToldAt));

    /// <param name="time">When it last changed; 0 if nobody knows.</param>
    static LuaTable Describe(GameOfflineUserBaseData progress, uint time) => new()
    {
        ["level"] = GameHelper.GetMapNumber(progress.CurLevelId),
        ["isDone"] = progress.CurLevelId == AllPassed,
        ["stars"] = progress.Star,
        ["coins"] = progress.Gold,
        ["days"] = time == 0 ? -1 : Math.Max((TimeUtil.LocalTime(TimeUtil.Now.Ticks).Date - TimeUtil.LocalTimeFromUnixTime(time).Date).Days, 0),
    };

    internal void ChooseProgress(bool isHere) => pullData?.Choose(isHere);

    /// <summary>What waits here comes after all that the server has, under numbers that are new to it.</summary>
    /// <param name="prevails">What is here takes the place of what the server has. Otherwise both have something of the other.</param>
    internal void Append(GameLogonRsp reply, bool prevails)
    {
        var waiting = ValidationQueue.Waiting.ToList();
        prevails |= LacksConfirmed(reply) || waiting.Count == 0;   // requests alone would not tell all
        ValidationQueue.Reset();
        ValidationQueue.syncId = reply.SyncId;
        Agree(reply);
        foreach (var request in waiting)
            if (request.data is IOfflineRequest message) Enqueue(request.cmd, message, message.BaseInfo?.UserData, request.time);
        if (prevails)
        {
            UploadAll();
            return;
        }
        SetNeedUpdateData(true, (int)kUpdateDataReason.ServerIsNewer, "the player has also played elsewhere");
        SaveAllData();
    }

    /// <summary>The connection is back in the midst of the game.</summary>
    /// <returns>False when the player has gone on elsewhere: it takes a login to bring both together.</returns>
    public bool Resume(GameLogonRsp reply)
    {
        if (Compare(reply) != kGoesOn.Both) return false;
        if (LacksConfirmed(reply)) UploadAll();
        return true;
    }

    /// <summary>Whether the server has come back from a backup, or has lost the player.</summary>
    bool LacksConfirmed(GameLogonRsp reply)
    {
        if (reply.SyncId >= ValidationQueue.confirmedId) return false;
        FormatPrint($"[DoPullAllDataOnLogin]the server knows {reply.SyncId} requests and has confirmed {ValidationQueue.confirmedId}", true);
        return true;
    }
}
