using System.Text.RegularExpressions;

namespace MatchCore;

/// <summary>The words for board objects in level files and reports: "red", "box 2", "ice 1".</summary>
public static partial class PieceWords
{
    // The kinds of a family differ in their points only, curtains in their number: id = First + points - 1.
    static readonly (string Word, int First, int MostPoints)[] Families =
    [
        ("red", 50001, 0), ("yellow", 50002, 0), ("blue", 50003, 0), ("green", 50004, 0), ("pink", 50005, 0), ("sea", 50006, 0),
        ("row bomb", PieceIds.Row, 0), ("column bomb", PieceIds.Column, 0), ("area bomb", PieceIds.Area, 0),
        ("rainbow", PieceIds.Rainbow, 0), ("plane", PieceIds.Plane, 0), ("rainbow plane", PieceIds.RainbowPlane, 0), ("cross bomb", PieceIds.Cross, 0),
        ("drop item", PieceIds.DropItem, 0),
        ("box", 50011, 5), ("falling box", 50081, 5),
        ("red box", 50121, 5), ("yellow box", 50126, 5), ("blue box", 50131, 5), ("green box", 50136, 5), ("pink box", 50141, 5), ("sea box", 50146, 5),
        ("ice", 40001, 5), ("wallpaper", PieceIds.Wallpaper, 0),
        ("rope", 60001, 2), ("jelly", 60003, 5),
        ("wall", PieceIds.Wall, 0),
        ("red key", 500010, 0), ("yellow key", 500020, 0), ("blue key", 500030, 0), ("green key", 500040, 0), ("pink key", 500050, 0), ("sea key", 500060, 0),
        ("coin", PieceIds.Coin, 0), ("camera", 50091, 0), ("phonograph", 50421, 0), ("statue", 50301, 5), ("ice cube", 50391, 3), ("bow knot", 50451, 4),
        ("chained box", 50061, 0), ("worm down", 50067, 0), ("worm left", 50068, 0), ("worm up", 50069, 0), ("worm right", 50070, 0), ("big box", 50071, 5),
        ("pipe", 50151, 5), ("lying pipe", 50156, 5), ("rubber ball", 50250, 0), ("vacuum", 50411, 0),
        ("question box", 50311, 5), ("drop box", 50321, 5), ("pumpkin box", 50361, 4), ("pumpkin", 50371, 2), ("cat food", 50431, 0), ("lying cat food", 50432, 0), ("standing cat food", 50433, 0), ("cat food box", 50441, 4),
        ("cat house", 50331, 5), ("house with cat", 50341, 5), ("flowerpot", 50351, 3), ("vine", 60101, 3),
        ("sculpture ice", 40061, 0), ("sculpture", 50381, 2), ("red floor", 40071, 0), ("yellow floor", 40072, 0), ("blue floor", 40073, 0), ("green floor", 40074, 0),
        ("pink floor", 40075, 0), ("sea floor", 40076, 0), ("belt", 40101, 0),
        ("curtain", 60008, 6), ("roulette", 60020, 0), ("puzzle piece", 50401, 5), ("picture", 60111, 2),
    ];

    // What the numbers mean that some things need; all other words there are those of things.
    static readonly Dictionary<string, int> Arguments = new()
    {
        ["up"] = 0, ["down"] = 1, ["left"] = 2, ["right"] = 3, ["up-left"] = 4, ["up-right"] = 5, ["down-left"] = 6, ["down-right"] = 7,
        ["lying"] = 0, ["standing"] = 1, ["head"] = 0, ["middle"] = 1, ["tail"] = 2, ["no"] = 0, ["yes"] = 1,
    };

    [GeneratedRegex(@"^(?<word>[a-z ]+?)( (?<points>\d))?( \((?<arguments>[^)]*)\))?$")]
    private static partial Regex Named();

    /// <summary>The text of a map's cell for "box 2" or "vacuum (red 8 right 5)"; null when there is no such thing.</summary>
    public static string? CellText(string named)
    {
        if (Named().Match(named) is not { Success: true } match) return null;
        var points = match.Groups["points"] is { Success: true } number ? number.Value[0] - '0' : 0;
        if (!TryId(match.Groups["word"].Value, points, out var id)) return null;
        var arguments = match.Groups["arguments"].Value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Argument).ToList();
        if (arguments.Contains(-1)) return null;
        return arguments.Count == 0 ? $"{id}" : $"{id}:{string.Join(',', arguments)}";
    }

    static int Argument(string word) =>
        int.TryParse(word, out var number) || Arguments.TryGetValue(word, out number) || TryId(word.Replace('-', ' '), 0, out number) ? number : -1;

    /// <summary>The id for a word and a number of points; the number must be 0 for kinds without points.</summary>
    public static bool TryId(string word, int points, out int id)
    {
        id = 0;
        foreach (var (name, first, most) in Families)
        {
            if (name != word) continue;
            if (most == 0 ? points != 0 : points < 1 || points > most) return false;
            id = most == 0 ? first : first + points - 1;
            return true;
        }
        return false;
    }

    /// <summary>The target that all kinds of this word count for.</summary>
    public static bool TryTarget(string word, out int collectId)
    {
        var family = Array.Find(Families, family => family.Word == word);
        var kind = StandardKinds.Table[StandardKinds.Table.Number(family.First)];
        collectId = kind.CollectId != 0 ? kind.CollectId : kind.PointCollectId;
        return family.Word != null;
    }

    /// <summary>The word for a target: "box" for boxes of any number of points.</summary>
    public static string OfTarget(int collectId) => Array.Find(Families, family => family.First == collectId).Word ?? collectId.ToString();

    public static string Of(int id)
    {
        foreach (var (name, first, most) in Families)
        {
            if (id == first && most == 0) return name;
            if (id >= first && id < first + most) return $"{name} {id - first + 1}";
        }
        return id.ToString();
    }
}
