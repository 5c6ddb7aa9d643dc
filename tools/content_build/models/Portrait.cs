using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;
using SkiaSharp;

namespace ContentBuild;

/// <summary>A picture of meshes, in the tones and lines that the game gives them.</summary>
/// <param name="size">Its width and height in interface units.</param>
/// <param name="view">From the meshes to the eye, which looks along z.</param>
/// <param name="line">How thick the line around things is, as a part of the picture.</param>
/// <param name="filled">How much of the picture they fill; above 1 only their middle is seen.</param>
sealed class Portrait(int size, Matrix4x4 view, float line, float filled = 0.86f)
{
    const int Finer = 3;   // pixels of the drawing for each of the picture

    /// <summary>Towards the light, as the eye sees it.</summary>
    public Vector3 Sun { get; init; } = Vector3.Normalize(new Vector3(-0.45f, 0.8f, -0.55f));

    /// <summary>What it shows.</summary>
    /// <param name="Picture">What lies on the mesh where it has texture coordinates from 0 to 1.</param>
    public readonly record struct Thing(Mesh Mesh, SKBitmap? Picture = null);

    /// <summary>What is slim fills more of its height, or it looks small beside others.</summary>
    public bool StretchesSlim { get; init; }

    const float Fullest = 0.98f;

    readonly int pixels = (int)(size * Art.Density) * Finer;

    /// <summary>How dark the soft shadow is that they throw on the ground; with 0 they throw none.</summary>
    public float Shade { get; init; }

    public SKBitmap Draw(params IReadOnlyList<Thing> things) => Draw(things, out _);

    /// <param name="origin">The place of the meshes' own zero, in pixels from the upper left.</param>
    public SKBitmap Draw(IReadOnlyList<Thing> things, out Vector2 origin)
    {
        var seen = things.SelectMany(static thing => thing.Mesh.Indices.Select(corner => thing.Mesh.Vertices[corner].Position)).Select(place => Vector3.Transform(place, view)).ToList();
        var (low, high) = (seen.Aggregate(Vector3.Min), seen.Aggregate(Vector3.Max));
        var (width, height) = (high.X - low.X, high.Y - low.Y);
        var (middle, longer) = ((low + high) / 2, Math.Max(width, height));
        var part = StretchesSlim ? Math.Min(filled * 3 * longer / (2 * longer + (width + height) / 2), Fullest) : filled;
        var scale = pixels * part / longer;
        var canvas = new Canvas(pixels, view, Sun);
        foreach (var thing in things)
        {
            var places = Array.ConvertAll(thing.Mesh.Vertices, corner => Place(Vector3.Transform(corner.Position, view)));
            var outline = thing.Mesh.Vertices.Select((corner, i) => places[i] + Outline(corner.Line, scale)).ToArray();
            for (var i = 0; i < thing.Mesh.Indices.Length; i += 3) canvas.Fill(thing, outline, i, isLine: true);
            for (var i = 0; i < thing.Mesh.Indices.Length; i += 3) canvas.Fill(thing, places, i, isLine: false);
        }
        var zero = Place(Vector3.Transform(Vector3.Zero, view)) / Finer;
        origin = new Vector2(zero.X, zero.Y);
        var drawn = canvas.ToBitmap();
        if (Shade > 0) AddShade(drawn, things, place => Place(Vector3.Transform(place, view)) / Finer);
        return drawn;

        Vector3 Place(Vector3 place) => new(pixels / 2 + (place.X - middle.X) * scale, pixels / 2 - (place.Y - middle.Y) * scale, place.Z * scale);
    }

    /// <summary>Lays the things flat on the ground, away from the sun, behind their picture.</summary>
    void AddShade(SKBitmap drawn, IReadOnlyList<Thing> things, Func<Vector3, Vector3> place)
    {
        Matrix4x4.Invert(view, out var back);
        var sun = Vector3.Normalize(Vector3.TransformNormal(Sun, back));
        var flat = things.SelectMany(static thing => thing.Mesh.Indices.Select(corner => thing.Mesh.Vertices[corner].Position))
            .Select(corner => place(corner - sun * (corner.Y / sun.Y))).Select(static at => new SKPoint(at.X, at.Y)).ToArray();
        var softness = size * line * 2;
        using var canvas = new SKCanvas(drawn);
        using var filter = SKImageFilter.CreateBlur(softness, softness);
        using var layer = new SKPaint { ImageFilter = filter, Color = SKColors.Black.WithAlpha((byte)(Shade * 255)), BlendMode = SKBlendMode.DstOver };
        using var color = new SKPaint { Color = new SKColor(0x16, 0x4a, 0x2c) };
        canvas.SaveLayer(layer);
        canvas.DrawVertices(SKVertexMode.Triangles, flat, null, null, color);
        canvas.Restore();
    }

