using Lua;
using tbl;

/// <summary>Whether a part of the game is open to the player yet. Its row in the table of unlocks says what opens it.</summary>
public static class SystemUnlockExport
{
    const int LevelPassed = 1, MapPassed = 5;

    /// <summary>Whether the player has done what opens the part.</summary>
    public static bool CheckOutLevelGuide(int lock_id) => RowOf(lock_id) is { check_id_list: [var first, ..] } row && row.check_type switch
    {
        LevelPassed => GameLevelExport.MapIscomplete(first, is_level_id: false),
        MapPassed => GameLevelExport.MapIscomplete(first, is_level_id: true),
        _ => false,
    };

    /// <summary>The number of the level that opens the part; empty when it is opened by something else.</summary>
    public static string GetInsideUnlockLevelName(int lock_id) =>
        RowOf(lock_id) is { check_type: LevelPassed, check_id_list: [var last, ..] } ? (GameHelper.GetMapNumber(GameHelper.GetIDByIndex(last)) + 1).ToString() : "";

    /// <summary>What is sold within levels: reward_id, the group that is given, and a list of item_id and cost. Nothing for an unknown offer.</summary>
    public static void GetCommodityInfo(int Id, LuaTable luaTable)
    {
        if (TableCommodityUtility.Instance.Get(Id) is not { } goods) return;
        luaTable["reward_id"] = goods.reward_id;
        for (var i = 0; i < goods.item_id_list.Count; i++) luaTable[i + 1] = new LuaTable { ["item_id"] = goods.item_id_list[i], ["cost"] = goods.commodity_cost_list[i] };
    }

    static TableSystemUnlock? RowOf(int id)
    {
        var row = TableSystemUnlockUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError("系统解锁表没有对应得id ：" + id);
        return row;
    }
}
