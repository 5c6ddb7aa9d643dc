namespace MatchCore;

/// <summary>What becomes of a swap. The numbers are those of the messages.</summary>
public enum Verdict { Ignored = 0, Blocked = 1, NoMatch = 2, Allowed = 3, Walled = 4 }

/// <summary>Which moves a board allows.</summary>
public static class LegalMoves
{
    public static Verdict Judge(Board board, int from, int to)
    {
        if (from < 0 || to < 0 || !board.CanMove(from) || !board.Pieces[to].Exists) return Verdict.Ignored;
        if (board.IsWalled(from, to)) return Verdict.Walled;
        if (!board.CanMove(to)) return Verdict.Blocked;
        return GoesOff(board, from, to) || Completes(board, from, to) ? Verdict.Allowed : Verdict.NoMatch;
    }

    /// <summary>A special goes off with any partner; a rainbow needs a colour or another special.</summary>
    static bool GoesOff(Board board, int from, int to)
    {
        var (one, other) = (board.Piece(from), board.Piece(to));
        if (one.Special == Special.None && other.Special == Special.None) return false;
        if (one.Special != Special.Rainbow && other.Special != Special.Rainbow) return true;
        return IsPartner(one) && IsPartner(other);
    }

    static bool IsPartner(PieceKind kind) => kind.Special != Special.None || kind.Is(Trait.Matches);

    /// <summary>The swap would put one of the two pieces into a group.</summary>
    static bool Completes(Board board, int from, int to)
    {
        if (board.Keys[from] == board.Keys[to]) return false;
        board.TryKeys(from, to);
        var completes = IsInGroup(board, from) || IsInGroup(board, to);
        board.TryKeys(from, to);
        return completes;
    }

    /// <summary>The cell's piece is part of a run of three or more, or of a square.</summary>
    public static bool IsInGroup(Board board, int cell)
    {
        var keys = board.Keys;
        var columns = board.Layout.Columns;
        var key = keys[cell];
        if (key == 0) return false;

        var (x, y) = (board.Layout.X(cell), board.Layout.Y(cell));
        var left = Reach(board, cell, -1, x);
        var right = Reach(board, cell, 1, columns - 1 - x);
        if (left + right >= 2) return true;
        var up = Reach(board, cell, -columns, y);
        var down = Reach(board, cell, columns, board.Layout.Rows - 1 - y);
        if (up + down >= 2) return true;
        if (left + right == 0 || up + down == 0) return false;

        // At most one neighbour on each axis is left: together they have one common corner.
        var (beside, above) = (left > 0 ? -1 : 1, up > 0 ? -columns : columns);
        var corner = cell + beside + above;
        return keys[corner] == key && !board.IsWalled(corner, cell + beside) && !board.IsWalled(corner, cell + above);
    }

    /// <summary>How many pieces of the same key follow in one direction, two at most.</summary>
    static int Reach(Board board, int cell, int step, int room)
    {
        var keys = board.Keys;
        var key = keys[cell];
        if (room == 0 || keys[cell + step] != key || board.IsWalled(cell, cell + step)) return 0;
        return room > 1 && keys[cell + 2 * step] == key && !board.IsWalled(cell + step, cell + 2 * step) ? 2 : 1;
    }

    /// <summary>A special that goes off by a tap. A rainbow only goes off with a partner.</summary>
    public static bool CanTap(Board board, int cell) => board.CanMove(cell) && board.Piece(cell).Special is not (Special.None or Special.Rainbow);

    public static bool Exist(Board board)
    {
        var layout = board.Layout;
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (!board.Pieces[cell].Exists) continue;
            if (CanTap(board, cell)) return true;
            if (layout.X(cell) + 1 < layout.Columns && Judge(board, cell, cell + 1) == Verdict.Allowed) return true;
            if (layout.Y(cell) + 1 < layout.Rows && Judge(board, cell, cell + layout.Columns) == Verdict.Allowed) return true;
        }
        return false;
    }
}