    /// <summary>How far the line stands off from a corner: the shape is drawn larger behind itself.</summary>
    Vector3 Outline(uint corner, float scale)
    {
        var (width, nearer) = OutlineCorner.Unpack(corner);
        var away = Vector3.TransformNormal(width, view) * (line * pixels);
        return new Vector3(away.X, -away.Y, -nearer * scale);
    }

    /// <summary>Pixels that know how far away they are.</summary>
    sealed class Canvas(int pixels, Matrix4x4 view, Vector3 sun)
    {
        readonly uint[] colors = new uint[pixels * pixels];
        readonly float[] depths = Enumerable.Repeat(float.MaxValue, pixels * pixels).ToArray();

        /// <param name="isLine">Fills the inner sides, in a deeper colour: what is seen of them is the line.</param>
        public void Fill(Thing thing, Vector3[] places, int first, bool isLine)
        {
            var mesh = thing.Mesh;
            var (ia, ib, ic) = (mesh.Indices[first], mesh.Indices[first + 1], mesh.Indices[first + 2]);
            var (a, b, c) = (places[ia], places[ib], places[ic]);
            var area = Cross(a, b, c);
            if (area == 0 || area > 0 == isLine) return;
            var (left, right) = ((int)Math.Max(Math.Min(a.X, Math.Min(b.X, c.X)), 0), (int)Math.Min(Math.Max(a.X, Math.Max(b.X, c.X)) + 1, pixels - 1));
            var (top, bottom) = ((int)Math.Max(Math.Min(a.Y, Math.Min(b.Y, c.Y)), 0), (int)Math.Min(Math.Max(a.Y, Math.Max(b.Y, c.Y)) + 1, pixels - 1));
            for (var y = top; y <= bottom; y++)
                for (var x = left; x <= right; x++)
                {
                    var at = new Vector3(x + 0.5f, y + 0.5f, 0);
                    var (u, v, w) = (Cross(b, c, at) / area, Cross(c, a, at) / area, Cross(a, b, at) / area);
                    if (u < 0 || v < 0 || w < 0) continue;
                    var depth = u * a.Z + v * b.Z + w * c.Z;
                    if (depth >= depths[x + y * pixels]) continue;
                    depths[x + y * pixels] = depth;
                    var (va, vb, vc) = (mesh.Vertices[ia], mesh.Vertices[ib], mesh.Vertices[ic]);
                    var color = u * Rgb(va.Color) + v * Rgb(vb.Color) + w * Rgb(vc.Color);
                    if (thing.Picture is { } picture && va.Uv.X >= 0) color *= Painted(picture, u * va.Uv + v * vb.Uv + w * vc.Uv);
                    colors[x + y * pixels] = Pack(isLine ? color * new Vector3(0.5f, 0.36f, 0.36f) : color * Tone(Vector3.TransformNormal(u * va.Normal + v * vb.Normal + w * vc.Normal, view)));
                }
        }

        static float Cross(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

        static Vector3 Painted(SKBitmap picture, Vector2 at)
        {
            var color = picture.GetPixel(Math.Clamp((int)(at.X * picture.Width), 0, picture.Width - 1), Math.Clamp((int)((1 - at.Y) * picture.Height), 0, picture.Height - 1));
            return new Vector3(color.Red, color.Green, color.Blue) / 255;
        }

        /// <summary>A lit tone and a shade with a soft edge between them.</summary>
        Vector3 Tone(Vector3 normal)
        {
            var lit = Math.Clamp((Vector3.Dot(Vector3.Normalize(normal), sun) - 0.05f) / 0.3f, 0, 1);
            return Vector3.Lerp(new Vector3(0.8f, 0.74f, 0.78f), new Vector3(1.04f), lit * lit * (3 - 2 * lit));
        }

        static Vector3 Rgb(uint color) => new(color & 255, color >> 8 & 255, color >> 16 & 255);

        static uint Pack(Vector3 color)
        {
            var limited = Vector3.Clamp(color, Vector3.Zero, new Vector3(255));
            return (uint)limited.X | (uint)limited.Y << 8 | (uint)limited.Z << 16 | 255u << 24;
        }

        public SKBitmap ToBitmap()
        {
            using var drawn = new SKBitmap(new SKImageInfo(pixels, pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
            MemoryMarshal.AsBytes(colors.AsSpan()).CopyTo(drawn.GetPixelSpan());
            return drawn.Resize(new SKImageInfo(pixels / Finer, pixels / Finer, SKColorType.Rgba8888, SKAlphaType.Premul), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }
}
