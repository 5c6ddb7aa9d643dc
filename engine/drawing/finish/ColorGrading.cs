using System.Numerics;

namespace Engine.Drawing;

/// <summary>Exchanges all colours in the picture of its camera by a lookup texture. Low quality has a curve for each channel in its place, which changes greys in the same way and costs next to nothing.</summary>
public sealed class ColorGrading : Refinement
{
    Texture? measured;
    Vector4 first, second, third, fourth;   // what the lookup makes of black, two greys and white

    public ColorGrading() => FromQuality = 0;

    /// <summary>Sixteen squares in a row, from no blue to full blue: in each, red grows to the right and green upwards, and there stands the colour to show.</summary>
    [Authored] public Texture? Lookup { get; set; }
    [Authored] public float Strength { get; set; } = 1;

    /// <summary>Tells a material the curves through these greys, by the powers of a channel.</summary>
    internal void SetCurves(Material material)
    {
        if (measured != Lookup) Measure();
        var (a, b, c, d) = (first, second, third, fourth);
        material.Set("_Curve0", a * Strength);
        material.Set("_Curve1", Vector4.Lerp(Vector4.One, (-11 * a + 18 * b - 9 * c + 2 * d) / 2, Strength));
        material.Set("_Curve2", (2 * a - 5 * b + 4 * c - d) * 4.5f * Strength);
        material.Set("_Curve3", (3 * b - a - 3 * c + d) * 4.5f * Strength);
    }

    void Measure()
    {
        measured = Lookup;
        var pixels = Lookup!.Read();
        (first, second, third, fourth) = (Grey(0), Grey(5), Grey(10), Grey(15));

        Vector4 Grey(int step) => pixels[step * 16 + step, step].ToVector();
    }
}
