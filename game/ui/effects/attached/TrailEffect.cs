using Engine.Effects;

/// <summary>Draws a band behind a thing that flies. It grows when the effect is attached, and shrinks into the thing when it ends.</summary>
/// <remarks>The band itself is a <see cref="TrailRenderer"/> on the same object, which says how it looks and how far it reaches.</remarks>
public abstract class TrailEffect : GameEffect
{
    const float ShortestFade = 0.0001f;

    /// <summary>A band that reaches no farther is gone.</summary>
    protected const float Nothing = 0.001f;

    float usual, wanted, speed;   // how far the template lets it reach, what is being approached, and how fast that goes in a second

    [Authored] public float fadeInTime;
    [Authored] public float fadeOutTime = 1;

    protected TrailRenderer? Trail { get; private set; }

    /// <summary>How far the band reaches now.</summary>
    protected abstract float Reach { get; set; }

    public void StartTrail() => StartTrail(usual, fadeInTime);

    /// <param name="reach">How far the band shall reach.</param>
    /// <param name="fadeTime">Seconds until it does.</param>
    public void StartTrail(float reach, float fadeTime)
    {
        Trail?.Enabled = true;
        Approach(reach, fadeTime);
    }

    public void FadeOut(float fadeTime) => Approach(Nothing, fadeTime);

    /// <summary>The band is gone at once.</summary>
    public void ClearTrail()
    {
        Reach = wanted = Nothing;
        Trail?.Enabled = false;
    }

    public void SetTrailColor(Color color) => Trail?.Color = color;

    protected void Approach(float reach, float seconds) => (wanted, speed) = (reach, Math.Abs(reach - Reach) / Math.Max(seconds, ShortestFade));

    protected override void OnCreate()
    {
        Trail = Get<TrailRenderer>();
        if (Trail is null) VXDebug.LogWarning($"The trail effect {Object.Name} has no TrailRenderer");
        wanted = usual = Reach;
    }

    protected internal override void OnPlay()
    {
        Reach = Nothing;
        StartTrail();
    }

    protected internal override void OnStop() => FadeOut(fadeOutTime);

    protected override void OnLateUpdate()
    {
        if (Reach == wanted) return;
        var step = speed * Time.Delta;
        Reach = Reach < wanted ? Math.Min(Reach + step, wanted) : Math.Max(Reach - step, wanted);
        if (Reach <= Nothing) Trail?.Enabled = false;
    }
}

/// <summary>A band over the way of the last few tenths of a second.</summary>
public sealed class GameTrailEffect : TrailEffect
{
    protected override float Reach
    {
        get => Trail?.Duration ?? 0;
        set => Trail?.Duration = value;
    }
}

/// <summary>A band of a certain length, which stays behind a thing that rests.</summary>
public sealed class GameTrail2Effect : TrailEffect
{
    protected override float Reach
    {
        get => Trail?.Length ?? 0;
        set => Trail?.Length = value;
    }
}
