using SkiaSharp;

namespace Engine.Text;

/// <summary>One font file: which letters it has, how wide they are and what they look like. Sizes count in units of the font size.</summary>
sealed class Face
{
    const float RulerSize = 512;
    readonly SKTypeface typeface;
    readonly SKFont ruler;

    public Face(SKTypeface typeface)
    {
        this.typeface = typeface;
        ruler = Pen(RulerSize);
        Ascent = -ruler.Metrics.Ascent / RulerSize;
        Descent = ruler.Metrics.Descent / RulerSize;
    }

    public float Ascent { get; }
    public float Descent { get; }

    public static Face? Open(string file) => File.Exists(file) && SKTypeface.FromFile(file) is { } typeface ? new Face(typeface) : null;

    public bool Has(int character) => ruler.GetGlyph(character) != 0;

    /// <summary>The letter's shape, or the font's box for unknown ones.</summary>
    public Glyph Find(int character)
    {
        var id = ruler.GetGlyph(character);
        return new Glyph(this, id, ruler.MeasureText([id]) / RulerSize);
    }

    /// <summary>A font of that many pixels, with letters as wide as they were designed whatever the size.</summary>
    public SKFont Pen(float pixels, bool slanted = false) => new(typeface, pixels)
    {
        Subpixel = true,
        LinearMetrics = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
        SkewX = slanted ? -0.22f : 0,
    };
}

/// <summary>The shape of a letter in a font file, and how far it moves the pen.</summary>
readonly record struct Glyph(Face Face, ushort Id, float Advance);
