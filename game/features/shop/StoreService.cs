using System.Globalization;
using Lua;
using Pb;
using Protocol;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>Sells packs. The server counts how often each was bought, and says when there are no more.</summary>
public sealed class StoreService : TSingleton<StoreService>
{
    [RowOf(typeof(ItemBase))] const int Coins = ItemTableHelper.MoneyItemID;

    readonly Dictionary<int, int> bought = [];   // how often, by pack, as far as that is limited
    GameShopLoadRsp? RefreshData;
    int buyGiftId, buyCount;   // the last limited pack that was bought

    /// <summary>Hears the server from now on.</summary>
    public void Init()
    {
        var net = NetworkTalker.Instance;
        net.ListenEvent<GameShopLoadRsp>((int)MSGID.ScGameShopLoadRsp, OnLoaded, kErrorCodeRoute.Route);
        net.ListenEvent<GameShopBuyRsp>((int)MSGID.ScGameShopBuyRsp, OnOrdered, kErrorCodeRoute.Route);
        net.ListenEvent<GameShopLimitRsp>((int)MSGID.ScGameShopLimitRsp, OnBought, kErrorCodeRoute.Route);
        net.ListenEvent<GameBaseBagRsp>((int)MSGID.ScGameBaseBagRsp, OnBag, kErrorCodeRoute.Route);
    }

    void OnLoaded(GameShopLoadRsp told, int result)
    {
        if (IsRefused(result, nameof(OnLoaded))) return;
        RefreshData = told;
        bought.Clear();
        foreach (var (pack, count) in told.LimitGoods) bought[pack] = count;
        LuaService.Instance.FireEvent("StoreData");
    }

    static void OnOrdered(GameShopBuyRsp order, int result)
    {
        if (IsRefused(result, nameof(OnOrdered))) LuaService.Instance.FireEvent("BuyRefused");
        else VXDebug.LogWarning("OrderNo" + order.OrderNo);
    }

    /// <summary>The pack is sold. Scripts give the player what "BuyResult" names, and take the price, before this ends.</summary>
    void OnBought(GameShopLimitRsp sold, int result)
    {
        if (IsRefused(result, nameof(OnBought))) return;
        (string, object)[] answer =
        [
            ("limitGoods", sold.LimitGoods), ("buyType", sold.BuyType), ("buyId", sold.BuyId), ("buyCount", sold.BuyCount),
            ("buyId", sold.BuyId), ("giftId", sold.GiftId), ("rewardId", sold.RewardId),
        ];
        foreach (var (name, value) in answer) VXDebug.LogWarning(name + value);
        if (sold.LimitGoods) bought[sold.BuyId] = sold.BuyCount;
        var pack = TableStoreUtility.Instance.Get(sold.BuyId);
        LuaService.Instance.FireEvent("BuyResult", sold.RewardId, pack is null ? 0 : PriceOf(pack));
        if (pack is not null) DeliveryService.Instance.Confirm(Contents(sold.RewardId, PriceOf(pack)));
        NetworkTalker.Instance.SendReq((int)MSGID.CsGameBaseBagReq, new GameBaseBagReq());
        if (sold.LimitGoods) (buyCount, buyGiftId) = (sold.BuyCount, sold.BuyId);
    }

    /// <summary>What changes hands: the things in the pack, and the price.</summary>
    static IEnumerable<OffLineBagInfo> Contents(int award, int price) =>
        Goods(award).Where(static slot => slot.Id != 0).Append((Id: Coins, Count: -price))
            .Where(static thing => thing.Count != 0).Select(static thing => new OffLineBagInfo { ItemId = thing.Id, ItemNum = thing.Count });

    static int PriceOf(TableStore pack) => int.TryParse(pack.Price, out var coins) ? coins : 0;

    static void OnBag(GameBaseBagRsp bag, int result)
    {
        if (IsRefused(result, nameof(OnBag))) return;
        foreach (var item in bag.Data) VXDebug.LogWarning($"ItemId:{item.ItemId}    ItemNum:{item.ItemNum}");
    }

    static bool IsRefused(int result, string where)
    {
        if (result != 0) VXDebug.LogError($"[StoreService][{where}]server error: {result}");
        return result != 0;
    }

