using System.Text.RegularExpressions;

namespace MatchCore;

/// <summary>The words for board objects in level files and reports: "red", "box 2", "ice 1". They are the names of the piece table.</summary>
public static partial class PieceWords
{
    // What the numbers mean that some things need; all other words there are those of things.
    static readonly Dictionary<string, int> Arguments = new()
    {
        ["up"] = 0, ["down"] = 1, ["left"] = 2, ["right"] = 3, ["up-left"] = 4, ["up-right"] = 5, ["down-left"] = 6, ["down-right"] = 7,
        ["lying"] = 0, ["standing"] = 1, ["head"] = 0, ["middle"] = 1, ["tail"] = 2, ["no"] = 0, ["yes"] = 1,
    };

    [GeneratedRegex(@"^(?<word>[a-z ]+?)( (?<number>\d))?( \((?<arguments>[^)]*)\))?$")]
    private static partial Regex Named();

    /// <summary>The text of a map's cell for "box 2" or "vacuum (red 8 right 5)"; null when there is no such thing.</summary>
    public static string? CellText(this KindTable kinds, string named)
    {
        if (Named().Match(named) is not { Success: true } match) return null;
        var number = match.Groups["number"] is { Success: true } digit ? digit.Value[0] - '0' : 0;
        if (!kinds.TryId(match.Groups["word"].Value, number, out var id)) return null;
        var arguments = match.Groups["arguments"].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(kinds.Argument).ToList();
        if (arguments.Contains(-1)) return null;
        return arguments.Count == 0 ? $"{id}" : $"{id}:{string.Join(',', arguments)}";
    }

    static int Argument(this KindTable kinds, string word) =>
        int.TryParse(word, out var number) || Arguments.TryGetValue(word, out number) || kinds.TryId(word.Replace('-', ' '), 0, out number) ? number : -1;

    /// <summary>The id for a word and a number; the number is 0 for a kind that has its name for itself.</summary>
    public static bool TryId(this KindTable kinds, string word, int number, out int id)
    {
        var named = kinds.Named(word);
        var isKnown = number == 0 ? named.Length == 1 : number <= named.Length && (named.Length > 1 || named[0].Points > 0);
        id = isKnown ? named[Math.Max(number - 1, 0)].Id : 0;
        return isKnown;
    }

    /// <summary>The target that all kinds of this word count for.</summary>
    public static bool TryTarget(this KindTable kinds, string word, out int collectId)
    {
        collectId = kinds.Named(word) is [var first, ..] ? first.CollectId != 0 ? first.CollectId : first.PointCollectId : 0;
        return collectId != 0;
    }

    /// <summary>The word for a target: "box" for boxes of any number of points.</summary>
    public static string WordOfTarget(this KindTable kinds, int collectId) => kinds.Of(collectId) is { Id: > 0, Name: var name } ? name : $"{collectId}";

    public static string WordOf(this KindTable kinds, int id)
    {
        var kind = kinds.Of(id);
        var named = kinds.Named(kind.Name);
        return kind.Id == 0 ? $"{id}" : named.Length > 1 ? $"{kind.Name} {Array.IndexOf(named, kind) + 1}" : kind.Name;
    }
}
