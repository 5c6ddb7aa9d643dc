using Lua;

/// <summary>The merge board for scripts, which drive it by events: see <see cref="MergeItemUI"/>.</summary>
public static class MergeExport
{
    /// <summary>Sets the player's "name", how many copies found no place on the board as "BagCount", and how popular the player is: "level", and "progress" to the next one.</summary>
    public static void GetInfo(uint windowId, LuaTable table)
    {
        if (PanelService.GetWindowComponent<MergeItemUI>(windowId) is not { } board) return;
        (table["name"], table["BagCount"]) = (PlayerController.Instance.PlayerDataService.PlayerName, MergeItemService.BagRemainingCount(board.grids));
        (table["level"], table["progress"]) = (PopularityService.Instance.GetPopularityLevel(), PopularityService.Instance.GetNextProgress());
    }

    /// <inheritdoc cref="MergeItemService.HasPairs"/>
    public static bool HasPairs() => MergeItemService.HasPairs;
}
