/*
 * Lists the moves a board allows and estimates what each is worth. Find walks the cells, offers
 * pairs of neighbours to Try and taps straight to Add, while LegalMoves decides what counts as a
 * move. Swaps of plain pieces are scored by the groups they would form, specials by the cells
 * their blast would reach, and Add keeps the best number up to date. FindWays has to run before
 * any scoring, because the helpers read isOnWay. The buffers are reused, so results hold until the
 * next Find or Clear.
 */
namespace MatchCore;

/// <summary>A move that the player could make. A tap has the same cell twice.</summary>
public struct Move
{
    public int From, To, Score;
    /// <summary>
    /// A slice of the list's matched cells. Both stay 0 for taps and for swaps with a special, so
    /// Matched gives an empty span there.
    /// </summary>
    internal int First, Count;

    public readonly bool IsTap => From == To;
}

/// <summary>All moves of a board, each with what speaks for it at first sight.</summary>
/// <remarks>Hints recommend the best one, and a greedy player takes it. Nothing random is drawn, and the board is left as it was.</remarks>
public sealed class MoveList(Level level)
{
    /// <summary>
    /// One served goal (100) outweighs the highest bonus for a special that a group makes (60), and
    /// a rescue is worth three goals.
    /// </summary>
    const int Goal = 100, Combination = 80, Rescue = 300;

    readonly Layout layout = level.Layout;
    readonly GroupFinder finder = new(level.Layout);
    /// <summary>
    /// Walls turn up through IsWalled and not as a Thing, so this one exists to ask Needs about
    /// them.
    /// </summary>
    readonly Thing wall = new() { Kind = level.Kinds.Number(PieceIds.Wall) };
    readonly int[] ring = new int[level.Layout.Count];
    readonly bool[] isOnWay = new bool[level.Layout.Count];   // below a drop item that is needed: what goes here brings it nearer to its exit
    /// <summary>
    /// Depends on the map and its rules, not on the position, so it is worked out once.
    /// </summary>
    readonly bool[] leadsOut = FindWaysOut(level);
    Move[] moves = new Move[256];
    int[] matched = new int[1024];
    int matchedCount;

    public int Count { get; private set; }

    /// <summary>
    /// The number must be below Count: the array behind is longer and may still hold moves of an
    /// earlier search.
    /// </summary>
    public ref readonly Move this[int number] => ref moves[number];

    /// <summary>The other pieces that would vanish with the two that are swapped.</summary>
    public ReadOnlySpan<int> Matched(in Move move) => matched.AsSpan(move.First, move.Count);

    /// <summary>Number of the best move; lower rows come first among equals. -1 when there is none.</summary>
    public int Best { get; private set; }

    /// <summary>
    /// Best must be -1 here, or Add would compare the first new move with a leftover one.
    /// </summary>
    public void Clear() => (Count, matchedCount, Best) = (0, 0, -1);

