using Wire;

namespace coremsg;

/// <summary>A paper plane starts.</summary>
public sealed class MsgRocket : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public List<VectorI2> target { get; } = [];
    [Tag(3)] public List<uint> type { get; } = [];   // one for each target; 1 = aim at the cell's top left corner
}

/// <summary>A rubber ball is thrown.</summary>
public sealed class MsgRubberBall : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public VectorI2? target { get; set; }
    [Tag(3)] public uint type { get; set; }
    [Tag(4)] public uint fly_time { get; set; }
}

/// <summary>A question box throws its things out.</summary>
public sealed class MsgQuestionBoxFly : Extensible
{
    [Tag(1)] public uint fly_tick { get; set; }   // ticks
    [Tag(2)] public VectorI2? center_pos { get; set; }
    [Tag(3)] public List<VectorI2> target_pos_list { get; } = [];
    [Tag(4)] public uint fly_type { get; set; }
}

/// <summary>A new piece flies in.</summary>
public sealed class MsgCreatePieceFly : Extensible
{
    [Tag(1)] public uint piece_id { get; set; }
    [Tag(2)] public VectorI2? src_pos { get; set; }
    [Tag(3)] public VectorI2? trg_pos { get; set; }
    [Tag(4)] public bool change_layer { get; set; }
    [Tag(5)] public uint fly_tick { get; set; }   // ticks
}

/// <summary>A vacuum cleaner wants something else.</summary>
public sealed class MsgVacuumsTargetChange : Extensible
{
    [Tag(1)] public uint piece_id { get; set; }
    [Tag(2)] public uint cur_count { get; set; }
    [Tag(3)] public uint move_dir { get; set; }
    [Tag(4)] public uint collect_id { get; set; }
    [Tag(5)] public VectorI2? tar_pos { get; set; }
}

/// <summary>A vacuum cleaner drives or stops.</summary>
public sealed class MsgVacuumsMove : Extensible
{
    [Tag(1)] public uint piece_id { get; set; }
    [Tag(2)] public bool is_start { get; set; }
}

/// <summary>Nothing shows it.</summary>
public sealed class MsgVanillaHit : Extensible
{
    [Tag(1)] public int hit_id { get; set; }
    [Tag(2)] public bool is_last { get; set; }
}

/// <summary>An object turns.</summary>
public sealed class MsgRotate : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public QMEnumDirection dir { get; set; }
    [Tag(3)] public bool immediately { get; set; }
}

/// <summary>A cell is papered.</summary>
public sealed class MsgWallpaper : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public uint type { get; set; }
}

/// <summary>An object becomes another kind.</summary>
public sealed class MsgVariableAssign : Extensible
{
    [Tag(1)] public uint obj_id { get; set; }
    [Tag(2)] public int type_id { get; set; }
}

/// <summary>Nothing shows it.</summary>
public sealed class MsgBlockLight : Extensible
{
    [Tag(1)] public bool light { get; set; }
    [Tag(2)] public VectorI2? effect_pos { get; set; }
}

/// <summary>A source of pieces changes.</summary>
public sealed class MsgDropMarkChange : Extensible
{
    [Tag(1)] public VectorI2? position { get; set; }
    [Tag(2)] public QmEnumDropMarkChangeType type { get; set; }
}

/// <summary>Something happens to a cell.</summary>
public sealed class MsgPos : Extensible
{
    [Tag(1)] public VectorI2? pos { get; set; }
}

/// <summary>What happened to a source of pieces.</summary>
public enum QmEnumDropMarkChangeType { EN_DROP_MARK_CRASH, EN_DROP_MARK_CHANGE }
