namespace Engine.Drawing;

/// <summary>Exchanges all colours in the picture of its camera by a lookup texture.</summary>
public sealed class ColorGrading : Refinement
{
    /// <summary>Sixteen squares in a row, from no blue to full blue: in each, red grows to the right and green upwards, and there stands the colour to show.</summary>
    [Authored] public Texture? Lookup { get; set; }
    [Authored] public float Strength { get; set; } = 1;
}
