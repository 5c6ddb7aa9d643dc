/// <summary>How much is shown, and how often: chosen by the device's tier at start, and lowered for a while by single scenes.</summary>
public sealed class GameQualityLevel : Singleton<GameQualityLevel>
{
    /// <summary>Where the tier is remembered for the next start.</summary>
    public const string Preference = "GPU_LEVEL";

    /// <summary>Added to a level, it gives the one for close views of people.</summary>
    public const int CloseUp = (int)QMQualityLevel.MakeupLvelLow;

    public enum QMQualityLevel { Low, Middle, High, MakeupLvelLow, MakeupLvelMid, MakeupLvelHight }

    int mQualityLevel = (int)QMQualityLevel.High;

    public void Init() => SetQualityLevel(GPUInfos.GPU_LEVEL);

    /// <summary>The levels of single scenes are not remembered.</summary>
    public void SetQualityLevel(int level)
    {
        Engine.Drawing.Screen.Quality = mQualityLevel = level;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeQuality);
        if (level > (int)QMQualityLevel.High) return;
        Preferences.SetInt(Preference, level);
        SetTargetFrameRate(30);
    }

    public int GetQualityLevel() => mQualityLevel;

    public void SetTargetFrameRate(int rate) => Time.TargetFrameRate = rate;
}
