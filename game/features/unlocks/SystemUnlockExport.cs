using Lua;
using tbl;

/// <summary>Whether a part of the game is open to the player yet, for scripts.</summary>
public static class SystemUnlockExport
{
    /// <inheritdoc cref="SystemUnlocks.IsOpen"/>
    public static bool CheckOutLevelGuide(int lock_id) => SystemUnlocks.IsOpen(lock_id);

    /// <inheritdoc cref="SystemUnlocks.LevelOf"/>
    public static string GetInsideUnlockLevelName(int lock_id) => SystemUnlocks.LevelOf(lock_id);

    /// <inheritdoc cref="SystemUnlockService.AddSystemUnlock"/>
    public static void AddSystemUnlock(int Id) => SystemUnlockService.Instance.AddSystemUnlock(Id);

    /// <summary>Looks for a part that has opened and whose gift waits. "OnShowClaimInsideItem" tells which, and the group of rewards.</summary>
    public static bool CheckSystemUnlockReward()
    {
        foreach (var row in TableSystemUnlockUtility.Instance.Data.Values)
        {
            if (row.reward_id <= 0 || SystemUnlockService.Instance.GetSystemUnlockInfo(row.id) is not { claim: false } || !SystemUnlocks.IsOpen(row.id)) continue;
            LuaService.Instance.FireEvent("OnShowClaimInsideItem", row.id, row.reward_id);
            return true;
        }
        return false;
    }

    /// <summary>What is sold within levels: reward_id, the group that is given, and a list of item_id and cost. Nothing for an unknown offer.</summary>
    public static void GetCommodityInfo(int Id, LuaTable luaTable)
    {
        if (TableCommodityUtility.Instance.Get(Id) is not { } goods) return;
        luaTable["reward_id"] = goods.reward_id;
        for (var i = 0; i < goods.item_id_list.Count; i++) luaTable[i + 1] = new LuaTable { ["item_id"] = goods.item_id_list[i], ["cost"] = goods.commodity_cost_list[i] };
    }
}
