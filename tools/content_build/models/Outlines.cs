using System.Numerics;

namespace ContentBuild;

/// <summary>Closed lines on a plane, clockwise.</summary>
static class Outlines
{
    public static bool IsClockwise(IReadOnlyList<Vector2> line)
    {
        var area = 0f;
        for (var i = 0; i < line.Count; i++) area += Cross(line[i], line[(i + 1) % line.Count]);
        return area < 0;
    }

    /// <summary>The outline moved inwards on all sides.</summary>
    public static List<Vector2> Inset(IReadOnlyList<Vector2> line, float by)
    {
        var inset = new List<Vector2>();
        for (var i = 0; i < line.Count; i++)
        {
            var before = Inwards(line[(i + line.Count - 1) % line.Count], line[i]);
            var after = Inwards(line[i], line[(i + 1) % line.Count]);
            inset.Add(line[i] + (before + after) * by / (1 + Vector2.Dot(before, after)));
        }
        return inset;
    }

    /// <summary>The open line without the points that lie within some distance of the way past them (Ramer, Douglas and Peucker).</summary>
    public static List<Vector2> Straightened(List<Vector2> line, float within)
    {
        var (start, way) = (line[0], line[^1] - line[0]);
        var farthest = Enumerable.Range(0, line.Count).MaxBy(Off);
        if (Off(farthest) <= within) return [line[0], line[^1]];
        return [.. Straightened(line[..(farthest + 1)], within), .. Straightened(line[farthest..], within).Skip(1)];

        float Off(int at) => Vector2.Distance(line[at], start + way * Math.Clamp(Vector2.Dot(line[at] - start, way) / Math.Max(way.LengthSquared(), 1e-9f), 0, 1));
    }

    /// <summary>The triangles that fill the outline: cuts off one corner after the other that has no other point in it.</summary>
    public static IEnumerable<(int A, int B, int C)> Triangles(IReadOnlyList<Vector2> line)
    {
        var left = Enumerable.Range(0, line.Count).ToList();
        while (left.Count > 2)
        {
            var at = Enumerable.Range(0, left.Count).FirstOrDefault(i => IsEar(line, left, i));   // a crossed outline has none: go on anyhow
            yield return Around(left, at);
            left.RemoveAt(at);
        }
    }

    static (int A, int B, int C) Around(List<int> left, int at) => (left[(at + left.Count - 1) % left.Count], left[at], left[(at + 1) % left.Count]);

    static bool IsEar(IReadOnlyList<Vector2> line, List<int> left, int at)
    {
        var (a, b, c) = Around(left, at);
        return IsRight(line[a], line[b], line[c]) && !left.Exists(i => i != a && i != b && i != c
            && IsRight(line[a], line[b], line[i]) && IsRight(line[b], line[c], line[i]) && IsRight(line[c], line[a], line[i]));
    }

    /// <summary>Whether the point lies to the right of the way from one to the other: inside, for a clockwise line.</summary>
    static bool IsRight(Vector2 from, Vector2 to, Vector2 point) => Cross(to - from, point - from) < 0;

    static Vector2 Inwards(Vector2 from, Vector2 to) => Vector2.Normalize(new Vector2(to.Y - from.Y, from.X - to.X));

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
