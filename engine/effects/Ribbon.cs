using System.Numerics;
using Engine.Drawing;

namespace Engine.Effects;

/// <summary>A point of a ribbon; along goes from 0 to 1 over the picture on it.</summary>
struct RibbonPoint
{
    public Vector3 Place;

    /// <summary>The way from this edge to the other one; zero turns the flat side to the eye.</summary>
    public Vector3 Up;
    public float Width, Along;
    public uint Color;
}

/// <summary>Draws bands through points that turn their flat side to the eye, for lines and trails.</summary>
static class Ribbon
{
    public static void Draw(DrawList list, ReadOnlySpan<RibbonPoint> points, Sprite? sprite, float glow)
    {
        if (points.Length < 2) return;
        var view = list.Camera.Transform.Forward;
        var (uvMin, uvMax) = sprite is null ? (Vector2.Zero, Vector2.One) : (sprite.UvMin, sprite.UvMax);
        var corners = list.AddTriangles(sprite?.Texture ?? PerWorld<SoftBand>.Current.Texture, points.Length * 2, (points.Length - 1) * 6, out var triangles);
        for (var i = 0; i < points.Length; i++)
        {
            ref readonly var point = ref points[i];
            var half = (point.Up == default ? Side(points, i, view) : point.Up) * point.Width / 2;
            var middle = point.Up == default ? point.Place : point.Place + half;
            var u = float.Lerp(uvMin.X, uvMax.X, point.Along);
            corners[i * 2] = new Vertex(middle - half, new Vector2(u, uvMin.Y), point.Color) { Glow = (byte)(glow * 255) };
            corners[i * 2 + 1] = new Vertex(middle + half, new Vector2(u, uvMax.Y), point.Color) { Glow = (byte)(glow * 255) };
            if (i == 0) continue;
            var corner = triangles.First + i * 2;
            ReadOnlySpan<int> band = [corner - 2, corner - 1, corner + 1, corner - 2, corner + 1, corner];
            band.CopyTo(triangles.Corners[((i - 1) * 6)..]);
        }
    }

    /// <summary>From the middle to the edge, longer where the ribbon bends, so that it keeps its width.</summary>
    static Vector3 Side(ReadOnlySpan<RibbonPoint> points, int at, Vector3 view)
    {
        var before = Across(points, at - 1, view);
        var after = Across(points, at, view);
        if (before == Vector3.Zero) before = after;
        if (after == Vector3.Zero) after = before;
        var side = before + after;
        var length = side.Length();
        return length < 0.7f ? after : side * (2 / (length * length));   // sharper bends would grow spikes
    }

    static Vector3 Across(ReadOnlySpan<RibbonPoint> points, int from, Vector3 view)
    {
        if (from < 0 || from + 1 >= points.Length) return Vector3.Zero;
        var across = Vector3.Cross(view, points[from + 1].Place - points[from].Place);
        return across.LengthSquared() < 1e-12f ? Vector3.Zero : Vector3.Normalize(across);
    }
}

/// <summary>White with soft edges above and below, so that plain lines are smooth.</summary>
sealed class SoftBand
{
    const int Height = 32, Edge = 3;

    public readonly Texture Texture = new(1, Height, "Soft band");

    public SoftBand()
    {
        Span<byte> pixels = stackalloc byte[Height * 4];
        for (var i = 0; i < pixels.Length; i++) pixels[i] = (byte)Math.Min(255, Math.Min(i / 4, Height - 1 - i / 4) * 255 / Edge);
        Texture.Write(0, 0, 1, Height, pixels);
    }
}
