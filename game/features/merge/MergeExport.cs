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

    /// <summary>Sets what the player could make next: two of "part" become "finer". Those that wait in the bag come first. Without any two, "isPair" is false; without anything to merge, nothing is set.</summary>
    public static void GetRecipe(LuaTable recipe)
    {
        if (PlayerController.Instance.PlayerDataService.OnlineBag.GetCanMergeItems().MaxBy(static item => (item.count > 1, item.count - item.inUse)) is not { } part) return;
        (recipe["part"], recipe["isPair"]) = (part.id, part.count > 1);
        recipe["finer"] = PlayerController.Instance.GetFreeBuildFurnitureByItemId(part.id).nextLevelId;
    }

    /// <inheritdoc cref="MergeItemService.HasPairs"/>
    public static bool HasPairs() => MergeItemService.HasPairs;
}
