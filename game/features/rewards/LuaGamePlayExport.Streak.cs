// Levels won in a row.
public static partial class LuaGamePlayExport
{
    const int MostGifts = 3;

    static RewardService Streak => RewardService.Instance;

    /// <summary>Winning in a row counts for something by now.</summary>
    public static bool IsRepeatWinOpen() => Streak.RepeatWinOpen;

    /// <summary>How many have been won in a row.</summary>
    public static int GetRepeatWinNum() => Streak.RepeatWinNum;

    /// <summary>The player has lost: the next win is the first again.</summary>
    public static void ClearRepeatWinNum() => Streak.RepeatWinNum = 0;

    /// <summary>The number before it last changed.</summary>
    public static int GetLastWinNum() => Streak.LastWinNum;

    /// <summary>The player has seen the change.</summary>
    public static void ResetLastWinNum() => Streak.LastWinNum = Streak.RepeatWinNum;

    /// <summary>The text that says what the row brings into the next level; empty when that is nothing. Ask while a board is there.</summary>
    public static string GetRepeatWinStr() =>
        IsCurLevelRepeatWin() && Streak is { RepeatWinOpen: true, RepeatWinNum: > 0 and var won } ? "item_Reward_" + Math.Min(won, MostGifts) : "";
}
