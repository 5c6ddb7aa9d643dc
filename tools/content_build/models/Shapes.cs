using System.Numerics;
using Engine;

namespace ContentBuild;

/// <summary>Parts that belong together and are placed, turned and repeated as one.</summary>
class Group : Shape
{
    public List<Shape> Parts = [];

    /// <summary>For a whole model: what players save for is shown large before they buy it, and has a finer picture.</summary>
    [Authored] public bool IsShownLarge { get; set; }

    public override void Refine()
    {
        foreach (var part in Parts) part.Refine();
    }

    public override void Simplify()
    {
        base.Simplify();
        foreach (var part in Parts) part.Simplify();
    }

    public override void Coarsen()
    {
        foreach (var part in Parts) part.Coarsen();
    }

    protected override Solid Build()
    {
        var all = new Solid();
        foreach (var part in Parts) all.Add(part.Make());
        return all;
    }
}

/// <summary>A line of points (distance from the middle, height) from the bottom up, turned about the middle.</summary>
sealed class Lathe : Shape
{
    [Authored(Required = true)] public List<Vector2> Points = [];
    [Authored] public int Sides = 10;

    /// <summary>More sides, and a point more on every piece that is part of a curve.</summary>
    public override void Refine()
    {
        Sides = Sides * 7 / 4;
        var finer = new List<Vector2> { Points[0] };
        for (var i = 1; i < Points.Count; i++)
        {
            if (i > 1 && i + 1 < Points.Count && IsCurved(i - 1) && IsCurved(i)) finer.Add((9 * (Points[i - 1] + Points[i]) - Points[i - 2] - Points[i + 1]) / 16);
            finer.Add(Points[i]);
        }
        Points = finer;
    }

    public override void Simplify()
    {
        base.Simplify();
        Sides = FewSides(Sides > 11 ? Sides * 5 / 6 : Sides, Points.Max(static point => point.X));
    }

    public override void Coarsen()
    {
        Sides = EnoughSides(Sides, Points.Max(static point => point.X));
        Points = Outlines.Straightened(Points, Slack);
    }

    bool IsCurved(int at) => Vector2.Dot(Vector2.Normalize(Points[at] - Points[at - 1]), Vector2.Normalize(Points[at + 1] - Points[at])) > 0.5f;

    protected override Solid Build()
    {
        var solid = new Solid();
        for (var i = 1; i < Points.Count; i++)
            for (var side = 0; side < Sides; side++)
                solid.Add(At(i - 1, side), At(i, side), At(i, side + 1), At(i - 1, side + 1));
        return solid;

        Vector3 At(int point, int side)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * (side % Sides) / Sides);
            return new Vector3(Points[point].X * cos, Points[point].Y, Points[point].X * sin);
        }
    }
}

/// <summary>A round pole or disc; with a taper of 0 a cone.</summary>
sealed class Cylinder : Shape
{
    [Authored(Required = true)] public float Radius;
    [Authored(Required = true)] public float Height;
    [Authored] public int Sides = 10;

    /// <summary>How many pieces lie one above the other; a bend needs some.</summary>
    [Authored] public int Rings = 1;

    /// <summary>How much of the edges is cut off.</summary>
    [Authored] public float Bevel;

    /// <summary>Both ends are in other shapes, and nobody sees them.</summary>
    [Authored] public bool Open;

    public override void Refine() => Sides = Sides * 7 / 4;

    public override void Simplify()
    {
        base.Simplify();
        Sides = FewSides(Sides, Radius);
    }

    public override void Coarsen() => Sides = EnoughSides(Sides, Radius);

    protected override Solid Build()
    {
        var line = Enumerable.Range(0, Rings + 1).Select(i => new Vector2(Radius, Bevel + (Height - 2 * Bevel) * i / Rings));
        return new Lathe { Points = Open ? [.. line] : [new(0, 0), new(Radius - Bevel, 0), .. line, new(Radius - Bevel, Height), new(0, Height)], Sides = Sides }.Make();
    }
}

/// <summary>A ball, or an egg where its size differs by direction.</summary>
sealed class Ball : Shape
{
    [Authored(Required = true)] public Vector3 Size;
    [Authored] public int Sides = 10;

    /// <summary>Small balls have few sides, and show it most.</summary>
    public override void Refine() => Sides = Math.Max(Sides * 3 / 2, Math.Min(Sides * 2, 12));

    public override void Simplify()
    {
        base.Simplify();
        Sides = FewSides(Sides, Math.Max(Size.X, Size.Y) / 2);
    }

    /// <summary>With few sides it is a crystal, which only the smallest may be.</summary>
    public override void Coarsen()
    {
        var radius = Math.Max(Size.X, Size.Y) / 2;
        Sides = Math.Min(Sides, (radius / Slack) switch { <= 1 => 3, <= 2 => 5, <= 5 => 6, _ => Math.Max(EnoughSides(Sides, radius) / 2 * 2, 8) });   // an odd one more adds no ring
    }

