using System.Numerics;

namespace Engine.Ui;

/// <summary>A picture that follows a smooth line through points (a spline), such as a way or a brook. It repeats along the line and is as high as the band is wide.</summary>
/// <remarks><see cref="Image.FillAmount"/> says how far it leads, counted in points.</remarks>
public sealed class Band : Image
{
    const int Pieces = 8;   // that each repetition of the picture is bent in
    const int Steps = 16;   // from point to point, to measure the line

    readonly List<Station> stations = [];

    /// <summary>Where the line leads through, seen from the pivot.</summary>
    [Authored(Required = true)] public List<Vector2> Points { get; set => Change(ref field, value); } = [];

    /// <summary>How wide the band is, from its beginning to its end.</summary>
    [Authored(Required = true)] public List<float> Widths { get; set => Change(ref field, value); } = [];

    protected override void Fill(Shape shape)
    {
        if ((Override ?? Sprite) is not { } sprite || Points.Count < 2) return;
        Measure();
        var (length, repetition) = (stations[^1].Length, sprite.Size.X / sprite.Size.Y * Widths.Average());
        var count = Math.Max((int)MathF.Round(length / repetition), 1) * Pieces;
        var (last, from) = (stations[^1].At * FillAmount, Cross(0, 0));
        for (var (i, near) = (0, 0); i < count && from.At < last; i++)
        {
            var to = Cross(length * (i + 1) / count, near);
            near = to.Station;
            var (u, v) = (float.Lerp(sprite.UvMin.X, sprite.UvMax.X, i % Pieces / (float)Pieces), float.Lerp(sprite.UvMin.X, sprite.UvMax.X, (i % Pieces + 1) / (float)Pieces));
            var first = shape.AddCorner(from.Right, new Vector2(u, sprite.UvMin.Y));
            shape.AddCorner(from.Left, new Vector2(u, sprite.UvMax.Y));
            shape.AddCorner(to.Left, new Vector2(v, sprite.UvMax.Y));
            shape.AddCorner(to.Right, new Vector2(v, sprite.UvMin.Y));
            shape.AddTriangle(first, first + 1, first + 2);
            shape.AddTriangle(first, first + 2, first + 3);
            from = to;
        }
    }

    /// <summary>Finds out how long the line is up to many places on it.</summary>
    void Measure()
    {
        stations.Clear();
        stations.Add(new Station(0, 0));
        for (var (i, before) = (1, Points[0]); i <= (Points.Count - 1) * Steps; i++)
        {
            var place = On((float)i / Steps);
            stations.Add(new Station((float)i / Steps, stations[^1].Length + Vector2.Distance(before, place)));
            before = place;
        }
    }

    /// <summary>Both edges of the band after a length of it.</summary>
    /// <param name="near">A station that lies before it.</param>
    Section Cross(float length, int near)
    {
        while (near < stations.Count - 2 && stations[near + 1].Length < length) near++;
        var (a, b) = (stations[near], stations[near + 1]);
        var at = float.Lerp(a.At, b.At, b.Length > a.Length ? (length - a.Length) / (b.Length - a.Length) : 0);
        var ahead = Vector2.Normalize(On(at + 0.02f) - On(at - 0.02f));
        var aside = new Vector2(-ahead.Y, ahead.X) * Width(at / (Points.Count - 1)) / 2;
        return new Section(On(at) + aside, On(at) - aside, at, near);
    }

    float Width(float at)
    {
        var place = Math.Clamp(at, 0, 1) * (Widths.Count - 1);
        var before = (int)place;
        return float.Lerp(Widths[before], Widths[Math.Min(before + 1, Widths.Count - 1)], place - before);
    }

    /// <summary>A point of the line, a unit from point to point (Catmull-Rom). Beyond its ends the line goes straight on.</summary>
    Vector2 On(float at)
    {
        var from = Math.Clamp((int)at, 0, Points.Count - 2);
        var (b, c) = (Points[from], Points[from + 1]);
        var a = from > 0 ? Points[from - 1] : 2 * b - c;
        var d = from + 2 < Points.Count ? Points[from + 2] : 2 * c - b;
        var t = at - from;
        return b + t / 2 * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    }

    readonly record struct Station(float At, float Length);

    readonly record struct Section(Vector2 Left, Vector2 Right, float At, int Station);
}
