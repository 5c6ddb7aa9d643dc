using System.Globalization;
using System.Text.Json;
using tbl;

/// <summary>The ways that a conversation can take: lists of lines, all of one length. Where they part for the first time the player chooses.</summary>
/// <example>[[1, 2, 3], [1, 12, 13]] begins with line 1; then the player says 2 or 12, and hears 3 or 13.</example>
public static class DialogueBranches
{
    public static List<List<int>> Of(DialogueGroup group)
    {
        if (string.IsNullOrEmpty(group.dialogue_selection_ids)) return [];
        var branches = Read(group.dialogue_selection_ids);
        if (branches.Count == 0) VXDebug.LogError("[FShowDialogueGroupEvent][RefreshDialogueGroup]Json格式有误!!!");
        else if (branches.Exists(branch => branch.Count != branches[0].Count))
        {
            VXDebug.LogError("[FShowDialogueGroupEvent][RefreshDialogueGroup]选择对话组个数不相等!!!");
            var shortest = branches.Min(static branch => branch.Count);
            foreach (var branch in branches) branch.RemoveRange(shortest, branch.Count - shortest);
        }
        return branches;
    }

    static List<List<int>> Read(string json)
    {
        try
        {
            using var read = JsonDocument.Parse(json);
            return [.. read.RootElement.EnumerateArray().Select(static branch => branch.EnumerateArray()
                .Select(static line => int.Parse(line.ToString(), CultureInfo.InvariantCulture)).ToList())];
        }
        catch (Exception mistake) when (mistake is JsonException or InvalidOperationException or FormatException or OverflowException)
        {
            return [];
        }
    }

    /// <summary>What the player can say in the place of a line; nothing where there is no choice.</summary>
    public static List<int> Options(List<List<int>> branches, int line)
    {
        if (branches.Count < 2) return [];
        var parting = Enumerable.Range(0, branches[0].Count).Cast<int?>().FirstOrDefault(at => branches.Exists(branch => branch[at!.Value] != branches[0][at.Value]));
        if (parting is not { } place) return [];
        List<int> options = [.. branches.Select(branch => branch[place]).Distinct()];
        return options.Contains(line) ? options : [];
    }
}
