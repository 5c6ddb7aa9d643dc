using Pb;
using Protocol;

/// <summary>Why the waiting requests were thrown away.</summary>
public enum kResetValidation
{
    DifferentDeviceLogin = 1,
    DifferentDeviceReconnect = 2,
    ValidationResetSyncId = 21,
    ValidationResetError = 22,
    ValidataionFilesMissing = 31,
    ValidataionFilesException = 32,
    ServerSyncIsNewer = 33,
    CreateUser = 200,
    ValidationRuleNotSatisfied = 10000001,
    ValidationSyncIdNotGreaterThanServer_Zero = 10000002,
    ValidationSyncIdNotGreaterThanServer_Mismatch = 10000003,
    ValidationSyncIdNegative = 10000004,
}

// What waits for the server, and how both sides agree after a logon.
public sealed partial class DataSyncController
{
    public long syncId => ValidationQueue.syncId;
    public int GetValidationCount() => ValidationQueue.Count;
    public int GetValidationCurrent() => ValidationQueue.index;
    public int GetFirstValidationCMD() => ValidationQueue.current?.cmd ?? 0;
    public bool AnyValidationData() => ValidationQueue.Count >= 1 || InValidation;

    /// <summary>Numbers a request, adds how the player stands, and keeps it until the server has confirmed it.</summary>
    public void AddDataOffline(int cmd, IOfflineRequest message)
    {
        if (!LoadedAll || IsOutdated || ValidationQueue.IsFull)
        {
            var reason = !LoadedAll ? "nobody is logged on" : IsOutdated ? "the server's data comes first" : "too many wait already";
            FormatPrint($"[DataSyncController][AddDataOffline]{cmd} is not kept: {reason}", true);
            return;
        }
        Enqueue(cmd, message, Player?.Snapshot() ?? new GameOfflineUserBaseData());
    }

    /// <param name="time">When it was made, if that is not now.</param>
    void Enqueue(int cmd, IOfflineRequest message, GameOfflineUserBaseData? balances, uint? time = null)
    {
        var made = time ?? TimeService.Instance.GetCurrentTimestamp();
        var info = message.BaseInfo ??= new GameOfflineBaseInfo();
        info.Syncid = ++ValidationQueue.syncId;
        info.UserData = balances;
        info.SvrOccurTime = info.SvrFinishTime = made;
        ValidationQueue.Add(new DataValidation { id = info.Syncid, cmd = cmd, time = made, client_real_time = (uint)TimeUtil.TotalSeconds, data = message });
        SaveMetaAndValidatinoData();
    }

    /// <summary>The server lacks requests that it has confirmed: it is told everything that the player has, after those that still wait.</summary>
    /// <remarks>On the disk before any of them goes out: a server that knows them would seem to lack nothing.</remarks>
    void UploadAll()
    {
        var all = new GamePlayerUploadReq();
        foreach (var record in mLogicDatas)
            if (!record.IsLost) record.Upload(all);
        Enqueue((int)MSGID.CsGamePlayerUploadReq, all, all.Player is null ? null : Player?.Snapshot());
        SaveAllData();
    }

    void LoadValidationsData()
    {
        var isWhole = DataSyncFileSystem.TryRead<DataValidationQueue>(LOCAL_DATA_ROOT + QueueFile, out var queue);
        ValidationQueue = queue;
        if (!isWhole || queue.syncId < mDataSyncMeta.syncId)
        {
            FormatPrint("[DataSyncController][DoAfterLogin]the list of waiting requests is lost", true);
            queue.Recover(mDataSyncMeta.syncId);
            mDataSyncMeta.agreed = [];
            SaveValidationDatas();
        }
        if (ValidationQueue.Count > 0 && ValidationQueue.syncId != ValidationQueue.lastId)
        {
            FormatPrint($"[DataSyncController][DoAfterLogin]sync id mismatch: {ValidationQueue.syncId} -> {ValidationQueue.lastId}", true);
            ValidationQueue.syncId = ValidationQueue.lastId;
        }
        try
        {
            if (ValidationQueue.OnLoad() is not (> 0 and var missing)) return;
            VXDebug.LogError($"[DataValidationQueue][OnLoad]miss {missing} files!");
            PlayerFolder.KeepCopy(LOCAL_DATA_VALIDATIONS_ROOT);
            ResetValidationData(kResetValidation.ValidataionFilesMissing, ValidationQueue.syncId, missing.ToString(), 0);
        }
        catch (Exception failure)
        {
            VXDebug.LogError($"[DataValidationQueue][OnLoad]exception {failure}");
            PlayerFolder.KeepCopy(LOCAL_DATA_VALIDATIONS_ROOT);
            ResetValidationData(kResetValidation.ValidataionFilesException, ValidationQueue.syncId, failure.ToString(), 0);
        }
    }

