/*
 * Multiplies the alpha of its renderers by a factor that goes from 0 to 1 and back, based on the
 * colours read in OnCreate.
 */
using Engine.Drawing;

/// <summary>Fades what it is told in, holds it for a while and fades it out, each time its object appears.</summary>
public sealed class FadeMesh : Component
{
    [Authored] public List<Renderer> renders = [];

    // Seconds.
    [Authored] public float fadeInTime;
    [Authored] public float fadeWaitTime;
    [Authored] public float fadeOutTime;

    /// <summary>
    /// Matched to renders by index, so that list must not grow or change its order after OnCreate.
    /// </summary>
    Color[] colors = [];
    float currentTime;

    protected override void OnCreate() => colors = [.. renders.Select(static render => (render as IColored)?.Color ?? Color.White)];

    protected override void OnEnable()
    {
        currentTime = 0;
        SetAlpha(0);
    }

    protected override void OnUpdate()
    {
        currentTime += Time.Delta;
        var (held, gone) = (fadeInTime + fadeWaitTime, fadeInTime + fadeWaitTime + fadeOutTime);
        // With times of 1, 2 and 1 the factor is 0.5 at 0.5 s, 1 until 3 s and 0.25 at 3.75 s. A
        // fade time of 0 is never divided by, as its comparison fails first.
        SetAlpha(currentTime < fadeInTime ? currentTime / fadeInTime : currentTime < held ? 1 : currentTime < gone ? (gone - currentTime) / fadeOutTime : 0);
    }

    void SetAlpha(float alpha)
    {
        for (var i = 0; i < renders.Count; i++)
            if (renders[i].OrNone() is IColored colored) colored.Color = colors[i].WithAlpha(colors[i].A * alpha);
    }
}
