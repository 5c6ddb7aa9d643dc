namespace Engine.Text;

/// <summary>The letters that a text is written in: a regular and a bold face, and the machine's own fonts for what both lack.</summary>
public sealed class Font
{
    static readonly Dictionary<string, Font> Known = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>For everything that is read.</summary>
    public static readonly Font Body = new("Body", "Nunito_700Bold.ttf", "Nunito_900Black.ttf", roundness: 0.008f);

    /// <summary>For what calls: titles, buttons, counters. Its corners are round and its strokes thick.</summary>
    public static readonly Font Title = new("Title", "Nunito_700Bold.ttf", "Nunito_900Black.ttf", roundness: 0.026f);

    /// <summary>Written by hand, with small letters: give them half as much again as others.</summary>
    public static readonly Font Hand = new("Hand", "Caveat_700Bold.ttf", "Caveat_700Bold.ttf");

    const float Scale = 1.03f;

    readonly Lazy<Face> regular, bold;   // most of a game is read without a handwriting
    readonly Dictionary<int, Glyph> glyphs = [];

    /// <param name="roundness">Widens every stroke by this fraction of the font size, with round corners.</param>
    public Font(string name, string regularFile, string boldFile, float roundness = 0)
    {
        Name = name;
        Roundness = roundness;
        (regular, bold) = (new(() => Open(regularFile)), new(() => Open(boldFile)));
        Known[name] = this;
    }

    public string Name { get; }
    internal float Roundness { get; }
    internal float Ascent => regular.Value.Ascent;
    internal float Descent => regular.Value.Descent;

    /// <summary>The font of that name, as content files give it.</summary>
    public static Font Parse(string name) => Known.TryGetValue(name, out var font)
        ? font
        : throw new FormatException($"\"{name}\" is none of the fonts {string.Join(", ", Known.Keys)}.");

    public override string ToString() => Name;

    /// <summary>The shape of a letter; one that no font has shows as a box.</summary>
    internal Glyph Find(int character, bool isBold)
    {
        var key = isBold ? ~character : character;
        if (glyphs.TryGetValue(key, out var glyph)) return glyph;
        var own = (isBold ? bold : regular).Value;
        var face = own.Has(character) ? own : SystemFonts.For(character) ?? own;
        glyph = face.Find(character);
        return glyphs[key] = glyph with { Advance = glyph.Advance + (glyph.Advance > 0 ? 2 * Roundness : 0) };
    }

    static Face Open(string file)
    {
        var path = Path.Combine(Folders.Program, "fonts", file);
        return Face.Open(path, Scale) ?? throw new FileNotFoundException($"The font file {path} is missing or broken. The build copies it there.");
    }
}
