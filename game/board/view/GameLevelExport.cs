using tbl;

/// <summary>What a level's row in the order of levels says.</summary>
public static partial class GameLevelExport
{
    /// <summary>The picture behind the level's board; empty for the usual one.</summary>
    public static string GetMapBgNameById(int levelId) =>
        NormalMapSequenceBaseUtility.Instance.Get(GameHelper.GetMapIndexByID(levelId))?.map_bg_name ?? "";
}
