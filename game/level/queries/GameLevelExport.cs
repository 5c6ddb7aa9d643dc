using Lua;
using NetProto;
using QmCore.Data;
using tbl;
using static GameEventDefine;

/// <summary>Levels for scripts: which there are, which comes next, how the running one stands, and the way to start one.</summary>
/// <remarks>A level is named by its map id; its index is its place in the order of levels, its name the number that players see.</remarks>
public static partial class GameLevelExport
{
    const int Normal = 1, Gold = 2, Egg = 3, AllPassed = -1;

    static PlayerController Player => PlayerController.Instance;

    /// <summary>The mode of play of the next level: 0 the road of levels, 1 the tutorial.</summary>
    public static void SetGameMode(int gameMode) => GamePlayModule.Instance.SetGameMode(gameMode);
    public static bool IsGameMode(int gameMode) => GamePlayModule.Instance.IsGameMode(gameMode);
    public static int GetCurrentGameMode() => GamePlayModule.Instance.GetGameMode();

    /// <summary>Chooses boosters for the next level, 1 for each that is wanted. Call it for every level, since a choice stays.</summary>
    public static void SetOutSideItem(int use_avion, int use_bomb, int use_rainbow) =>
        Player.SetUseOutSideItem(use_avion != 0, use_bomb != 0, use_rainbow != 0, use_avion + use_bomb + use_rainbow != 0);

    /// <summary>Asks for a level. It begins when the player enters the place "Battle", or "Guide" for the tutorial, even if he is there already.</summary>
    public static void RequestStartGame() => GameControllerManager.Instance.RequestStartGame(GamePlayModule.Instance.GetGameMode());

    /// <summary>The board goes on after a pause.</summary>
    public static void FirePauseGame() => GameEventManager.Instance.RaiseEvent(PAUSE_GAME, new EnableArg { Enable = false });

    /// <summary>The level that comes next on the road; -1 when all are passed.</summary>
    public static int GetCurrentLevelID() => Player.CurrentLevel;

    /// <summary>The level that is played now or next: the current one, or another that was chosen.</summary>
    /// <param name="mode">Taken for the callers' convenience.</param>
    public static int GetCurrentLevelIDInternal(int mode) => Player.GetLevelID(mode);

    /// <inheritdoc cref="GetCurrentLevelIDInternal"/>
    public static int GetCurrentLevelIndex(int mode) => GetMapIndexByID(Player.GetLevelID(mode));

    /// <summary>The player plays a level other than the one that comes next on the road.</summary>
    public static bool IsSkipLevel() => Player.CurrentLevel != Player.StartGameLevel;

    /// <summary>How many levels the road has.</summary>
    public static int GetLastLevelIndex() => GameHelper.GetLastLevelIndex();

    /// <summary>How far the player is on the road: the index of the level that comes next, one more than there are when all are passed.</summary>
    public static int GetReachedIndex() => GetMapIndexByID(Player.CurrentLevel) is > 0 and var index ? index : GetLastLevelIndex() + 1;

    /// <summary>The level of that index is played next.</summary>
    public static void ChooseLevel(int index) => Player.StartGameLevel = GetIDByIndex(index);

    public static int GetStartLevelID() => GameHelper.GetStartLevelID();
    public static int GetNextLevelID(int levelID) => GameHelper.GetNextLevelID(levelID);
    public static int GetLastPassLevelID() => Player.LastPassLevel;
    public static bool IsLastMap(int mapID) => GameHelper.IsLastMap(mapID);
    public static int GetMapIndexByID(int mapID) => GameHelper.GetMapIndexByID(mapID);

    /// <summary>0 when no level is on offer there.</summary>
    public static int GetIDByIndex(int index) => GameHelper.GetIDByIndex(index);

    /// <summary>The level of that number; 0 when there is none.</summary>
    public static int GetIDByName(int Name) => FindByNumber(Name)?.mapid ?? 0;

    /// <summary>The number that players see, or "Bonus".</summary>
    public static string GetMapNameByID(int mapID) => GameHelper.GetMapNameByID(mapID);

    /// <summary>The same, but "0" for a bonus level.</summary>
    public static string GetMapNameByIDLua(int mapID) => IsGoldLevel(mapID) ? "0" : GetMapNameByID(mapID);

    /// <summary>The picture behind the level's board; empty for the usual one.</summary>
    public static string GetMapBgNameById(int levelId) => GameHelper.GetMapSequence(levelId)?.map_bg_name ?? "";

