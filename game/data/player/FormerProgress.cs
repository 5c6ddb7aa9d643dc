using Pb;
using Protocol;

/// <summary>The levels that were won on this computer before players had records.</summary>
public static class FormerProgress
{
    const string NextLevel = "Level_Current";
    const int AllPassed = -1, Normal = 1;

    /// <summary>They count, once, for the player who comes first.</summary>
    public static void Take()
    {
        var (player, passed) = (PlayerController.Instance, Preferences.GetInt(NextLevel) - 1);
        if (passed < 0) return;
        Preferences.Delete(NextLevel);
        if (player.CurrentLevel == AllPassed || passed < GameHelper.GetMapIndexByID(player.CurrentLevel)) return;

        var level = GameHelper.GetIDByIndex(Math.Min(passed, GameHelper.GetLastLevelIndex()));
        (player.LastPassLevel, player.LastLevelFailedTimes) = (level, 0);
        player.CurrentLevel = GameHelper.GetNextLevelID(level) is var next && next != level ? next : AllPassed;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameLevelEndReq, new GameLevelEndReq { LevelId = level, LevelTyp = Normal });
    }
}
