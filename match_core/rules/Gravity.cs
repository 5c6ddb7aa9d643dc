namespace MatchCore;

/// <summary>Lets pieces fall until nothing moves, and fills the board from its born cells.</summary>
/// <remarks>
/// Pieces fall in rounds, each by one cell at most: from the cell that feeds an empty one, or out of nothing where pieces are born.
/// Only a cell that can get nothing that way takes a piece from the side, and only one that has no way straight down.
/// </remarks>
public sealed class Gravity(Level level, Trace? trace)
{
    /// <summary>Only portals that feed each other could keep pieces falling for so long.</summary>
    const int MostRounds = 500;

    readonly Layout layout = level.Layout;
    readonly Births births = new(level);
    readonly int[] movedIn = new int[level.Layout.Count];   // the round in which something last came here: nothing moves twice in one
    readonly List<int> newcomers = [];                      // their beats, in the order of their ids

    Position position = null!;
    Board board = null!;
    int round, lowestRow;
    bool hasGaps;

    /// <summary>True when anything moved. Quiet newcomers make no groups where they land.</summary>
    public bool Settle(Position settled, bool isQuiet)
    {
        (position, board) = (settled, settled.Board);
        newcomers.Clear();
        births.Renew();
        Array.Clear(movedIn);
        var lastId = board.LastId;
        lowestRow = layout.Count - layout.Columns;
        var any = false;
        for (round = 1; round < MostRounds && FallOnce(); round++)
        {
            any = true;
            if (!hasGaps) break;
        }
        if (!any) return false;
        if (isQuiet) Calm(lastId + 1);
        trace?.Add(BeatKind.Settled);
        return true;
    }

    bool FallOnce()
    {
        var pieces = board.Pieces;
        var any = hasGaps = false;
        var step = round % 2 == 1 ? 1 : -1;
        for (var row = lowestRow; row >= 0; row -= layout.Columns)
        {
            var hasGap = false;
            var cell = step > 0 ? row : row + layout.Columns - 1;
            for (var left = layout.Columns; left > 0; left--, cell += step)
            {
                if (pieces[cell].Exists || !board.IsOpen(cell)) continue;
                hasGap = true;
                if (Fill(cell)) any = true;
                else hasGaps = true;
            }
            if (!hasGap && row == lowestRow) lowestRow -= layout.Columns;   // full, and so is all below: nothing falls there any more
        }
        return any;
    }

    bool Fill(int cell)
    {
        var feed = layout.Feed[cell];
        if (feed != Layout.Nowhere && board.Pieces[feed].Exists && board.CanFall(feed) && !IsWalledOff(cell)) return Move(feed, cell, layout.Arrival[cell]);
        if (layout.Born[cell]) return Bear(cell);
        if (!IsUnfed(cell)) return false;

        var (first, second) = (layout.LeftSlide[cell], layout.RightSlide[cell]);
        if ((layout.X(cell) + round) % 2 == 0) (first, second) = (second, first);
        return CanSlide(first, cell) ? Move(first, cell, true) : CanSlide(second, cell) && Move(second, cell, true);
    }

    bool Move(int from, int to, bool isAside)
    {
        if (movedIn[from] == round) return false;
        if (from > to) (hasGaps, lowestRow) = (true, layout.Count - layout.Columns);   // a gap where this round has already looked
        board.Move(from, to);
        movedIn[to] = round;
        trace?.Add(BeatKind.Fall, board.Pieces[to].Id, from, to, value: round, type: isAside ? 1 : 0);
        return true;
    }

    bool Bear(int cell)
    {
        var kind = births.Choose(position, cell);
        if (kind == 0) return false;
        var piece = new Thing { Id = board.NewId(), Kind = kind, Points = (short)level.Kinds[kind].Points };
        board.Put(Layer.Piece, cell, piece);
        movedIn[cell] = round;
        newcomers.Add(trace?.Add(BeatKind.Enter, piece.Id, to: cell, value: round, type: kind) ?? -1);
        return true;
    }

    /// <summary>Nothing will ever come straight down into the cell as the board stands.</summary>
    bool IsUnfed(int cell)
    {
        for (var steps = 0; steps < layout.Count; steps++)
        {
            var feed = layout.Feed[cell];
            if (feed == Layout.Nowhere || IsWalledOff(cell)) return true;
            if (board.Pieces[feed].Exists) return !board.CanFall(feed);
            if (!board.IsOpen(feed)) return true;
            if (layout.Born[feed]) return false;
            cell = feed;
        }
        return true;   // portals that feed each other
    }

    /// <summary>A wall stands on the way into the cell, also where that way leads through holes.</summary>
    bool IsWalledOff(int cell)
    {
        if (!board.HasWalls || layout.Arrival[cell]) return false;
        var side = layout.EntrySide[cell] switch { 0 => 1, 1 => 3, 2 => 4, _ => 2 };
        for (var before = layout.Next(cell, side); before != Layout.Nowhere; (cell, before) = (before, layout.Next(before, side)))
        {
            if (board.IsWalled(cell, before)) return true;
            if (!layout.Hole[before]) return false;
        }
        return false;
    }

    bool CanSlide(int from, int to)
    {
        if (from == Layout.Nowhere || !board.Pieces[from].Exists || !board.CanFall(from)) return false;
        var drain = layout.Drain[from];
        if (drain != Layout.Nowhere && !board.Pieces[drain].Exists && board.IsOpen(drain) && !IsWalledOff(drain)) return false;
        return !board.HasWalls || IsFree(layout.Cell(layout.X(from), layout.Y(to))) || IsFree(layout.Cell(layout.X(to), layout.Y(from)));

        bool IsFree(int corner) => !board.IsWalled(from, corner) && !board.IsWalled(corner, to);
    }

    /// <summary>Gives newcomers that landed in a group another colour. They are not seen before the whole move is worked out.</summary>
    void Calm(int firstId)
    {
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var piece = board.Pieces[cell];
            if (piece.Id < firstId || !LegalMoves.IsInGroup(board, cell)) continue;
            var kind = births.ChooseQuietly(position, cell);
            if (trace != null) trace[newcomers[piece.Id - firstId]].Type = kind;
        }
    }
}
