using coremsg;
using Lua;
using NetProto;
using Pb;
using Protocol;
using QmCore.Data;
using QmNativeCore;
using tbl;
using VX.Core.QmCore.Data.TableHelper;
using VX.Game.RepeatWinReward;
using static GameEventDefine;

/// <summary>Plays the levels of the road, and the hidden ones beside it.</summary>
/// <remarks>A level counts from its first move on: that takes a heart and the chosen boosters. Whoever leaves before has lost nothing.</remarks>
public sealed class CommonGameController : QmGameController
{
    const int Normal = 1;

    /// <summary>The items with which the next level begins, by their places in the bag; those below 0 come from buffs.</summary>
    readonly OrderedDictionary<long, int> gameItems = [];

    public CommonGameController() : base(LevelType.LevelType_Main, LevelManager.BattleScene, LevelManager.GuideScene)
    {
        GameEventManager.Instance.RegisterEvent("OnSyncStep", OnSyncStep);
        GameEventManager.Instance.RegisterEvent(NOTIFY_SCENE_LOAD_END, OnPlaceEntered);
    }

    /// <summary>The first move of the level has been made.</summary>
    public bool IsStartOfflineSend { get; private set; }

    /// <summary>The level that was won last is a hidden one.</summary>
    public bool SettlementEggs { get; private set; }

    static GameStatics Level => GameStaticManager.Instance.LastGameStatics;
    static PlayerHeartService Hearts => PlayerHeartService.Instance;

    public override void Start()
    {
        IsStartOfflineSend = false;
        base.Start();
    }

    protected override void OnSceneLoaded()
    {
        Level.Init(GetLevelUseItems());
        var (id, bombs) = (Player.StartGameLevel, Math.Max(Player.NextNormalLevelRewardBombProbability, 0));
        var useB = MapTableUtility.Instance.Get(id) is { SchemeBCount: >= 1 and var every } && (Player.LevelRetryTimes + 1) % every == 0;
        Player.LevelDifficulty = useB ? LevelDifficulty.LevelDifficulty_Easy : LevelDifficulty.LevelDifficulty_Default;
        Player.NextNormalLevelRewardBombProbability = 0;
        var battle = $"{Guid.NewGuid()}{TimeService.Instance.GetCurrentTimestamp()}";   // the core reads the time off it
        Player.BattleId = battle;
        QmRequest.StartGame(Core, id, Seed, StartItems(), battle, Player.GetCurrentAllBuffTypes(), useB, bombs);
        QmRequest.CollectAll(Core);
    }

    /// <summary>Items from the bag that end some day stand for the lasting ones.</summary>
    List<int> StartItems() => [.. gameItems.Select(static item => item.Key < 0 ? item.Value : Lasting(item.Value))];

    static int Lasting(int item)
    {
        foreach (var row in TimeItemMapBaseUtility.Instance.Data.Values)
            if (row.map_ids.Contains(item)) return row.id;
        return item;
    }

    void OnSyncStep(GameEventArgs? args)
    {
        if (IsStartOfflineSend || GameControllerManager.Instance.RunningMode != Mode) return;   // the tutorial costs nothing
        IsStartOfflineSend = true;
        OnRealGameStart();
    }

