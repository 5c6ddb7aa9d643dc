namespace MatchCore;

/// <summary>The words for board objects in level files and reports: "red", "box 2", "ice 1".</summary>
public static class PieceWords
{
    // The kinds of a family differ in their points only: id = First + points - 1.
    static readonly (string Word, int First, int MostPoints)[] Families =
    [
        ("red", 50001, 0), ("yellow", 50002, 0), ("blue", 50003, 0), ("green", 50004, 0), ("pink", 50005, 0), ("sea", 50006, 0),
        ("row bomb", PieceIds.Row, 0), ("column bomb", PieceIds.Column, 0), ("area bomb", PieceIds.Area, 0),
        ("rainbow", PieceIds.Rainbow, 0), ("plane", PieceIds.Plane, 0),
        ("drop item", PieceIds.DropItem, 0),
        ("box", 50011, 5), ("falling box", 50081, 5),
        ("red box", 50121, 5), ("yellow box", 50126, 5), ("blue box", 50131, 5), ("green box", 50136, 5), ("pink box", 50141, 5), ("sea box", 50146, 5),
        ("ice", 40001, 5), ("wallpaper", PieceIds.Wallpaper, 0),
        ("rope", 60001, 2), ("jelly", 60003, 5),
        ("wall", PieceIds.Wall, 0),
    ];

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
        collectId = family.Word?.EndsWith(" box") == true && family.First != 50081 ? 50121 : family.First;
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