    public void Find(Position position)
    {
        Clear();
        FindWays(position);
        var board = position.Board;
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (!board.Pieces[cell].Exists) continue;
            // Looking right and down is enough to meet each pair once. The column check keeps the
            // end of a row from pairing with the start of the next.
            if (layout.X(cell) + 1 < layout.Columns) Try(position, cell, cell + 1);
            if (layout.Y(cell) + 1 < layout.Rows) Try(position, cell, cell + layout.Columns);
            if (LegalMoves.CanTap(board, cell)) Add(new Move { From = cell, To = cell, Score = ScoreBlast(position, cell, board.Piece(cell).Special) });
        }
    }

    void FindWays(Position position)
    {
        Array.Clear(isOnWay);
        for (var cell = 0; layout.Exits.Length > 0 && cell < layout.Count; cell++)
        {
            if (position.Board.Piece(cell).Id != PieceIds.DropItem || !position.Needs(position.Board.Pieces[cell])) continue;
            // A marked cell ends the walk, since an earlier walk has marked all below it; this
            // also ends a circular drain. The item's own cell is not marked by its own walk.
            for (var below = layout.Drain[cell]; below != Layout.Nowhere && !isOnWay[below]; below = layout.Drain[below]) isOnWay[below] = true;
        }
    }

    void Try(Position position, int one, int other)
    {
        var board = position.Board;
        if (LegalMoves.Judge(board, one, other) != Verdict.Allowed) return;
        var (first, second) = (board.Piece(one).Special, board.Piece(other).Special);
        var move = first == Special.None && second == Special.None ? ScoreMatch(position, one, other)
            : new Move { From = one, To = other, Score = ScoreSpecials(position, one, other, first, second) };
        // Asked in both directions, as either piece may be the drop item.
        move.Score += ScoreWay(position, one, other) + ScoreWay(position, other, one);
        Add(move);
    }

    /// <summary>What falls from these cells comes to an exit, or to a belt that may carry it there.</summary>
    static bool[] FindWaysOut(Level level)
    {
        var (layout, leads) = (level.Layout, new bool[level.Layout.Count]);
        for (var cell = 0; cell < layout.Count && layout.Exits.Length > 0; cell++)
        {
            // The step limit ends a drain that runs in a circle.
            for (var (at, steps) = (cell, 0); at != Layout.Nowhere && steps < layout.Count && !leads[cell]; at = layout.Drain[at], steps++)
                leads[cell] = layout.Exits.Contains(at) || level.Map.Floor.At(at) is { Length: > 0 } floor && level.Rules[level.Kind(floor)] is Belts;
        }
        return leads;
    }

    /// <summary>A drop item leaves a way that ends without an exit, or gets onto one.</summary>
    int ScoreWay(Position position, int from, int to)
    {
        // Moving between two cells that both lead out, or both don't, changes nothing.
        if (leadsOut[from] == leadsOut[to] || position.Board.Piece(from).Id != PieceIds.DropItem || !position.Needs(position.Board.Pieces[from])) return 0;
        return leadsOut[to] ? Rescue : -Rescue;
    }

    void Add(Move move)
    {
        if (Count == moves.Length) Array.Resize(ref moves, Count * 2);
        moves[Count] = move;
        // Cell numbers grow downwards, so a higher To is a lower row, or further right in the same
        // one. With the same To as well, the earlier move stays.
        if (Best < 0 || move.Score > moves[Best].Score || move.Score == moves[Best].Score && move.To > moves[Best].To) Best = Count;
        Count++;
    }

    Move ScoreMatch(Position position, int one, int other)
    {
        var board = position.Board;
        // Swaps the keys but not the pieces. The same call below undoes it, so nothing may return
        // in between.
        board.TryKeys(one, other);
        var move = new Move { From = one, To = other, First = matchedCount };
        finder.Find(board, other, one);
        for (var number = 0; number < finder.Count; number++)
        {
            ref readonly var group = ref finder[number];
            var cells = finder.CellsOf(group);
            var paper = new Paper();
            // After the swap, the piece from one lies at other. A group without other was
            // therefore completed by the piece that came to one, and the move is told the other
            // way round.
            if (!cells.Contains(other)) (move.From, move.To) = (other, one);   // drag the piece that matches
            move.Score += group.SpecialId switch { 0 => 0, PieceIds.Rainbow => 60, PieceIds.Area => 40, PieceIds.Plane => 35, _ => 30 };
            foreach (var cell in cells)
            {
                // Pieces still lie unswapped, so the two cells are looked up crosswise.
                var piece = board.Pieces[cell == one ? other : cell == other ? one : cell];
                // Neighbours are scored per cell, so an object beside two cells of the group
                // counts twice.
                move.Score += 1 + (position.Needs(piece) ? Goal : 0) + ServeBelow(position, cell, group.Key) + ServeBeside(position, cell, group.Key);
                if (level.HasWallpaper) paper.Touch(position, cell);
                if (cell != one && cell != other) AddMatched(cell);
            }
            move.Score += paper.Score;
        }
        move.Count = matchedCount - move.First;
        board.TryKeys(one, other);
        return move;
    }

    void AddMatched(int cell)
    {
        if (matchedCount == matched.Length) Array.Resize(ref matched, matchedCount * 2);
        matched[matchedCount++] = cell;
    }

    /// <param name="key">The colour that goes there: some floors mind no other.</param>
    int ServeBelow(Position position, int cell, byte key)
    {
        var (board, floor) = (position.Board, position.Board.Floors[cell]);
        var minds = level.Kinds.Keys[floor.Kind];
        // Wallpaper is left out because Paper scores it for the whole group.
        var serves = (minds == 0 || minds == key) && level.Kinds[floor.Kind].Id != PieceIds.Wallpaper && position.Needs(floor);
        // Pays one Goal at most, however many of the three reasons hold.
        return isOnWay[cell] || IsBroken(position, board.Coverings[cell]) || serves ? Goal : 0;
    }

    /// <summary>What a move would paper: all bare cells that it touches, if it touches a papered one.</summary>
    struct Paper
    {
        int bare;
        bool isPapered;

        /// <summary>
        /// Known only after all touches, in whatever order: two needed bare cells and a papered one
        /// give 200, the two bare ones alone 0.
        /// </summary>
        public readonly int Score => isPapered ? bare * Goal : 0;

        public void Touch(Position position, int cell)
        {
            var floor = position.Board.Floors[cell];
            if (position.Board.Kinds[floor.Kind].Id != PieceIds.Wallpaper) return;
            if (floor.Points == 1) isPapered = true;
            else if (position.Needs(floor)) bare++;
        }
    }

    int ServeBeside(Position position, int cell, byte key)
    {
        var (board, score) = (position.Board, 0);
        for (var side = 1; side <= 4; side++)
        {
            var beside = layout.Next(cell, side);
            if (beside == Layout.Nowhere) continue;
            // A wall takes the hit itself, so what lies behind it is not asked. Likewise a piece
            // counts only when no covering lies on it.
            if (board.IsWalled(cell, beside)) score += position.Needs(wall) ? Goal : 0;
            else if (IsServed(position, board.Coverings[beside], beside, key) || !board.Coverings[beside].Exists && IsServed(position, board.Pieces[beside], beside, key)) score += Goal;
        }
        return score;
    }

    /// <summary>
    /// Something on a drop item's way is worth hitting even when no goal asks for it.
    /// </summary>
    bool IsServed(Position position, Thing thing, int cell, byte key) => level.IsHurt(thing, key) && (isOnWay[cell] || position.Needs(thing));

    int ScoreSpecials(Position position, int from, int to, Special first, Special second)
    {
        if (first == Special.None || second == Special.None)
        {
            var (special, partner) = first == Special.None ? (second, from) : (first, to);
            // The blast starts where the special lands, which is the cell its partner leaves.
            return special == Special.Rainbow ? ScoreColour(position, position.Board.Keys[partner]) : ScoreBlast(position, first == Special.None ? from : to, special);
        }
        return Combination + ScoreBlast(position, to, first) + ScoreBlast(position, to, second);
    }

    int ScoreColour(Position position, byte key)
    {
        var score = 0;
        for (var cell = 0; cell < layout.Count; cell++)
        {
            if (position.Board.Keys[cell] == key) score += ScoreHit(position, cell);
        }
        return score;
    }

    int ScoreBlast(Position position, int centre, Special special)
    {
        var blast = special switch { Special.Row => Blast.Row, Special.Column => Blast.Column, Special.Area => Blast.Area, Special.Plane => Blast.Neighbours, _ => Blast.None };
        // As much as ScoreHit gives for one needed piece: 1 + 100.
        var score = special == Special.Plane ? Goal + 1 : 0;   // wherever it lands, it helps
        var reach = Blasts.Reach(blast, layout, centre);
        var paper = new Paper();
        for (var distance = 0; distance <= reach; distance++)
        {
            // Ring overwrites the shared buffer for each distance, so the loop body must not start
            // another blast.
            foreach (var cell in ring.AsSpan(0, Blasts.Ring(blast, layout, centre, distance, ring)))
            {
                score += ScoreHit(position, cell);
                if (level.HasWallpaper) paper.Touch(position, cell);
            }
        }
        return score + paper.Score;
    }

    int ScoreHit(Position position, int cell)
    {
        var board = position.Board;
        if (!board.Pieces[cell].Exists && !board.Floors[cell].Exists) return 0;
        // A needed piece that breaks on a needed floor that takes the hit gives 1 + 100 + 100 =
        // 201.
        return 1 + (IsBroken(position, board.Pieces[cell]) ? Goal : 0) + ServeBelow(position, cell, board.Keys[cell]);
    }

    bool IsBroken(Position position, Thing thing) => level.IsHurt(thing, key: 0) && position.Needs(thing);
}
