/*
 * Moves pieces and coverings one cell along the belts that the map lays on its floor. The
 * constructor finds the head cells and follows each into an ordered chain of cells, which then
 * stays fixed. AfterMove turns each chain like a ring if all its cells can be carried, and Carry
 * writes the board and tells what moved. Show turns each told beat into timed events on the stage.
 */
namespace MatchCore;

/// <summary>After every move belts carry what lies on them to their next cell, and from the last to the first.</summary>
sealed class Belts : FollowingRule
{
    const int CarriesPiece = 1, CarriesCovering = 2;   // what is told; 0 for the belt itself
    const int Tail = 2;

    /// <summary>
    /// The index is clamped to 0 to 3: number 2 gives 4, and 7 is read as 3 and gives 2.
    /// </summary>
    static readonly int[] Directions = [1, 3, 4, 2];   // of the map's numbers

    readonly List<List<int>> chains = [];

    public Belts(Level level)
    {
        // A first argument of 0 marks a head. Belt cells that no head leads to join no chain and
        // carry nothing.
        for (var cell = 0; cell < level.Map.Floor.Count; cell++)
            if (IsBelt(level, cell) && Level.ArgumentsOf(level.Map.Floor[cell]) is [0, ..]) chains.Add(Follow(level, cell));
    }

    static bool IsBelt(Level level, int cell) => cell < level.Map.Floor.Count && level.Map.Floor[cell] is { Length: > 0 } text && level.Kinds[level.Kind(text)].Id is >= 40101 and <= 40106;

    static List<int> Follow(Level level, int head)
    {
        var chain = new List<int>();
        // Stopping at a cell already in the chain keeps a belt that leads back into itself from
        // looping for ever.
        for (var cell = head; !chain.Contains(cell) && IsBelt(level, cell);)
        {
            chain.Add(cell);
            if (Level.ArgumentsOf(level.Map.Floor[cell]) is not [var type, var direction, .. var next] || type == Tail) break;
            // Exactly two further arguments name the next cell, counted from 1, so 4 and 5 mean
            // Cell(3, 4); otherwise the direction decides.
            cell = next is [var x, var y] ? level.Layout.Cell(x - 1, y - 1) : level.Layout.Next(cell, Directions[Math.Clamp(direction, 0, 3)]);
            if (cell == Layout.Nowhere) break;
        }
        return chain;
    }

    internal override bool AfterMove(Resolver play)
    {
        var moves = false;
        foreach (var chain in chains)
        {
            if (chain.Count < 2 || !CanCarry(play, chain)) continue;
            moves = true;
            var board = play.Board;
            // The last cell is saved because the loop overwrites it first. For A, B, C it runs B
            // to C, A to B, then the saved C to A. Empty things travel too, which clears the cell
            // they reach.
            var (lastPiece, lastCovering) = (board.Pieces[chain[^1]], board.Coverings[chain[^1]]);
            for (var at = chain.Count - 1; at > 0; at--) Carry(play, board.Pieces[chain[at - 1]], board.Coverings[chain[at - 1]], chain[at - 1], chain[at]);
            Carry(play, lastPiece, lastCovering, chain[^1], chain[0]);
        }
        return moves;
    }

    /// <summary>
    /// One cell that cannot be carried stops its whole chain, but no other.
    /// </summary>
    static bool CanCarry(Resolver play, List<int> chain)
    {
        foreach (var cell in chain)
            if (!CanCarry(play, cell)) return false;
        return true;
    }

    /// <summary>What covers or fills several cells, and what keeps its place in mind, holds the whole belt.</summary>
    static bool CanCarry(Resolver play, int cell) =>
        play.Level.Rules[play.Board.Coverings[cell].Kind] is null && !play.Board.Piece(cell).Is(Trait.Wide) && play.Level.Rules[play.Board.Pieces[cell].Kind] is null or RubberBalls or Statues or Tallies;

    /// <summary>
    /// The floor itself stays where it is. All three beats go out under the belt's kind, and only
    /// their value tells them apart.
    /// </summary>
    static void Carry(Resolver play, Thing piece, Thing covering, int from, int to)
    {
        play.Board.Put(Layer.Piece, to, piece);
        play.Board.Put(Layer.Covering, to, covering);
        var belt = play.Board.Floors[from];
        play.Tell(belt.Kind, belt.Id, from, to: to, isHit: false);
        if (piece.Exists) play.Tell(belt.Kind, piece.Id, from, CarriesPiece, to, isHit: false);
        if (covering.Exists) play.Tell(belt.Kind, covering.Id, from, CarriesCovering, to, isHit: false);
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        var time = stage.Timings.Belt;
        if (told.Value == 0)
        {
            stage.At(tick, Slot.Swap).Belt(told.Cell, told.To);
            stage.Free(told.Cell, tick + time);
            return tick;
        }
        // The way from last to first often spans several cells: from x 1 to x 4 in one row the sum
        // is 3, so it is not beside. A diagonal step gives 2 and is not either.
        var isBeside = Math.Abs(stage.Layout.X(told.Cell) - stage.Layout.X(told.To)) + Math.Abs(stage.Layout.Y(told.Cell) - stage.Layout.Y(told.To)) == 1;
        stage.At(tick, Slot.Swap).Carry(EventKind.evt_start_move, told.Id, told.Cell, told.To, time, isBeside);
        stage.At(tick + time, Slot.StopSwap).Carry(EventKind.evt_stop_move, told.Id, told.Cell, told.To, time, isBeside);
        // Coverings get the same start and stop events but are not placed.
        if (told.Value == CarriesPiece) stage.Place(tick + time, told.Id, told.To);
        return stage.Last(told.To, tick, time);
    }
}
