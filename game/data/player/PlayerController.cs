using Lua;
using QmNativeCore;
using static GameEventDefine;
using Value = PlayerDataService.DataType;

/// <summary>The player as the rest of the game sees them: what they own, how far they are, and the level that they play.</summary>
/// <remarks>Scripts may take over each operation. What lasts lies in the player's record, all else ends with the program.</remarks>
[LuaReplaceable]
public partial class PlayerController : TSingleton<PlayerController>
{
    const float UI_CD = 1;

    float BuffCheckCD = UI_CD;

    public PlayerController()
    {
        var events = GameEventManager.Instance;
        events.RegisterEvent(GAME_RESULT, OnNotifyGameResult);
        events.RegisterEvent(QUIT_GAME, OnNotifyQuit);
        events.RegisterEvent(RESTART_GAME, OnNotifyQuit);
        events.RegisterEvent(GAME_MODE_CHANGE, OnGameModeChange);
        events.RegisterEvent(GAMEPLAY_STATE_CHANGE, OnNotifyGameStateChanged);
        events.RegisterEvent(GAME_STEP_CHANGED_EVENT, OnStepChanged);
        events.RegisterEvent(GAME_ADD_CRASH_INFO, PieceCrashInfo);
        events.RegisterEvent("LevelInfoInitListText", UpdateLevelInfoInitList);
        NativeCoreImport.Context.OnEventProtocol += OnEventProto;
    }

    public PlayerDataService PlayerDataService { get; } = new();

    /// <summary>From now on the player's data answers the board and is told to the server.</summary>
    public virtual void Init()
    {
        DataSyncController.Instance.Player = PlayerDataService;
        LevelSurroundings.Current = new PlayerSurroundings();
    }

    public virtual void OnLoadData() => PlayerDataService.OnLoad();

    public virtual void BeforeEnterHallFromLogin() => StartGameLevel = CurrentLevel;

    /// <summary>Once a second it looks for buffs and items that have ended.</summary>
    public virtual void Update(float elapseTime)
    {
        BuffCheckCD -= elapseTime;
        if (BuffCheckCD > 0) return;
        BuffCheckCD = UI_CD;
        PlayerDataService.Update();
    }

    public virtual void RefreshBuffs() => PlayerDataService.Update();

    public virtual void PullGetPlayerBuffInfos() => PlayerDataService.ServerBuffs.Start();
    public virtual void RequestGetPlayerBuffInfos() => PlayerDataService.ServerBuffs.Request();
    public virtual void PullGetPlayerOffLineBagInfos() => PlayerDataService.Bag.ServerItems.Start();
    public virtual void RequestGetPlayerOffLineBagInfos() => PlayerDataService.Bag.ServerItems.Request();

    int Get(Value type) => PlayerDataService.GetData(type);
    void Set(Value type, int value) => PlayerDataService.SetData(type, value);
    void Add(Value type, int count) => Set(type, Get(type) + count);

    public virtual int Money => Get(Value.Money);
    public virtual void AddMoney(int Count, PlayerDataOpType Op) => Add(Value.Money, Count);

    public virtual int Star => Get(Value.Star);

    public virtual void AddStar(int Count, PlayerDataOpType OpType)
    {
        ReportExport.Report("Player_Star_Count", Count.ToString());
        Add(Value.Star, Count);
    }

    /// <summary>Shows another number of stars than the player has, while a task is about to take some.</summary>
    public virtual int UIStar { set => LuaService.Instance.FireEvent(LuaEventDefine.GAME_PLAYER_STAR_CHANGED, value); }

    public virtual long Diamond => PlayerDataService.GetLongData(Value.Diamond);
    public virtual long Ticket => PlayerDataService.GetLongData(Value.Ticket);

    public virtual int FansCount => Get(Value.FansCount);
    public virtual void AddFansCount(int Count, PlayerDataOpType Op) => Add(Value.FansCount, Count);

    /// <summary>Paper planes, of the boosters that are chosen before a level.</summary>
    public virtual int Avion => Get(Value.Avion);
    public virtual void AddAvion(int Count, PlayerDataOpType Op) => Add(Value.Avion, Count);
    public virtual int Bomb => Get(Value.Bomb);
    public virtual void AddBomb(int Count, PlayerDataOpType Op) => Add(Value.Bomb, Count);
    public virtual int Rainbow => Get(Value.Rainbow);
    public virtual void AddRainbow(int Count, PlayerDataOpType Op) => Add(Value.Rainbow, Count);

    public virtual void DoWhenMoneyIsNotEnough()
    {
        VXDebug.LogError("[PlayerController][DoWhenMoneyIsNotEnough]money not enough!");
        CommonPopupText.ToastEnumText("Gold_NotEnough");
    }

    public virtual void ConvertPlayerData(LuaTable table) => PlayerDataService.ConvertPlayerData(table);
}
