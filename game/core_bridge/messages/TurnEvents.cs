using Wire;

namespace coremsg;

/// <summary>The moves that are left.</summary>
public sealed class MsgLeftOperates : Extensible
{
    [Tag(1)] public int step { get; set; }
    [Tag(2)] public int max_step_add { get; set; }   // moves that were bought; 0 for a move of play
    [Tag(3)] public EReason reason { get; set; }

    /// <summary>Why the number changed.</summary>
    public enum EReason { EN_INVALID, EN_Start, EN_Failed_Buy }
}

/// <summary>The level is won or lost.</summary>
public sealed class MsgResult : Extensible
{
    [Tag(1)] public bool is_success { get; set; }
    [Tag(2)] public bool need_reload { get; set; }
}

/// <summary>A piece is chosen, or cannot be.</summary>
public sealed class MsgSelect : Extensible
{
    [Tag(1)] public int id { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
}

/// <summary>No piece is chosen any more.</summary>
public sealed class MsgUnselect : Extensible
{
    [Tag(1)] public int id { get; set; }
    [Tag(2)] public VectorI2? pos { get; set; }
}

/// <summary>An item was used, or not.</summary>
public sealed class MsgUseTool : Extensible
{
    [Tag(1)] public bool success { get; set; }
    [Tag(2)] public int id { get; set; }
    [Tag(3)] public long uuid { get; set; }
    [Tag(4)] public int real_id { get; set; }
}

/// <summary>An item is no longer armed.</summary>
public sealed class MsgRemoveTool : Extensible
{
    [Tag(1)] public int id { get; set; }
}

/// <summary>The touch has arrived.</summary>
public sealed class MsgButtonDown : Extensible
{
    [Tag(1)] public int id { get; set; }
}

/// <summary>The moves that are possible.</summary>
public sealed class MsgSwapList : Extensible
{
    [Tag(1)] public int recommended { get; set; }   // index over data and then single_ids
    [Tag(2)] public List<MsgDataSwapPair> data { get; } = [];
    [Tag(3)] public List<uint> single_ids { get; } = [];
}

/// <summary>One possible swap.</summary>
public sealed class MsgDataSwapPair : Extensible
{
    [Tag(1)] public uint id_a { get; set; }
    [Tag(2)] public uint id_b { get; set; }   // the piece to drag
    [Tag(3)] public List<uint> id_others { get; } = [];   // what it would match
}

/// <summary>The way of the drop items.</summary>
public sealed class MsgDataDropHintList : Extensible
{
    [Tag(1)] public List<MsgDataDropHint> data { get; } = [];
}

/// <summary>One cell on that way.</summary>
public sealed class MsgDataDropHint : Extensible
{
    [Tag(1)] public uint piece_id { get; set; }
    [Tag(2)] public uint direction { get; set; }
    [Tag(3)] public uint wait_time { get; set; }   // ticks
}

/// <summary>The chosen boosters are on the board.</summary>
public sealed class MsgOutsideItemComplete : Extensible;

/// <summary>The gifts are on the board.</summary>
public sealed class MsgRepeatWinItemComplete : Extensible;

/// <summary>The coin level has ended.</summary>
public sealed class MsgGoldLevelSuccessMsg : Extensible
{
    [Tag(1)] public uint gold_max_count { get; set; }
}

/// <summary>The true count of a target.</summary>
public sealed class MsgForceSyncStatics : Extensible
{
    [Tag(1)] public int target_id { get; set; }
    [Tag(2)] public int current_count { get; set; }
    [Tag(3)] public int total_count { get; set; }
}
