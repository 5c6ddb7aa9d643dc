using Lua;
using tbl;

/// <summary>The merge board for scripts, which drive it by events: see <see cref="MergeItemUI"/>.</summary>
public static class MergeExport
{
    /// <summary>Sets the player's "name", how many copies found no place on the board as "BagCount", the first of them as "BagNext", and how popular the player is: "level", and "progress" to the next one.</summary>
    public static void GetInfo(uint windowId, LuaTable table)
    {
        if (PanelService.GetWindowComponent<MergeItemUI>(windowId) is not { } board) return;
        (table["name"], table["BagCount"]) = (PlayerController.Instance.PlayerDataService.PlayerName, MergeItemService.BagRemainingCount(board.grids));
        table["BagNext"] = MergeItemService.NextInBag(board.grids);
        (table["level"], table["progress"]) = (PopularityService.Instance.GetPopularityLevel(), PopularityService.Instance.GetNextProgress());
    }

    /// <summary>Lists all furniture of which the player has two that can be merged: its "id", and how many of it are "free", as they don't stand in the home.</summary>
    public static void GetPairs(LuaTable pairs)
    {
        foreach (var pair in MergeItemService.Pairs) pairs[pairs.ArrayLength + 1] = new LuaTable { ["id"] = pair.id, ["free"] = pair.count - pair.inUse };
    }

    /// <summary>Whether there are several such pairs.</summary>
    public static bool HasChoice() => MergeItemService.Pairs.Skip(1).Any();

    /// <summary>What the player has that only lacks a twin, at best one with which it becomes something new, the plainest first, as its twin is the likeliest to come; 0 without any.</summary>
    public static int GetHope() => MergeItemService.Hope;

    /// <inheritdoc cref="MergeItemService.HasPairs"/>
    public static bool HasPairs() => MergeItemService.HasPairs;

    /// <inheritdoc cref="MergeItemService.CountTwins"/>
    public static int CountTwins() => MergeItemService.CountTwins();

    /// <inheritdoc cref="MergeItemService.IsTwin"/>
    public static bool IsTwin(int itemId) => MergeItemService.IsTwin(itemId);

    /// <inheritdoc cref="MergeItemService.CountKnownPairs"/>
    public static int CountKnownPairs() => MergeItemService.CountKnownPairs();

    /// <inheritdoc cref="MergeItemService.MergePair"/>
    public static void MergePair(int itemId, bool isAgreed) => MergeItemService.Instance.MergePair(itemId, isAgreed);

    /// <inheritdoc cref="MergeItemService.Present"/>
    public static void Present(int itemId) => MergeItemService.Instance.Present(itemId);

    /// <inheritdoc cref="MergeItemService.Hide"/>
    public static void Hide() => MergeItemService.Instance.Hide();

    /// <inheritdoc cref="MergeItemService.IsLaid"/>
    public static bool IsLaid(int itemId) => MergeItemService.Instance.IsLaid(itemId);

    /// <summary>Whether something lies in every cell: nothing more comes out of the box.</summary>
    public static bool IsFull(uint windowId) =>
        PanelService.GetWindowComponent<MergeItemUI>(windowId)?.grids.TrueForAll(static cell => cell.ItemId != 0 && GetFiner(cell.ItemId) != 0) is true;

    /// <summary>What two of a piece of furniture become; 0 for the finest.</summary>
    public static int GetFiner(int itemId) => PlayerController.Instance.GetFreeBuildFurnitureByItemId(itemId).nextLevelId;

    /// <summary>Whether the furniture is finer than the finest colour can say: two of that colour have become it.</summary>
    public static bool IsMasterpiece(int itemId)
    {
        var rarity = PlayerController.Instance.GetFreeBuildFurnitureByItemId(itemId).rarity;
        return FreeBuildFurnitureUtility.Instance.Data.Values.Any(row => row.nextLevelId == itemId && row.rarity == rarity);
    }
}
