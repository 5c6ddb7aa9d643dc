using Wire;

namespace coremsg;

/// <summary>Pieces break, or are shaken.</summary>
public sealed class MsgCrash : Extensible
{
    [Tag(1)] public QmEnumCrashType crash_type { get; set; }
    [Tag(2)] public QmEnumCrashSource crash_source { get; set; }
    [Tag(3)] public VectorI2? center { get; set; }
    [Tag(4)] public List<uint> ids { get; } = [];
    [Tag(5)] public List<uint> neighbour_ids { get; } = [];
    [Tag(6)] public List<uint> relate_ids { get; } = [];
    [Tag(7)] public List<uint> affected_ids { get; } = [];
    [Tag(8)] public uint time { get; set; }   // ticks
    [Tag(9)] public uint total_time { get; set; }
    [Tag(10)] public int distance { get; set; }   // hundredths of a cell
}

/// <summary>One piece breaks by itself.</summary>
public sealed class MsgPieceCrash : Extensible
{
    [Tag(1)] public uint piece_id { get; set; }
}

/// <summary>A special goes off, with the reach of its beams in cells.</summary>
public sealed class MsgExplode : Extensible
{
    [Tag(1)] public QmEnumCrashType crash_type { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public uint id { get; set; }
    [Tag(4)] public int up { get; set; }
    [Tag(5)] public int down { get; set; }
    [Tag(6)] public int left { get; set; }
    [Tag(7)] public int right { get; set; }
}

/// <summary>Cells flash.</summary>
public sealed class MsgFlash : Extensible
{
    [Tag(1)] public List<VectorI2> pos { get; } = [];
    [Tag(2)] public uint time { get; set; }
    [Tag(3)] public uint total_time { get; set; }
}

/// <summary>How long the chain of matches is.</summary>
public sealed class MsgCrashCombo : Extensible
{
    [Tag(1)] public int count { get; set; }
}

/// <summary>A rainbow sends its beams.</summary>
public sealed class MsgRainbow : Extensible
{
    [Tag(1)] public uint rainbow { get; set; }
    [Tag(2)] public List<uint> ids { get; } = [];
    [Tag(3)] public VectorI2? pos { get; set; }
}

/// <summary>Two rainbows take off together.</summary>
public sealed class ProtoDualRainbow : Extensible
{
    [Tag(1)] public uint id1 { get; set; }
    [Tag(2)] public uint id2 { get; set; }
    [Tag(3)] public uint time { get; set; }
    [Tag(4)] public VectorI2? pos { get; set; }
}

/// <summary>Things that targets asked for were collected.</summary>
public sealed class MsgCollect : Extensible
{
    [Tag(1)] public ECollectType collect_type { get; set; }
    [Tag(2)] public List<MsgDataCollect> data_block { get; } = [];
}

/// <summary>One collected thing, and how far its target is.</summary>
public sealed class MsgDataCollect : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public int resource_id { get; set; }   // the target
    [Tag(3)] public VectorI2? position { get; set; }
    [Tag(4)] public int collect_id { get; set; }
    [Tag(5)] public int current { get; set; }
    [Tag(6)] public int target { get; set; }
    [Tag(7)] public int delta { get; set; }
}

/// <summary>Pieces fly into a curtain or a vacuum cleaner.</summary>
public sealed class MsgCurtainTargetCollect : Extensible
{
    [Tag(1)] public uint index { get; set; }   // of the curtain; a vacuum's object id
    [Tag(2)] public uint piece_id { get; set; }
    [Tag(3)] public uint cur_count { get; set; }
    [Tag(4)] public List<uint> piece_list { get; } = [];
}

/// <summary>An object asks for another number.</summary>
public sealed class MsgDataCollectTargetChange : Extensible
{
    [Tag(1)] public uint object_id { get; set; }
    [Tag(2)] public uint num { get; set; }
}

/// <summary>What a whole move has broken.</summary>
public sealed class MsgCrashInfodMsg : Extensible
{
    [Tag(1)] public List<uint> piece_list { get; } = [];   // kinds
    [Tag(2)] public List<uint> piece_number { get; } = [];   // how many of each
}

/// <summary>Coins fly to the counter.</summary>
public sealed class MsgCoin : Extensible
{
    [Tag(1)] public VectorI2? center { get; set; }
    [Tag(2)] public QmEnumCrashType type { get; set; }
    [Tag(3)] public uint cur_coin { get; set; }
    [Tag(4)] public uint total_coin { get; set; }
}

