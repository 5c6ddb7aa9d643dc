using Lua;
using MatchCore;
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
        if (offers.Count == 0)
        {
            VXDebug.LogError("没有 continue_step 整张表！！！");
            return;
        }
        var timesBought = GameStaticManager.Instance.LastGameStatics.BuyStepTimes;
        if (TableContinueStepUtility.Instance.Get(Math.Min(timesBought, offers.Keys.Max())) is not { } offer)
        {
            VXDebug.LogError("没有 continue_step 对应的id");
            return;
        }
        (newTable["dollar_cost"], newTable["step_id"], newTable["add_step"]) = (offer.dollar_cost, offer.id, offer.add_step);
        if (offer.item_reward_list.Count == 0) return;
        var items = new LuaTable();
        foreach (var item in offer.item_reward_list) items[items.ArrayLength + 1] = new LuaTable { ["item_id"] = item.item_id, ["item_count"] = item.item_count };
        newTable["item_reward_list"] = items;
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

    /// <summary>How the pool changes by such a value. block_creat_piece_number tells how many equal pieces may lie together where a new one lands.</summary>
    public static void GetLevelDynamicUpdatePool(LuaTable newtable, float except)
    {
        if (BoardMap is not { ItemsPool: var usual }) return;
        var change = (int)(except > 0 ? except * Config.DynamicAddDiffImpactValue : except);
        var (pool, mostTogether) = new PoolShift(Config.NewDynamicAddDiff1, Config.NewDynamicAddDiff2, Config.NewDynamicAddDiff3)
            .Apply([.. usual.Select(static piece => new MapRow.Share(piece.Id, piece.Probability))], change);
        newtable["block_creat_piece_number"] = mostTogether;
        foreach (var piece in pool) Add(newtable, piece.Id, piece.Probability);
    }
}
