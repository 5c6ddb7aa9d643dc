using System.Globalization;

namespace Engine.Text;

/// <summary>The looks of letters inside a text, as tags change them.</summary>
record struct Looks(bool Bold, bool Italic, float Size, Color? Color);

/// <summary>Reads the tags b, i, size and color, nested in each other. What is no proper tag shows as it is written.</summary>
sealed class Tags
{
    static readonly Dictionary<string, Color> Names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["white"] = Color.White, ["black"] = Color.Black, ["red"] = new(1, 0, 0), ["green"] = new(0, 0.5f, 0), ["lime"] = new(0, 1, 0),
        ["blue"] = new(0, 0, 1), ["yellow"] = new(1, 1, 0), ["orange"] = new(1, 0.65f, 0), ["purple"] = new(0.5f, 0, 0.5f),
        ["cyan"] = new(0, 1, 1), ["magenta"] = new(1, 0, 1), ["brown"] = new(0.65f, 0.16f, 0.16f), ["grey"] = new(0.5f, 0.5f, 0.5f),
        ["silver"] = new(0.75f, 0.75f, 0.75f), ["navy"] = new(0, 0, 0.5f), ["maroon"] = new(0.5f, 0, 0), ["olive"] = new(0.5f, 0.5f, 0),
        ["teal"] = new(0, 0.5f, 0.5f),
    };

    static readonly Dictionary<string, Color>.AlternateLookup<ReadOnlySpan<char>> ByName = Names.GetAlternateLookup<ReadOnlySpan<char>>();

    readonly List<(char Kind, Looks Before)> open = [];

    public void Clear() => open.Clear();

    /// <summary>Takes the tag at the start of the rest, and tells how long it is; 0 where none stands there.</summary>
    public int Read(ReadOnlySpan<char> rest, ref Looks looks)
    {
        var end = rest.IndexOf('>');
        if (end < 2) return 0;
        var tag = rest[1..end];
        return (tag[0] == '/' ? Close(tag[1..], ref looks) : Open(tag, ref looks)) ? end + 1 : 0;
    }

    bool Open(ReadOnlySpan<char> tag, ref Looks looks)
    {
        var before = looks;
        if (tag is "b") looks.Bold = true;
        else if (tag is "i") looks.Italic = true;
        else if (tag.StartsWith("size=") && float.TryParse(Value(tag), CultureInfo.InvariantCulture, out var size)) looks.Size = size;
        else if (tag.StartsWith("color=") && TryColor(Value(tag), out var color)) looks.Color = color;
        else return false;
        open.Add((tag[0], before));
        return true;
    }

    bool Close(ReadOnlySpan<char> name, ref Looks looks)
    {
        if (open.Count == 0 || name is not ("b" or "i" or "size" or "color") || open[^1].Kind != name[0]) return false;
        looks = open[^1].Before;
        open.RemoveAt(open.Count - 1);
        return true;
    }

    static ReadOnlySpan<char> Value(ReadOnlySpan<char> tag) => tag[(tag.IndexOf('=') + 1)..].Trim("\"'");

    static bool TryColor(ReadOnlySpan<char> text, out Color color) => text.StartsWith("#") ? Color.TryParse(text, out color) : ByName.TryGetValue(text, out color);
}
