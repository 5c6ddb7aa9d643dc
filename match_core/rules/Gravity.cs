using System.Numerics;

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
    int round;

    /// <summary>True when anything moved. Quiet newcomers make no groups where they land.</summary>
    public bool Settle(Position settled, bool isQuiet)
    {
        (position, board) = (settled, settled.Board);
        newcomers.Clear();
        births.Renew();
        Array.Clear(movedIn);
        var lastId = board.LastId;
        round = 1;
        while (round < MostRounds && FallOnce()) round++;
        if (round == 1) return false;
        if (isQuiet) Calm(lastId + 1);
        trace?.Add(BeatKind.Settled);
        return true;
    }

    bool FallOnce()
    {
        var any = false;
        for (var row = layout.Rows - 1; row >= 0; row--) any |= FillRow(row, isFromLeft: round % 2 == 1);
        return any;
    }

    /// <summary>Goes from gap to gap. Where the next one is, the board tells each time: what moves within the row leaves another.</summary>
    bool FillRow(int row, bool isFromLeft)
    {
        var (any, ahead) = (false, ~0);
        while ((board.Gaps[row] & ahead) is var gaps and not 0)
        {
            var x = isFromLeft ? BitOperations.TrailingZeroCount(gaps) : BitOperations.Log2((uint)gaps);
            ahead = isFromLeft ? ~1 << x : (1 << x) - 1;
            var cell = row * layout.Columns + x;
            any |= board.IsOpen(cell) && Fill(cell);
        }
        return any;
    }

    bool Fill(int cell)
    {
        var feed = layout.Feed[cell];
        if (feed != Layout.Nowhere && board.Pieces[feed].Exists && board.CanFall(feed) && !IsWalledOff(cell)) return Move(feed, cell);
        if (layout.Born[cell]) return Bear(cell);
        if (!IsUnfed(cell)) return false;

        var (first, second) = (layout.LeftSlide[cell], layout.RightSlide[cell]);
        if ((layout.X(cell) + round) % 2 == 0) (first, second) = (second, first);
        return CanSlide(first, cell) ? Move(first, cell) : CanSlide(second, cell) && Move(second, cell);
    }

    bool Move(int from, int to)
    {
        if (movedIn[from] == round) return false;
        board.Move(from, to);
        movedIn[to] = round;
        trace?.Add(BeatKind.Fall, board.Pieces[to].Id, from, to, value: round);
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