    /// <summary>The first move. The requests tell the server how the player stands, so their order counts.</summary>
    void OnRealGameStart()
    {
        var (id, kind, hearts) = (Player.StartGameLevel, MapTableUtility.Instance.Get(Player.StartGameLevel)?.LevelModel ?? 0, Hearts.Heart);
        var streak = DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>();
        Hearts.UseHeart(Hearts.HeartConsumePerMatch);
        (Player.BegunLevel, Player.BegunHearts, Player.BegunWins) = (id, hearts - Hearts.Heart, kind == Normal ? streak.Data.repeatWinRewardInfo.RepeatWinNum : 0);
        var request = new GameLevelStartReq { LevelId = id, BattleId = Level.GameInstanceID, LevelType = kind };
        Player.ProcessUseItem(request);
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameLevelStartReq, request);
        if (kind == Normal) streak.NoteLevel(isPlayed: true);
        ReportExport.Report("Level_Start", new Dictionary<string, string>
        {
            ["level_id"] = id.ToString(),
            ["battle_id"] = request.BattleId,
            ["use_avion"] = request.UsePlane.ToString(),
            ["use_bomb"] = request.UseBoom.ToString(),
            ["use_rainbow"] = request.UseRainbow.ToString(),
            ["level_index"] = GameHelper.GetMapIndexByID(id).ToString(),
        });
    }

    /// <summary>A level whose board has never come has no result.</summary>
    protected override void OnEnd(bool IsSkip)
    {
        if (Level.GameInstanceID == "" || Core.GetResultData() is not { } result) return;
        var isNext = result.map_id == Player.CurrentLevel;   // another level may have been chosen since
        Book(result, isNext, IsStartOfflineSend);
        if (IsSkip && isNext && !result.result) Player.PlayerDataService.RequestSkipLevel();
    }

    protected override void OnEnded() => LuaService.Instance.FireEvent(LuaEventDefine.GAME_ON_BATTLE_END);

    void Book(ResultData result, bool isNext, bool hasMoved)
    {
        Player.BegunLevel = 0;
        if (result.result) Reward(result, isNext);
        GamePlayModule.Instance.ReqOfflinePlayerLevel(result, Player.BattleId, hasMoved);
    }

    void Reward(ResultData result, bool isNext)
    {
        var isFirst = isNext || Player.PlayerDataService.IsSkipped(result.map_id);   // a level gives its stars and gifts once
        (Player.LevelRetryTimes, Player.LevelFailedTimes, Player.CelebratedLevel) = (0, 0, 0);
        if (isNext) MoveOn();
        else
        {
            Player.PlayerDataService.RemoveSkipLevel(result.map_id);
            Player.StartGameLevel = Player.CurrentLevel;
        }
        Hearts.AddHeart(Hearts.HeartConsumePerMatch);
        Player.AddMoney(result.coin, PlayerDataOpType.Battle);
        Player.AddStar(isFirst ? StarsOf(result.map_id) : 0, PlayerDataOpType.Battle);
        SettlementEggs = GameLevelExport.IsEggLevel(result.map_id);
        if (SettlementEggs) GardenSurroundings.Current.EggLevelFinish(result.map_id);
        if (isFirst) GardenSurroundings.Current.OnLevelRewarded(GameHelper.GetMapRewardByID(result.map_id) ?? []);
        GameEventManager.Instance.RaiseEvent(OnMainLevelModeLevelUpdate);
        LuaService.Instance.FireEvent(OnMainLevelModeLevelUpdate);
    }

    /// <summary>Books the end of a level that the program did not live to see: a win while it was celebrated, a defeat in the middle.</summary>
    void OnPlaceEntered(GameEventArgs? args)
    {
        var isWon = Player.CelebratedLevel != 0;
        var id = isWon ? Player.CelebratedLevel : Player.BegunLevel;
        if (args is not NotifySceneLoadArg { SceneName: LevelManager.GardenScene } || id == 0) return;
        Player.StartGameLevel = Player.MapInitLevelConst = id;
        if (isWon) LuaService.Instance.FireEvent(LuaEventDefine.GAME_RESULT_EVENT, new LuaTable { ["Result"] = true });
        else GameEventManager.Instance.RaiseEvent(QUIT_GAME);
        Book(new ResultData { map_id = id, result = isWon, coin = isWon ? Player.CelebratedCoins : 0 }, isNext: id == Player.CurrentLevel, hasMoved: true);
        Player.StartGameLevel = Player.CurrentLevel;
        OnEnded();
        if (!isWon) LuaService.Instance.FireEvent("OnLevelCutShort", id, Player.BegunHearts, Player.BegunWins);
    }

    static int StarsOf(int map) => MapTableUtility.Instance.Get(map) is { LevelModel: Normal } row ? row.Star : 0;

    static void MoveOn()
    {
        const int allPassed = -1;
        var passed = Player.CurrentLevel;
        (Player.LastLevelFailedTimes, Player.LastPassLevel) = (0, passed);
        LoginDataHandle.Instance.SetMaxLevelIndex(GameHelper.GetMapIndexByID(passed));
        Player.CurrentLevel = GameHelper.IsLastMap(passed) ? allPassed : GameHelper.GetNextLevelID(passed);
    }

    public override void ClearData() => gameItems.Clear();

    public override long[] GetLevelUseItems() => [.. gameItems.Values];

    /// <inheritdoc/>
    /// <remarks>What is chosen does not end any more before the level begins.</remarks>
    public override void SetLevelUseItems(List<long> Items)
    {
        gameItems.Clear();
        var given = 0;
        foreach (var value in Items)
        {
            if (IsGivenByBuff((int)value)) gameItems[--given] = (int)value;
            else if (Player.BagData.GetItemByUUID(value) is { } item) (item.LockCountDown, gameItems[item.uuid]) = (true, item.id);
        }
    }

    /// <summary>The buff that gives a booster for nothing; -1 when there is none for it.</summary>
    public static int BuffOf(int item) => ItemTableHelper.ConsumeList.LastIndexOf(item) switch { 0 => 9006, 1 => 9003, 2 => 9004, 3 => 9005, _ => -1 };

    /// <summary>The player has that buff, and it acts in the next level.</summary>
    public static bool HasBuff(int type) => PlayerController.Instance.GetBuffByType(type) is { } buff && PlayerDataHelper.IsBuffFor(buff, PlayerController.Instance.StartGameLevel);

    public static bool IsGivenByBuff(int item) => HasBuff(BuffOf(item));
}
