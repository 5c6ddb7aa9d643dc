/*
 * Holds the data of a shop: what is for sale, and what a player has bought or has yet to pay. The
 * classes carry values and no logic, so limits, prices and times have to be checked by whoever
 * reads them. Products, purchase counts and bills refer to one another by product_id, not by
 * object. The lists start empty and have no setter, so they are filled in place with Add or
 * AddRange.
 */
using Wire;

namespace NetProto;

/// <summary>Something sold for coins or diamonds.</summary>
public sealed class ProductItem : Extensible
{
    [Tag(1)] public int product_id { get; set; }
    [Tag(2)] public int display_order { get; set; }
    [Tag(5)] public List<ProductItemInfo> item_list { get; } = [];
    [Tag(6)] public string name { get; set; } = "";
    [Tag(7)] public string description { get; set; } = "";
    /// <summary>
    /// A plain int, so comparing it with a CurrencyType needs a cast, and C# does not check that
    /// the number is a defined one. Left unset it is 0, which casts to CurrencyType_NA.
    /// </summary>
    [Tag(8)] public int currency_type { get; set; }
    [Tag(9)] public int price { get; set; }
    [Tag(10)] public int show_price { get; set; }
    /// <summary>
    /// The four limits have their counterparts in UserShopRecordItem, from daily_buy_count to
    /// sum_buy_count. Unset and 0 look the same here.
    /// </summary>
    [Tag(11)] public int daily_limits { get; set; }
    [Tag(12)] public int weekly_limits { get; set; }
    [Tag(13)] public int month_limits { get; set; }
    [Tag(14)] public int sum_limits { get; set; }
    [Tag(15)] public int tab { get; set; }
    /// <summary>
    /// The three lists share one element type, which does not tell its kind: a range has its
    /// meaning from the list it stands in.
    /// </summary>
    [Tag(16)] public List<ProductItemDateTimeLimit> date_limits { get; } = [];
    [Tag(17)] public List<ProductItemDateTimeLimit> time_limits { get; } = [];
    [Tag(18)] public List<ProductItemDateTimeLimit> week_limits { get; } = [];
    [Tag(19)] public string icon { get; set; } = "";
    [Tag(25)] public List<int> reg_channel_whitelist { get; } = [];
    [Tag(26)] public List<int> reg_channel_blacklist { get; } = [];
}

/// <summary>Something sold for money.</summary>
public sealed class ProductItemDirectBuy : Extensible
{
    [Tag(1)] public int product_id { get; set; }
    [Tag(2)] public string product_ident { get; set; } = "";
    /// <summary>
    /// Tags are numbered per class: display_order is 2 in ProductItem but 3 here, and item_list is
    /// 5 there but 4 here. Don't copy them across.
    /// </summary>
    [Tag(3)] public int display_order { get; set; }
    [Tag(4)] public List<ProductItemInfo> item_list { get; } = [];
    [Tag(5)] public string name { get; set; } = "";
    [Tag(6)] public string description { get; set; } = "";
    [Tag(7)] public int price { get; set; }
    [Tag(8)] public int show_price { get; set; }
    [Tag(9)] public int unlock_type { get; set; }
    [Tag(10)] public int unlock_period { get; set; }
    [Tag(11)] public int platform_limit { get; set; }
    [Tag(13)] public int daily_limits { get; set; }
    [Tag(14)] public int weekly_limits { get; set; }
    /// <summary>
    /// There is no monthly limit between the weekly one and this, and UserDirectBuyRecordItem has
    /// no monthly count either.
    /// </summary>
    [Tag(15)] public int sum_limits { get; set; }
    [Tag(16)] public int tab { get; set; }
    [Tag(17)] public List<ProductItemDateTimeLimit> date_limits { get; } = [];
    [Tag(18)] public List<ProductItemDateTimeLimit> time_limits { get; } = [];
    [Tag(19)] public List<ProductItemDateTimeLimit> week_limits { get; } = [];
    [Tag(20)] public string icon { get; set; } = "";
    /// <summary>
    /// Both bounds start at 0, so a plain test of min &lt;= level &lt;= max would refuse level 5
    /// where neither was set.
    /// </summary>
    [Tag(21)] public int level_limit_min { get; set; }
    [Tag(22)] public int level_limit_max { get; set; }
    [Tag(23)] public List<int> unlock_params { get; } = [];
    [Tag(24)] public int apply_mail_temp_id { get; set; }
    [Tag(25)] public List<int> reg_channel_whitelist { get; } = [];
    [Tag(26)] public List<int> reg_channel_blacklist { get; } = [];
}