    /// <summary>Lists the packs that are sold now.</summary>
    public void StoreInfo(LuaTable table)
    {
        foreach (var pack in TableStoreUtility.Instance.Data.Values)
            if (!(IsLimit(pack.id, pack.BuyTimes) && SurplusNumber(pack.id, pack.BuyTimes))) table[table.ArrayLength + 1] = Describe(pack);
    }

    /// <summary>A pack for scripts, with all columns of its row and how many are Left, if that is limited.</summary>
    public LuaTable Describe(TableStore pack) => new()
    {
        ["id"] = pack.id, ["type"] = pack.type, ["sort"] = pack.sort, ["productId"] = pack.productId, ["AwardId"] = pack.AwardId,
        ["GiftQuality"] = pack.GiftQuality, ["GiftTagType"] = pack.GiftTagType, ["GiftContent"] = AsPercentage(pack.GiftContent),
        ["Price"] = pack.Price, ["BuyTimes"] = pack.BuyTimes, ["GiftName"] = pack.GiftName, ["TimeLimitType"] = pack.TimeLimitType,
        ["TimeLimitContent"] = pack.TimeLimitContent, ["GiftType"] = pack.GiftType,
        ["Left"] = int.TryParse(pack.BuyTimes, out var most) ? Math.Max(most - bought.GetValueOrDefault(pack.id), 0) : LuaValue.Nil,
    };

    /// <summary>"0.5" is shown as 50%.</summary>
    static string AsPercentage(string content) => content.Contains('.') && double.TryParse(content, CultureInfo.InvariantCulture, out var part)
        ? (part * 100).ToString("G15", CultureInfo.InvariantCulture) + "%" : content;

    /// <summary>The server has told that there are no more.</summary>
    public bool IsLimit(int giftId, string limitNum) =>
        RefreshData?.LimitGoods.TryGetValue(giftId, out var bought) == true && int.TryParse(limitNum, out var most) && most - bought <= 0;

    /// <summary>The pack was bought last, and was the last one.</summary>
    public bool SurplusNumber(int giftId, string limitNum) => giftId == buyGiftId && int.TryParse(limitNum, out var most) && most - buyCount < 1;

    /// <summary>Lists what is in all packs.</summary>
    public void GiftGoodsInfo(LuaTable table)
    {
        foreach (var row in TableStoreRewardUtility.Instance.Data.Values)
        {
            var goods = new LuaTable { ["id"] = row.id, ["GiftType"] = row.GiftType };
            foreach (var (slot, (id, count)) in Goods(row.id).Index()) (goods["GoodsId" + (slot + 1)], goods["GoodsNum" + (slot + 1)]) = (id, count);
            table[table.ArrayLength + 1] = goods;
        }
    }

    /// <summary>The ten slots of a pack, also the empty ones.</summary>
    public static (int Id, int Count)[] Goods(int award) => TableStoreRewardUtility.Instance.Get(award) is { } row
        ?
        [
            (row.GoodsId1, row.GoodsNum1), (row.GoodsId2, row.GoodsNum2), (row.GoodsId3, row.GoodsNum3), (row.GoodsId4, row.GoodsNum4), (row.GoodsId5, row.GoodsNum5),
            (row.GoodsId6, row.GoodsNum6), (row.GoodsId7, row.GoodsNum7), (row.GoodsId8, row.GoodsNum8), (row.GoodsId9, row.GoodsNum9), (row.GoodsId10, row.GoodsNum10),
        ]
        : [];

    /// <summary>Gives the player something of a pack, or takes the price. Three items are other names for coins.</summary>
    /// <remarks>The coins may have been spent elsewhere before the pack arrives. Then it was a bargain: nobody owes anything.</remarks>
    public static void AwardDistribution(int ItemId, int ItemNum)
    {
        VXDebug.LogWarning("AwardDistribution");
        var (player, item) = (PlayerController.Instance, ItemId is >= 10 and <= 12 ? Coins : ItemId);
        player.AddItemWithResult(item, Math.Max(ItemNum, -player.GetItemCountByUUID(item)), PlayerDataOpType.ReciveReward);
    }
}
