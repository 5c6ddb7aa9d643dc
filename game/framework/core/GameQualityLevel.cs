using System.Numerics;
using Engine.Drawing;

/// <summary>How much is shown, and how often: by the device's tier at start, from then on as frames really take. Single scenes change it for a while.</summary>
public sealed class GameQualityLevel : Singleton<GameQualityLevel>
{
    /// <summary>Where the tier is remembered for the next start.</summary>
    public const string Preference = "GPU_LEVEL";

    /// <summary>Added to a level, it gives the one for close views of people.</summary>
    public const int CloseUp = (int)QMQualityLevel.MakeupLvelLow;

    public enum QMQualityLevel { Low, Middle, High, MakeupLvelLow, MakeupLvelMid, MakeupLvelHight }

    const float Leap = 1;   // units in a frame: no camera moves so fast, this is a cut to another place

    readonly QualityPace pace = new();
    Vector3 eyeBefore;
    int mQualityLevel = (int)QMQualityLevel.High;

    public void Init() => SetQualityLevel(GPUInfos.GPU_LEVEL);

    /// <summary>Levels of single scenes are not remembered, and who gives back what such a scene has taken chooses nothing new.</summary>
    public void SetQualityLevel(int level)
    {
        var isChosen = level <= (int)QMQualityLevel.High && mQualityLevel != level + CloseUp;
        Screen.Quality = mQualityLevel = level;
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ChangeQuality);
        if (!isChosen) return;
        Preferences.SetInt(Preference, level);
        SetTargetFrameRate(30);
    }

    public int GetQualityLevel() => mQualityLevel;

    public void SetTargetFrameRate(int rate) => Time.TargetFrameRate = rate;

    protected override void OnUpdate()
    {
        if (mQualityLevel > (int)QMQualityLevel.High) return;
        var isUnseen = IsUnseen();
        var level = pace.Follow(mQualityLevel, Time.RealDelta, Time.Work, isUnseen);
        if (level == mQualityLevel) return;
        var rate = Time.TargetFrameRate;
        SetQualityLevel(level);
        SetTargetFrameRate(rate);
        if (isUnseen) Refinement.EndFades();
    }

    /// <summary>The world is covered, or the player has just begun to see it from somewhere else.</summary>
    bool IsUnseen()
    {
        if (Camera.Main is not { IsSeen: true } eye) return true;
        var moved = eye.Transform.Position - eyeBefore;
        eyeBefore = eye.Transform.Position;
        return moved.Length() > Leap;
    }
}
