using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>The corners and triangles of a graphic. They are given in its rectangle's own coordinates, with the pivot at zero.</summary>
public sealed class Shape
{
    Vertex[] corners = new Vertex[4];
    int[] triangles = new int[6];
    int cornerCount, indexCount;
    Vector3 low, high;   // around all corners

    /// <summary>The packed colour of the corners that follow; at first the graphic's own.</summary>
    public uint Color { get; set; }

    /// <summary>Corners from this one on belong to the face; those before lie behind it, as outlines do, and take no gradient.</summary>
    public int FaceFrom { get; set; }

    public Span<Vertex> Corners => corners.AsSpan(0, cornerCount);

    public int AddCorner(Vector2 place, Vector2 uv)
    {
        Grow(ref corners, cornerCount + 1);
        corners[cornerCount] = new Vertex(new Vector3(place, 0), uv, Color);
        return cornerCount++;
    }

    public void AddTriangle(int a, int b, int c)
    {
        Grow(ref triangles, indexCount + 3);
        (triangles[indexCount], triangles[indexCount + 1], triangles[indexCount + 2]) = (a, b, c);
        indexCount += 3;
    }

    /// <summary>An upright rectangle. Nothing is added where it has no area.</summary>
    public void AddQuad(Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax)
    {
        if (max.X <= min.X || max.Y <= min.Y) return;
        var first = AddCorner(min, uvMin);
        AddCorner(new Vector2(min.X, max.Y), new Vector2(uvMin.X, uvMax.Y));
        AddCorner(max, uvMax);
        AddCorner(new Vector2(max.X, min.Y), new Vector2(uvMax.X, uvMin.Y));
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }

    internal void Clear(uint color)
    {
        cornerCount = indexCount = FaceFrom = 0;
        Color = color;
    }

    /// <summary>Everything is added.</summary>
    internal void Complete()
    {
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        foreach (ref readonly var corner in Corners) (low, high) = (Vector3.Min(low, corner.Position), Vector3.Max(high, corner.Position));
    }

    internal void Draw(DrawList list, Texture texture, Material? material, in Matrix4x4 placement, float alpha)
    {
        if (indexCount == 0 || !list.Sees(low, high, placement)) return;
        var drawn = list.AddPrepared(texture, Corners, triangles.AsSpan(0, indexCount), placement, material);
        if (alpha >= 1) return;
        Fade(drawn[..FaceFrom], BehindFace(alpha));
        Fade(drawn[FaceFrom..], alpha);
    }

    /// <summary>
    /// How much is left of what lies behind a face that has faded so far. Outlines and shadows of neighbouring letters overlap, and each
    /// shows through the face: unless they fade ahead of it, a light word turns into a dark block before it is gone.
    /// </summary>
    internal static float BehindFace(float alpha) => alpha * alpha * alpha;

    static void Fade(Span<Vertex> corners, float alpha)
    {
        var share = (uint)(alpha * 256);
        foreach (ref var corner in corners) corner.Color = corner.Color & 0xFFFFFF | (corner.Color >> 24) * share >> 8 << 24;
    }

    static void Grow<T>(ref T[] array, int needed)
    {
        if (needed > array.Length) Array.Resize(ref array, Math.Max(needed, array.Length * 2));
    }
}
