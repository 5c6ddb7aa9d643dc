using Engine.Ui;

/// <summary>Tells drags how far a pixel of the screen is on the canvas of its object.</summary>
public sealed class CanvasInfo : Component
{
    static CanvasInfo? latest;
    Canvas? canvas;

    /// <summary>Canvas units for each pixel, by the canvas that came last; 1 while there is none.</summary>
    public static float Scale => latest.OrNone()?.canvas.OrNone() is { } canvas ? 1 / canvas.PixelsPerUnit : 1;

    protected override void OnCreate() => (latest, canvas) = (this, Get<Canvas>());
}
