using System.Numerics;
using System.Runtime.Intrinsics;

namespace MatchCore;

/// <summary>The shape of a group of equal pieces. The numbers are the crash types of the messages.</summary>
public enum Shape { ThreeDown = 1, ThreeAcross = 2, FourDown = 3, FourAcross = 4, Five = 5, Corner = 6, Square = 7 }

/// <summary>Pieces that vanish together, and the cell on which a special of theirs appears.</summary>
public struct Group
{
    public Shape Shape;
    public byte Key;

    /// <summary>Where the pieces meet, and the special that they make there; 0 for none.</summary>
    public int Centre, SpecialId;
    internal int First, Count;

    internal int Crossing, Middle, Corner;   // candidates for the centre, in this order; -1 for none
}

/// <summary>Finds all groups on a board.</summary>
/// <remarks>
/// Three or more equal pieces in a row or column, not split by a wall, are a run. Runs that share a cell belong together.
/// Four equal pieces in a square are a group too, unless they touch something better than a run of three or an earlier square;
/// such a square takes in the runs of three that it touches. Groups come in the order of their first cell.
/// </remarks>
public sealed class GroupFinder(Layout layout)
{
    readonly byte[] keys = new byte[layout.Count + 2 * layout.Columns + Vector256<byte>.Count];   // the board's, and a margin in which nothing matches
    readonly Group[] groups = new Group[layout.Count];
    readonly int[] found = new int[layout.Count], cells = new int[layout.Count];   // in reading order; the same by group
    readonly short[] clusterOf = new short[layout.Count + 1];   // per cell, 0 for none
    readonly Cluster[] clusters = new Cluster[layout.Count + 1];
    int clusterCount;

    struct Cluster
    {
        public short JoinedTo;   // itself while it stands alone
        public short Group;
        public int Longest, LongestStart, LongestStep, Crossing, SquareCorner;
    }

    public int Count { get; private set; }

    public ref readonly Group this[int number] => ref groups[number];

    /// <summary>The group's cells in reading order.</summary>
    public ReadOnlySpan<int> CellsOf(in Group group) => cells.AsSpan(group.First, group.Count);

    /// <param name="board">The board to search.</param>
    /// <param name="dragged">The cell on which the player's piece has come to lie; a special appears there when it can.</param>
    /// <param name="partner">The cell of the piece that it changed places with.</param>
    public int Find(Board board, int dragged = Layout.Nowhere, int partner = Layout.Nowhere)
    {
        (Count, clusterCount) = (0, 0);
        Array.Clear(clusterOf);
        var hasSquares = FindRuns(board);
        if (hasSquares) FindSquares(board);
        if (clusterCount == 0) return 0;

        CollectGroups(board);
        for (var number = 0; number < Count; number++) ChooseCentre(board, ref groups[number], dragged, partner);
        return Count;
    }

    /// <summary>Compares 32 cells at once with those beside and below them, and tells whether a search for squares is worth while.</summary>
    /// <remarks>It goes on past the ends of rows: the few that match there are sorted out where runs and squares are followed.</remarks>
    bool FindRuns(Board board)
    {
        board.Keys.CopyTo(keys);
        var (columns, squares) = (layout.Columns, 0u);
        for (var first = 0; first < layout.Count; first += Vector256<byte>.Count)
        {
            var own = KeysFrom(first);
            var matches = ~Vector256.IsZero(own);
            var right = matches & Vector256.Equals(own, KeysFrom(first + 1));
            var below = matches & Vector256.Equals(own, KeysFrom(first + columns));
            squares |= (right & below & Vector256.Equals(own, KeysFrom(first + columns + 1))).ExtractMostSignificantBits();

            var across = (right & Vector256.Equals(own, KeysFrom(first + 2))).ExtractMostSignificantBits();
            var down = (below & Vector256.Equals(own, KeysFrom(first + 2 * columns))).ExtractMostSignificantBits();
            for (var runs = across | down; runs != 0; runs &= runs - 1)
            {
                var at = BitOperations.TrailingZeroCount(runs);
                var cell = first + at;
                if ((across >> at & 1) != 0) FindRun(board, cell, 1, layout.X(cell), columns);
                if ((down >> at & 1) != 0) FindRun(board, cell, columns, layout.Y(cell), layout.Rows);
            }
        }
        return squares != 0;
    }

    Vector256<byte> KeysFrom(int cell) => Vector256.Create(keys, cell);

    void FindRun(Board board, int first, int step, int at, int end)
    {
        if (at > 0 && IsJoined(board, first - step, first)) return;   // it began earlier
        var length = 1;
        while (at + length < end && IsJoined(board, first + (length - 1) * step, first + length * step)) length++;
        if (length >= 3) AddRun(first, step, length);
    }

    static bool IsJoined(Board board, int one, int other) => board.Keys[one] == board.Keys[other] && !board.IsWalled(one, other);

    void AddRun(int first, int step, int length)
    {
        var run = NewCluster();
        ref var cluster = ref clusters[run];
        (cluster.Longest, cluster.LongestStart, cluster.LongestStep) = (length, first, step);
        for (var cell = first; length > 0; cell += step, length--)
        {
            if (clusterOf[cell] == 0)
            {
                clusterOf[cell] = run;
                continue;
            }
            var crossed = Join(clusterOf[cell], run);
            if (clusters[crossed].Crossing == Layout.Nowhere || cell < clusters[crossed].Crossing) clusters[crossed].Crossing = cell;
        }
    }

