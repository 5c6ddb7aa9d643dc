/*
 * Looks for a goal that can no longer be met. FindLack takes the open goals in order and first
 * asks IsBorn whether a source can still deliver the thing; only if none can does CountOnBoard
 * compare what lies there with what is missing. A thing on the board that brings the wanted one
 * counts as an endless supply.
 */
namespace MatchCore;

/// <summary>Tells whether the goals can still be reached with what lies on the board and what may still come there.</summary>
public static class Supply
{
    // What brings things without being one of them. Of kind 0 is what the map puts into question boxes and drop boxes.
    static readonly (int First, int Last, int Goal)[] Bringers =
    [
        (50311, 50315, 0), (50321, 50325, 0), (50361, 50364, 50371), (50441, 50444, 50431), (40061, 40061, 50381), (50351, 50353, 60101), (50091, 50091, 50091), (50421, 50421, 50421),
    ];

    /// <summary>The first goal that wants more of a thing than there is, while nothing brings more.</summary>
    public static MapRow.Goal? FindLack(Position position)
    {
        for (var goal = 0; goal < position.Missing.Length; goal++)
        {
            var wanted = position.Level.Goals[goal].Id;
            // With 5 missing, none to be born and 3 on the board the goal is returned; with 5 on
            // the board it is not.
            if (position.Missing[goal] > 0 && !IsBorn(position, wanted) && CountOnBoard(position, wanted) < position.Missing[goal]) return position.Level.Goals[goal];
        }
        return null;
    }

    static bool IsBorn(Position position, int wanted)
    {
        var level = position.Level;
        if (level.Map.Drops.Exists(birth => birth.SpecialCoveringsPool.Exists(share => Counts(level.Kinds[level.Kinds.Number(share.Id)], wanted)))) return true;
        if (AreBorn(level.Colours.Kinds, level, wanted)) return true;
        for (var cell = 0; cell < level.Layout.Count; cell++)
        {
            // Only the queue from the cell's current place onwards can still come; earlier entries
            // are skipped.
            if (AreBorn(level.Queues[cell].AsSpan(position.QueueAt[cell]), level, wanted)) return true;
            if (level.OwnPools[cell] is { } own && AreBorn(own.Kinds, level, wanted) || level.DropItems[cell] is { } items && AreBorn(items.Kinds, level, wanted)) return true;
        }
        return false;
    }

    static bool AreBorn(ReadOnlySpan<short> kinds, Level level, int wanted)
    {
        foreach (var kind in kinds)
        {
            if (Counts(level.Kinds[kind], wanted)) return true;
        }
        return false;
    }

    /// <summary>
    /// A kind can serve a goal as a whole piece or through its points, so either id will do.
    /// </summary>
    static bool Counts(PieceKind kind, int wanted) => kind.CollectId == wanted || kind.PointCollectId == wanted;

    static int CountOnBoard(Position position, int wanted)
    {
        var (board, count) = (position.Board, 0);
        for (var cell = 0; cell < board.Layout.Count; cell++)
        {
            // Sign makes each standing wall count once, whatever its strength.
            if (wanted == PieceIds.Wall) count += Math.Sign(board.Walls[cell].Up) + Math.Sign(board.Walls[cell].Left);
            foreach (var layer in (ReadOnlySpan<Layer>)[Layer.Floor, Layer.Piece, Layer.Covering])
            {
                // A thing that spans several cells is counted at its root cell alone.
                if (board.Root(layer, cell) != cell) continue;
                var (thing, kind) = (board.On(layer, cell), board.Kinds[board.On(layer, cell).Kind]);
                // No missing count exceeds this value, so the goal cannot be found lacking.
                if (Brings(position.Level, kind.Id, wanted)) return int.MaxValue;
                if (kind.CollectId == wanted && (kind.Id != PieceIds.Wallpaper || thing.Points == 0)) count++;
                // Points count one by one, but at least 1: 0 points give 1, 3 give 3.
                if (kind.PointCollectId == wanted) count += Math.Max((int)thing.Points, 1);
            }
        }
        return count;
    }

    static bool Brings(Level level, int kind, int wanted)
    {
        foreach (var (first, last, goal) in Bringers)
        {
            // Both ends of a range belong to it; goal 0 fits only if the map's boxes or piece
            // arguments hold the wanted thing.
            if (kind >= first && kind <= last && (goal == wanted || goal == 0 && IsInBoxes(level, wanted))) return true;
        }
        return false;
    }

    static bool IsInBoxes(Level level, int wanted) =>
        level.Map.QuestionBox.SelectMany(static box => box.Contents).Select(static content => content.Kind)
            .Concat(level.Map.Pieces.SelectMany(Level.ArgumentsOf)).Any(id => Counts(level.Kinds[level.Kinds.Number(id)], wanted));
}
