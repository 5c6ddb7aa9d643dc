using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all
#pragma warning disable CS8981   // these names are in the files

namespace tbl;

/// <summary>Things given together.</summary>
public sealed class TableRewardGroup
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string type { get; set; }
    [Column(3), RowOf(typeof(ItemBase))] public List<int> ItemIds { get; } = [];
    [Column(4)] public List<string> ItemCounts { get; } = [];   // one for each item; "10-20" draws a number where levels, eggs and gardens reward
}

public sealed class TableRewardGroup_Tbl : GameTable<TableRewardGroup>;
public sealed class TableRewardGroupUtility : TableAccessor<TableRewardGroupUtility, int, TableRewardGroup, TableRewardGroup_Tbl>;

/// <summary>A thing that a chest may hold.</summary>
public sealed class TreasureChestDropSubList
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public int subId { get; set; }   // the chest
    [Column(3), RowOf(typeof(ItemBase))] public int itemId { get; set; }
    [Column(4)] public int min { get; set; }
    [Column(5)] public int max { get; set; }
}

public sealed class TreasureChestDropSubList_Tbl : GameTable<TreasureChestDropSubList>;
public sealed class TreasureChestDropSubListUtility : TableAccessor<TreasureChestDropSubListUtility, int, TreasureChestDropSubList, TreasureChestDropSubList_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TreasureChestDropMasterList
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(ItemBase))] public int subId { get; set; }
}

public sealed class TreasureChestDropMasterList_Tbl : GameTable<TreasureChestDropMasterList>;
public sealed class TreasureChestDropMasterListUtility : TableAccessor<TreasureChestDropMasterListUtility, int, TreasureChestDropMasterList, TreasureChestDropMasterList_Tbl>;

/// <summary>The offer to go on with a lost level.</summary>
public sealed class TableContinueStep
{
    [Column(1)] public int id { get; set; }   // how often it was bought in this level, from 1
    [Column(2), NotNegative] public int dollar_cost { get; set; }
    [Column(3)] public int add_step { get; set; }
    [Column(4)] public List<item_reward> item_reward_list { get; } = [];
}

public sealed class TableContinueStep_Tbl : GameTable<TableContinueStep>;
public sealed class TableContinueStepUtility : TableAccessor<TableContinueStepUtility, int, TableContinueStep, TableContinueStep_Tbl>;

/// <summary>A thing that comes with the offer.</summary>
public sealed class item_reward
{
    [Column(1), RowOf(typeof(ItemBase))] public int item_id { get; set; }
    [Column(2), NotNegative] public int item_count { get; set; }
}

/// <summary>Carried along; nothing reads it.</summary>
public sealed class RandomPool
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int times { get; set; }
    [Column(3)] public int random_type { get; set; }
    [Column(4)] public List<RandomPoolOption> options { get; } = [];
}

public sealed class RandomPool_Tbl : GameTable<RandomPool>;

/// <summary>One draw of a pool.</summary>
public sealed class RandomPoolOption
{
    [Column(1)] public int item_id { get; set; }
    [Column(2)] public int item_cnt { get; set; }
    [Column(3)] public int weight { get; set; }
}
