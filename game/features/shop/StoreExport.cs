using Lua;
using Pb;
using Protocol;
using tbl;

/// <summary>The shop for scripts.</summary>
public static class StoreExport
{
    static StoreService Store => StoreService.Instance;

    /// <summary>Asks how often each pack was bought. "StoreData" follows, and then GetStoreData knows.</summary>
    public static void BuyInfo() => NetworkTalker.Instance.SendReq((int)MSGID.CsGameShopLoadReq, new GameShopLoadReq());

    /// <inheritdoc cref="StoreService.StoreInfo"/>
    public static void GetStoreData(LuaTable data) => Store.StoreInfo(data);

    /// <inheritdoc cref="StoreService.GiftGoodsInfo"/>
    public static void GetGiftGoodsData(LuaTable data) => Store.GiftGoodsInfo(data);

    /// <summary>Lists the ten slots of a pack, each with GoodsId and GoodsNum; 0 in empty ones.</summary>
    public static void GiftGoodsCorrespondData(int awardId, LuaTable data) => List(StoreService.Goods(awardId), data);

    internal static void List(IEnumerable<(int Id, int Count)> goods, LuaTable data)
    {
        foreach (var (slot, (id, count)) in goods.Index()) data[slot + 1] = new LuaTable { ["GoodsId"] = id, ["GoodsNum"] = count };
    }

    /// <summary>Buys a pack. "BuyResult" follows with the row of its things and the price, or "BuyRefused".</summary>
    /// <param name="activityId">The event that offers it; 0 for the shop.</param>
    public static void Pay(int id, int buyType, int activityId)
    {
        VXDebug.LogWarning("id" + id);
        VXDebug.LogWarning("buyType" + buyType);
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameShopBuyReq, new GameShopBuyReq { BuyType = buyType, BuyId = id, ActivityId = activityId });
    }

    /// <inheritdoc cref="StoreService.AwardDistribution"/>
    public static void AwardDistribution(int ItemId, int ItemNum) => StoreService.AwardDistribution(ItemId, ItemNum);
}

/// <summary>What scripts need to show a purchase.</summary>
public static class BuyResultService
{
    /// <summary>Where so many things stand on the screen: lists X and Y, at 1.</summary>
    public static void BuyResultInfo(int goodsNum, LuaTable table)
    {
        if (TablebuyResultItemPositionUtility.Instance.Get(goodsNum) is not { } places) return;
        table[1] = new LuaTable { ["id"] = goodsNum, ["X"] = ListOf(places.X), ["Y"] = ListOf(places.Y) };
    }

    static LuaTable ListOf(List<int> numbers)
    {
        var list = new LuaTable();
        foreach (var (i, number) in numbers.Index()) list[i + 1] = number;
        return list;
    }

    /// <summary>Lists what is in a pack, each with GoodsId and GoodsNum.</summary>
    public static void GiftGoodsCorrespondData(int awardId, LuaTable table) =>
        StoreExport.List(StoreService.Goods(awardId).Where(static slot => slot.Id != 0), table);

    /// <summary>Lets the counters show so many coins.</summary>
    public static void RefreshData(int Coin) => LuaService.Instance.FireEvent("OnNotifyMoneyChanged", Coin);
}

/// <summary>Single things that are sold, for scripts.</summary>
public static class LuaShopExport
{
    /// <summary>Lists them, each with id, itemid, packcount, costtype, name, des and cost.</summary>
    public static void ShopItemTable(LuaTable shopItemTable)
    {
        foreach (var (i, item) in ShopBaseUtility.Instance.Data.Values.Index())
        {
            var row = new LuaTable();
            ParseShopItemToLua(item, row);
            shopItemTable[i + 1] = row;
        }
    }

    public static void ParseShopItemToLua(ShopBase item, LuaTable newItem)
    {
        (newItem["id"], newItem["itemid"], newItem["packcount"], newItem["costtype"]) = (item.id, item.item_id, item.item_cnt, item.currency_type);
        (newItem["name"], newItem["des"], newItem["cost"]) = (item.name, item.des, item.price);
    }

    /// <summary>False for an unknown one.</summary>
    public static bool GetShopItemByID(int ID, LuaTable newItem)
    {
        if (ShopBaseUtility.Instance.Get(ID) is not { } item) return false;
        ParseShopItemToLua(item, newItem);
        return true;
    }
}
