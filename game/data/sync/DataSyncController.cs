public enum kResetAll { GMPanel, GMExport, CreateUser }

/// <summary>Keeps the player's records and the requests that the server has not seen yet, and brings both sides together.</summary>
/// <remarks>
/// A login opens the player's folder (<see cref="DoBeforeLogin"/>) and compares it with the server (<see cref="PullAllDataOnLogin"/>).
/// From then on everything that a frame changes is written at its end, and waiting requests go out every two seconds.
/// </remarks>
public sealed partial class DataSyncController : Singleton<DataSyncController>, IOfflineQueue
{
    internal const string MetaFile = "syncmeta.dat", QueueFile = "validation.dat";
    const string ValidationsFolder = "validations/";
    const int PushPeriod = 2, AllPassed = -1;

    readonly List<string> resetDataReasons = [];
    List<DataLogicBase> mLogicDatas = [];
    DropOfflineClientData? mDropOfflineClientData;
    DataSyncMeta mDataSyncMeta = new();
    bool mDataSyncMetaDirty, mValidationQueueDirty;
    string player = "";
    ValidationPush push = null!;
    DoPullAllDataOnLogin? pullData;

    /// <summary>The folder of the player who is logged on, with the slash at its end.</summary>
    public static string LOCAL_DATA_ROOT => PlayerFiles.Current.Folder;
    public static string LOCAL_DATA_VALIDATIONS_ROOT => LOCAL_DATA_ROOT + ValidationsFolder;

    public DataValidationQueue ValidationQueue { get; private set; } = new();

    /// <summary>All data of a player is here.</summary>
    public bool LoadedAll { get; private set; }

    /// <summary>The player had data on this computer before the login.</summary>
    public bool IsLocalDataDirectoryExisted { get; private set; }

    /// <summary>The server's data is about to replace what is here: nothing that is built on this may reach the server.</summary>
    public bool IsOutdated { get; internal set; }

    /// <summary>Set by the player record when it is loaded.</summary>
    public IPlayerState? Player { get; set; }

    public bool InValidation => push.State == kDataSyncState.Validation;
    public kDataSyncState state => push.State;
    public float lastSyncTotalTime => push.LastTotalTime;

    protected override void OnInit()
    {
        push = new ValidationPush(this);
        mLogicDatas = DataSyncConstructor.Init();
        mDropOfflineClientData = GetLogicData(kDataLogicTag.DropOfflineData) as DropOfflineClientData;
        Task.Run(WarmUp);
    }

    /// <summary>The first file takes much longer than all others, because .NET compiles what reads it: 70 ms that the login need not wait for.</summary>
    static void WarmUp() => DataSyncFileSystem.FromBytes<PlayerFiles.Journal>(DataSyncFileSystem.ToBytes(new PlayerFiles.Journal()));