    /// <summary>The item that winning the level gives besides fans; 0 when that is none.</summary>
    public static int GetMapRewardByIDLua(int mapID)
    {
        const int fans = 9;
        var reward = GameHelper.GetMapRewardByID(mapID) ?? [];   // item, number, item, number
        for (var i = 0; i < reward.Count; i += 2)
            if (reward[i] != fans) return reward[i];
        return 0;
    }

    /// <summary>1 a normal level, 2 a bonus level, 3 a hidden one.</summary>
    public static int GetLevelModeById(int mapID)
    {
        if (MapTableUtility.Instance.Get(mapID) is { } map) return map.LevelModel;
        VXDebug.LogError("没有对应的关卡数据！！！！" + mapID);
        return Normal;
    }

    public static bool IsGoldLevel(int mapID) => MapTableUtility.Instance.Get(mapID) is { LevelModel: Gold };

    public static bool IsEggLevel(int mapID)
    {
        if (MapTableUtility.Instance.Get(mapID) is { } map) return map.LevelModel == Egg;
        VXDebug.LogError("没有对应的地图id：" + mapID);
        return false;
    }

    /// <summary>The level that was won last is a hidden one.</summary>
    /// <param name="mapID">Taken for the callers' convenience.</param>
    public static bool IsEggLevelFinish(int mapID) => GameControllerManager.Instance.GetController((int)LevelType.LevelType_Main) is CommonGameController { SettlementEggs: true };

    /// <summary>The level on the board is a hidden one.</summary>
    public static bool CurrentLevelIsEgg() => IsEggLevel(Player.MapInitLevelConst);

    /// <summary>There are no bosses yet.</summary>
    public static bool IsBossLevel() => false;

    /// <inheritdoc cref="IsBossLevel"/>
    public static bool IsBossLevelById(int levelId) => false;

    /// <summary>How hard a level is, from 0 to 2.</summary>
    public static int GetLevelDiff() => DifficultyOf(Player.StartGameLevel);
    public static int GetCurrentLevelDiff() => DifficultyOf(Player.CurrentLevel);
    static int DifficultyOf(int level) => MapTableUtility.Instance.Get(level)?.Diff ?? 0;

    /// <summary>A level's Name, Step (moves), Diff (0 to 2), id, LevelModel and Target, a list of ID, Count and Icon. Null for an unknown one.</summary>
    public static LuaTable? GetLevelInfo(int id)
    {
        if (MapTableUtility.Instance.Get(id) is not { } map) return null;
        var targets = new LuaTable();
        foreach (var target in map.Target) targets[targets.ArrayLength + 1] = new LuaTable
        {
            ["Count"] = target.Count, ["ID"] = target.Id.ToString(), ["Icon"] = CollectItemBaseUtility.Instance.Get(target.Id)?.ui_skin ?? "",
        };
        return new LuaTable
        {
            ["Name"] = GameHelper.GetMapNameByID(id), ["Step"] = map.MaxStep, ["Diff"] = map.Diff, ["id"] = map.Id, ["LevelModel"] = map.LevelModel, ["Target"] = targets,
        };
    }

    public static LuaTable? GetCurrentLevelInfo() => GetLevelInfo(Player.StartGameLevel);

    /// <summary>Whether a level lies before the one that is played next.</summary>
    /// <param name="is_level_id">False = it is named by its index.</param>
    public static bool MapIscomplete(int id, bool is_level_id)
    {
        if (Player.StartGameLevel == AllPassed) return true;
        var current = GetMapIndexByID(Player.StartGameLevel);
        return is_level_id ? GetMapIndexByID(id) < current : !IsEggLevel(Player.StartGameLevel) && id < current;
    }

    /// <summary>The targets of the running level and how far they are.</summary>
    public static LuaTable GetLevelTargetInfp() => VX.Game.CoreMsgcalHandler.CoreMsgBattleResultHandler.ParseLevelTargetToTable(Boards.Screen?.Targets);

    public static int LuaGetGameRemainSteps() => Player.RemainSteps;
    public static int GetWinRemainSteps() => Player.WinRemainSteps;

    /// <summary>The host beside the board plays an animation.</summary>
    public static void PlayHeadAinmation(string anim) => GameEventManager.Instance.RaiseEvent(InteractiveAgent, new InteractiveAgentArgs { AnimName = anim });

    /// <summary>The next level starts without boosters and guide.</summary>
    public static void SkipMapTarget(bool value) => Player.SkipMapTarget(value);
    public static bool GetSkipMapTarget() => Player.GetSkipMapTarget();

    /// <summary>For developers: goes to a level of the road.</summary>
    public static void SetLevelID(int id) => Player.GMSetLevelID(id);

    /// <inheritdoc cref="PlayerController.GMAddOutsideItem"/>
    public static void GMAddOutsideItem(int number) => Player.GMAddOutsideItem(number);
}
