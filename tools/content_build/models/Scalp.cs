using System.Numerics;
using Engine;

namespace ContentBuild;

/// <summary>Hair that lies close on the head that all people share, up to a line around the face.</summary>
sealed class Scalp : Shape
{
    const float Tuck = 0.09f, Under = -0.02f;   // the edge goes on under the skin, by an angle

    static readonly Pebble Head = new();

    /// <summary>The hairline: heights above the chin, from below upwards, and how far behind the middle of the head hair begins there; below 0, before it.</summary>
    [Authored] public List<Vector2> Hem = [new(0, 0.1f), new(0.14f, 0.05f), new(0.28f, -0.05f), new(0.4f, -0.14f), new(0.5f, -0.24f)];
    [Authored] public float Thickness = 0.045f;
    [Authored] public int Sides = 18;
    [Authored] public int Rings = 5;

    public override void Refine() => (Sides, Rings) = (Sides * 3 / 2, Rings * 3 / 2);

    public override void Simplify() => (Sides, Rings) = (Sides * 5 / 6, Rings - 1);

    /// <summary>Rings from the back of the head towards the hairline, where they end wherever it is.</summary>
    protected override Solid Build()
    {
        var lines = Enumerable.Range(0, Sides).Select(side => Strand(MathF.Tau * (side + 0.5f) / Sides)).ToList();
        var solid = new Solid();
        for (var side = 0; side < Sides; side++)
        {
            var (a, b) = (lines[side], lines[(side + 1) % Sides]);
            for (var ring = 1; ring < a.Length; ring++) solid.Add(a[ring - 1], a[ring], b[ring], b[ring - 1]);
        }
        return solid;
    }

    /// <summary>From the back of the head forwards, on the side that lies at this angle.</summary>
    Vector3[] Strand(float side)
    {
        var (up, across) = MathF.SinCos(side);
        var end = 0f;
        while (end < MathF.PI && Head.Surface(Way(end)) is var place && place.Z > Begin(place.Y)) end += 0.01f;
        return [.. Enumerable.Range(0, Rings + 1).Select(ring => At(end * ring / Rings, Thickness)), At(end + Tuck, Under)];

        Vector3 At(float angle, float height) => Head.Surface(Way(angle)) + Way(angle) * height;

        Vector3 Way(float angle) => new(MathF.Sin(angle) * across, MathF.Sin(angle) * up, MathF.Cos(angle));
    }

    float Begin(float height)
    {
        for (var i = 1; i < Hem.Count; i++)
            if (height < Hem[i].X) return float.Lerp(Hem[i - 1].Y, Hem[i].Y, Math.Clamp((height - Hem[i - 1].X) / (Hem[i].X - Hem[i - 1].X), 0, 1));
        return Hem[^1].Y;
    }
}
