using Engine.Drawing;

/// <summary>Shifts the colours of the sprite on its object: one picture serves for things of many colours.</summary>
public sealed class HSVAdjust : Component
{
    static readonly Material Shifting = new("Sprite-Default-HSV") { Name = "Sprite-Default-HSV" };

    // From -1 to 1; 0 leaves the picture as it is.
    [Authored] public float hue;
    [Authored] public float saturation;
    [Authored] public float brightness;

    /// <summary>The sprite keeps its colours when the component goes.</summary>
    [Authored] public bool ignoreDestroy;

    /// <summary>The shader finds the shifts in the sprite's own colour, so that sprites of all colours share a draw call.</summary>
    protected override void OnStart()
    {
        if (Get<SpriteRenderer>() is { } sprite) (sprite.Material, sprite.Color) = (Shifting, new Color(Half(hue), Half(saturation), Half(brightness)));
    }

    protected override void OnDestroy()
    {
        if (!ignoreDestroy && Get<SpriteRenderer>() is { } sprite) (sprite.Material, sprite.Color) = (Material.Flat, Color.White);
    }

    static float Half(float shift) => shift * 0.5f + 0.5f;
}
