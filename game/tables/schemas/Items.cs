using System.ComponentModel.DataAnnotations;
using Engine.Drawing;
using QmCore.Data;
using VX.Core.QmCore.Data.TableHelper;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A thing that the player can own or be given.</summary>
public sealed class ItemBase
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3)] public string item_des { get; set; }
    [Column(4)] public string short_des { get; set; }
    [Column(5), Required, Range(1, 8)] public int item_type { get; set; }   // ItemTableHelper.ItemType
    [Column(6)]
    [RowOf(typeof(BuffListTable), When = nameof(item_type), Is = (int)ItemTableHelper.ItemType.Buff)]
    [RowOf(typeof(FreeBuildFurniture), When = nameof(item_type), Is = (int)ItemTableHelper.ItemType.FreeBuildFurniture)]
    [RowOf(typeof(ClothingConfig), When = nameof(item_type), Is = (int)ItemTableHelper.ItemType.Clothing)]
    public List<int> item_extents { get; } = [];   // the buff it gives, the furniture it is, the clothes it unlocks
    [Column(7), RowOf(typeof(BuffListTable))] public int buff_id { get; set; }
    [Column(8)] public bool item_canuseinbag { get; set; }
    [Column(9)] public bool can_see_in_bag { get; set; }
    [Column(10), Asset(typeof(Sprite))] public string icon { get; set; }
}

public sealed class ItemBase_Tbl : GameTable<ItemBase>;
public sealed class ItemBaseUtility : TableAccessor<ItemBaseUtility, int, ItemBase, ItemBase_Tbl>;

/// <summary>An effect that lasts for a while.</summary>
public sealed class BuffListTable
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int type { get; set; }   // 1 = endless hearts
    [Column(3)] public string directions { get; set; }
    [Column(4)] public int timeType { get; set; }
    [Column(5)] public int time { get; set; }   // seconds
    [Column(6)] public int addType { get; set; }   // 1 = a second one adds its time
    [Column(7), RowOf(typeof(ItemBase))] public int itemId { get; set; }
    [Column(8)] public int parameter { get; set; }
}

public sealed class BuffListTable_Tbl : GameTable<BuffListTable>;
public sealed class BuffListTableUtility : TableAccessor<BuffListTableUtility, int, BuffListTable, BuffListTable_Tbl>;

/// <summary>The offer of more moves, dearer each time.</summary>
public sealed class InGameItemBase
{
    [Column(1)] public int times { get; set; }   // how often it was bought in this level, from 1
    [Column(2)] public int currencyType { get; set; }   // 1 coins, 4 diamonds
    [Column(3), NotNegative] public int cost { get; set; }
    [Column(4), NotNegative] public List<int> discountCost { get; } = [];   // a first value above 0 replaces the price
    [Column(5), RowOf(typeof(ItemBase))] public List<int> items { get; } = [];
}

public sealed class InGameItemBase_Tbl : GameTable<InGameItemBase>;
public sealed class InGameItemBaseUtility : TableAccessor<InGameItemBaseUtility, int, InGameItemBase, InGameItemBase_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class WeeklyInGameItemBase
{
    [Column(1)] public int times { get; set; }
    [Column(2)] public List<int> items { get; } = [];
}

public sealed class WeeklyInGameItemBase_Tbl : GameTable<WeeklyInGameItemBase>;

/// <summary>Boosters that expire, and the lasting one they stand for.</summary>
public sealed class TimeItemMapBase
{
    [Column(1), RowOf(typeof(ItemBase))] public int id { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public List<int> map_ids { get; } = [];
}

public sealed class TimeItemMapBase_Tbl : GameTable<TimeItemMapBase>;
public sealed class TimeItemMapBaseUtility : TableAccessor<TimeItemMapBaseUtility, int, TimeItemMapBase, TimeItemMapBase_Tbl>;

/// <summary>How a target looks in the target bar.</summary>
public sealed class CollectItemBase
{
    [Column(1)] public int id { get; set; }
    [Column(2), Required, Asset(typeof(Sprite))] public string ui_skin { get; set; }   // skin of the icon
    [Column(3)] public string collect_event { get; set; }   // animation at each one collected
}

public sealed class CollectItemBase_Tbl : GameTable<CollectItemBase>;
public sealed class CollectItemBaseUtility : TableAccessor<CollectItemBaseUtility, int, CollectItemBase, CollectItemBase_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class StartBattleItemBase
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
}

public sealed class StartBattleItemBase_Tbl : GameTable<StartBattleItemBase>;
public sealed class StartBattleItemBaseUtility : TableAccessor<StartBattleItemBaseUtility, int, StartBattleItemBase, StartBattleItemBase_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class NewbieItem
{
    [Column(1)] public int Id { get; set; }
    [Column(2)] public string Type { get; set; }
    [Column(3)] public string Side { get; set; }
    [Column(4)] public int Level { get; set; }
    [Column(5)] public int ItemId { get; set; }
    [Column(6)] public int Time { get; set; }
    [Column(7)] public int Force { get; set; }
    [Column(8)] public string Text { get; set; }
    [Column(9)] public bool Save { get; set; }
    [Column(10)] public int AudioId { get; set; }
    [Column(11)] public int stay_anim_1st { get; set; }
    [Column(12)] public float stay_change_time { get; set; }
    [Column(13)] public int stay_anim_2nd { get; set; }
}

public sealed class NewbieItem_Tbl : GameTable<NewbieItem>;
public sealed class NewbieItemUtility : TableAccessor<NewbieItemUtility, int, NewbieItem, NewbieItem_Tbl>;
