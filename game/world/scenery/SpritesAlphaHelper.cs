/*
 * Compares the value with the last one applied at each update, and repaints the pictures only when
 * it differs.
 */
using Engine.Drawing;

namespace VX.Scene;

/// <summary>Fades all pictures below its object together. Clips move the value.</summary>
public sealed class SpritesAlphaHelper : Component
{
    List<SpriteRenderer>? mSr;
    Color color;
    /// <summary>
    /// Lies outside the usual 0 to 1, so the first update paints.
    /// </summary>
    float _currentValue = -1;

    [Authored] public float AlphaValue { get; set; } = 1;

    protected override void OnUpdate()
    {
        if (AlphaValue == _currentValue) return;
        if (mSr is null) Cache();
        _currentValue = AlphaValue;
        foreach (var picture in mSr!) picture.Color = color with { A = AlphaValue };
    }

    void Cache()
    {
        mSr = Object.GetAllBelow<SpriteRenderer>();
        // The first picture's tint is used for all of them.
        color = mSr is [var first, ..] ? first.Color : Color.White;
    }
}
