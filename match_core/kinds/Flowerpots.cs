namespace MatchCore;

/// <summary>A flowerpot that was left alone during a move grows its vine by a cell. A hit cuts the vine; the pot itself breaks when it has none.</summary>
/// <remarks>A vine's state names the cell of its pot, from 1.</remarks>
sealed class Flowerpots(Level level) : FollowingRule
{
    const int PotId = 50351, VineId = 60101, FirstBirth = 3;
    const int WasHit = 1, HasVine = 2;   // a pot's states: in this move; while the board rests

    static readonly int[] Directions = [1, 3, 4, 2];   // of the map's numbers

    /// <summary>By cell, for a pot never moves: to which side it grows, and over which cells.</summary>
    readonly Dictionary<int, (int Direction, int[] Bed)> pots = [];

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        if (layer != Layer.Piece || arguments is not [var direction, var length, ..]) return;
        var bed = Bed(cell, Directions[Math.Clamp(direction, 0, 3)]).Take(length).ToArray();
        pots[cell] = (Math.Clamp(direction, 0, 3), bed);
        foreach (var vine in bed)
            if (IsVine(position.Board, vine)) position.Board.Put(Layer.Covering, vine, position.Board.Coverings[vine] with { State = cell + 1 });
        Rest(position.Board, cell);
    }

    /// <summary>A vine is in the way of its pot.</summary>
    internal override bool Wants(Position position, int collectId) => collectId == VineId && IsNeeded(position, PotId);

    internal override bool Minds(Thing thing, byte key) => thing.State != HasVine;

    void Rest(Board board, int pot) => board.Put(Layer.Piece, pot, board.Pieces[pot] with { State = Tip(board, pot) == Layout.Nowhere ? 0 : HasVine });

    IEnumerable<int> Bed(int pot, int direction)
    {
        for (var cell = level.Layout.Next(pot, direction); cell != Layout.Nowhere && level.Layout.Playable[cell]; cell = level.Layout.Next(cell, direction)) yield return cell;
    }

    /// <summary>The last cell of the pot's vine.</summary>
    int Tip(Board board, int pot)
    {
        var tip = Layout.Nowhere;
        foreach (var cell in pots[pot].Bed)
            if (IsVineOf(board, cell, pot)) tip = cell;
        return tip;
    }

    /// <summary>The cell that the vine grows to next.</summary>
    int Ahead(Board board, int pot)
    {
        foreach (var cell in pots[pot].Bed)
            if (!IsVineOf(board, cell, pot)) return cell;
        return Layout.Nowhere;
    }

    static bool IsVine(Board board, int cell) => board.Kinds[board.Coverings[cell].Kind].Id is >= VineId and < VineId + 3;

    static bool IsVineOf(Board board, int cell, int pot) => IsVine(board, cell) && board.Coverings[cell].State == pot + 1;

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        var pot = layer == Layer.Covering ? play.Board.Coverings[cell].State - 1 : cell;
        if (!pots.ContainsKey(pot)) return false;
        if (!play.IsFirstHit(pot)) return true;
        play.Board.Put(Layer.Piece, pot, play.Board.Pieces[pot] with { State = WasHit });
        var tip = Tip(play.Board, pot);
        if (layer == Layer.Covering) Cut(play, tip);
        else if (tip == Layout.Nowhere) return false;
        else TellPoints(play, play.Board.Pieces[pot], pot, play.Board.Pieces[pot].Points, fails: true);
        return true;
    }

    /// <summary>Without its pot the vine withers.</summary>
    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        if (play.Level.Kinds[thing.Kind].Layer != Layer.Piece || !pots.ContainsKey(cell)) return;
        foreach (var vine in pots[cell].Bed)
            if (IsVineOf(play.Board, vine, cell)) Cut(play, vine);
    }

    /// <summary>Its last point is told, because that is how a vine is seen to fall.</summary>
    static void Cut(Resolver play, int vine)
    {
        TellPoints(play, play.Board.Coverings[vine], vine, 0);
        play.Destroy(Layer.Covering, vine);
    }

    internal override bool AfterMove(Resolver play)
    {
        foreach (var cell in pots.Keys)
        {
            var pot = play.Board.Pieces[cell];
            if (play.Level.Rules[pot.Kind] != this) continue;
            if (pot.State != WasHit && Ahead(play.Board, cell) is var place and not Layout.Nowhere && !play.Board.Coverings[place].Exists)
            {
                play.Strike(CrashType.Flowerpot, cell);
                play.Make(place, VineId, Layer.Covering, CreateType.Ordinary);
                var vine = play.Board.Coverings[place] with { State = cell + 1 };
                play.Board.Put(Layer.Covering, place, vine);
                play.Tell(vine.Kind, vine.Id, place, vine.Points, to: cell);
            }
            Rest(play.Board, cell);
        }
        return false;   // a vine holds what it covers: nothing moves by it
    }

    /// <summary>A new vine hears to which side its pot grows as soon as it is there.</summary>
    internal override long Show(Director stage, in Beat told, long tick)
    {
        if (told.To is not (>= 0 and var pot)) return base.Show(stage, told, tick);
        stage.At(tick + stage.Timings.Combining, Slot.CrashCreated).Points(told.Id, told.Value, vines: FirstBirth + pots[pot].Direction);
        return tick;
    }
}