    /// <summary>Throws the waiting requests away; numbers go on from the given one.</summary>
    public void ResetValidationData(kResetValidation type, long syncId, string desc, int serverErrorCode)
    {
        if (ValidationQueue.Count > 0) mDropOfflineClientData?.Add((int)type, desc, serverErrorCode, ValidationQueue.Count);
        ValidationQueue.Reset();
        ValidationQueue.syncId = syncId;
        mDataSyncMeta.updateData |= (int)kUpdateDataReason.ResetSync;
        mDataSyncMeta.agreed = [];
        SaveMetaAndValidatinoData();
        resetDataReasons.Add(desc);
    }

    public void PushValidationDatas() => push.Push();

    public void RepeatedPushValidationDatas(object? state)
    {
        PushValidationDatas();
        pullData?.CheckProgress(push.ProgressTime);
    }

    internal void StartPushTimer() => TimerManager.Instance.TimerStart(RepeatedPushValidationDatas, null, PushPeriod, PushPeriod);

    void OnConnected(GameEventArgs? args) => push.CanSend = true;

    void OnDisconnected(GameEventArgs? args)
    {
        push.CanSend = false;
        push.End(kValidationResult.WrongNetworkEnv);
    }

    /// <summary>Brings both sides together after a logon.</summary>
    /// <param name="callback">Called once, within this call or later.</param>
    public void PullAllDataOnLogin(GameLogonRsp? reply, OnPullAllData callback)
    {
        pullData?.Drop();
        pullData = new DoPullAllDataOnLogin(this, reply, callback);
        pullData.Start();
    }

    /// <summary>Compares what the server has applied with what this computer has numbered.</summary>
    /// <returns>Whether the waiting requests are still of use. If not, they are gone, and the server's data is wanted.</returns>
    public bool CheckSyncId(long server, GameLogonRsp? reply)
    {
        push.CanSend = true;
        var local = ValidationQueue.syncId;
        var isKnown = reply is null || Compare(reply) == kGoesOn.Both;
        if (reply is not null && isKnown && LacksConfirmed(reply))
        {
            UploadAll();
            return true;
        }
        if (reply is not null && server == 0 && local == 0) ResetValidationData(kResetValidation.CreateUser, 0, "创建用户", 0);
        else if (local < 0)
        {
            FormatPrint("[DoPullAllDataOnLogin][OnRspPlayerBaseInfo]本地没有数据或者非法数据!", true);
            ResetValidationData(kResetValidation.ValidationSyncIdNegative, server, "CSPullUserInfoRsp登录本地syncId小于0", 0);
            return false;
        }
        else if (isKnown)
        {
            if (reply is not null && server == ValidationQueue.confirmedId) Agree(reply);
            return true;
        }
        else ResetValidationData(kResetValidation.ServerSyncIsNewer, server, "服务器数据更新", 0);
        mDataSyncMeta.updateData |= (int)kUpdateDataReason.SyncIdZeror;
        return false;
    }

    /// <summary>The server's data replaces what is here.</summary>
    internal void PullAll(GameLogonRsp? reply)
    {
        IsOutdated = false;
        if (reply is not null)
        {
            Player?.UpdatePlayerData(reply);
            Agree(reply);
        }
        foreach (var record in mLogicDatas) record.Pull();
    }
}
