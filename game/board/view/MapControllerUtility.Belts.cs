/*
 * Builds the chains of conveyor cells from the level's floor table and answers which chained cell
 * lies at a place. ReadBelts searches the floor for head cells, and Follow walks on from each one
 * by next_pos, with Segment parsing one cell at a time. Once a chain is complete, Join gives its
 * cells their shapes and marks the breaks. The result stays in belts, which GetConveyorData
 * searches, until ReadBelts runs again.
 */
using coremsg;
using QmCore.Data;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;

// Belts, as the map chains them.
public sealed partial class MapControllerUtility
{
    const int MostSegments = 999;
    [RowOf(typeof(QmEffectInfo))] const int BreakIn = 1132, BreakOut = 1133;

    /// <summary>The next cell's shape, by where the belt leaves this one and that one. It can't turn back.</summary>
    static readonly ConveyorMoveDirection[,] Shapes =
    {
        { ConveyorMoveDirection.DownToUp, ConveyorMoveDirection.DownToUp, ConveyorMoveDirection.DownToLeft, ConveyorMoveDirection.DownToRight },
        { ConveyorMoveDirection.UpToDown, ConveyorMoveDirection.UpToDown, ConveyorMoveDirection.UpToLeft, ConveyorMoveDirection.UpToRight },
        { ConveyorMoveDirection.RightToUp, ConveyorMoveDirection.RightToDown, ConveyorMoveDirection.RightToLeft, ConveyorMoveDirection.RightToLeft },
        { ConveyorMoveDirection.LeftToUp, ConveyorMoveDirection.LeftToDown, ConveyorMoveDirection.LeftToRight, ConveyorMoveDirection.LeftToRight },
    };

    /// <summary>
    /// Indexed by cur_dir, 0 to 3. Shapes has its rows and columns in this same order, so the two
    /// must change together.
    /// </summary>
    static readonly QmVector2[] Steps = [QmVector2.Up, QmVector2.Down, QmVector2.Left, QmVector2.Right];

    readonly List<conveyorData> belts = [];

    /// <summary>The belt's cell at a place; null where it has none.</summary>
    public conveyorData? GetConveyorData(QmVector2 pos, int con_id)
    {
        foreach (var segment in belts)
            if (segment.cur_pos == pos && segment.conveyor_id == con_id) return segment;
        return null;
    }

    void ReadBelts(QmMapInfo map)
    {
        belts.Clear();
        // The floor is stored row by row: with 9 columns, index 20 is cell (2, 2). Cells that no
        // head leads to stay out of belts.
        for (var index = 0; index < map.Floor.Count; index++)
            if (Segment(map, new QmVector2(index % map.Column, index / map.Column)) is { type: conveyorData.conveyorType.Head } head) Follow(map, head);
    }

    void Follow(QmMapInfo map, conveyorData head)
    {
        var first = belts.Count;
        // A cell without belt data ends the chain, and so does a Trial cell, which is still added.
        // The limit stops a chain that runs in a circle without a Trial cell.
        for (var segment = head; segment is not null && belts.Count - first < MostSegments; segment = Segment(map, segment.next_pos))
        {
            belts.Add(segment);
            if (segment.type == conveyorData.conveyorType.Trial) break;
        }
        // The last cell is joined to the first, so that the head gets a shape too.
        for (var i = first; i < belts.Count; i++) Join(belts[i], belts[i + 1 < belts.Count ? i + 1 : first]);
    }

    static conveyorData? Segment(QmMapInfo map, QmVector2 pos)
    {
        if (!pos.In(new QmVector2(map.Column, map.Row))) return null;
        var index = QmMap.GetIndex(pos.X, pos.Y, map.Column);
        // The details must begin with type and direction; whatever follows lands in rest.
        if (index >= map.Floor.Count || map.Floor[index] is not { Length: > 0 } entry || KindLooks.DetailsOf(map, map.Floor, pos) is not [var type, var direction, .. var rest]) return null;
        if (!int.TryParse(entry.AsSpan(0, entry.IndexOf(':')), out var id) || !int.TryParse(type, out var place) || !int.TryParse(direction, out var way) || way is < 0 or > 3) return null;
        // A pair such as 5_3 names the next cell counted from 1, so it becomes (4, 2). Without a
        // readable pair the belt goes on to the neighbour in its direction.
        var isBeside = rest.Length == 0 || rest[0].Split('_') is not [var x, var y] || !int.TryParse(x, out _) || !int.TryParse(y, out _);
        return new conveyorData
        {
            type = (conveyorData.conveyorType)place, conveyor_id = id, cur_dir = way, cur_pos = pos, is_adjoin_next = isBeside,
            next_pos = isBeside ? pos + Steps[way] : new QmVector2(int.Parse(rest[0].Split('_')[0]) - 1, int.Parse(rest[0].Split('_')[1]) - 1),
        };
    }

    static void Join(conveyorData cell, conveyorData next)
    {
        // The shape is written to the next cell, as its entry side depends on this one: leaving
        // upwards (0) into a cell that leaves to the left (2) gives DownToLeft.
        if (cell.is_adjoin_next && cell.next_pos == next.cur_pos)
        {
            next.dir = Shapes[cell.cur_dir, next.cur_dir];
            return;
        }
        // An effect that is already set stays. In a belt of one cell both names mean the same
        // object, which therefore keeps BreakOut.
        if (cell.play_effect == 0) cell.play_effect = BreakOut;
        if (next.play_effect == 0) next.play_effect = BreakIn;
        next.dir = Shapes[next.cur_dir, next.cur_dir];
    }
}
