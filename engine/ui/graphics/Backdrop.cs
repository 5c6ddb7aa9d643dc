using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>Stands behind a dialog and shows, softly, what was there before. While it covers the window, nothing behind it is drawn.</summary>
/// <remarks>It is to fill the view. What changes behind it is seen with the next picture, into which the one before it fades.</remarks>
public sealed class Backdrop : RawImage
{
    const float FadeTime = 0.25f;

    static readonly Material Covering = new("Flat") { Name = "Covering", Blend = Blend.Opaque };

    readonly Blur blur = new();
    RenderTexture? latest, shown;
    Vector2 seen;
    int vistas;   // that were made before the picture
    float fading;
    bool isOld;

    /// <summary>How often a picture is blurred that is taken whenever this appears; 0 leaves it to whoever shows it.</summary>
    [Authored] public int Times { get; set; }

    /// <summary>How much each time, from 0 to 1.</summary>
    [Authored] public float Spread { get; set; } = 1;

    /// <summary>Lies over the picture, as far as it covers.</summary>
    [Authored] public Color Shade { get; set; }

    /// <summary>Takes a picture of all that lies behind.</summary>
    public void Take(int times, float spread)
    {
        (Times, Spread, vistas) = (times, spread, Vista.Made);
        if (Eye is not { } eye) return;
        latest = blur.Take(eye, Around!.Drawer.SortingOrder, times, spread, Shade);
        var isSeen = seen == eye.PixelSize && Cover > 0;
        if (shown is null || shown.Width != latest.Width || shown.Height != latest.Height)
        {
            shown?.Destroy();
            Texture = shown = new RenderTexture(latest.Width, latest.Height, nameof(Backdrop));
            isSeen = false;
        }
        seen = Card.Current is null && !Card.IsMissing ? default : eye.PixelSize;   // while the window opens, nothing can be painted yet
        fading = isSeen ? FadeTime : 0;
        if (!isSeen) shown.Paint(latest);
    }

    protected override void OnEnable() => isOld = Times > 0;

    protected override void OnDestroy() => shown?.Destroy();

    Canvas? Around => Object.GetAbove<Canvas>();

    Camera? Eye => Around?.Eye;

    /// <summary>How much of what lies behind it hides.</summary>
    float Cover => Color.A * CanvasGroup.AlphaAt(Transform);

    public override void Draw(DrawList list, float alpha)
    {
        Material = alpha * Color.A >= 1 ? Covering : null;   // quicker than to mix it with what nobody has drawn
        base.Draw(list, alpha);
    }

    protected override void OnLateUpdate()
    {
        if (Eye is not { } eye) return;
        if (isOld) Take(Times, Spread);
        if (shown is null) return;
        if (fading > 0) Fade();
        isOld = seen != eye.PixelSize || vistas != Vista.Made;   // the interface gets its new places in this frame
        if (!isOld && Cover >= 1) Around!.CloseCurtain();
    }

    /// <summary>Brings the picture as much nearer to the latest as belongs to this frame.</summary>
    void Fade()
    {
        shown!.Paint(latest!, MathF.Min(Time.RealDelta / fading, 1));
        fading -= Time.RealDelta;
    }
}
