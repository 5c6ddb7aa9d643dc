using tbl;

// The order in which levels are played.
public static partial class GameHelper
{
    const string NoName = "99999";

    /// <summary>What the order says about a level; null for one that stands outside, such as a hidden level.</summary>
    public static NormalMapSequenceBase? GetMapSequence(int mapId)
    {
        foreach (var row in NormalMapSequenceBaseUtility.Instance.Data.Values)
            if (row.mapid == mapId) return row;
        return null;
    }

    /// <summary>The level's place in the order, from 1; 0 for one that stands outside.</summary>
    public static int GetMapIndexByID(int mapId) => GetMapSequence(mapId)?.sequence ?? 0;

    /// <summary>The number that players see, or "Bonus".</summary>
    public static string GetMapNameByID(int mapId) => GetMapSequence(mapId)?.mapName ?? NoName;

    /// <summary>The number that players see. A bonus level counts as the one before it, and a level outside the order comes after all.</summary>
    public static int GetMapNumber(int mapId)
    {
        var number = int.Parse(NoName);
        for (var index = GetMapIndexByID(mapId); index > 0; index--)
            if (int.TryParse(NormalMapSequenceBaseUtility.Instance.Get(index)?.mapName, out number)) break;
        return number;
    }

    /// <summary>What winning the level gives besides coins and stars; null when that is nothing.</summary>
    public static List<int>? GetMapRewardByID(int mapId) => GetMapSequence(mapId)?.rewardid;

    public static bool IsLastMap(int mapId) => GetMapIndexByID(mapId) >= GetLastLevelIndex();

    /// <summary>The level at a place in the order; 0 when none is on offer there.</summary>
    public static int GetIDByIndex(int index) => index <= GetLastLevelIndex() ? NormalMapSequenceBaseUtility.Instance.Get(index)?.mapid ?? 0 : 0;

    /// <summary>The first level; 0 when there are none.</summary>
    public static int GetStartLevelID() => NormalMapSequenceBaseUtility.Instance.Get(1)?.mapid ?? 0;

    /// <summary>Tells the highest place that was ever passed here; set by whoever keeps that.</summary>
    public static Func<int> MaxLevelIndex { get; set; } = static () => 0;

    /// <summary>How many levels are on offer: all, or as many as the constants say, but never fewer than were passed.</summary>
    public static int GetLastLevelIndex()
    {
        var all = NormalMapSequenceBaseUtility.Instance.Data.Count;
        return int.TryParse(ConstTableUtility.Instance.Get("last_level_index")?.val, out var last) && last >= 1 ? Math.Min(Math.Max(last, MaxLevelIndex()), all) : all;
    }

    /// <summary>The level after this one, the first after 0; a level that none follows stays.</summary>
    public static int GetNextLevelID(int mapId)
    {
        if (mapId == 0) return GetStartLevelID();
        var index = GetMapIndexByID(mapId);
        return index > 0 && index < GetLastLevelIndex() ? NormalMapSequenceBaseUtility.Instance.Get(index + 1)?.mapid ?? mapId : mapId;
    }
}
