using SkiaSharp;

namespace Engine.Text;

/// <summary>Finds installed fonts for letters that the game's own fonts lack, such as Chinese ones in names of players.</summary>
static class SystemFonts
{
    static readonly string[] Folders =
    [
        "/usr/share/fonts", "/usr/local/share/fonts",
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".local/share/fonts"),
    ];

    static readonly List<Face> Opened = [];
    static Queue<string>? unopened;

    /// <summary>A face that has the letter, or null where no font of the machine has it.</summary>
    public static Face? For(int character)
    {
        if (Opened.Find(face => face.Has(character)) is { } known) return known;
        if (SKFontManager.Default.MatchCharacter(character) is { } match) return Keep(new Face(match));

        // The font manager knows no fonts on Linux, so the files are tried one by one, only until one has the letter.
        unopened ??= new Queue<string>(Folders.Where(Directory.Exists).SelectMany(Files).OrderBy(Rank));
        while (unopened.TryDequeue(out var file))
        {
            if (Face.Open(file) is { } face && Keep(face).Has(character)) return face;
        }
        return null;
    }

    static Face Keep(Face face)
    {
        Opened.Add(face);
        return face;
    }

    static IEnumerable<string> Files(string folder) =>
        Directory.EnumerateFiles(folder, "*", new EnumerationOptions { RecurseSubdirectories = true, IgnoreInaccessible = true })
            .Where(static file => Path.GetExtension(file) is ".ttf" or ".otf" or ".ttc");

    /// <summary>Wide fonts first: they are the likeliest to help.</summary>
    static int Rank(string file)
    {
        var name = Path.GetFileName(file);
        if (name.Contains("CJK") || name.Contains("wqy")) return 0;
        return name.Contains("Sans") && name.Contains("Regular") || name == "DejaVuSans.ttf" ? 1 : 2;
    }
}
