using Wire;

namespace NetProto;

/// <summary>What an item grant gave.</summary>
public sealed class ClientItemsData : Extensible
{
    [Tag(1)] public List<ClientItem> items { get; } = [];
    [Tag(2)] public List<int> skin_ids { get; } = [];
}

/// <summary>One granted item.</summary>
public sealed class ClientItem : Extensible
{
    [Tag(1)] public int id { get; set; }
    [Tag(2)] public long uid { get; set; }
    [Tag(3)] public int cnt { get; set; }
    [Tag(6)] public uint create_time { get; set; }
    [Tag(7)] public uint end_time { get; set; }
    [Tag(12)] public List<ClientBuffItem> buff_items { get; } = [];
}

/// <summary>The buff that a granted item gave.</summary>
public sealed class ClientBuffItem : Extensible
{
    [Tag(21)] public int buff_id { get; set; }
    [Tag(22)] public int buff_type { get; set; }
    [Tag(23)] public int buff_param_s { get; set; }
    [Tag(24)] public int duration_s { get; set; }
    [Tag(25)] public int buff_accumulate_type { get; set; }
    [Tag(26)] public int reason { get; set; }
    [Tag(31)] public List<ClientBuffParam> @params { get; } = [];
}

/// <summary>A parameter of a granted buff.</summary>
public sealed class ClientBuffParam : Extensible
{
    [Tag(1)] public int type { get; set; }
    [Tag(2)] public int value { get; set; }
}

/// <summary>An item that the player owns.</summary>
public sealed class Item : Extensible
{
    [Tag(1)] public int id { get; set; }
    [Tag(2)] public long uid { get; set; }
    [Tag(3)] public int cnt { get; set; }
    [Tag(8)] public uint create_time { get; set; }
    [Tag(9)] public uint end_time { get; set; }
    [Tag(12)] public int chg_cnt { get; set; }
}

/// <summary>Items that have changed.</summary>
public sealed class UserItemDirtyData : Extensible
{
    [Tag(1)] public List<Item> items { get; } = [];
}

/// <summary>All items of a player.</summary>
public sealed class UserItemData : Extensible
{
    [Tag(1)] public List<Item> items { get; } = [];
    [Tag(2)] public List<Item> ingame_items { get; } = [];
    [Tag(3)] public UserShopRecords? shop_records { get; set; }
}

/// <summary>An item given as a reward.</summary>
public sealed class RewardItemInfo : Extensible
{
    [Tag(1)] public int item_id { get; set; }
    [Tag(2)] public int item_num { get; set; }
}

/// <summary>Items given together.</summary>
public sealed class RewardItemList : Extensible
{
    [Tag(1)] public List<RewardItemInfo> item_list { get; } = [];
}