    public void Initialize()
    {
        NetworkTalker.Instance.OfflineQueue = this;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH, OnConnected);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NETWORK_CONNECT_LOST, OnDisconnected);
    }

    /// <summary>Opens a player's folder and loads everything in it.</summary>
    /// <param name="platform">Taken for the callers' convenience.</param>
    /// <param name="isNewPlayer">The server has nothing of this player: what was played on this computer before the first login is theirs.</param>
    public void DoBeforeLogin(int platform, string openid, bool isNewPlayer = false)
    {
        EndAndSave();
        LoadedAll = false;
        OpenFolder(openid, isNewPlayer);

        var isWhole = DataSyncFileSystem.TryRead(LOCAL_DATA_ROOT + MetaFile, out mDataSyncMeta);
        if (mDataSyncMeta.uuid == "") mDataSyncMeta.uuid = Device.UniqueId;
        LuaService.Instance.FireEvent(LuaEventDefine.GM_ONGMINFO, "UUID", mDataSyncMeta.uuid, true);
        foreach (var record in mLogicDatas) isWhole &= Load(record);
        LoadValidationsData();
        if (!isWhole) SetNeedUpdateData(true, (int)kUpdateDataReason.ResetSync, "a file can't be read");
        IsOutdated = IsPlayerLost();

        LoadedAll = true;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnAllClientDataLoaded);
    }

    /// <summary>
    /// Whether the balances here are a beginner's, because the player's own can't be read. Every request would tell them to the
    /// server, so that has to last until the server's have come. What other records have lost is no reason to stop.
    /// </summary>
    bool IsPlayerLost()
    {
        var player = GetLogicData<PlayerStaticsLogicData>();
        if (player.IsLost)
        {
            SetNeedUpdateData(true, (int)kUpdateDataReason.PlayerLost, "the player's record can't be read");
            WriteMeta();
            PlayerFiles.Current.Save();
        }
        return player.IsLost = (GetNeedUpdateData() & (int)kUpdateDataReason.PlayerLost) != 0;
    }

    void OpenFolder(string openid, bool isNewPlayer)
    {
        var root = PlayerFolder.Of(player = openid);
        if (isNewPlayer) PlayerFolder.GiveDevicesTo(openid);
        if (openid == "") FormatPrint("[DataSyncController][DoAfterLogin]null openid", true);
        else PlayerFolder.LastPlayer = openid;
        IsLocalDataDirectoryExisted = Directory.Exists(root);
        PlayerFiles.Current.Open(root);
    }

    bool Load(DataLogicBase record)
    {
        try
        {
            record.Load(LOCAL_DATA_ROOT);
            record.IsLost |= mDataSyncMeta.records.Contains((int)record.tag) && !record.HasFile;
            return !record.IsLost;
        }
        catch (Exception failure)
        {
            FormatPrint($"[DataSyncController][DoAfterLogin]load {record.tag} exception: {failure}", true);
            record.Reset();
            return false;
        }
        finally
        {
            record.loaded = true;
        }
    }

    public void BeforeEnterHallFromLogin()
    {
        push.CanSend = true;
        StartPushTimer();
    }

    public void Logout()
    {
        TimerManager.Instance.TimerDispose(RepeatedPushValidationDatas);
        EndAndSave();
        push.CanSend = LoadedAll = IsLocalDataDirectoryExisted = false;
    }

    /// <summary>What the server has confirmed must be forgotten before the queue is saved, or it would be sent again.</summary>
    void EndAndSave()
    {
        pullData?.Drop();
        if (InValidation) push.End(kValidationResult.LogOut);
        SaveAllData();
    }

    protected override void OnRelease()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH, OnConnected);
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.NETWORK_CONNECT_LOST, OnDisconnected);
        EndAndSave();
        if (!IsQuiting) TimerManager.Instance.TimerDispose(RepeatedPushValidationDatas);
    }

    public void ResetAll(kResetAll type)
    {
        mDataSyncMeta = new();
        ValidationQueue = new();
        foreach (var record in mLogicDatas) record.Reset();
        SaveAllData();
    }

    public DataLogicBase? GetLogicData(kDataLogicTag tag)
    {
        foreach (var record in mLogicDatas)
            if (record.tag == tag) return record;
        FormatPrint($"[DataSyncController][GetLogicData]Can't find tag: {tag} \n请使用Tools/DataSyncConstructor生成新的DataSyncConstructor", true);
        return null;
    }

    /// <summary>The record of a class. It stays the same for good; only its data is another one after a login.</summary>
    public T GetLogicData<T>() where T : DataLogicBase
    {
        foreach (var record in mLogicDatas)
            if (record is T found) return found;   // asked for in every frame, so it must not allocate
        throw new InvalidOperationException($"There is no record {typeof(T).Name}.");
    }

    public void SaveMetaData() => mDataSyncMetaDirty = true;
    public void SaveValidationDatas() => mValidationQueueDirty = true;
    public void SaveMetaAndValidatinoData() => mDataSyncMetaDirty = mValidationQueueDirty = true;

    /// <summary>All that the frame has changed goes to the disk as one.</summary>
    protected override void OnLateUpdate()
    {
        if (LoadedAll)
        {
            foreach (var record in mLogicDatas)
                if (record.dirty) Write(record);
            if (mDataSyncMetaDirty) WriteMeta();
            if (mValidationQueueDirty) WriteQueue();
        }
        PlayerFiles.Current.SaveSoon();
        push.Update();
    }

    /// <summary>Writes everything and waits for the disk.</summary>
    public void SaveAllData()
    {
        if (!LoadedAll) return;
        foreach (var record in mLogicDatas) Write(record);
        WriteMeta();
        WriteQueue();
        PlayerFiles.Current.Save();
    }

    void Write(DataLogicBase record)
    {
        record.DoSave();
        if (mDataSyncMeta.records.Contains((int)record.tag)) return;
        mDataSyncMeta.records.Add((int)record.tag);
        SaveMetaData();
    }

    void WriteMeta()
    {
        mDataSyncMeta.syncId = ValidationQueue.syncId;
        mDataSyncMeta.writeTime = (uint)TimeUtil.TotalSeconds;
        (mDataSyncMeta.player, mDataSyncMeta.account) = (player, PlayerFolder.OwnerOf(player));
        PlayerFiles.Current.Write(LOCAL_DATA_ROOT + MetaFile, DataSyncFileSystem.ToBytes(mDataSyncMeta));
        mDataSyncMetaDirty = false;
    }

    void WriteQueue()
    {
        PlayerFiles.Current.Write(LOCAL_DATA_ROOT + QueueFile, DataSyncFileSystem.ToBytes(ValidationQueue));
        mValidationQueueDirty = false;
    }

    public int GetNeedUpdateData() => mDataSyncMeta.updateData;

    /// <summary>Notes that the server's data is wanted at the next login, or that it no longer is; 0 takes back all.</summary>
    public void SetNeedUpdateData(bool set, int updateData, string reason)
    {
        if (set) mDataSyncMeta.updateData |= updateData;
        else mDataSyncMeta.updateData &= updateData == 0 ? 0 : ~updateData;
        SaveMetaData();
    }

    public bool GetForceLoginOnline() => mDataSyncMeta.forceOnline;

    public void SetForceLoginOnline(bool value)
    {
        mDataSyncMeta.forceOnline = value;
        SaveMetaData();
    }

    public bool GetAcceptedNewUserGift() => mDataSyncMeta.acceptedNewUserGift;

    /// <summary>Accepted once is accepted for good.</summary>
    public void SetAcceptedNewUserGift(bool value)
    {
        mDataSyncMeta.acceptedNewUserGift |= value;
        SaveMetaData();
    }

    public string GetUUID() => mDataSyncMeta.uuid;

    public void SetUUIDWhenCreateUser()
    {
        mDataSyncMeta.uuid = Device.UniqueId;
        SaveMetaData();
    }

    internal void SetMetaLevel(int level)
    {
        mDataSyncMeta.level = level;
        SaveMetaData();
    }

    public void RefreshSyncTick() => mDataSyncMeta.ticks = TimeUtil.Now.Ticks;

    public uint ServerTime
    {
        get => mDataSyncMeta.serverTime;
        set => mDataSyncMeta.serverTime = value;
    }

    /// <summary>The gift for new players: once, when the task that brings it is done, or else a level.</summary>
    /// <param name="isGiftTaskDone">None when there is no such task.</param>
    public void TryOpenNewUserGiftPanel(bool isCinematicPlaying, bool? isGiftTaskDone, int giftLevel)
    {
        if (mDataSyncMeta.acceptedNewUserGift || isCinematicPlaying) return;
        if (isGiftTaskDone ?? IsPast(giftLevel)) LuaService.Instance.FireEvent("OpenNewUserGiftPanel");
    }

    bool IsPast(int levelIndex)
    {
        var level = Player?.Snapshot().CurLevelId ?? 0;
        return level == AllPassed || GameHelper.GetMapIndexByID(level) > levelIndex;
    }

    public string Dump() => DataSyncTexts.Dump(mDataSyncMeta, ValidationQueue.Count);
    public string DumpResetDataReasons() => DataSyncTexts.Reasons(resetDataReasons);
    public string GetUpdateDataDesc() => DataSyncTexts.Describe(mDataSyncMeta.updateData);

    internal static void FormatPrint(string content, bool error)
    {
        if (error) VXDebug.LogError($"+++DataSyncController:    {content}    +++");
    }
}