    protected override float Breadth => Math.Max(Size.X, Size.Y);

    protected override Solid Build()
    {
        var rings = Math.Max(Sides / 2, 2);
        var line = Enumerable.Range(0, rings + 1).Select(i => MathF.SinCos(MathF.PI * i / rings)).Select(static at => new Vector2(at.Sin, 1 - at.Cos) / 2);
        return new Lathe { Points = [.. line], Sides = Sides, Scale = Size }.Make();
    }
}

/// <summary>A box; a bevel cuts its edges, and a radius makes them round, as those of cushions.</summary>
sealed class Box : Shape
{
    const float Unseen = 0.05f;   // a cut edge that the line around the box hides in a garden's wide view

    [Authored(Required = true)] public Vector3 Size;
    [Authored] public float Bevel;
    [Authored] public float Radius;

    /// <summary>How many pieces a round edge has.</summary>
    [Authored] public int Steps = 2;

    public override void Refine() => Steps++;

    public override void Simplify()
    {
        base.Simplify();
        if (Bevel <= Unseen) Bevel = 0;
    }

    public override void Coarsen()
    {
        if (Radius <= 6 * Slack) (Bevel, Radius) = (Math.Max(Bevel, Radius * 0.7f), 0);
        if (Bevel <= 2 * Slack) Bevel = 0;
        Steps = 1;
    }

    protected override Solid Build()
    {
        if (Radius > 0) return BuildRound();
        var (x, y, cut) = (Size.X / 2, Size.Y, Bevel);
        List<Vector2> outline = cut == 0
            ? [new(-x, 0), new(-x, y), new(x, y), new(x, 0)]
            : [new(-x, cut), new(-x, y - cut), new(cut - x, y), new(x - cut, y), new(x, y - cut), new(x, cut), new(x - cut, 0), new(cut - x, 0)];
        return new Plate { Outline = outline, Depth = Size.Z, Bevel = cut }.Make();
    }

    Solid BuildRound()
    {
        var radius = Math.Min(Radius, Math.Min(Size.X, Math.Min(Size.Y, Size.Z)) / 2);
        var inner = Size / 2 - new Vector3(radius);
        return Cube.Cover(2 * Steps + 1, (x, y, z) =>
        {
            var ((sideX, wayX), (sideY, wayY), (sideZ, wayZ)) = (Split(x), Split(y), Split(z));
            return new Vector3(sideX, sideY, sideZ) * inner + Vector3.Normalize(new Vector3(wayX, wayY, wayZ)) * radius + new Vector3(0, Size.Y / 2, 0);
        });

        // The first lines of the grid go around the edges of one side, the others around those of the other; what lies between is flat.
        (float Side, float Way) Split(int line) => line <= Steps ? (-1, (float)line / Steps - 1) : (1, (line - Steps - 1f) / Steps);
    }
}

/// <summary>An outline (right, up) that has become a plate of some depth; without any it is seen from one side only, as paint is.</summary>
sealed class Plate : Shape
{
    [Authored(Required = true)] public List<Vector2> Outline = [];
    [Authored(Required = true)] public float Depth;
    [Authored] public float Bevel;

    public override void Coarsen()
    {
        Outline = Outlines.Straightened([.. Outline, Outline[0]], Slack / 2)[..^1];
        if (Bevel is 0 or > 2 * Slack) return;
        (Outline, Bevel) = (Outlines.Inset(Clockwise, Bevel / 2), 0);
    }

    List<Vector2> Clockwise => Outlines.IsClockwise(Outline) ? Outline : [.. Outline.AsEnumerable().Reverse()];

    protected override Solid Build()
    {
        var line = Clockwise;
        var inner = Bevel == 0 ? line : Outlines.Inset(line, Bevel);
        var half = Depth / 2;
        (List<Vector2> Line, float Z)[] rings = Bevel == 0 ? [(line, -half), (line, half)] : [(inner, -half), (line, Bevel - half), (line, half - Bevel), (inner, half)];

        var solid = new Solid();
        for (var ring = 1; ring < rings.Length && Depth > 0; ring++)
            for (var i = 0; i < line.Count; i++)
                solid.Add(At(ring - 1, i), At(ring, i), At(ring, i + 1), At(ring - 1, i + 1));
        foreach (var (a, b, c) in Outlines.Triangles(inner))
        {
            solid.Add(At(0, a), At(0, b), At(0, c));
            if (Depth == 0) continue;
            solid.Add(At(rings.Length - 1, a), At(rings.Length - 1, c), At(rings.Length - 1, b));
        }
        return solid;

        Vector3 At(int ring, int i) => new(rings[ring].Line[i % line.Count], rings[ring].Z);
    }
}
