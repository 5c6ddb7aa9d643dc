using coremsg;
using Lua;
using Pb;
using Protocol;
using tbl;
using VX.Game;
using static GameEventDefine;

/// <summary>Pieces of certain kinds that won levels bring: stage after stage wants more of them, and pays.</summary>
public sealed class CollectService : TSingleton<CollectService>
{
    const int Rainbow = 50103;

    bool canCollect;   // the level that is played is won
    int counted;       // of what it has brought, the player has so much already

    public CollectService()
    {
        var events = GameEventManager.Instance;
        events.RegisterEvent(OnAllClientDataLoaded, _ =>
        {
            if (Now.dqCollectId == 0) Now.dqCollectId = new CollectInfo().dqCollectId;   // the player was here before there were stages
            KeepOld();
        });
        events.RegisterEvent(GAME_MAP_INIT, _ => (dqFailCollect, counted, canCollect) = (0, 0, false));
        events.RegisterEvent(GAME_ADD_CRASH_INFO, OnCrash);
        events.RegisterEvent(GAME_RESULT, OnResult);
        events.RegisterEvent(GAMEPLAY_STATE_CHANGE, OnStateChanged);
    }

    static CollectClientData Record => DataSyncController.Instance.GetLogicData<CollectClientData>();

    /// <summary>The stage and what the player has for it.</summary>
    public static CollectInfo Now => Record.Data.loginRewardInfo;

    /// <summary>The row of the present stage; none when this version of the game doesn't know it.</summary>
    public static TableCollectTasksReward? Stage => TableCollectTasksRewardUtility.Instance.Get(Now.dqCollectId);

    /// <summary>Collected in the level that is played, or was played last.</summary>
    public int dqFailCollect { get; private set; }

    /// <summary>The level won last has brought something. Whoever shows it clears this.</summary>
    public bool RunPass { get; set; }

    /// <summary>What a stage pays that the level won last has filled; 0 for none. Cleared by whoever shows it: after the level, and in the garden.</summary>
    public int AwardPassedID { get; set; }

    /// <inheritdoc cref="AwardPassedID"/>
    public int AwardPassedIDOnHallPlane { get; set; }

    /// <summary>How things stood before the level won last.</summary>
    public int OldCollectId { get; private set; }

    /// <inheritdoc cref="OldCollectId"/>
    public int OldCollectProcess { get; private set; }

    /// <summary>The coins that the last stage paid, as long as nobody has shown them.</summary>
    public int AddAwardMoneyNumber { get; set; }

    /// <summary>For scripts to keep things in.</summary>
    public LuaTable collectLastData { get; } = new();

    static bool IsOpen => SystemUnlocks.IsOpen(SystemUnlocks.Collecting);

    /// <summary>The present stage has all that it wants.</summary>
    public static bool CanGetCollectAward() => Stage is { } stage && Now.dqCollectProcess >= stage.tool_Number;

    /// <summary>Nothing follows the last stage: once it is full, all is over.</summary>
    public static bool IsOver => Stage is { nextTool_ID: 0 } && CanGetCollectAward();

    void KeepOld() => (OldCollectId, OldCollectProcess) = (Now.dqCollectId, Now.dqCollectProcess);

    void OnCrash(GameEventArgs? args)
    {
        if (args is not AddCrashInfoArg crashed || Stage is not { } stage) return;
        for (var i = 0; i < crashed.piece_id_list.Count; i++)
        {
            var piece = (int)crashed.piece_id_list[i];
            if (!stage.tool_ID.Contains(piece)) continue;
            dqFailCollect += (int)crashed.piece_number_list[i];
            if (piece == Rainbow) VXDebug.Log("收集彩虹一个！！！");
        }
    }

    /// <summary>What a won level has brought counts at once: nobody has to wait for the end of its celebration.</summary>
    void OnResult(GameEventArgs? args)
    {
        if (args is not GameResultArg { result: true } || Stage is not { } stage || IsOver) return;
        if (!IsOpen)
        {
            VXDebug.Log("结算时活动关卡关闭！！！！");
            return;
        }
        canCollect = true;
        KeepOld();
        Collect(stage);
    }

    /// <summary>The celebration is over, and may have brought more.</summary>
    void OnStateChanged(GameEventArgs? args)
    {
        if (!canCollect || args is not GamePlayStateChangedArg { State: (int)QmEnumLevelStateType.EN_ELST_RESULT_WIN }) return;
        canCollect = false;
        if (Stage is { } stage) Collect(stage);
    }

    void Collect(TableCollectTasksReward stage)
    {
        var more = dqFailCollect - counted;
        counted = dqFailCollect;
        if (more > 0)
        {
            VXDebug.Log("当前关卡完成！！！！");
            RunPass = true;
            NetworkTalker.Instance.SendOffline((int)MSGID.CsGameCollectRateUploadReq,
                new GameCollectRateUploadReq { ActivityID = stage.ID, Rate = more, Level = PlayerController.Instance.StartGameLevel });
        }
        VXDebug.Log("任务进度进行了累加");
        VXDebug.Log("棋子收集总数" + dqFailCollect);
        Now.dqCollectProcess += more;
        if (CanGetCollectAward()) AwardPassedID = AwardPassedIDOnHallPlane = stage.reward_group_ID;
        Record.Save();
    }

    /// <summary>Takes what the present stage pays, if it is full, and begins the next one.</summary>
    public void GetCollectAward()
    {
        if (Stage is not { } stage || IsOver) return;
        if (!IsOpen)
        {
            VXDebug.Log("结算时活动关卡关闭！！！！");
            return;
        }
        if (!CanGetCollectAward()) return;
        Pay(stage);
        (Now.dqCollectId, Now.dqCollectProcess) = (stage.nextTool_ID, 0);
        Record.Save();
    }

    void Pay(TableCollectTasksReward stage)
    {
        const int coins = 1;
        if (TableRewardGroupUtility.Instance.Get(stage.reward_group_ID) is { ItemIds: [var item, ..], ItemCounts: [var text, ..] } && int.TryParse(text, out var count))
        {
            if (item == coins) AddAwardMoneyNumber = count;
            PlayerHeartService.Instance.LastHeartData.Take();
            PlayerController.Instance.AddItemWithResult(item, count, PlayerDataOpType.Task);
        }
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameCollectReceiveAwardReq, new GameCollectReceiveAwardReq { ActivityID = stage.ID });
    }
}
