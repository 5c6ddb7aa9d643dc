using Lua;
using Pb;
using Protocol;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>A thing that a chest may hold, and how many of it.</summary>
public readonly record struct RewardInfo(int id, int min, int max);

/// <summary>Chests for scripts: what may be in them, and opening them. The server decides what is.</summary>
public static class TreasureChestExport
{
    const int Levels = 4, Furniture = (int)ItemTableHelper.ItemType.FreeBuildFurniture;

    /// <summary>Sets 1 to 4 to lists of what the chest may hold, by how precious it is; each thing has id, min and max.</summary>
    public static void GetChestReward(int id, LuaTable lt)
    {
        for (var level = 1; level <= Levels; level++)
        {
            var things = new LuaTable();
            foreach (var thing in GetChestInfo(id))
                if (GetRewardLevel(thing.id) == level) things[things.ArrayLength + 1] = new LuaTable { ["id"] = thing.id, ["min"] = thing.min, ["max"] = thing.max };
            lt[level] = things;
        }
    }

    static IEnumerable<RewardInfo> GetChestInfo(int chest) =>
        from row in TreasureChestDropSubListUtility.Instance.Data.Values where row.subId == chest select new RewardInfo(row.itemId, row.min, row.max);

    /// <summary>How precious an item is: furniture from 1 on, all else 1.</summary>
    public static int GetRewardLevel(int id) =>
        ItemBaseUtility.Instance.Get(id) is { item_type: Furniture, item_extents: [var furniture, ..] } && FreeBuildFurnitureUtility.Instance.Get(furniture) is { } row ? row.rarity : 1;

    /// <summary>Opens one. "TreasureChestRsp" follows with a list of what was in it, each with id, num and level; an empty one when it stays closed.</summary>
    /// <remarks>Nothing else is shown to the player until GameEventQueueManagerExport.SetBlock(false).</remarks>
    public static async void OpenTreasureChestReq(int id)
    {
        GameEventQueueManager.Instance.isBlock = true;
        var things = new LuaTable();
        if (await Open(id) is { } opened)
        {
            PlayerController.Instance.AddItemWithResult(id, -1, PlayerDataOpType.TreasureChest);
            foreach (var (i, item) in opened.Items.Index()) things[i + 1] = Take(item);
            DeliveryService.Instance.Confirm([new() { ItemId = id, ItemNum = -1 }, .. opened.Items.Select(static item => new OffLineBagInfo { ItemId = item.Itemid, ItemNum = item.Itemnum })]);
            DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>().Request();
        }
        GameEventQueueManager.Instance.isBlock = things.ArrayLength > 0;   // nobody looks at an empty one
        LuaService.Instance.FireEvent("TreasureChestRsp", things);
    }

    static async Task<GameOpenTreasureChestRsp?> Open(int id)
    {
        try
        {
            var answer = await NetworkTalker.Instance.SendRpc((int)MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = id }, (int)MSGID.ScGameOpenTreasureChestRsp);
            return answer.ErrorCode == 0 ? answer.MsgData as GameOpenTreasureChestRsp : null;
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
            return null;
        }
    }

    static LuaTable Take(ItemInfo item)
    {
        var player = PlayerController.Instance;
        if (!player.PlayerDataService.OnlineBag.Receive(item.Itemid, item.Itemnum)) player.AddItemWithResult(item.Itemid, item.Itemnum, PlayerDataOpType.TreasureChest);
        var level = GetRewardLevel(item.Itemid);
        VXDebug.Log($"宝箱获得奖励ID：：：{item.Itemid}数量：：：：：{item.Itemnum}登记：：：{level}");
        return new() { ["id"] = item.Itemid, ["level"] = level, ["num"] = item.Itemnum };
    }
}

public static partial class LuaGamePlayExport
{
    /// <summary>Asks which chests the player has. "OpenTreasureChestPanel" follows with a list of id and num.</summary>
    public static async void ReqTreasureChest()
    {
        const int chests = (int)ItemTableHelper.ItemType.ChestItem;
        DataSyncController.Instance.PushValidationDatas();   // the server opens only chests that it has heard of
        try
        {
            var answer = await Player.PlayerDataService.OnlineBag.Ask(chests);
            if (answer.ErrorCode != 0) return;
            var owned = new LuaTable();
            foreach (var (i, chest) in ((answer.MsgData as GameGetBagItemInfoRsp)?.Items ?? []).Index()) owned[i + 1] = new LuaTable { ["id"] = chest.Itemid, ["num"] = chest.Itemnum };
            LuaService.Instance.FireEvent("OpenTreasureChestPanel", owned);
        }
        catch (TimeoutException lost)
        {
            VXDebug.LogError(lost.Message);
        }
    }
}
