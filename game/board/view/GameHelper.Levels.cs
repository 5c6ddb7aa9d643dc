using tbl;

// The order in which levels are played.
public static partial class GameHelper
{
    /// <summary>The level's place in the order, from 1; 0 for one that stands outside, such as a hidden level.</summary>
    public static int GetMapIndexByID(int mapId)
    {
        foreach (var row in NormalMapSequenceBaseUtility.Instance.Data.Values)
            if (row.mapid == mapId) return row.sequence;
        return 0;
    }

    /// <summary>The first level; 0 when there are none.</summary>
    public static int GetStartLevelID() => NormalMapSequenceBaseUtility.Instance.Get(1)?.mapid ?? 0;

    /// <summary>How many levels are on offer: all, or as many as the constants say.</summary>
    public static int GetLastLevelIndex()
    {
        var all = NormalMapSequenceBaseUtility.Instance.Data.Count;
        return int.TryParse(ConstTableUtility.Instance.Get("last_level_index")?.val, out var last) && last >= 1 && last <= all ? last : all;
    }

    /// <summary>The level after this one, the first after 0; a level that none follows stays.</summary>
    public static int GetNextLevelID(int mapId)
    {
        if (mapId == 0) return GetStartLevelID();
        var index = GetMapIndexByID(mapId);
        return index > 0 && index < GetLastLevelIndex() ? NormalMapSequenceBaseUtility.Instance.Get(index + 1)?.mapid ?? mapId : mapId;
    }
}
