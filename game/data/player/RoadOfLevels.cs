using Pb;
using Protocol;
using QmCore.Data;

/// <summary>Moves the player on along the road of levels, and tells the server.</summary>
public static class RoadOfLevels
{
    const string FormerProgress = "Level_Current";   // where the next level stood before players had records
    const int AllPassed = -1, Normal = 1;

    static PlayerController Player => PlayerController.Instance;

    /// <summary>The player has won a level. One that was passed before gives nothing again.</summary>
    public static void Win(int level)
    {
        if (level != Player.CurrentLevel) return;
        var stars = MapTableUtility.Instance.Get(level)?.Star ?? 0;
        Player.AddStar(stars, PlayerDataOpType.Battle);
        Pass(level, stars);
    }

    /// <summary>Levels that were won before players had records count, once.</summary>
    public static void TakeFormerProgress()
    {
        var passed = Preferences.GetInt(FormerProgress) - 1;
        if (passed < 0) return;
        Preferences.Delete(FormerProgress);
        if (Player.CurrentLevel != AllPassed && passed >= GameHelper.GetMapIndexByID(Player.CurrentLevel)) Pass(GameHelper.GetIDByIndex(Math.Min(passed, GameHelper.GetLastLevelIndex())), stars: 0);
    }

    static void Pass(int level, int stars)
    {
        (Player.LastPassLevel, Player.LastLevelFailedTimes) = (level, 0);
        Player.CurrentLevel = GameHelper.GetNextLevelID(level) is var next && next != level ? next : AllPassed;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameLevelEndReq, new GameLevelEndReq { LevelId = level, LevelTyp = Normal, RewardStar = stars });
    }
}
