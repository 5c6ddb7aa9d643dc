/// <summary>Lets scripts switch between the game's procedures.</summary>
public static class SceneManagerExport
{
    public static void LoadScene(string name)
    {
        try
        {
            GameEventManager.Instance.RaiseEvent(GameEventDefine.OnStopAllVideoAndRelatedAudio);
        }
        finally
        {
            LevelManager.Instance.LoadLevel(name);   // the screen is covered by now and must not stay so
        }
    }

    public static string GetSceneName() => Scenes.Active.Name;

    /// <summary>The game is on the way from one place to another.</summary>
    public static bool IsSwitching() => LevelManager.Instance.InSwitching;

    /// <summary>The player waits for what needs many frames. The way to another place is hurried by itself.</summary>
    public static void Hurry(bool isHurried) => Time.IsHurried = isHurried;

    public static string GetProcedureName() => LevelManager.Instance.currentProcedureName();

    public static void GC() => System.GC.Collect();
}

/// <summary>Calls of many features under one name: each stands in a file beside its feature.</summary>
public static partial class LuaGamePlayExport
{
    public static bool IsInGame() => LevelManager.Instance.IsInBattle();

    /// <summary>The screen is uncovered: the player sees where he has come to.</summary>
    public static void NotifyLoadingFinished(string lastScene, string currScene) =>
        GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_LOADING_END, new GameEventDefine.LoadingEndArg { lastScene = lastScene, currScene = currScene });

    /// <summary>A level is over and won: what is left of it is gathered.</summary>
    public static void GameWaitToReturnHall() => GameEventManager.Instance.RaiseEvent(GameEventDefine.UI_GAME_WAIT_TO_ENTER_HALL);

    /// <summary>The player leaves the level for good.</summary>
    public static void QuitGame() => GameEventManager.Instance.RaiseEvent(GameEventDefine.QUIT_GAME);

    /// <summary>How much the picture shows, from 0.</summary>
    public static int GetGameQualityLevel() => GameQualityLevel.Instance.GetQualityLevel();

    /// <summary>Phones have a sign of their own; computers have none.</summary>
    public static string GetPhoneSign() => "";

    public static void SetTargetFrameRate(int rate) => GameQualityLevel.Instance.SetTargetFrameRate(rate);
}
