using System.Numerics;
using Engine;

namespace ContentBuild;

/// <summary>A band or a branch that follows a smooth line through points.</summary>
sealed class Ribbon : Shape
{
    const float Shortest = 0.1f;   // pieces of round ribbons that are worth their faces in a wide view; flat ones, such as a fringe, would show it

    [Authored(Required = true)] public List<Vector3> Points = [];

    /// <summary>Across, and through: a flat band, or a pole where both are the same.</summary>
    [Authored(Required = true)] public Vector2 Size;

    /// <summary>Factors on the size from the beginning to the end.</summary>
    [Authored] public List<float> Widths = [1];

    /// <summary>4 has edges, more are round.</summary>
    [Authored] public int Sides = 4;

    /// <summary>How many pieces lie between two points.</summary>
    [Authored] public int Steps = 3;

    /// <summary>Which way the flat side looks where the line begins.</summary>
    [Authored] public Vector3 Up = Vector3.UnitY;

    bool isOpen;   // nobody sees its ends

    public override void Refine() => (Steps, Sides) = (Steps + 1, Sides == 4 ? 4 : Sides * 3 / 2);

    public override void Simplify()
    {
        base.Simplify();
        Sides = FewSides(Sides, Breadth / 2);
        if (Sides > 4 && Vector3.Distance(Points[0], Points[1]) < Shortest * Steps) Steps = 1;
    }

    public override void Coarsen()
    {
        isOpen = Size.Y <= 2 * Slack && Size.X <= 8 * Slack;
        Sides = isOpen ? 3 : Breadth <= 4 * Slack ? 4 : Sides;
        if (isOpen) Size.X *= 4f / 3;   // leaves become wedges, and look narrower
    }

    protected override float Breadth => Math.Max(Size.X, Size.Y);

    protected override Solid Build()
    {
        var solid = new Solid();
        var rings = Rings();
        for (var i = 0; i < Sides; i++)
        {
            var next = (i + 1) % Sides;
            for (var ring = 1; ring < rings.Count; ring++) solid.Add(rings[ring - 1][i], rings[ring - 1][next], rings[ring][next], rings[ring][i]);
            if (i is 0 || next is 0 || isOpen) continue;
            solid.Add(rings[0][0], rings[0][next], rings[0][i]);
            solid.Add(rings[^1][0], rings[^1][i], rings[^1][next]);
        }
        return solid;
    }

    List<Vector3[]> Rings()
    {
        var count = (Points.Count - 1) * Steps;
        var line = Enumerable.Range(0, count + 1).Select(i => On((float)i / Steps)).ToList();
        var rings = new List<Vector3[]>();
        var up = Up;
        for (var i = 0; i <= count; i++)
        {
            var along = Vector3.Normalize(line[Math.Min(i + 1, count)] - line[Math.Max(i - 1, 0)]);
            var across = Vector3.Cross(up, along);
            across = across.LengthSquared() < 1e-4f ? Vector3.UnitX : Vector3.Normalize(across);
            up = Vector3.Cross(along, across);   // keeps the band from twisting
            var (width, height) = (across * Size.X / 2 * Width((float)i / count), up * Size.Y / 2 * Width((float)i / count));
            rings.Add([.. Enumerable.Range(0, Sides).Select(side => MathF.SinCos(MathF.Tau * (side + 0.5f) / Sides)).Select(way => Edge(way.Cos) * width + Edge(way.Sin) * height + line[i])]);
        }
        return rings;
    }

    float Edge(float way) => Sides == 4 ? MathF.Sign(way) : way;

    float Width(float at)
    {
        var place = at * (Widths.Count - 1);
        var before = Math.Min((int)place, Widths.Count - 1);
        return float.Lerp(Widths[before], Widths[Math.Min(before + 1, Widths.Count - 1)], place - before);
    }

    /// <summary>A point of the line, a unit from point to point (Catmull-Rom).</summary>
    Vector3 On(float at)
    {
        var from = Math.Min((int)at, Points.Count - 2);
        var (a, b, c, d) = (Points[Math.Max(from - 1, 0)], Points[from], Points[from + 1], Points[Math.Min(from + 2, Points.Count - 1)]);
        var t = at - from;
        return b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    }
}
