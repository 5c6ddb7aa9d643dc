using System.Text.RegularExpressions;
using Engine.Content;

namespace ContentBuild;

/// <summary>The colours that pictures, models and templates name as "var(--leaf)", so that one change recolours all of them.</summary>
static partial class Palette
{
    public const string File = "art/palette.css";

    /// <summary>The text with the real colours in place of their names.</summary>
    public static string Resolve(string text, Source source, string root)
    {
        if (!text.Contains("var(--")) return text;
        var colors = Definition().Matches(System.IO.File.ReadAllText(Path.Combine(root, File)))
            .ToDictionary(static match => match.Groups[1].Value, static match => match.Groups[2].Value);
        return Use().Replace(text, use => colors.TryGetValue(use.Groups[1].Value, out var color) ? color
            : throw source.Error(text.AsSpan(0, use.Index).Count('\n') + 1, $"{File} has no colour \"{use.Groups[1].Value}\".{Guess.Of(use.Groups[1].Value, colors.Keys)}"));
    }

    [GeneratedRegex(@"--([\w-]+)\s*:\s*(#[0-9a-fA-F]+)")]
    private static partial Regex Definition();

    [GeneratedRegex(@"var\(--([\w-]+)\)")]
    private static partial Regex Use();
}
