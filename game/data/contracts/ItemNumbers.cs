/*
 * Divides one number space among all kinds of item, so that an id alone tells what it stands for.
 * ItemTypeRange gives the borders, and the other id enums name single numbers within them:
 * BaseItemId 1 to 5 in the base range, VirtualItemId 61 to 81 in the virtual one. BuffType
 * likewise starts at 9001, where the buff range begins.
 */
namespace NetProto;

/// <summary>Items that are balances of the player.</summary>
public enum BaseItemId
{
    BaseItemId_NA = 0,
    BaseItemId_Gold = 1,
    BaseItemId_Stamina = 2,
    BaseItemId_Star = 3,
    BaseItemId_Diamond = 4,
    BaseItemId_SkinCoupon = 5,
}

/// <summary>Items that are scores.</summary>
public enum VirtualItemId
{
    VirtualItemId_NA = 0,
    VirtualItemId_Popularity = 61,
    VirtualItemId_WeeklyRankContestScore = 62,
    VirtualItemId_Intimacy = 63,
    VirtualItemId_Prosperity = 64,
    VirtualItemId_WeeklyRankContestEnterTimes = 65,
    VirtualItemId_ActivityRallyEnterTimes = 66,
    VirtualItemId_DanContestTicket = 80,
    VirtualItemId_DanContestCrystal = 81,
}

/// <summary>Where the numbers of each kind of item begin and end.</summary>
public enum ItemTypeRange
{
    EN_ITR_BASE_BEGIN = 1,
    /// <summary>
    /// Ends are inclusive: the next range begins at 61, so a test with "less than" would leave 60
    /// in no range.
    /// </summary>
    EN_ITR_BASE_END = 60,
    EN_ITR_VIRTUAL_BEGIN = 61,
    EN_ITR_VIRTUAL_END = 100,
    EN_ITR_ITEM_BEGIN = 101,
    EN_ITR_ITEM_END = 6000,
    EN_ITR_RANDOM_BEGIN = 6001,
    EN_ITR_RANDOM_END = 9000,
    EN_ITR_BUFF_TYPE_BEGIN = 9001,
    EN_ITR_BUFF_TYPE_END = 9100,
    /// <summary>
    /// The ranges leave gaps; 9101 to 11999, for example, belongs to none.
    /// </summary>
    EN_ITR_NPC_TYPE_BEGIN = 12000,
    EN_ITR_NPC_TYPE_END = 13000,
    EN_ITR_BUFF_SET_BEGIN = 500000,
    EN_ITR_BUFF_SET_END = 599999,
    EN_ITR_AVATAR_TYPE_BEGIN = 600000,
    EN_ITR_AVATAR_TYPE_END = 600500,
    EN_ITR_NPC_SKIN_BEGIN = 700000,
    EN_ITR_NPC_SKIN_END = 799999,
    EN_ITR_SHOP_DIRECT_BUY_SET_BEGIN = 800000,
    EN_ITR_SHOP_DIRECT_BUY_SET_END = 899999,
    /// <summary>
    /// This range encloses the rally and story ranges below, up to 999999. The id 900152 is thus in
    /// both this one and the cup range, so a lookup has to test the narrower ranges first.
    /// </summary>
    EN_ITR_ACTIVITY_LOGIC_RESOURCE_BEGIN = 900000,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_BEGIN = 900100,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_C = 900101,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_H = 900102,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_A = 900103,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_M = 900104,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_P = 900105,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_I = 900106,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_O = 900107,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_N = 900108,
    EN_ITR_ACTIVITY_RALLY_CUP_LETTER_END = 900119,
    EN_ITR_ACTIVITY_RALLY_CUP_BEGIN = 900150,
    EN_ITR_ACTIVITY_RALLY_CUP_BRONZE = 900151,
    EN_ITR_ACTIVITY_RALLY_CUP_SILVER = 900152,
    EN_ITR_ACTIVITY_RALLY_CUP_GOLDEN = 900153,
    EN_ITR_ACTIVITY_RALLY_CUP_END = 900159,
    EN_ITR_ACTIVITY_STORY_LEVEL_TIMES_BEGIN = 901000,
    EN_ITR_ACTIVITY_STORY_LEVEL_NPC_SKIN = 901001,
    EN_ITR_ACTIVITY_STORY_LEVEL_TIMES_END = 902000,
    EN_ITR_ACTIVITY_LOGIC_RESOURCE_END = 999999,
}

/// <summary>What an item does.</summary>
public enum ItemActionType
{
    /// <summary>
    /// Values start at 1, so an unset field, which reads 0, names no action.
    /// </summary>
    EN_IAT_BUFF = 1,
    EN_IAT_INGAME = 2,
    EN_IAT_CONSUME = 3,
    EN_IAT_STEPITEM = 4,
    EN_IAT_ADDTOBAGITEM = 5,
    EN_IAT_CHESTITEM = 6,
}
