using System.Numerics;

namespace Engine.Ui;

public enum ScaleMatch
{
    /// <summary>Between width and height, by <see cref="CanvasScaler.Match"/>.</summary>
    WidthOrHeight,

    /// <summary>The whole design shows, with room left over on one axis.</summary>
    Expand,

    /// <summary>The design fills the window and is cut on one axis.</summary>
    Shrink,
}

/// <summary>Scales the canvas on the same object so that what was designed for one screen size fits every window.</summary>
public sealed class CanvasScaler : Component
{
    /// <summary>The size in interface units that screens are designed for.</summary>
    [Authored] public Vector2 Reference { get; set; } = new(1080, 1920);

    [Authored] public ScaleMatch Mode { get; set; }

    /// <summary>0 keeps the designed width, 1 the designed height.</summary>
    [Authored] public float Match { get; set; }

    /// <summary>Canvases are there before their scalers: what looks at places in the first frame needs them as they will be.</summary>
    protected override void OnEnable() => Get<Canvas>()?.Fit();

    public float PixelsPerUnit(Vector2 pixels)
    {
        var (wide, high) = (pixels.X / Reference.X, pixels.Y / Reference.Y);
        return Mode switch
        {
            ScaleMatch.Expand => MathF.Min(wide, high),
            ScaleMatch.Shrink => MathF.Max(wide, high),
            _ => MathF.Pow(2, float.Lerp(MathF.Log2(wide), MathF.Log2(high), Match)),   // so that half and double are equally far
        };
    }
}
