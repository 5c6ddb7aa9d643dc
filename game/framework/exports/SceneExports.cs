/// <summary>Lets scripts switch between the game's procedures.</summary>
public static class SceneManagerExport
{
    public static void LoadScene(string name)
    {
        GameEventManager.Instance.RaiseEvent(GameEventDefine.OnStopAllVideoAndRelatedAudio);
        LevelManager.Instance.LoadLevel(name);
    }
}

public static partial class LuaGamePlayExport
{
    public static void SetTargetFrameRate(int rate) => GameQualityLevel.Instance.SetTargetFrameRate(rate);
}
