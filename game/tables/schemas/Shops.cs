using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A thing sold for coins or the like.</summary>
public sealed class ShopBase
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public int item_id { get; set; }
    [Column(3), NotNegative] public int item_cnt { get; set; }
    [Column(4)] public int currency_type { get; set; }
    [Column(5), NotNegative] public int price { get; set; }
    [Column(6)] public string name { get; set; }
    [Column(7)] public string des { get; set; }
    [Column(8), Asset(typeof(Sprite))] public string icon { get; set; }
}

public sealed class ShopBase_Tbl : GameTable<ShopBase>;
public sealed class ShopBaseUtility : TableAccessor<ShopBaseUtility, int, ShopBase, ShopBase_Tbl>;

/// <summary>A product or gift pack of the store.</summary>
public sealed class TableStore
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int type { get; set; }   // 1 at the market stall, 2 offered elsewhere
    [Column(3)] public int sort { get; set; }
    [Column(4)] public string productId { get; set; }   // the name by which scripts and activities know it
    [Column(5), RowOf(typeof(TableStoreReward))] public int AwardId { get; set; }
    [Column(6), Asset(typeof(Sprite), Before = "crate_")] public string GiftQuality { get; set; }   // how its crate looks
    [Column(7)] public int GiftTagType { get; set; }   // its step of prices, of which the stall shows two packs each; 0 = none
    [Column(8)] public string GiftContent { get; set; }   // a fraction such as 0.25 shows as a percentage
    [Column(9)] public string Price { get; set; }   // in coins; empty = a gift
    [Column(10)] public string BuyTimes { get; set; }   // empty = without limit
    [Column(11)] public string GiftName { get; set; }
    [Column(12)] public int TimeLimitType { get; set; }   // 1 counts anew each day
    [Column(13)] public string TimeLimitContent { get; set; }   // for scripts; none reads it
    [Column(14), RowOf(typeof(TableSystemUnlock))] public int GiftType { get; set; }   // not sold before this is open
}

public sealed class TableStore_Tbl : GameTable<TableStore>;
public sealed class TableStoreUtility : TableAccessor<TableStoreUtility, int, TableStore, TableStore_Tbl>;

/// <summary>What a pack holds, in ten slots.</summary>
public sealed class TableStoreReward
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int GiftType { get; set; }
    [Column(3), RowOf(typeof(ItemBase))] public int GoodsId1 { get; set; }
    [Column(4), NotNegative] public int GoodsNum1 { get; set; }
    [Column(5), RowOf(typeof(ItemBase))] public int GoodsId2 { get; set; }
    [Column(6), NotNegative] public int GoodsNum2 { get; set; }
    [Column(7), RowOf(typeof(ItemBase))] public int GoodsId3 { get; set; }
    [Column(8), NotNegative] public int GoodsNum3 { get; set; }
    [Column(9), RowOf(typeof(ItemBase))] public int GoodsId4 { get; set; }
    [Column(10), NotNegative] public int GoodsNum4 { get; set; }
    [Column(11), RowOf(typeof(ItemBase))] public int GoodsId5 { get; set; }
    [Column(12), NotNegative] public int GoodsNum5 { get; set; }
    [Column(13), RowOf(typeof(ItemBase))] public int GoodsId6 { get; set; }
    [Column(14), NotNegative] public int GoodsNum6 { get; set; }
    [Column(15), RowOf(typeof(ItemBase))] public int GoodsId7 { get; set; }
    [Column(16), NotNegative] public int GoodsNum7 { get; set; }
    [Column(17), RowOf(typeof(ItemBase))] public int GoodsId8 { get; set; }
    [Column(18), NotNegative] public int GoodsNum8 { get; set; }
    [Column(19), RowOf(typeof(ItemBase))] public int GoodsId9 { get; set; }
    [Column(20), NotNegative] public int GoodsNum9 { get; set; }
    [Column(21), RowOf(typeof(ItemBase))] public int GoodsId10 { get; set; }
    [Column(22), NotNegative] public int GoodsNum10 { get; set; }
}

public sealed class TableStoreReward_Tbl : GameTable<TableStoreReward>;
public sealed class TableStoreRewardUtility : TableAccessor<TableStoreRewardUtility, int, TableStoreReward, TableStoreReward_Tbl>;

/// <summary>Where bought things stand on the screen, by how many they are.</summary>
public sealed class TablebuyResultItemPosition
{
    [Column(1)] public int id { get; set; }   // how many
    [Column(2)] public List<int> X { get; } = [];
    [Column(3)] public List<int> Y { get; } = [];
}

public sealed class TablebuyResultItemPosition_Tbl : GameTable<TablebuyResultItemPosition>;
public sealed class TablebuyResultItemPositionUtility : TableAccessor<TablebuyResultItemPositionUtility, int, TablebuyResultItemPosition, TablebuyResultItemPosition_Tbl>;

/// <summary>A booster bought within a level.</summary>
public sealed class TableCommodity
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public List<int> item_id_list { get; } = [];   // what is paid
    [Column(3), NotNegative] public List<int> commodity_cost_list { get; } = [];   // how much of each
    [Column(4), RowOf(typeof(TableRewardGroup))] public int reward_id { get; set; }
}

public sealed class TableCommodity_Tbl : GameTable<TableCommodity>;
public sealed class TableCommodityUtility : TableAccessor<TableCommodityUtility, int, TableCommodity, TableCommodity_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class PlayerHeartBuy
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int type { get; set; }
    [Column(3)] public int count { get; set; }
}

public sealed class PlayerHeartBuy_Tbl : GameTable<PlayerHeartBuy>;
public sealed class PlayerHeartBuyUtility : TableAccessor<PlayerHeartBuyUtility, int, PlayerHeartBuy, PlayerHeartBuy_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class ShopSkin
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int skinId { get; set; }
}

public sealed class ShopSkin_Tbl : GameTable<ShopSkin>;
