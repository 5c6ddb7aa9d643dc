using Lua;
using QmCore.Data;
using tbl;

// Lists and offers for the screens around a level. The scripts bring the table that is filled.
public static partial class GameLevelExport
{
    static QmMapInfo? BoardMap => VXMapController.Instance.OrNone()?.Map.MapInfo;

    /// <summary>What an easter egg gives: Reward, a list of Prop, Num and Icon. Null for an unknown egg.</summary>
    public static LuaTable? GetEggReward(int eggid)
    {
        if (TableEasterEggsUtility.Instance.Get(eggid) is not { } egg) return null;
        var list = new LuaTable();
        if (TableRewardGroupUtility.Instance.Get(egg.reward_id) is { } group)
            foreach (var (item, count) in group.ItemIds.Zip(group.ItemCounts))
                list[list.ArrayLength + 1] = new LuaTable { ["Prop"] = item, ["Num"] = count, ["Icon"] = ItemBaseUtility.Instance.Get(item)?.icon ?? "" };
        return new LuaTable { ["Reward"] = list };
    }

    /// <summary>The offer to go on with a lost level: step_id, dollar_cost, add_step, and item_reward_list of item_id and item_count. It gets dearer each time.</summary>
    public static void GetContinueStepTable(LuaTable newTable)
    {
        var offers = TableContinueStepUtility.Instance.Data;
        if (offers.Count == 0) VXDebug.LogError("没有 continue_step 整张表！！！");
        else if (TableContinueStepUtility.Instance.Get(Math.Min(GameStaticManager.Instance.LastGameStatics.BuyStepTimes, offers.Keys.Max())) is not { } offer) VXDebug.LogError("没有 continue_step 对应的id");
        else
        {
            (newTable["dollar_cost"], newTable["step_id"], newTable["add_step"]) = (offer.dollar_cost, offer.id, offer.add_step);
            if (offer.item_reward_list.Count == 0) return;
            var items = new LuaTable();
            foreach (var item in offer.item_reward_list) items[items.ArrayLength + 1] = new LuaTable { ["item_id"] = item.item_id, ["item_count"] = item.item_count };
            newTable["item_reward_list"] = items;
        }
    }

    /// <summary>A level by its index: levelIndex, levelId, levelName. Nothing for an unknown one.</summary>
    public static void GetMapSequenceInfo(int mapIndex, LuaTable mapInfo)
    {
        if (NormalMapSequenceBaseUtility.Instance.Get(mapIndex) is { } level) (mapInfo["levelIndex"], mapInfo["levelId"], mapInfo["levelName"]) = (level.sequence, level.mapid, level.mapName);
    }

    /// <summary>All levels on offer in the order of play, each with levelIndex and levelId.</summary>
    public static void GetAllMapSequenceInfos(LuaTable list)
    {
        var last = GameHelper.GetLastLevelIndex();
        foreach (var level in NormalMapSequenceBaseUtility.Instance.Data.Values)
            if (level.sequence <= last) list[list.ArrayLength + 1] = new LuaTable { ["levelIndex"] = level.sequence, ["levelId"] = level.mapid };
    }

    /// <summary>What drops on the board for this player, each with id and pro, its weight. False without a board.</summary>
    public static bool GetLevelDropPool(LuaTable newtable) =>
        Fill(newtable, GetPlayerTag() switch { 1 => BoardMap?.SprogItemsPool, 3 => BoardMap?.SupperItemsPool, _ => BoardMap?.ItemsPool });

    /// <summary>What drops on the board for players of normal skill.</summary>
    public static bool GetLevelDynamicBasePool(LuaTable newtable) => Fill(newtable, BoardMap?.ItemsPool);

    static bool Fill(LuaTable table, List<QmItemPoolElement>? pool)
    {
        if (pool is null) return false;
        foreach (var piece in pool) Add(table, piece.Id, piece.Probability);
        return true;
    }

    static void Add(LuaTable table, int id, float weight) => table[table.ArrayLength + 1] = new LuaTable { ["id"] = id, ["pro"] = weight };

    /// <summary>The colours that drop while the level goes badly. False while it goes well.</summary>
    public static bool GetDropStageDrop(int danger, int map_id, LuaTable luaTable)
    {
        const int firstColour = 50001;
        if (GetLevelDangerSectionInt(danger, map_id) is var section && section == 1) return false;
        var row = GameHelper.GetMapSequence(map_id)!;
        var weights = section == 2 ? row.danger_stage_drops : row.agonal_stage_drops;
        for (var i = 0; i < weights.Count; i++) Add(luaTable, firstColour + i, weights[i]);
        return true;
    }

    /// <summary>What makes the level on the board easier or harder: the sum, then coins, defeats and time away. Each call moves these on, so never ask again and again.</summary>
    public static void LuaGetInfoExcept(LuaTable luaTable)
    {
        var (gold, failures, away) = Setbacks(Player.MapInitLevelConst);
        foreach (var value in (ReadOnlySpan<float>)[gold + failures + away, gold, failures, away]) luaTable[luaTable.ArrayLength + 1] = value * 10;
    }

    /// <summary>How the pool changes by such a value. block_creat_piece_number tells how many neighbours new pieces look at.</summary>
    public static void GetLevelDynamicUpdatePool(LuaTable newtable, float except)
    {
        if (BoardMap is not { ItemsPool: var pool }) return;
        var change = (int)(except > 0 ? except * Config.DynamicAddDiffImpactValue : except);
        newtable["block_creat_piece_number"] = 4;
        if (change == 0 || pool.Count <= 1) Fill(newtable, pool);
        else if (change < 0) MakeEasier(newtable, pool, -change);
        else MakeHarder(newtable, pool, change);
    }

    /// <summary>The most frequent piece becomes more frequent still.</summary>
    static void MakeEasier(LuaTable table, List<QmItemPoolElement> pool, int change)
    {
        const int most = 50;
        var (top, cut) = (pool.MaxBy(static piece => piece.Probability)!.Id, Math.Min(change / (pool.Count - 1), most));
        foreach (var piece in pool)
        {
            var weight = piece.Probability * 10 - (piece.Id == top ? 0 : cut);
            if (weight > 0) Add(table, piece.Id, weight);
        }
    }

    /// <summary>Rare pieces come up to the most frequent one, the rarest first. What is left of the change makes new pieces match less.</summary>
    static void MakeHarder(LuaTable table, List<QmItemPoolElement> pool, int change)
    {
        var top = pool.Max(static piece => piece.Probability);
        var spread = pool.Sum(piece => top - piece.Probability) * 10;
        if (change >= spread)
        {
            foreach (var piece in pool) Add(table, piece.Id, 100);
            var rest = change - spread;
            table["block_creat_piece_number"] = rest > Config.NewDynamicAddDiff3 ? 1 : rest > Config.NewDynamicAddDiff2 ? 2 : rest >= Config.NewDynamicAddDiff1 ? 3 : 4;
            return;
        }
        var waiting = pool.ToList();
        while (change > 0 && waiting.Where(static piece => piece.Probability >= 1).MinBy(static piece => piece.Probability) is { } rarest)
        {
            var raise = Math.Min(change, (top - rarest.Probability) * 10);
            Add(table, rarest.Id, rarest.Probability * 10 + raise);
            change -= raise;
            waiting.Remove(rarest);
        }
        foreach (var piece in waiting) Add(table, piece.Id, piece.Probability * 10);
    }
}
