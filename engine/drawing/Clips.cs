using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Drawing;

/// <summary>The clip rectangles of a picture, in place of the card's scissor. Vertices name theirs by a number, so that clipped and free things share a draw call.</summary>
sealed class Clips
{
    /// <summary>As many as the five spare bits of a vertex can name, 0 being none.</summary>
    public const int PerPage = 31;

    readonly List<ClipRows> all = [];
    readonly List<Clip> open = [];

    /// <summary>The innermost open clip on its page; 0 where nothing is clipped.</summary>
    public int Number => open.Count == 0 ? 0 : open[^1].Index % PerPage + 1;
    public int Page => open.Count == 0 ? -1 : open[^1].Index / PerPage;

    public ReadOnlySpan<ClipRows> OnPage(int page)
    {
        var rows = CollectionsMarshal.AsSpan(all)[(page * PerPage)..];
        return rows[..Math.Min(rows.Length, PerPage)];
    }

    public void Push(in Matrix4x4 placement, Vector2 min, Vector2 max)
    {
        Matrix4x4.Invert(placement, out var inverse);
        if (open.Count > 0)
        {
            var (outerMin, outerMax) = open[^1].SeenFrom(inverse);
            (min, max) = (Vector2.Max(min, outerMin), Vector2.Min(max, outerMax));
        }
        open.Add(new Clip(all.Count, placement, min, max));
        all.Add(new ClipRows(inverse, min, max));
    }

    public void Pop() => open.RemoveAt(open.Count - 1);

    public void CloseAll() => open.Clear();

    public void Clear()
    {
        all.Clear();
        open.Clear();
    }

    readonly record struct Clip(int Index, Matrix4x4 Placement, Vector2 Min, Vector2 Max)
    {
        /// <summary>The box around this rectangle in another space.</summary>
        public (Vector2 Min, Vector2 Max) SeenFrom(in Matrix4x4 inverse)
        {
            var there = Placement * inverse;
            var (a, b) = (Vector2.Transform(Min, there), Vector2.Transform(Max, there));
            var (c, d) = (Vector2.Transform(new Vector2(Min.X, Max.Y), there), Vector2.Transform(new Vector2(Max.X, Min.Y), there));
            return (Vector2.Min(Vector2.Min(a, b), Vector2.Min(c, d)), Vector2.Max(Vector2.Max(a, b), Vector2.Max(c, d)));
        }
    }
}

/// <summary>Turns a world point into its place across and up the rectangle, from 0 to 1 inside.</summary>
readonly struct ClipRows
{
    public readonly Vector4 Across, Up;

    public ClipRows(in Matrix4x4 inverse, Vector2 min, Vector2 max)
    {
        var size = max - min;
        if (size.X <= 0 || size.Y <= 0)
        {
            Across = Up = new Vector4(0, 0, 0, -1);   // nothing is inside
            return;
        }
        Across = new Vector4(inverse.M11, inverse.M21, inverse.M31, inverse.M41 - min.X) / size.X;
        Up = new Vector4(inverse.M12, inverse.M22, inverse.M32, inverse.M42 - min.Y) / size.Y;
    }
}
