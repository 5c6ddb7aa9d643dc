using Pb;

/// <summary>How the player's data stands after a logon.</summary>
public enum kPullAllData
{
    /// <summary>It is up to date as soon as the pulls that have started have ended.</summary>
    Done,

    /// <summary>The server has only now heard of everything: log on again and hand over the new answer.</summary>
    LogOnAgain,

    /// <summary>The server stopped answering.</summary>
    Failed,
}

public delegate void OnPullAllData(kPullAllData result);

/// <summary>Makes this computer and the server agree after a logon, before the player enters the hall.</summary>
/// <remarks>
/// <code>
/// requests wait   server's data wanted
/// no              no                     Done: both have the same
/// no              yes                    pull all records, Done
/// yes             no                     push, Done: what is here is newer
/// yes             yes                    push, LogOnAgain: what this logon told is older than the requests
/// </code>
/// Whether requests wait, and whether the server's data is wanted, is decided by <see cref="DataSyncController.CheckSyncId"/>.
/// Before that <see cref="TwoSides"/> finds out whether the player has also played elsewhere, and may have to choose.
/// </remarks>
public sealed class DoPullAllDataOnLogin(DataSyncController mSyncController, GameLogonRsp? logonRsp, OnPullAllData callback)
{
    const double SecondsWithoutProgress = 20;

    readonly EventListener listener = new();
    double beginTime = Time.RealNow;
    bool ended;

    bool WantsServerData => (uint)mSyncController.GetNeedUpdateData() > (uint)kUpdateDataReason.Default;

    public void Start()
    {
        if (logonRsp?.CurLevelId == 0) mSyncController.SetMetaLevel(0);
        var goesOn = logonRsp is null ? kGoesOn.Both : mSyncController.Compare(logonRsp);
        if (goesOn == kGoesOn.AsChosen)
        {
            mSyncController.AskWhatGoesOn(logonRsp!);
            return;
        }
        if (goesOn == kGoesOn.Computer) mSyncController.Append(logonRsp!, prevails: false);
        BringTogether();
    }

    /// <summary>The player has played on two computers, and says which progress goes on.</summary>
    public void Choose(bool isHere)
    {
        if (ended) return;
        beginTime = Time.RealNow;
        if (isHere) mSyncController.Append(logonRsp!, prevails: true);
        BringTogether();
    }

    void BringTogether()
    {
        mSyncController.CheckSyncId(logonRsp?.SyncId ?? 0, logonRsp);
        mSyncController.IsOutdated = WantsServerData;
        if (mSyncController.AnyValidationData()) Push();
        else
        {
            if (WantsServerData) mSyncController.PullAll(logonRsp);
            End(kPullAllData.Done);
        }
    }

    void Push()
    {
        listener.ListenEvent(ValidationPush.SYNCEVENT_ValidationEvent, _ => End(WantsServerData ? kPullAllData.LogOnAgain : kPullAllData.Done));
        mSyncController.StartPushTimer();
        mSyncController.PushValidationDatas();
    }

    /// <summary>Called with every try to push.</summary>
    public void CheckProgress(double progressTime)
    {
        if (!ended && Time.RealNow - Math.Max(beginTime, progressTime) > SecondsWithoutProgress) End(kPullAllData.Failed);
    }

    /// <summary>Nobody waits for the outcome any more.</summary>
    public void Drop()
    {
        ended = true;
        listener.UnlistenAllEvents();
    }

    void End(kPullAllData result)
    {
        if (ended) return;
        Drop();
        callback(result);
    }
}