/// <summary>The energy gauge changes.</summary>
public sealed class MsgEnergy : Extensible
{
    [Tag(1)] public bool is_add { get; set; }
    [Tag(2)] public int current { get; set; }   // hundredths, to be shown
    [Tag(3)] public int total { get; set; }   // hundredths, as it is
    [Tag(4)] public VectorI2? pos { get; set; }
    [Tag(5)] public QmEnumEnergyType energy_type { get; set; }
}

/// <summary>One object flies into another.</summary>
public sealed class MsgSimpleCollect : Extensible
{
    [Tag(1)] public uint src_obj_id { get; set; }
    [Tag(2)] public uint trg_obj_id { get; set; }
}

/// <summary>Objects vanish.</summary>
public sealed class MsgSimpleRemove : Extensible
{
    [Tag(1)] public VectorI2? remove_pos { get; set; }
    [Tag(2)] public List<uint> remove_ids { get; } = [];
}

/// <summary>A fragment flies to its picture.</summary>
public sealed class MsgPuzzleFlyCrash : Extensible
{
    [Tag(1)] public int cur_piece_id { get; set; }
    [Tag(2)] public int target_piece_id { get; set; }
}

/// <summary>An object breaks towards a cell.</summary>
public sealed class MsgEntityBreak : Extensible
{
    [Tag(1)] public uint src_id { get; set; }
    [Tag(2)] public VectorI2? trg_pos { get; set; }
}

/// <summary>What made pieces break: a match by its shape, or a special.</summary>
public enum QmEnumCrashType
{
    EN_CT_INVALID, EN_CT_THREE_V, EN_CT_THREE_H, EN_CT_FOUR_V, EN_CT_FOUR_H, EN_CT_FIVE_M, EN_CT_FIVE_L,
    EN_CT_WINDOW, EN_CT_NEIGHBOUR, EN_CT_BOMB_H, EN_CT_BOMB_V, EN_CT_BOMB_B, EN_CT_BOMB_BB, EN_CT_RAINBOW,
    EN_CT_BOMB_CROSS, EN_CT_AVION, EN_CT_AVIONAVION, EN_CT_RELATE, EN_CT_SHOVEL, EN_CT_ROCKET, EN_CT_DWARF,
    EN_CT_ROCKET_BOMB_H, EN_CT_ROCKET_BOMB_V, EN_CT_ROCKET_BOMB_B, EN_CT_BOMB_CROSS_B, EN_CT_DUAL_RAINBOW,
    EN_CT_DUAL_COLLECT_ITEM, EN_CT_SERIAL_OBSTACLE, EN_CT_RUBBERBALL, EN_CT_CURTAIN, EN_CT_BigObsctacle,
    EN_CT_Roulette, EN_CT_QuestionBoxTarget, EN_CT_Roulette_Full, EN_CT_DropBox, EN_CT_CatHouse,
    EN_CT_Flowerpot, EN_CT_Vines, EN_CT_OutSideItem, EN_CT_Puzzle, EN_CT_SpotRemove, EN_CT_VacuumsSelf,
    EN_CT_Vacuums, EN_CT_Phonograph, EN_CT_RepeatWinItem, EN_CT_ColoursFloor, EN_CT_CatFood, EN_CT_Bowknot,
}

/// <summary>Who set it off.</summary>
public enum QmEnumCrashSource { EN_CS_OPERATE, EN_CS_AUTO, EN_RAINBOW_NORMAL, EN_RAINBOW_BOMB }

/// <summary>What is collected.</summary>
public enum ECollectType
{
    EN_COLT_INVALID, EN_COLT_ITEM, EN_COLT_DWARF, EN_COLT_CUP, EN_COLT_GLOWWORM, EN_COLT_JAM, EN_COLT_MIEL,
    EN_COLT_BOMB, EN_COLT_GEM, EN_COLT_BOSS, EN_COLT_HP, EN_COLT_TRAIN, EN_COLT_BOTTLE, EN_COLT_PUZZLE,
    EN_COLT_ROPEWAY,
}

/// <summary>How much energy came.</summary>
public enum QmEnumEnergyType { EN_ET_NONE, EN_ET_SMALL, EN_ET_BIG }
