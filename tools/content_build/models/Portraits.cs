using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Drawing;
using SkiaSharp;

namespace ContentBuild;

/// <summary>Draws the models of furniture as pictures for the bag, in the tones and lines that the game gives them: "home/chair" is both a shape and a picture.</summary>
static class Portraits
{
    const int Size = 200, Finer = 3;   // interface units; pixels of the drawing for each of the picture
    const int Pixels = (int)(Size * Art.Density) * Finer;
    const float Filled = 0.86f, Line = 0.0075f;   // parts of the picture

    /// <summary>From the model to the eye, which looks down on its front from the left.</summary>
    static readonly Matrix4x4 View = Matrix4x4.CreateRotationY(-0.62f) * Matrix4x4.CreateRotationX(-0.5f);
    static readonly Vector3 Sun = Vector3.Normalize(new Vector3(-0.45f, 0.8f, -0.55f));   // towards it, as the eye sees it

    public static readonly Step Step = new("models/home/**.xml", Run) { By = Grouping.Folder, Reads = $"{Palette.File} {Models.Parts}", Code = [Step.Engine] };

    static void Run(Job job)
    {
        var pictures = new Art.Picture[job.Sources.Count];
        Parallel.For(0, pictures.Length, i => pictures[i] = new(job.Sources[i].Path, Draw(Models.Make(job.Sources[i])), new Vector2(Size), new float[4], [0.5f, 0.5f]));
        Art.WriteAtlas(job, [.. pictures]);
        foreach (var picture in pictures) picture.Bitmap.Dispose();
    }

    static SKBitmap Draw(Mesh mesh)
    {
        var places = Array.ConvertAll(mesh.Vertices, static corner => Vector3.Transform(corner.Position, View));
        var (low, high) = (places.Aggregate(Vector3.Min), places.Aggregate(Vector3.Max));
        var scale = Pixels * Filled / Math.Max(high.X - low.X, high.Y - low.Y);
        var middle = (low + high) / 2;
        for (var i = 0; i < places.Length; i++) places[i] = new Vector3(Pixels / 2 + (places[i].X - middle.X) * scale, Pixels / 2 - (places[i].Y - middle.Y) * scale, places[i].Z * scale);

        var canvas = new Canvas();
        var outline = mesh.Vertices.Select((corner, i) => places[i] + Outline(corner.Line, scale)).ToArray();
        for (var i = 0; i < mesh.Indices.Length; i += 3) canvas.Fill(mesh, outline, i, isLine: true);
        for (var i = 0; i < mesh.Indices.Length; i += 3) canvas.Fill(mesh, places, i, isLine: false);
        return canvas.ToBitmap();
    }

    /// <summary>How far the line stands off from a corner: the shape is drawn larger behind itself.</summary>
    static Vector3 Outline(uint line, float scale)
    {
        var (width, nearer) = OutlineCorner.Unpack(line);
        var away = Vector3.TransformNormal(width, View) * (Line * Pixels);
        return new Vector3(away.X, -away.Y, -nearer * scale);
    }

    /// <summary>Pixels that know how far away they are.</summary>
    sealed class Canvas
    {
        readonly uint[] colors = new uint[Pixels * Pixels];
        readonly float[] depths = Enumerable.Repeat(float.MaxValue, Pixels * Pixels).ToArray();

        /// <param name="isLine">Fills the inner sides, in a deeper colour: what is seen of them is the line.</param>
        public void Fill(Mesh mesh, Vector3[] places, int first, bool isLine)
        {
            var (ia, ib, ic) = (mesh.Indices[first], mesh.Indices[first + 1], mesh.Indices[first + 2]);
            var (a, b, c) = (places[ia], places[ib], places[ic]);
            var area = Cross(a, b, c);
            if (area == 0 || area > 0 == isLine) return;
            var (left, right) = ((int)Math.Max(Math.Min(a.X, Math.Min(b.X, c.X)), 0), (int)Math.Min(Math.Max(a.X, Math.Max(b.X, c.X)) + 1, Pixels - 1));
            var (top, bottom) = ((int)Math.Max(Math.Min(a.Y, Math.Min(b.Y, c.Y)), 0), (int)Math.Min(Math.Max(a.Y, Math.Max(b.Y, c.Y)) + 1, Pixels - 1));
            for (var y = top; y <= bottom; y++)
                for (var x = left; x <= right; x++)
                {
                    var at = new Vector3(x + 0.5f, y + 0.5f, 0);
                    var (u, v, w) = (Cross(b, c, at) / area, Cross(c, a, at) / area, Cross(a, b, at) / area);
                    if (u < 0 || v < 0 || w < 0) continue;
                    var depth = u * a.Z + v * b.Z + w * c.Z;
                    if (depth >= depths[x + y * Pixels]) continue;
                    depths[x + y * Pixels] = depth;
                    var (va, vb, vc) = (mesh.Vertices[ia], mesh.Vertices[ib], mesh.Vertices[ic]);
                    var color = u * Rgb(va.Color) + v * Rgb(vb.Color) + w * Rgb(vc.Color);
                    colors[x + y * Pixels] = Pack(isLine ? color * new Vector3(0.5f, 0.36f, 0.36f) : color * Tone(Vector3.TransformNormal(u * va.Normal + v * vb.Normal + w * vc.Normal, View)));
                }
        }

        static float Cross(Vector3 a, Vector3 b, Vector3 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);

        /// <summary>A lit tone and a shade with a soft edge between them.</summary>
        static Vector3 Tone(Vector3 normal)
        {
            var lit = Math.Clamp((Vector3.Dot(Vector3.Normalize(normal), Sun) - 0.05f) / 0.3f, 0, 1);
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
            using var drawn = new SKBitmap(new SKImageInfo(Pixels, Pixels, SKColorType.Rgba8888, SKAlphaType.Premul));
            MemoryMarshal.AsBytes(colors.AsSpan()).CopyTo(drawn.GetPixelSpan());
            return drawn.Resize(new SKImageInfo(Pixels / Finer, Pixels / Finer, SKColorType.Rgba8888, SKAlphaType.Premul), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
    }
}
