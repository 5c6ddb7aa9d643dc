using Engine.Drawing;

namespace VX.Scene;

/// <summary>Fades all sprites below it together. They take over the colour of the first.</summary>
public sealed class SpritesAlphaHelper : Component
{
    List<SpriteRenderer>? mSr;
    Color color = Color.White;
    float _currentValue = -1;   // what the sprites have

    /// <summary>For clips.</summary>
    [Authored] public float AlphaValue { get; set; } = 1;

    protected override void OnUpdate()
    {
        if (AlphaValue == _currentValue) return;
        if (mSr is null) Cache();
        _currentValue = AlphaValue;
        color = color.WithAlpha(AlphaValue);
        foreach (var sprite in mSr!) sprite.OrNone()?.Color = color;
    }

    public void Cache()
    {
        mSr = Object.GetAllBelow<SpriteRenderer>();
        if (mSr is [var first, ..]) color = first.Color;
    }
}
