using Wire;

namespace coremsg;

/// <summary>The whole board, as it starts.</summary>
public sealed class MsgInit : Extensible
{
    [Tag(1)] public int id { get; set; }   // map id
    [Tag(2)] public VectorI2? map_size { get; set; }
    [Tag(3)] public List<MsgDataBlock> data_block { get; } = [];
    [Tag(4)] public string battle_id { get; set; } = "";
    [Tag(5)] public List<MsgDataObstacleDirect> line { get; } = [];
    [Tag(6)] public List<MsgDataShrinkData> shrink { get; } = [];
    [Tag(7)] public List<MsgDataWallInfo> wall { get; } = [];
}

/// <summary>A cell with all that lies on it.</summary>
public sealed class MsgDataBlock : Extensible
{
    [Tag(1)] public List<MsgDataObject> data_objects { get; } = [];
    [Tag(2)] public VectorI2? position { get; set; }
    [Tag(3)] public QmMapInfoLinkBlock link { get; set; }
    [Tag(11)] public bool portal_in { get; set; }   // pieces arrive here
    [Tag(12)] public bool portal_out { get; set; }   // pieces leave here
    [Tag(21)] public bool cup_out { get; set; }
}

/// <summary>An object of the board. All later events name it by this id.</summary>
public sealed class MsgDataObject : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public int type_id { get; set; }   // its row in the piece table
}

/// <summary>The sides on which a serial obstacle is linked; not 0 = linked.</summary>
public sealed class MsgDataObstacleDirect : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public uint up { get; set; }
    [Tag(3)] public uint down { get; set; }
    [Tag(4)] public uint left { get; set; }
    [Tag(5)] public uint right { get; set; }
}

/// <summary>The place of a segment within a shrinking obstacle.</summary>
public sealed class MsgDataShrinkData : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public uint total { get; set; }
    [Tag(3)] public uint index { get; set; }   // from 0
}

/// <summary>What is left of the walls of a cell.</summary>
public sealed class MsgDataWallInfo : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public uint left { get; set; }
    [Tag(3)] public uint up { get; set; }
}

/// <summary>Serial obstacles are linked anew.</summary>
public sealed class MsgObstacleLine : Extensible
{
    [Tag(1)] public List<MsgDataObstacleDirect> line { get; } = [];
}

/// <summary>Shrinking obstacles have other segments.</summary>
public sealed class MsgShrinkData : Extensible
{
    [Tag(1)] public List<MsgDataShrinkData> shirink { get; } = [];
}

/// <summary>The pipes have turned.</summary>
public sealed class MsgDataPipeAll : Extensible
{
    [Tag(1)] public List<MsgDataPipeInfo> all_pipes { get; } = [];
}

/// <summary>The direction of one pipe.</summary>
public sealed class MsgDataPipeInfo : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public uint dir { get; set; }
}

/// <summary>A new object.</summary>
public sealed class MsgCreate : Extensible
{
    [Tag(1)] public MsgDataObject? obj { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public uint time { get; set; }   // ticks
    [Tag(4)] public QmEnumCreateDataType create_data_type { get; set; }
    [Tag(5)] public VectorI2? from_pos { get; set; }
}

/// <summary>An object makes way for another.</summary>
public sealed class MsgReplace : Extensible
{
    [Tag(1)] public int id { get; set; }
    [Tag(2)] public int new_id { get; set; }
    [Tag(3)] public uint time { get; set; }
    [Tag(4)] public bool needReplaceAnim { get; set; }
    [Tag(5)] public string replaceSkin { get; set; } = "";
    [Tag(6)] public uint replaceTick { get; set; }   // ticks
    [Tag(7)] public bool needShovel { get; set; }
    [Tag(8)] public VectorI2? pos { get; set; }
}

/// <summary>The coins that a win starts with.</summary>
public sealed class MsgInitCoin : Extensible
{
    [Tag(1)] public uint coin { get; set; }
}

/// <summary>An object lost points, or begins with them.</summary>
public sealed class MsgHp : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public int hp { get; set; }
    [Tag(3)] public bool is_hit_fail { get; set; }
    [Tag(4)] public HpCrashType hp_type { get; set; }
    [Tag(5)] public HpVinesCrashType vines_type { get; set; }
}

/// <summary>What is left of a roulette, by colour.</summary>
public sealed class MsgRouletteHp : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public int hp_red { get; set; }
    [Tag(3)] public int hp_yellow { get; set; }
    [Tag(4)] public int hp_blue { get; set; }
    [Tag(5)] public int hp_green { get; set; }
}

/// <summary>Why an object comes to be.</summary>
public enum QmEnumCreateDataType
{
    EN_CDT_NORMAL, EN_CDT_RAINBOW, EN_CDT_BOMB_RESULT, EN_CDT_BOMB_INIT, EN_CDT_FLOWER, EN_CDT_MIEL,
    EN_CDT_JAM, EN_CDT_BOMB_COMBINE, EN_CDT_GOLD_TOUCH, EN_CDT_BOMB_COMPOUND, EN_CDT_RAINBOW_BOMB,
    EN_CDT_REPEATWIN_INIT,
}

/// <summary>The sides on which a cell is joined to the next.</summary>
public enum QmMapInfoLinkBlock { EN_LBT_LINK, EN_LBT_RIGHT, EN_LBT_BOTTOM, EN_LBT_RIGHT_BOTTOM }

/// <summary>What happened to a cat's points.</summary>
public enum HpCrashType { Hp_Normal, Hp_Cat_Hit_Fail, Hp_Cat_Hide, Hp_Cat_Birth }

/// <summary>What happened to a vine's points.</summary>
public enum HpVinesCrashType
{
    Vines_Normal, Vines_Charge, Vines_Hit_Fail, Vines_Birth_up, Vines_Birth_down, Vines_Birth_left,
    Vines_Birth_right,
}
