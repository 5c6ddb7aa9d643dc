using Engine.Content;

namespace Engine;

/// <summary>What players read, by the keys that code and content carry. A key is a name or a whole text, in any language.</summary>
public sealed class Texts
{
    const string Language = "texts/en";
    readonly Dictionary<string, string> entries = [];

    /// <summary>The player's text; the key itself where there is none.</summary>
    public static string Of(string key) => PerWorld<Catalogue>.Current.Texts.entries.GetValueOrDefault(key, key);

    /// <summary>Whether players read words there, and not the key.</summary>
    public bool Has(string key) => entries.GetValueOrDefault(key, "").Length > 0;

    /// <summary>Reads lines like "key = text". "#" begins a remark, and "\n" stands for a new line on both sides.</summary>
    internal static Texts Read(ContentFile file)
    {
        var texts = new Texts();
        var number = 0;
        foreach (var line in file.Text.Split('\n'))
        {
            number++;
            if (string.IsNullOrWhiteSpace(line) || line.StartsWith('#')) continue;
            if (line.Split(" = ", 2, StringSplitOptions.TrimEntries) is not [{ Length: > 0 } key, var text]) throw file.Error(number, "A line is written as: key = text.");
            if (!texts.entries.TryAdd(key.Replace("\\n", "\n"), text.Replace("\\n", "\n"))) throw file.Error(number, $"\"{key}\" has a text already, further up.");
        }
        return texts;
    }

    sealed class Catalogue
    {
        public readonly Texts Texts = Assets.Load<Texts>(Language) ?? new Texts();
    }
}
