using System.Numerics;
using Engine.Drawing;
using SkiaSharp;

namespace Engine.Text;

/// <summary>What a letter needs to be drawn: its shape at a size in pixels, widened by a stroke counted in quarter pixels.</summary>
readonly record struct GlyphKey(Face Face, ushort Id, ushort Pixels, ushort Stroke, bool Slanted);

/// <summary>A drawn letter: its part of the texture, and its corner and size in pixels as seen from the pen, y up.</summary>
readonly record struct GlyphPatch(Vector2 UvMin, Vector2 UvMax, Vector2 Corner, Vector2 Size);

/// <summary>The one texture with every letter shape that texts show, so that they share draw calls. Shapes are drawn when first needed.</summary>
sealed class GlyphAtlas
{
    const int FirstSize = 1024, LargestSize = 4096, Margin = 1;
    const int Soon = 600;   // frames

    readonly Dictionary<GlyphKey, GlyphPatch> patches = [];
    readonly List<Shelf> shelves = [];
    int size = FirstSize, used, began;

    public GlyphAtlas() => Texture = Begin();

    public static GlyphAtlas Current => PerWorld<GlyphAtlas>.Current;

    public Texture Texture { get; private set; }

    /// <summary>Changes when the texture was full and began anew: what was drawn from it must be looked up again.</summary>
    public int Version { get; private set; }

    public GlyphPatch Find(in GlyphKey key)
    {
        if (patches.TryGetValue(key, out var patch)) return patch;
        return patches[key] = Draw(key);
    }

    GlyphPatch Draw(in GlyphKey key)
    {
        using var pen = key.Face.Pen(key.Pixels, key.Slanted);
        using var outline = pen.GetGlyphPath(key.Id);
        var stroke = key.Stroke / 4f;
        var bounds = outline is null ? SKRect.Empty : SKRect.Inflate(outline.TightBounds, stroke + Margin, stroke + Margin);
        if (outline is null || outline.IsEmpty) return default;

        var (left, top) = ((int)MathF.Floor(bounds.Left), (int)MathF.Floor(bounds.Top));
        var (width, height) = ((int)MathF.Ceiling(bounds.Right) - left, (int)MathF.Ceiling(bounds.Bottom) - top);
        if (width > FirstSize || height > FirstSize) return default;

        using var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var canvas = new SKCanvas(picture);
        using var paint = new SKPaint
        {
            IsAntialias = true,
            Color = SKColors.White,
            Style = stroke > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
            StrokeWidth = 2 * stroke,
            StrokeJoin = SKStrokeJoin.Round,
        };
        canvas.Translate(-left, -top);
        canvas.DrawPath(outline, paint);

        var (x, y) = Place(width, height);
        Texture.Write(x, y, width, height, picture.GetPixelSpan());
        return new GlyphPatch(
            new Vector2(x, size - y - height) / size, new Vector2(x + width, size - y) / size, new Vector2(left, -top - height), new Vector2(width, height));
    }

    /// <summary>Room on a shelf of about that height; shelves are stacked from the top.</summary>
    (int X, int Y) Place(int width, int height)
    {
        for (var i = 0; i < shelves.Count; i++)
        {
            var shelf = shelves[i];
            if (height > shelf.Height || height < shelf.Height * 3 / 4 || shelf.Used + width > size) continue;
            shelves[i] = shelf with { Used = shelf.Used + width };
            return (shelf.Used, shelf.Y);
        }
        if (used + height > size)
        {
            StartOver();
            return Place(width, height);
        }
        shelves.Add(new Shelf(used, height, width));
        used += height;
        return (0, used - height);
    }

    /// <summary>It only grows when it is full soon: after a long time most of its letters are on no screen any more.</summary>
    void StartOver()
    {
        if (Time.Frame - began < Soon) size = Math.Min(size * 2, LargestSize);
        Texture = Begin();
        patches.Clear();
        shelves.Clear();
        used = 0;
        Version++;
    }

    Texture Begin()
    {
        began = Time.Frame;
        return new Texture(size, size, "Letters") { IsWhite = true };
    }

    readonly record struct Shelf(int Y, int Height, int Used);
}
