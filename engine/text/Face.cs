using SkiaSharp;

namespace Engine.Text;

/// <summary>One font file: which letters it has, how wide they are and what they look like. Sizes count in units of the font size.</summary>
sealed class Face
{
    const float RulerSize = 512;
    const float Low = 0.03f;   // what hangs below the line, as a comma does, weighs less than capitals
    readonly SKTypeface typeface;
    readonly SKFont ruler;
    readonly float scale;

    /// <param name="scale">Makes the letters larger in lines of the same height, where a font was designed with small ones.</param>
    public Face(SKTypeface typeface, float scale = 1)
    {
        (this.typeface, this.scale) = (typeface, scale);
        ruler = Pen(RulerSize);
        var (metrics, height) = (ruler.Metrics, (ruler.Metrics.Descent - ruler.Metrics.Ascent) / RulerSize / scale);
        Ascent = (height + metrics.CapHeight / RulerSize) / 2 + Low;
        Descent = height - Ascent;
    }

    public float Ascent { get; }
    public float Descent { get; }

    public static Face? Open(string file, float scale = 1) => File.Exists(file) && SKTypeface.FromFile(file) is { } typeface ? new Face(typeface, scale) : null;

    public bool Has(int character) => ruler.GetGlyph(character) != 0;

    /// <summary>The letter's shape, or the font's box for unknown ones.</summary>
    public Glyph Find(int character)
    {
        var id = ruler.GetGlyph(character);
        return new Glyph(this, id, ruler.MeasureText([id]) / RulerSize);
    }

    /// <summary>A font of that many pixels, with letters as wide as they were designed whatever the size.</summary>
    public SKFont Pen(float pixels, bool slanted = false) => new(typeface, pixels * scale)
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
