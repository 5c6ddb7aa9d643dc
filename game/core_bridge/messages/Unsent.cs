using Wire;

namespace coremsg;

/// <summary>Turn a piece into gold.</summary>
public sealed class MsgGoldTouchReq : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
}

/// <summary>Clear a row and a column.</summary>
public sealed class MsgCrossEliminateReq : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
}

/// <summary>A switch at the start.</summary>
public sealed class MsgSingleSwitchInit : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public int init_state { get; set; }
    [Tag(4)] public int left_step { get; set; }
}

/// <summary>A switch flips.</summary>
public sealed class MsgSingleSwitchFlip : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public int to_state { get; set; }
    [Tag(3)] public int left_step { get; set; }
}

/// <summary>A switch counts down.</summary>
public sealed class MsgSingleSwitchStep : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public int state { get; set; }
    [Tag(3)] public int left_step { get; set; }
}

/// <summary>A switch with objects behind it, at the start.</summary>
public sealed class MsgDoubleSwitchInit : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public int init_state { get; set; }
    [Tag(4)] public int left_step { get; set; }
    [Tag(5)] public List<MsgDataObject> hide_objects { get; } = [];
}

/// <summary>Such a switch flips.</summary>
public sealed class MsgDoubleSwitchFlip : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public int to_state { get; set; }
    [Tag(3)] public int left_step { get; set; }
    [Tag(4)] public List<uint> hide_obj_ids { get; } = [];
    [Tag(5)] public List<uint> show_obj_ids { get; } = [];
}

/// <summary>Such a switch counts down.</summary>
public sealed class MsgDoubleSwitchStep : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public int state { get; set; }
    [Tag(3)] public int left_step { get; set; }
}

/// <summary>A dwarf on its cell.</summary>
public sealed class MsgDataDwarf : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public int dwarf_id { get; set; }
    [Tag(3)] public VectorI2? position { get; set; }
}

/// <summary>A flag or a number.</summary>
public sealed class MsgDataSimple : Extensible
{
    [Tag(1)] public bool bool_value { get; set; }
    [Tag(2)] public int i32_value { get; set; }
}

/// <summary>All about a piece, for developers of the core.</summary>
public sealed class MsgPieceDebugInfo : Extensible
{
    [Tag(1)] public MsgPieceInnerDebugInfo? piece { get; set; }
    [Tag(2)] public MsgBlockDebugInfo? block { get; set; }
    [Tag(3)] public MsgDropDebugInfo? drop { get; set; }
}

/// <summary>A piece as the core sees it.</summary>
public sealed class MsgPieceInnerDebugInfo : Extensible
{
    [Tag(1)] public uint ins_id { get; set; }
    [Tag(2)] public int layer { get; set; }
    [Tag(3)] public int type_id { get; set; }
    [Tag(4)] public uint flag { get; set; }
    [Tag(5)] public MsgPieceCrashInfo? com_crash { get; set; }
    [Tag(6)] public bool com_rocket { get; set; }
    [Tag(7)] public bool com_dwarf { get; set; }
    [Tag(8)] public bool com_glowworm { get; set; }
    [Tag(9)] public bool com_hover { get; set; }
    [Tag(10)] public bool com_vanilladoll { get; set; }
}

/// <summary>Whether a piece is breaking.</summary>
public sealed class MsgPieceCrashInfo : Extensible
{
    [Tag(1)] public bool com_crash { get; set; }
    [Tag(2)] public bool crashing { get; set; }
    [Tag(3)] public int stop_time { get; set; }
}

/// <summary>A cell as the core sees it.</summary>
public sealed class MsgBlockDebugInfo : Extensible
{
    [Tag(1)] public uint ins_id { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public List<MsgPieceInnerDebugInfo> pieces { get; } = [];
    [Tag(4)] public int top_layer { get; set; }
    [Tag(5)] public uint flag { get; set; }
    [Tag(6)] public bool com_cupblock { get; set; }
    [Tag(7)] public bool com_bornblock { get; set; }
}

/// <summary>A fall as the core sees it.</summary>
public sealed class MsgDropDebugInfo : Extensible
{
    [Tag(1)] public uint ins_id { get; set; }
    [Tag(2)] public int state { get; set; }
    [Tag(3)] public List<MsgPieceInnerDebugInfo> pieces { get; } = [];
    [Tag(4)] public int vel_value { get; set; }
    [Tag(5)] public int accelerate { get; set; }
    [Tag(6)] public VectorI2? pos_detail { get; set; }
}

/// <summary>Where a resting piece looks. Its order is its own: up, down, left, right.</summary>
public enum QMEnumIdleDirection
{
    EN_IDLE_DIRECTION_NONE, EN_IDLE_DIRECTION_UP, EN_IDLE_DIRECTION_DOWN, EN_IDLE_DIRECTION_LEFT,
    EN_IDLE_DIRECTION_RIGHT,
}

/// <summary>How a piece rests.</summary>
public enum QMEnumIdleType { EN_IDLE_TYPE_NONE, EN_IDLE_OTHER1, EN_IDLE_WITHOUT_TRAIN }

/// <summary>What collected things may fly into.</summary>
public enum QmEnumCollectContainerType { EN_CC_NONE, EN_CC_LOCK, EN_CC_BOTTLE, EN_CC_ROPEWAY }

/// <summary>How a boss was hit.</summary>
public enum QmEnumBossHitType { EN_BH_NORMAL, EN_BH_ELECTRIC, EN_BH_INVINCIBLE }

/// <summary>What a boss is in.</summary>
public enum QmEnumBossStateType { EN_BS_INVINCIBLE, EN_BS_COUNT }