    void FindSquares(Board board)
    {
        var columns = layout.Columns;
        for (var y = 0; y + 1 < layout.Rows; y++)
        {
            for (var x = 0; x + 1 < columns; x++)
            {
                var corner = x + y * columns;
                var key = keys[corner];
                if (key == 0 || keys[corner + 1] != key || keys[corner + columns] != key || keys[corner + columns + 1] != key) continue;
                if (board.HasWalls && IsSplit(board, corner)) continue;

                ReadOnlySpan<int> square = [corner, corner + 1, corner + columns, corner + columns + 1];
                var isFree = true;
                foreach (var cell in square)
                {
                    if (clusterOf[cell] == 0) continue;
                    ref readonly var touched = ref clusters[Root(clusterOf[cell])];
                    isFree &= touched.Longest == 3 && touched.Crossing == Layout.Nowhere && touched.SquareCorner == Layout.Nowhere;
                }
                if (!isFree) continue;

                var own = NewCluster();
                clusters[own].SquareCorner = square[3];
                foreach (var cell in square)
                {
                    if (clusterOf[cell] == 0) clusterOf[cell] = own;
                    else Join(clusterOf[cell], own);
                }
            }
        }
    }

    bool IsSplit(Board board, int corner)
    {
        var below = corner + layout.Columns;
        return board.IsWalled(corner, corner + 1) || board.IsWalled(below, below + 1) || board.IsWalled(corner, below) || board.IsWalled(corner + 1, below + 1);
    }

    short NewCluster()
    {
        var number = (short)++clusterCount;
        clusters[number] = new Cluster { JoinedTo = number, Group = -1, Crossing = Layout.Nowhere, SquareCorner = Layout.Nowhere };
        return number;
    }

    short Root(short cluster)
    {
        while (clusters[cluster].JoinedTo != cluster) cluster = clusters[cluster].JoinedTo;
        return cluster;
    }

    short Join(short one, short other)
    {
        (one, other) = (Root(one), Root(other));
        if (one == other) return one;
        ref var kept = ref clusters[one];
        ref var joined = ref clusters[other];
        joined.JoinedTo = one;
        if (joined.Longest > kept.Longest) (kept.Longest, kept.LongestStart, kept.LongestStep) = (joined.Longest, joined.LongestStart, joined.LongestStep);
        if (kept.Crossing == Layout.Nowhere || joined.Crossing != Layout.Nowhere && joined.Crossing < kept.Crossing) kept.Crossing = joined.Crossing;
        if (kept.SquareCorner == Layout.Nowhere) kept.SquareCorner = joined.SquareCorner;
        return one;
    }

    /// <summary>Going through the cells in reading order meets the groups in the order in which they are worked.</summary>
    void CollectGroups(Board board)
    {
        var total = 0;
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (clusterOf[cell] == 0) continue;
            var root = clusterOf[cell] = Root(clusterOf[cell]);
            found[total++] = cell;
            ref var cluster = ref clusters[root];
            if (cluster.Group < 0)
            {
                cluster.Group = (short)Count;
                groups[Count++] = new Group
                {
                    Key = board.Keys[cell], Shape = ShapeOf(cluster), Crossing = cluster.Crossing, Corner = cluster.SquareCorner,
                    Middle = cluster.SquareCorner == Layout.Nowhere ? cluster.LongestStart + cluster.LongestStep * (cluster.Longest / 2) : Layout.Nowhere,
                };
            }
            groups[cluster.Group].Count++;
        }

        for (var (number, first) = (0, 0); number < Count; number++)
        {
            ref var group = ref groups[number];
            group.First = first;
            first += group.Count;
            group.Count = 0;
        }
        foreach (var cell in found.AsSpan(0, total))
        {
            ref var group = ref groups[clusters[clusterOf[cell]].Group];
            cells[group.First + group.Count++] = cell;
        }
    }

    Shape ShapeOf(in Cluster cluster)
    {
        if (cluster.Longest >= 5) return Shape.Five;
        if (cluster.Crossing != Layout.Nowhere) return Shape.Corner;
        if (cluster.SquareCorner != Layout.Nowhere) return Shape.Square;
        var isAcross = cluster.LongestStep != layout.Columns;
        return cluster.Longest == 4 ? isAcross ? Shape.FourAcross : Shape.FourDown : isAcross ? Shape.ThreeAcross : Shape.ThreeDown;
    }

    static int SpecialOf(Shape shape) => shape switch
    {
        Shape.Five => PieceIds.Rainbow,
        Shape.Corner => PieceIds.Area,
        Shape.FourAcross => PieceIds.Column,   // a bomb that goes off across the run that made it
        Shape.FourDown => PieceIds.Row,
        Shape.Square => PieceIds.Plane,
        _ => 0,
    };

    /// <summary>Where the player's piece lies; else where the runs cross, in the middle of the run, or in the square's lower right corner. A covered cell passes it on.</summary>
    void ChooseCentre(Board board, ref Group group, int dragged, int partner)
    {
        var own = CellsOf(group);
        group.SpecialId = SpecialOf(group.Shape);
        group.Centre = group.SpecialId != 0 && own.Contains(dragged) ? dragged
            : group.SpecialId != 0 && own.Contains(partner) ? partner
            : group.Crossing != Layout.Nowhere ? group.Crossing
            : group.Middle != Layout.Nowhere ? group.Middle : group.Corner;
        if (group.SpecialId == 0) return;

        var start = own.IndexOf(group.Centre);
        for (var turn = 0; turn < own.Length; turn++)
        {
            group.Centre = own[(start + turn) % own.Length];
            if (!board.Coverings[group.Centre].Exists) return;
        }
        group.SpecialId = 0;
    }
}
