using Wire;

namespace coremsg;

/// <summary>Start a level.</summary>
public sealed class MsgStartReq : Extensible
{
    [Tag(1)] public int map_id { get; set; }
    [Tag(2)] public uint random_seed { get; set; }
    [Tag(3)] public List<int> init_tools { get; } = [];
    [Tag(4)] public string battle_id { get; set; } = "";   // a new id in its 36 characters, then the time in Unix seconds
    [Tag(5)] public bool useB { get; set; }
    [Tag(6)] public int bomb_probability { get; set; }
    [Tag(7)] public List<int> bufflist { get; } = [];   // QmEnumBuffType
    [Tag(8)] public QmEnumLevelType level_type { get; set; }
    [Tag(9)] public int player_tag { get; set; }   // 1 weak, 2 normal, 3 strong
    [Tag(10)] public bool open_level_special_drop { get; set; }
    [Tag(11)] public bool open_dynamic_drop { get; set; }
    [Tag(12)] public List<uint> drop_sections { get; } = [];   // hundredths, two of them or none
    [Tag(13)] public List<uint> danger_stage_drops { get; } = [];   // hundredths, six of them or none
    [Tag(14)] public List<uint> agonal_stage_drops { get; } = [];   // hundredths, six of them or none
    [Tag(15)] public int dynamic_drop_H { get; set; }
}

/// <summary>The view has shown all targets as complete.</summary>
public sealed class MsgCollectAllReq : Extensible;

/// <summary>The board is on screen, play may begin.</summary>
public sealed class MsgLoadFinishReq : Extensible;

/// <summary>Never sent by the game.</summary>
public sealed class MsgReloadReq : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
}

/// <summary>Never sent by the game.</summary>
public sealed class MsgShovelReq : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
}

/// <summary>Move the piece of a cell. Never sent by the game itself.</summary>
public sealed class MsgMoveReq : Extensible
{
    [Tag(1)] public int x { get; set; }
    [Tag(2)] public int y { get; set; }
    [Tag(3)] public QMEnumDirection dir { get; set; }
    [Tag(4)] public bool force { get; set; }
    [Tag(5)] public int xTrg { get; set; }
    [Tag(6)] public int yTrg { get; set; }
}

/// <summary>Swap two pieces. Never sent by the game itself.</summary>
public sealed class MsgSwapReq : Extensible
{
    [Tag(1)] public uint id_src { get; set; }
    [Tag(2)] public uint id_dst { get; set; }
}

/// <summary>The touch has become a drag.</summary>
public sealed class MsgButtonMoveReq : Extensible
{
    [Tag(1)] public QMEnumDirection dir { get; set; }
}

/// <summary>The touch was a tap.</summary>
public sealed class MsgButtonUpReq : Extensible;

/// <summary>A touch on a cell.</summary>
public sealed class MsgButtonDownReq : Extensible
{
    [Tag(1)] public VectorI2? pos { get; set; }
}

/// <summary>Ask for the moves that are possible.</summary>
public sealed class MsgGetSwapListReq : Extensible;

/// <summary>Set an object off. Never sent by the game itself.</summary>
public sealed class MsgTriggerReq : Extensible
{
    [Tag(1)] public uint id { get; set; }
}

/// <summary>Arm an item within the level.</summary>
public sealed class MsgUseToolReq : Extensible
{
    [Tag(1)] public uint id { get; set; }
    [Tag(2)] public long uuid { get; set; }   // the bag's copy that expires first, else the item id
    [Tag(3)] public uint real_id { get; set; }
}

/// <summary>Win at once.</summary>
public sealed class MsgForceWinReq : Extensible
{
    [Tag(1)] public int win_type { get; set; }
}

/// <summary>Forget the touch.</summary>
public sealed class MsgButtonClearReq : Extensible;

/// <summary>Shuffle the board.</summary>
public sealed class MsgManualReloadReq : Extensible;

/// <summary>Ask for the way of the drop items.</summary>
public sealed class MsgGetDropHintReq : Extensible;

/// <summary>The boosters chosen before the level.</summary>
public sealed class MsgOutsideItemReq : Extensible
{
    [Tag(1)] public bool use_avion { get; set; }
    [Tag(2)] public bool use_bomb { get; set; }
    [Tag(3)] public bool use_rainbow { get; set; }
}

/// <summary>More moves were bought; the core knows how many.</summary>
public sealed class MsgAddStepsReq : Extensible
{
    [Tag(1)] public List<uint> items { get; } = [];
}

/// <summary>Use a booster on the board.</summary>
public sealed class MsgInsideItemReq : Extensible
{
    [Tag(1)] public QmEnumInsideItemType item_type { get; set; }
    [Tag(2)] public VectorI2? src_pos { get; set; }
    [Tag(3)] public VectorI2? trg_pos { get; set; }
}

/// <summary>The view has shown one target as complete.</summary>
public sealed class MsgPieceCollectReq : Extensible
{
    [Tag(1)] public int collect_id { get; set; }
}

/// <summary>Skip the bonus after a win.</summary>
public sealed class MsgJumpSuccess : Extensible;

/// <summary>The gifts for winning in a row.</summary>
public sealed class MsgRepeatWinItemReq : Extensible
{
    [Tag(1)] public bool use_avion { get; set; }
    [Tag(2)] public bool use_rocket { get; set; }
    [Tag(3)] public bool use_bomb { get; set; }
    [Tag(4)] public bool use_rainbow { get; set; }
}

/// <summary>The kind of a level.</summary>
public enum QmEnumLevelType { LevelType_Main = 0, LevelType_Guide = 3, LevelType_Invalid = 9999 }

/// <summary>The boosters used on the board.</summary>
public enum QmEnumInsideItemType { ItemType_None, ItemType_Spot_Remove, ItemType_Cross_Remove, ItemType_Exchange }

/// <summary>What may help the player for a while.</summary>
public enum QmEnumBuffType { EN_BT_BUFF_MULTI_ROCKET = 9001, EN_BT_INFINITY_STAMINA = 9002 }
