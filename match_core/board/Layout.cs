namespace MatchCore;

/// <summary>What never changes on a level's cells: which exist, and the ways on which pieces fall from cell to cell.</summary>
/// <remarks>Cells are numbered x + y * Columns from the top left; <see cref="Nowhere"/> is no cell.</remarks>
public sealed class Layout
{
    public const int MostCells = 15, Nowhere = -1;

    public readonly int Columns, Rows, Count;

    readonly byte[] columnOf, rowOf;   // looked up far too often for a division
    readonly short[] neighbours;       // four for each cell, in the order of the directions

    /// <summary>Cells that can hold a piece.</summary>
    public readonly bool[] Playable;
    public readonly bool[] Hole, Born;

    /// <summary>Cells on which drop items leave the board.</summary>
    public readonly int[] Exits;

    /// <summary>Where a cell's pieces come from when they fall straight, and where its own piece falls to.</summary>
    public readonly short[] Feed, Drain;

    /// <summary>The two cells from which a piece can slide into a cell that gets none from above.</summary>
    public readonly short[] LeftSlide, RightSlide;

    /// <summary>The side from which pieces enter a cell: 0 top, 1 bottom, 2 left, 3 right.</summary>
    public readonly byte[] EntrySide;

    /// <summary>Cells that are fed through a portal.</summary>
    public readonly bool[] Arrival, Departure;

    // Entry side of each drop direction of the map table: the four straight ones, then the turning ones.
    static readonly byte[] EntrySides = [0, 1, 2, 3, 1, 3, 1, 2, 0, 3, 0, 2];
    static readonly (int X, int Y)[] Towards = [(0, -1), (0, 1), (-1, 0), (1, 0)];

    public Layout(MapRow map)
    {
        (Columns, Rows, Count) = (map.Column, map.Row, map.Column * map.Row);
        if (Columns is < 1 or > MostCells || Rows is < 1 or > MostCells) throw new LevelException($"map {map.Id}: a board of {Columns} x {Rows} cells is impossible");

        columnOf = [.. Enumerable.Range(0, Count).Select(cell => (byte)(cell % Columns))];
        rowOf = [.. Enumerable.Range(0, Count).Select(cell => (byte)(cell / Columns))];
        neighbours = [.. Enumerable.Range(0, Count).SelectMany(cell => Around(X(cell), Y(cell)))];
        Playable = new bool[Count];
        (Hole, Born, Arrival, Departure) = (new bool[Count], new bool[Count], new bool[Count], new bool[Count]);
        Feed = new short[Count];
        Drain = new short[Count];
        LeftSlide = new short[Count];
        RightSlide = new short[Count];
        EntrySide = new byte[Count];

        for (var cell = 0; cell < Count; cell++)
        {
            var board = map.Board.At(cell);
            Hole[cell] = PieceIds.IsHole(board);
            Playable[cell] = !Hole[cell] && board != PieceIds.Void && board != 0;
            EntrySide[cell] = EntrySides[Math.Clamp(map.DropDirectionS.At(cell), 0, EntrySides.Length - 1)];
        }
        for (var cell = 0; cell < Count; cell++) (Feed[cell], LeftSlide[cell], RightSlide[cell]) = (FindFeed(cell), FindSlide(cell, -1), FindSlide(cell, 1));
        ConnectPortals(map);
        Exits = [.. Enumerable.Range(0, Count).Where(cell => map.Collects.At(cell) == 1)];
        Array.Fill(Drain, (short)Nowhere);
        for (var cell = 0; cell < Count; cell++)
        {
            if (Playable[cell] && Feed[cell] != Nowhere && (Drain[Feed[cell]] == Nowhere || Arrival[cell])) Drain[Feed[cell]] = (short)cell;
        }
        for (var x = 0; x < Columns && map.Drops.Count == 0; x++) BearOnTop(x);
        for (var cell = 0; cell < Count && map.Drops.Count > 0; cell++) Born[cell] = Playable[cell] && map.Drops.At(cell)?.Type > 0;
    }

    public int X(int cell) => columnOf[cell];
    public int Y(int cell) => rowOf[cell];

    /// <summary>The neighbour in a direction of the core's messages: 1 up, 2 right, 3 down, 4 left.</summary>
    public int Next(int cell, int direction) => direction is >= 1 and <= 4 ? neighbours[cell * 4 + direction - 1] : Nowhere;

    short[] Around(int x, int y) => [(short)Cell(x, y - 1), (short)Cell(x + 1, y), (short)Cell(x, y + 1), (short)Cell(x - 1, y)];

    public int Cell(int x, int y) => (uint)x < (uint)Columns && (uint)y < (uint)Rows ? x + y * Columns : Nowhere;

    /// <summary>The next playable cell against the stream; holes on the way are passed.</summary>
    short FindFeed(int cell)
    {
        var (stepX, stepY) = Towards[EntrySide[cell]];
        var (x, y) = (X(cell) + stepX, Y(cell) + stepY);
        while (Cell(x, y) is var next and not Nowhere)
        {
            if (!Hole[next]) return Playable[next] ? (short)next : (short)Nowhere;
            (x, y) = (x + stepX, y + stepY);
        }
        return Nowhere;
    }

    short FindSlide(int cell, int side)
    {
        var (stepX, stepY) = Towards[EntrySide[cell]];
        var next = stepX == 0 ? Cell(X(cell) + side, Y(cell) + stepY) : Cell(X(cell) + stepX, Y(cell) + side);
        return next != Nowhere && Playable[next] ? (short)next : (short)Nowhere;
    }

    void ConnectPortals(MapRow map)
    {
        for (var cell = 0; cell < map.Portal.Count; cell++)
        {
            var (type, id) = map.Portal[cell];
            if (type != 2) continue;
            var source = map.Portal.IndexOf(new(1, id));
            if (source < 0) throw new LevelException($"map {map.Id}: portal {id} has an end but no beginning");
            (Feed[cell], Arrival[cell], Departure[source]) = ((short)source, true, true);
        }
    }

    void BearOnTop(int x)
    {
        for (var y = 0; y < Rows; y++)
        {
            var cell = Cell(x, y);
            if (!Playable[cell]) continue;
            Born[cell] = true;
            return;
        }
    }
}

static class CellLists
{
    /// <summary>A map's lists by cell may be empty or end early.</summary>
    public static T? At<T>(this List<T> list, int cell) => cell < list.Count ? list[cell] : default;
}
