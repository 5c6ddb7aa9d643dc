namespace MatchCore;

/// <summary>A board without a move is shuffled.</summary>
public sealed partial class Resolver
{
    const int MostShuffles = 50;

    readonly List<int> free = [];
    readonly List<Thing> before = [];

    /// <summary>Shuffles the free colours and specials until there is a move and no group; where that fails, colours are drawn anew. False when even that does not help.</summary>
    public bool Reshuffle()
    {
        free.Clear();
        before.Clear();
        for (var cell = 0; cell < layout.Count; cell++)
        {
            var piece = board.Piece(cell);
            if (!board.CanMove(cell) || !piece.Is(Trait.Matches) && piece.Special == Special.None) continue;
            free.Add(cell);
            before.Add(board.Pieces[cell]);
        }
        if (!ShufflePlaces() && !DrawAnew()) return false;

        for (var at = 0; trace != null && at < free.Count; at++)
        {
            var now = board.Pieces[free[at]].Id;
            var from = before.FindIndex(piece => piece.Id == now);
            if (from >= 0) trace.Add(BeatKind.Placed, now, free[at], free[from]);
        }
        return true;
    }

    bool ShufflePlaces()
    {
        for (var attempt = 0; attempt < MostShuffles; attempt++)
        {
            for (var last = free.Count - 1; last > 0; last--) Exchange(free[last], free[position.Shuffle.Below(last + 1)]);
            if (!IsPlayable()) continue;
            trace?.Add(BeatKind.Shuffle);
            return true;
        }
        for (var at = 0; at < free.Count; at++) board.Put(Layer.Piece, free[at], before[at]);
        return false;
    }

    bool DrawAnew()
    {
        if (level.Colours.IsEmpty) return false;
        for (var attempt = 0; attempt < MostShuffles; attempt++)
        {
            foreach (var cell in free)
            {
                if (board.Keys[cell] != 0) board.Put(Layer.Piece, cell, board.Pieces[cell] with { Kind = level.Colours.Draw(ref position.Shuffle) });
            }
            if (!IsPlayable()) continue;
            trace?.Add(BeatKind.Shuffle);
            for (var at = 0; at < free.Count; at++)
            {
                var (cell, kind) = (free[at], board.Pieces[free[at]].Kind);
                if (kind == before[at].Kind) continue;
                board.Put(Layer.Piece, cell, before[at]);
                Turn(cell, kinds[kind].Id, CreateType.Ordinary);
            }
            return true;
        }
        for (var at = 0; at < free.Count; at++) board.Put(Layer.Piece, free[at], before[at]);
        return false;
    }

    bool IsPlayable() => finder.Find(board) == 0 && LegalMoves.Exist(board);
}
