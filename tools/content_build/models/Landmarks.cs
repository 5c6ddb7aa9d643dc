using System.Numerics;
using Engine.Drawing;
using SkiaSharp;

namespace ContentBuild;

/// <summary>Draws what stands on the map of the gardens and beside the road of levels, what a new day of the story is about, and what tasks bring. They are the gardens' own models, seen as the garden's camera sees them: a changed house changes the map.</summary>
/// <remarks>All have one scale, so that a bench is as large beside a house as it is in the garden. A picture stands on the place where its model does.</remarks>
static class Landmarks
{
    static readonly string[] Folders = ["models/map/", "models/days/", "models/tasks/"];
    const float Scale = 42;   // interface units for each unit of a model
    const float Line = 2.3f;   // interface units
    const float Filled = 0.6f;   // the rest is room for the shadow, and is cut off at last

    static readonly Matrix4x4 View = Matrix4x4.CreateRotationY(-0.4f) * Matrix4x4.CreateRotationX(-0.59f);

    public static readonly Step Step = new(string.Join(' ', Folders.Select(static folder => folder + "*.xml")), Run)
    {
        By = Grouping.Folder, Reads = $"{Palette.File} {Models.Parts} models/*.xml", Code = [],
    };

    public static bool Has(Source model) => Array.Exists(Folders, folder => model.Relative.StartsWith(folder, StringComparison.Ordinal));

    static void Run(Job job) => Portraits.Write(job, job.Name, [.. job.Sources.Select(static model => (Func<Art.Picture>)(() => Draw(model)))], Packing.LargestPage);   // collages of them need one

    static Art.Picture Draw(Source model)
    {
        var mesh = Models.Make(model, static shape => shape.Refine());
        var size = (int)(Extent(mesh) * Scale / Filled);
        using var drawn = new Portrait(size, View, Line / size, Filled) { Shade = 0.34f }.Draw([new(mesh)], out var foot);
        var (cut, seen) = (new SKBitmap(), Seen(drawn));
        using (var part = new SKBitmap())
        {
            drawn.ExtractSubset(part, seen);
            part.CopyTo(cut);
        }
        return new Art.Picture(model.Path, cut, new Vector2(seen.Width, seen.Height) / Art.Density, new float[4], [(foot.X - seen.Left) / seen.Width, (seen.Bottom - foot.Y) / seen.Height]);
    }

    static float Extent(Mesh mesh)
    {
        var places = Array.ConvertAll(mesh.Vertices, static corner => Vector3.Transform(corner.Position, View));
        var span = places.Aggregate(Vector3.Max) - places.Aggregate(Vector3.Min);
        return Math.Max(span.X, span.Y);
    }

    /// <summary>The part of a picture outside of which it is empty.</summary>
    static SKRectI Seen(SKBitmap picture)
    {
        const int least = 4;   // of 255; less isn't seen
        var pixels = picture.GetPixelSpan();
        var (left, top, right, bottom) = (picture.Width, picture.Height, 0, 0);
        for (var y = 0; y < picture.Height; y++)
            for (var x = 0; x < picture.Width; x++)
            {
                if (pixels[(y * picture.Width + x) * 4 + 3] < least) continue;
                (left, top, right, bottom) = (Math.Min(left, x), Math.Min(top, y), Math.Max(right, x + 1), Math.Max(bottom, y + 1));
            }
        return new SKRectI(left, top, right, bottom);
    }
}
