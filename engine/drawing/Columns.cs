using System.Numerics;

namespace Engine.Drawing;

/// <summary>A part of a picture from its lower to its upper edge, in pixels from the left.</summary>
readonly record struct Columns(int From, int To)
{
    const int Margin = 64;   // what shakes shows a bit more
    const int Step = 8;      // smaller copies begin with a whole pixel, too

    public int Width => To - From;

    public static Columns AllOf(Texture texture) => new(0, texture.Width);

    public bool Has(Columns other) => other.Width == 0 || From <= other.From && To >= other.To;

    /// <summary>From the first of both to the last.</summary>
    public Columns With(Columns other) => Width == 0 ? other : new(Math.Min(From, other.From), Math.Max(To, other.To));

    /// <summary>These and some beside them, as far as the picture goes.</summary>
    public Columns Widened(Texture texture) => new(Math.Max(From - Margin, 0) / Step * Step, Math.Min((To + Margin + Step - 1) / Step * Step, texture.Width));

    /// <summary>What a flat view shows of a picture that lies on a parallelogram.</summary>
    /// <param name="corners">Three or more of its corners.</param>
    public static Columns InSight(Texture texture, ReadOnlySpan<Vertex> corners, in Matrix4x4 view)
    {
        var (a, b, c) = (Vector3.Transform(corners[0].Position, view), Vector3.Transform(corners[1].Position, view), Vector3.Transform(corners[2].Position, view));
        var (left, first, second) = (corners[0].Uv.X, corners[1].Uv.X - corners[0].Uv.X, corners[2].Uv.X - corners[0].Uv.X);
        (b, c) = (b - a, c - a);
        var area = b.X * c.Y - c.X * b.Y;
        if (area == 0) return default;
        var (across, up) = ((first * c.Y - second * b.Y) / area, (second * b.X - first * c.X) / area);   // how fast columns pass on the way through the view
        var middle = left - across * a.X - up * a.Y;
        var reach = MathF.Abs(across) + MathF.Abs(up);
        return new((int)(Math.Clamp(middle - reach, 0, 1) * texture.Width), (int)MathF.Ceiling(Math.Clamp(middle + reach, 0, 1) * texture.Width));
    }
}
