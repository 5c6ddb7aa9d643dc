/*
 * Links a board to the running game and holds no state of its own. Items, level, step delay and
 * counters are forwarded to the PlayerController singleton, while the win streak is read from its
 * own record on each access. The board's stages call in through OnStart, OnBoardShown,
 * OnBoostersPlaced and OnGiftsPlaced, and the last two switch input on before they hand over to
 * the player.
 */
using Lua;
using QmNativeCore;
using VX.Game.RepeatWinReward;

/// <summary>What the board learns of the player who plays on it, and what it tells.</summary>
public class PlayerSurroundings : LevelSurroundings
{
    static PlayerController Player => PlayerController.Instance;

    public override int Level { get => Player.StartGameLevel; set => Player.StartGameLevel = value; }

    public override int OutsideItemStepDelay { get => Player.OutsideItemStepDelay; set => Player.OutsideItemStepDelay = value; }

    public override int WinStreak => DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>().Data.repeatWinRewardInfo.RepeatWinNum;

    /// <summary>
    /// Without a screen nothing is shown, and the streak isn't even read.
    /// </summary>
    public override void ShowWinEffect() => Boards.Screen?.PlayWinStreak(WinStreak);

    public override int CountOfItem(int item) => Player.GetInsideNumByid(item);

    public override bool IsItemFree(int item) => Player.InsideItemIsInfinite(item);

    public override void TakeItem(int item) => Player.UseInsideItemByid(item);

    public override void OnStart(int mapId, int playerTag) => Player.OnLevelStart(mapId, playerTag);

    /// <summary>Boards other than the game's own have no boosters, and play begins at once.</summary>
    public override void OnBoardShown()
    {
        if (VXMapController.Instance is null) base.OnBoardShown();
        else Player.RaiseGameStartEvent();
    }

    public override void OnBoostersPlaced()
    {
        QmInputManager.CachedEnableInput = true;
        Player.UseRepeatWinRequest();
    }

    public override void OnGiftsPlaced()
    {
        QmInputManager.CachedEnableInput = true;
        Player.RaiseGameReadyEvent();
    }

    /// <summary>
    /// Fills the script's table in place. The keys are plain strings, so the compiler won't notice
    /// when one no longer matches what a script reads.
    /// </summary>
    public override void Complete(LuaTable result) => (result["BuyStepTimes"], result["LevelRetryTimes"], result["LevelFailedTimes"]) =
        (GameStaticManager.Instance.LastGameStatics.BuyStepTimes, Player.LevelRetryTimes, Player.LevelFailedTimes);

    /// <summary>
    /// The event goes to two reports, and only the second carries the current level.
    /// </summary>
    public override void Report(string what)
    {
        ReportExport.ReportAFGoogle(what);
        ReportExport.Report(what, Player.CurrentLevel.ToString());
    }
}
