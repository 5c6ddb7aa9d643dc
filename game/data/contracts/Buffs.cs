using Wire;

namespace NetProto;

/// <summary>A buff of the player, and when it acts.</summary>
public sealed class BuffItem : Extensible
{
    [Tag(1, always: true)] public int buff_type { get; set; }
    [Tag(2)] public int buff_param_s { get; set; }
    [Tag(11)] public uint start_time { get; set; }
    [Tag(12)] public uint end_time { get; set; }
    [Tag(21)] public List<BIAP> additional { get; } = [];
}

/// <summary>An extra parameter of a buff.</summary>
public sealed class BIAP : Extensible
{
    [Tag(1)] public int type { get; set; }
    [Tag(2)] public int value { get; set; }
}

/// <summary>What an extra parameter of a buff means.</summary>
public enum BIAPT
{
    E_BIAPT_EFFECT_LEVEL_ID = 1,
    E_BIAPT_EFFECT_LEVEL_TYPE = 2,
}

/// <summary>A buff kept for later.</summary>
public sealed class BuffBagItem : Extensible
{
    [Tag(1)] public int buff_id { get; set; }
    [Tag(2)] public uint get_time { get; set; }
}

/// <summary>All buffs of a player.</summary>
public sealed class UserBuffData : Extensible
{
    [Tag(1)] public List<BuffItem> buffs { get; } = [];
    [Tag(2)] public List<BuffBagItem> bags { get; } = [];
}

/// <summary>What a buff does.</summary>
public enum BuffType
{
    EN_BT_BUFF_MULTI_ROCKET = 9001,
    EN_BT_INFINITY_STAMINA = 9002,
    EN_BT_BUFF_BOMB = 9003,
    EN_BT_BUFF_RAINBOW = 9004,
    EN_BT_BUFF_BOMB_RAINBOW = 9005,
    EN_BT_BUFF_THREE_STEP = 9006,
}

/// <summary>What becomes of a buff that is granted again.</summary>
public enum BuffAccumulateType
{
    BuffAccumulateType_MaxEndTime = 1,
    BuffAccumulateType_AccumulateEndTime = 2,
    BuffAccumulateType_ReplaceMainLevelId = 3,
}
