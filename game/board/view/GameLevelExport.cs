using tbl;

/// <summary>What a level's row in the order of levels says.</summary>
public static partial class GameLevelExport
{
    /// <summary>The picture behind the level's board; empty for the usual one.</summary>
    public static string GetMapBgNameById(int levelId)
    {
        foreach (var row in NormalMapSequenceBaseUtility.Instance.Data.Values)
            if (row.mapid == levelId) return row.map_bg_name;
        return "";
    }
}