/// <summary>What a product holds.</summary>
public sealed class ProductItemInfo : Extensible
{
    [Tag(1)] public int item_id { get; set; }
    [Tag(2)] public int item_cnt { get; set; }
}

/// <summary>When a product is on sale.</summary>
public sealed class ProductItemDateTimeLimit : Extensible
{
    /// <summary>
    /// Both ends are unsigned: compare before subtracting, since 5 - 7 in unchecked uint arithmetic
    /// gives 4294967294.
    /// </summary>
    [Tag(1)] public uint low { get; set; }
    [Tag(2)] public uint high { get; set; }
}

/// <summary>What a price is paid with.</summary>
public enum CurrencyType
{
    CurrencyType_NA = 0,
    CurrencyType_GOLD = 1,
    /// <summary>
    /// The values are not consecutive: 2 and 3 have no name, so don't use them as indexes or loop
    /// from 0 to 5.
    /// </summary>
    CurrencyType_DIAMOND = 4,
    CurrencyType_SkinCoupon = 5,
}

/// <summary>What puts a product on sale.</summary>
public enum PayDirectBuyProductUnlockType
{
    EN_PDBPUT_NORMAL = 0,
    EN_PDBPUT_UNLOCK_BY_LEVEL = 1,
    EN_PDBPUT_UNLOCK_BY_LEVEL_FAILEDS = 2,
    EN_PDBPUT_UNLOCK_BY_QUEST_FINISHED = 3,
}

/// <summary>All that a player has bought.</summary>
public sealed class UserShopRecords : Extensible
{
    [Tag(1)] public List<UserShopRecordItem> buy_records { get; } = [];
    [Tag(2)] public List<UserDirectBuyRecordItem> direcy_buy_records { get; } = [];
    [Tag(3)] public List<UserDirectBuyBill> direct_buy_bills { get; } = [];
    [Tag(11)] public uint next_daily_reset_time { get; set; }
    [Tag(12)] public uint next_weekly_reset_time { get; set; }
    /// <summary>
    /// Its counterpart is month_buy_count, which the records in buy_records have and those in
    /// direcy_buy_records lack.
    /// </summary>
    [Tag(13)] public uint next_month_reset_time { get; set; }
}

/// <summary>How often a product was bought.</summary>
public sealed class UserShopRecordItem : Extensible
{
    [Tag(1)] public int product_id { get; set; }
    [Tag(11)] public int daily_buy_count { get; set; }
    [Tag(12)] public int weekly_buy_count { get; set; }
    [Tag(13)] public int month_buy_count { get; set; }
    [Tag(14)] public int sum_buy_count { get; set; }
    /// <summary>
    /// Signed, while the reset times in UserShopRecords are uint. C# compares the two as long, but
    /// a cast of a uint above 2147483647 to int turns negative when unchecked.
    /// </summary>
    [Tag(15)] public int last_buy_time { get; set; }
}

/// <summary>How often something sold for money was bought.</summary>
public sealed class UserDirectBuyRecordItem : Extensible
{
    [Tag(1)] public int product_id { get; set; }
    [Tag(2)] public int unlock_type { get; set; }
    [Tag(3)] public uint active_begin_time { get; set; }
    [Tag(4)] public uint active_end_time { get; set; }
    [Tag(5)] public int tag { get; set; }
    [Tag(11)] public int daily_buy_count { get; set; }
    [Tag(12)] public int weekly_buy_count { get; set; }
    /// <summary>
    /// Keeps number 14 as in UserShopRecordItem, although 13, the monthly count there, is not used
    /// here.
    /// </summary>
    [Tag(14)] public int sum_buy_count { get; set; }
    [Tag(15)] public int last_buy_time { get; set; }
    [Tag(81)] public bool is_unlock_notify { get; set; }
    [Tag(82)] public int notify_level_id { get; set; }
}

/// <summary>A bill that waits to be paid.</summary>
public sealed class UserDirectBuyBill : Extensible
{
    [Tag(1)] public string bill_no { get; set; } = "";
    [Tag(2)] public uint timeout { get; set; }
    [Tag(3)] public int product_id { get; set; }
}
