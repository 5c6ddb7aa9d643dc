using coremsg;
using VX.Core.QmCore.Common;

/// <summary>A cell of a belt.</summary>
public sealed class conveyorData
{
    public enum conveyorType { Head, Mid, Trial }

    public conveyorType type;
    public int conveyor_id;

    /// <summary>Where the belt leaves the cell: 0 up, 1 down, 2 left, 3 right.</summary>
    public int cur_dir;
    public QmVector2 cur_pos, next_pos;

    /// <summary>The shape: by which side the belt comes, and by which it goes.</summary>
    public ConveyorMoveDirection dir;

    /// <summary>The next cell lies beside this one; else the belt goes on elsewhere.</summary>
    public bool is_adjoin_next;

    /// <summary>What marks a break of the belt; 0 for none.</summary>
    public int play_effect;

    /// <summary>The side by which the belt comes: 0 above, 1 below, 2 left, 3 right.</summary>
    public int Enters => dir switch
    {
        ConveyorMoveDirection.UpToDown or ConveyorMoveDirection.UpToRight or ConveyorMoveDirection.UpToLeft => 0,
        ConveyorMoveDirection.DownToUp or ConveyorMoveDirection.DownToRight or ConveyorMoveDirection.DownToLeft => 1,
        ConveyorMoveDirection.LeftToRight or ConveyorMoveDirection.LeftToDown or ConveyorMoveDirection.LeftToUp => 2,
        _ => 3,
    };
}
