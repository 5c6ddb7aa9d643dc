using Wire;

namespace coremsg;

/// <summary>Pieces begin to fall.</summary>
public sealed class MsgDrop : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public VectorI2? posf { get; set; }   // fixed point
    [Tag(4)] public VectorI2? velocity { get; set; }
    [Tag(5)] public bool is_last { get; set; }
    [Tag(6)] public int drop_dir { get; set; }   // side of the portal they come from: 0 top, 1 bottom, 2 left, 3 right, -1 none
}

/// <summary>Pieces land.</summary>
public sealed class MsgStopDrop : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public VectorI2? posf { get; set; }
    [Tag(4)] public VectorI2? velocity { get; set; }
    [Tag(5)] public bool is_last { get; set; }
    [Tag(6)] public int drop_dir { get; set; }   // 0 up, 1 right, 2 down, 3 left
}

/// <summary>Falling pieces are further on.</summary>
public sealed class MsgSyncPos : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public VectorI2? pos { get; set; }
    [Tag(3)] public VectorI2? posf { get; set; }   // fixed point
    [Tag(4)] public VectorI2? velocity { get; set; }
    [Tag(5)] public bool is_last { get; set; }
    [Tag(6)] public int drop_dir { get; set; }   // side of the portal they come from: 0 top, 1 bottom, 2 left, 3 right, -1 none
}

/// <summary>Two pieces change places, or are not allowed to.</summary>
public sealed class MsgSwap : Extensible
{
    [Tag(1)] public QmEnumSwapCond result { get; set; }
    [Tag(2)] public int trg_id { get; set; }
    [Tag(3)] public int src_id { get; set; }
    [Tag(4)] public uint time { get; set; }   // ticks
    [Tag(5)] public VectorI2? trg_pos { get; set; }
    [Tag(6)] public VectorI2? src_pos { get; set; }
    [Tag(7)] public bool is_tool { get; set; }
}

/// <summary>Two pieces have changed places.</summary>
public sealed class MsgStopSwap : Extensible
{
    [Tag(1)] public QmEnumSwapCond result { get; set; }
    [Tag(2)] public int trg_id { get; set; }
    [Tag(3)] public int src_id { get; set; }
    [Tag(4)] public uint time { get; set; }
    [Tag(5)] public VectorI2? trg_pos { get; set; }
    [Tag(6)] public VectorI2? src_pos { get; set; }
    [Tag(7)] public bool is_doublerainbow { get; set; }
}

/// <summary>Objects move to a cell, next to them or through a tube.</summary>
public sealed class MsgMove : Extensible
{
    [Tag(1)] public List<uint> ids { get; } = [];
    [Tag(2)] public uint time { get; set; }   // ticks
    [Tag(3)] public VectorI2? pos { get; set; }
    [Tag(4)] public VectorI2? f_src_pos { get; set; }
    [Tag(5)] public VectorI2? l_trg_pos { get; set; }
    [Tag(6)] public bool is_neighbour { get; set; }
}

/// <summary>An object moves along cells.</summary>
public sealed class MsgMovePath : Extensible
{
    [Tag(1)] public List<VectorI2> move_id_path { get; } = [];
    [Tag(2)] public int move_id { get; set; }
    [Tag(3)] public uint once_move_time { get; set; }   // ticks for each cell
}

/// <summary>An object moves, or merges with another.</summary>
public sealed class MsgSimpleMove : Extensible
{
    [Tag(1)] public int src_id { get; set; }
    [Tag(2)] public VectorI2? trg_pos { get; set; }
    [Tag(3)] public uint time { get; set; }   // ticks
    [Tag(4)] public bool IsMerge { get; set; }
    [Tag(5)] public int trg_id { get; set; }
}

/// <summary>Water lilies move.</summary>
public sealed class MsgLotusMove : Extensible
{
    [Tag(1)] public List<int> pieces { get; } = [];
}

/// <summary>Objects drift.</summary>
public sealed class MsgDriftBoardMov : Extensible
{
    [Tag(1)] public List<int> src_id { get; } = [];
    [Tag(2)] public uint time { get; set; }   // ticks
    [Tag(3)] public VectorI2? src_pos { get; set; }
}

/// <summary>The belts move.</summary>
public sealed class MsgConveyorMoveInfoDatas : Extensible
{
    [Tag(1)] public List<ConveyorMoveInfo> conveyorMoveInfos { get; } = [];
}

/// <summary>One cell of a belt.</summary>
public sealed class ConveyorMoveInfo : Extensible
{
    [Tag(1)] public ConveyorMoveDirection move_dir { get; set; }
    [Tag(2)] public VectorI2? cur_pos { get; set; }
    [Tag(3)] public VectorI2? target_pos { get; set; }
}

/// <summary>Cells that an item may act on, or an object's new cell.</summary>
public sealed class MsgPosList : Extensible
{
    [Tag(1)] public List<VectorI2> pos_list { get; } = [];
    [Tag(2)] public int item_id { get; set; }   // the item, or the object
}

/// <summary>Pieces begin to change places in pairs.</summary>
public sealed class MsgStartReload : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public List<int> stay_ids { get; } = [];
    [Tag(3)] public uint time { get; set; }
}

/// <summary>Pieces have changed places in pairs.</summary>
public sealed class MsgStopReload : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public List<int> stay_ids { get; } = [];
    [Tag(3)] public uint time { get; set; }
}

/// <summary>The board is shuffled.</summary>
public sealed class MsgNewReloadMsg : Extensible
{
    [Tag(1)] public List<int> ids { get; } = [];
    [Tag(2)] public List<VectorI2> old_pos_list { get; } = [];
    [Tag(3)] public List<VectorI2> new_pos_list { get; } = [];
    [Tag(4)] public int type { get; set; }   // 1 begins, 2 ends
}

/// <summary>No move is left.</summary>
public sealed class MsgNeedReload : Extensible;

/// <summary>A booster lets two pieces change places.</summary>
public sealed class MsgInsideExchange : Extensible
{
    [Tag(1)] public uint start_piece_id { get; set; }
    [Tag(2)] public uint end_piece_id { get; set; }
    [Tag(3)] public VectorI2? src_pos { get; set; }
    [Tag(4)] public VectorI2? trg_pos { get; set; }
    [Tag(5)] public bool is_start { get; set; }
}

/// <summary>Whether two pieces may change places.</summary>
public enum QmEnumSwapCond { EN_MOVE_ILLEGAL, EN_COLLIDE, EN_CANT_MATCH, EN_SUCCESS, EN_WALL_STOP }

/// <summary>How a belt runs through a cell.</summary>
public enum ConveyorMoveDirection
{
    UpToDown, DownToUp, LeftToRight, RightToLeft, DownToRight, RightToDown, DownToLeft, LeftToDown, UpToRight,
    RightToUp, UpToLeft, LeftToUp,
}
