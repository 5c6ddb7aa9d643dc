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
    readonly Group[] groups = new Group[layout.Count];
    readonly int[] cells = new int[layout.Count];
    readonly short[] clusterOf = new short[layout.Count + 1];   // per cell, 0 for none
    readonly Cluster[] clusters = new Cluster[layout.Count + 1];
    int clusterCount;

    struct Cluster
    {
        public short JoinedTo;   // itself while it stands alone
        public short Group;
        public int Longest, LongestStart, LongestStep, Crossing, SquareCorner, Count;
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
        Count = 0;
        if (!MayHaveGroups(board)) return 0;

        clusterCount = 0;
        Array.Clear(clusterOf);
        for (var y = 0; y < layout.Rows; y++) FindRuns(board, y * layout.Columns, 1, layout.Columns);
        for (var x = 0; x < layout.Columns; x++) FindRuns(board, x, layout.Columns, layout.Rows);
        FindSquares(board);
        CollectGroups(board);
        for (var number = 0; number < Count; number++) ChooseCentre(board, ref groups[number], dragged, partner);
        return Count;
    }

    /// <summary>Most boards have none: a quick look, blind to walls, spares the search.</summary>
    bool MayHaveGroups(Board board)
    {
        var keys = board.Keys;
        var columns = layout.Columns;
        for (var cell = 0; cell + 1 < keys.Length; cell++)
        {
            var key = keys[cell];
            if (key == 0) continue;
            var below = cell + columns < keys.Length && keys[cell + columns] == key;
            if (keys[cell + 1] == key && (below || cell + 2 < keys.Length && keys[cell + 2] == key)) return true;
            if (below && cell + 2 * columns < keys.Length && keys[cell + 2 * columns] == key) return true;
        }
        return false;
    }

    void FindRuns(Board board, int start, int step, int length)
    {
        var keys = board.Keys;
        for (var at = 0; at < length;)
        {
            var first = start + at * step;
            var key = keys[first];
            var end = at + 1;
            while (end < length && keys[start + end * step] == key && !board.IsWalled(start + (end - 1) * step, start + end * step)) end++;
            if (key != 0 && end - at >= 3) AddRun(first, step, end - at);
            at = end;
        }
    }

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
        var keys = board.Keys;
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
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (clusterOf[cell] == 0) continue;
            ref var cluster = ref clusters[clusterOf[cell] = Root(clusterOf[cell])];
            cluster.Count++;
            if (cluster.Group >= 0) continue;
            cluster.Group = (short)Count;
            groups[Count++] = new Group { Key = board.Keys[cell], Shape = ShapeOf(cluster) };
        }

        var first = 0;
        for (var number = 0; number < Count; number++) groups[number].Count = 0;
        for (var number = 1; number <= clusterCount; number++)
        {
            ref readonly var cluster = ref clusters[number];
            if (cluster.Group < 0) continue;
            ref var group = ref groups[cluster.Group];
            group.First = first;
            first += cluster.Count;
            group.Crossing = cluster.Crossing;
            group.Corner = cluster.SquareCorner;
            group.Middle = cluster.SquareCorner == Layout.Nowhere ? cluster.LongestStart + cluster.LongestStep * (cluster.Longest / 2) : Layout.Nowhere;
        }
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (clusterOf[cell] == 0) continue;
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
