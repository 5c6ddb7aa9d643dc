using Engine.Drawing;
using Engine.Motion;

/// <summary>Fades all that its object shows.</summary>
public sealed class FadeRenderer : Component
{
    readonly List<IColored> renderers = [];

    /// <summary>In seconds.</summary>
    [Authored] public float duration = 0.5f;

    protected override void OnCreate()
    {
        var found = new List<Renderer>();
        Object.GetAllBelow(found, inactiveToo: true);
        renderers.AddRange(found.OfType<IColored>());
    }

    public void FadeIn() => Fade(0, 1);
    public void FadeOut() => Fade(1, 0);

    public void Fade(float fromValue, float toValue)
    {
        SetOpacity(fromValue);
        foreach (var renderer in renderers) Tween.Fade(renderer, toValue, duration);
    }

    public void SetOpacity(float opacity)
    {
        foreach (var renderer in renderers)
        {
            Tween.KillAll(renderer);   // the last fade may still be under way
            renderer.Color = renderer.Color.WithAlpha(opacity);
        }
    }
}

/// <summary>Hears from an animation when it can best give way to standing.</summary>
public sealed class AnimatorTransitionPoint : Component
{
    const double ValidSeconds = 0.1;

    double until = double.MinValue;
    float nextPointTime;

    /// <param name="nextPointTime">Seconds until the next such moment.</param>
    public void OnBestTransitionPointToIdle(float nextPointTime) => (this.nextPointTime, until) = (nextPointTime, Time.Now + ValidSeconds);

    public bool IsBestTransitionPointToIdle() => Time.Now < until;

    public float GetNextPointTimeToIdle() => IsBestTransitionPointToIdle() ? nextPointTime : 0;
}
