using Lua;
using QmCore.Data;
using QmNativeCore;
using VX.Core.QmCore.Data.TableHelper;

// A level as scripts drive it: what it begins with, more moves, and its end.
public static partial class LuaGamePlayExport
{
    const int Normal = 1;

    static PlayerController Player => PlayerController.Instance;

    /// <summary>A level is asked for, loading or played.</summary>
    public static bool IsInLoadingInGame() =>
        GameControllerManager.Instance.CurrentState is QmGameController.RunningState.Start or QmGameController.RunningState.Running || IsInGame();

    /// <inheritdoc cref="GameControllerManager.IsLevelCounted"/>
    public static bool IsLevelCounted() => GameControllerManager.Instance.IsLevelCounted;

    /// <summary>Whether the player may play on the board.</summary>
    public static void EnablePlayInput(bool enable) => QmInputManager.CachedEnableInput = enable;

    /// <summary>Puts back the item that waits for its cell on the board. False when none does.</summary>
    public static bool PutItemBack() => QmInputManager.Instance?.PutItemBack() == true;

    /// <summary>The items from the bag with which the next level begins. Call it for every level, since a choice stays; those that a buff gives come by themselves.</summary>
    /// <param name="items">A list of their uuids.</param>
    /// <param name="count">How many there are.</param>
    /// <param name="GameMode">0 the road of levels, 1 the tutorial.</param>
    public static void SetGameUseItems(LuaTable items, int count, int GameMode)
    {
        List<long> chosen = [.. Enumerable.Range(1, count).Select(items.Get<long>)];
        if (GameMode == 0) chosen.AddRange(ItemTableHelper.ConsumeList.Where(CommonGameController.IsGivenByBuff).Select(static item => (long)item));
        GameControllerManager.Instance.SetGameStartItem(GameMode, chosen);
    }

    /// <inheritdoc cref="CommonGameController.BuffOf"/>
    public static int GetMainLevelItemBuffTypeByStartItemID(int itemID) => CommonGameController.BuffOf(itemID);

    /// <inheritdoc cref="CommonGameController.HasBuff"/>
    public static bool HasMainLevelItemBuffType(int BuffType) => CommonGameController.HasBuff(BuffType);

    /// <summary>Buys more moves for so many coins. False when the player does not have them.</summary>
    public static bool ContinueStep(int cost) => Player.Money >= cost && Player.ContinueStepReq(cost);

    /// <summary>The running level ends as it stands: it is lost unless it is won. Leaving the place "Battle" does the same.</summary>
    public static void EndLevel() => GameControllerManager.Instance.RequestEndGame(false);

    /// <summary>The player gives the running level up and passes over it: the next one opens, and this one waits on the road. To end a lost level, just leave the place "Battle".</summary>
    public static void RequestEndGame() => GameControllerManager.Instance.RequestEndGame(true);

    /// <summary>The next level is the current one of the road again.</summary>
    public static void ResetGamePlayLevel() => Player.StartGameLevel = Player.CurrentLevel;

    /// <summary>A hidden level is played next. Nothing happens for one of the road.</summary>
    public static void EnterEggLevel(int level)
    {
        if (GameLevelExport.IsEggLevel(level)) Player.StartGameLevel = level;
    }

    /// <summary>Shuffles the board of the running level.</summary>
    public static void QmCoreRequestManualReload()
    {
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_MANUAL_RELOAD);
        QmRequest.ManualReload(NativeCoreImport.Context);
    }

    /// <summary>Hides the board until the next level comes.</summary>
    public static void HidePiecePan() => VXMapController.Instance.OrNone()?.DisableSelf();

    /// <summary>The level on the board counts for winning in a row.</summary>
    public static bool IsCurLevelRepeatWin() => VXMapController.Instance.OrNone()?.Map.MapInfo is { LevelModel: Normal };

    /// <inheritdoc cref="GameLevelExport.GetLevelInfo"/>
    public static LuaTable? GetMapData(int mapID) => GameLevelExport.GetLevelInfo(mapID);

    /// <summary>Lists all levels, each with ID and Name, the number that players see; "99999" for one that isn't on the road.</summary>
    public static void GetAllMapIDs(LuaTable newTable)
    {
        foreach (var (i, map) in MapTableUtility.Instance.Data.Values.Index()) newTable[i + 1] = new LuaTable { ["ID"] = map.Id, ["Name"] = GameLevelExport.GetMapNameByID(map.Id) };
    }

    /// <summary>Coins that the running level has given.</summary>
    public static int GetCurrentMatchCoinCollect() => GameStaticManager.Instance.LastGameStatics.CoinGet;

    public static int GetLevelFailedTimes() => Player.LevelFailedTimes;

    /// <inheritdoc cref="PlayerController.LastLevelFailedTimes"/>
    public static int GetLastLevelFailedTimes() => Player.LastLevelFailedTimes;

    /// <summary>
    /// Levels that the player has passed over, as SkipLevels with LevelId and LevelSeq. Also MaxSlotNum, CurrentSlotNum and LevelSkipFailedTimes,
    /// and what that costs, as SkipLevelTable with LevelSeq and FreeStoreSlots.
    /// </summary>
    public static void GetLevelSkip(LuaTable table)
    {
        var (skips, levels, costs) = (Player.PlayerDataService.GetSkipLevelData(), new LuaTable(), new LuaTable());
        foreach (var (i, level) in skips.levels.Index()) levels[i + 1] = new LuaTable { ["LevelId"] = level.levelId, ["LevelSeq"] = level.levelSeq };
        foreach (var (i, row) in skips.table.Index()) costs[i + 1] = new LuaTable { ["LevelSeq"] = row.levelSeq, ["FreeStoreSlots"] = row.freeStoreSlots };
        (table["MaxSlotNum"], table["CurrentSlotNum"], table["LevelSkipFailedTimes"]) = (skips.maxSlotNumber, skips.currentSlotNumber, skips.skipLevelFailedTimes);
        (table["SkipLevels"], table["SkipLevelTable"]) = (levels, costs);
    }

    public static int GetLevelSkipFailedTimes() => Player.PlayerDataService.GetSkipLevelData().skipLevelFailedTimes;

    /// <inheritdoc cref="PlayerDataService.RequestSkipLevel"/>
    public static void RequestSkipLevel() => Player.PlayerDataService.RequestSkipLevel();
}
