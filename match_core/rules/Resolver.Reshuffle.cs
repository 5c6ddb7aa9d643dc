namespace MatchCore;

/// <summary>A board without a move is shuffled.</summary>
public sealed partial class Resolver
{
    const int MostShuffles = 50;

    readonly List<int> free = [];
    readonly List<Thing> before = [], order = [];

    /// <summary>Shuffles the free colours and specials until there is a move and no group. Where no order of them gives one, a colour becomes a plane. False when there is none.</summary>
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
        if (!FindOrder()) return GivePlane();

        trace?.Add(BeatKind.Shuffle);
        for (var at = 0; trace != null && at < free.Count; at++)
        {
            var now = board.Pieces[free[at]].Id;
            trace.Add(BeatKind.Placed, now, free[at], free[before.FindIndex(piece => piece.Id == now)]);
        }
        return true;
    }

    bool FindOrder()
    {
        order.Clear();
        order.AddRange(before);
        for (var attempt = 0; attempt < MostShuffles; attempt++)
        {
            if (LayOut() && LegalMoves.Exist(board)) return true;
            if (attempt == 0 && !MayHaveMove()) break;
        }
        for (var at = 0; at < free.Count; at++) board.Put(Layer.Piece, free[at], before[at]);
        return false;
    }

    /// <summary>Spares the search for an order where there is none: were all free pieces of one colour, would one of them complete a group elsewhere?</summary>
    bool MayHaveMove()
    {
        var tried = 0UL;
        foreach (var piece in before)
        {
            if (kinds[piece.Kind].Special != Special.None) return true;
            var colour = 1UL << kinds.Keys[piece.Kind];
            if ((tried & colour) != 0) continue;
            tried |= colour;
            foreach (var cell in free) board.Put(Layer.Piece, cell, piece);
            foreach (var cell in free)
            {
                if (MayCompleteGroup(cell, piece)) return true;
            }
        }
        return false;
    }

    bool MayCompleteGroup(int from, Thing piece)
    {
        board.Put(Layer.Piece, from, default);
        var completes = false;
        for (var direction = 1; direction <= 4 && !completes; direction++)
        {
            var to = layout.Next(from, direction);
            if (to == Layout.Nowhere || !board.CanMove(to) || board.IsWalled(from, to)) continue;
            var there = board.Pieces[to];
            board.Put(Layer.Piece, to, piece);
            completes = LegalMoves.IsInGroup(board, to);
            board.Put(Layer.Piece, to, there);
        }
        board.Put(Layer.Piece, from, piece);
        return completes;
    }

    /// <summary>Lays the pieces out one by one in a random order, none of them into a group.</summary>
    bool LayOut()
    {
        foreach (var cell in free) board.Put(Layer.Piece, cell, default);
        for (var last = order.Count - 1; last > 0; last--) Reorder(last, position.Shuffle.Below(last + 1));
        for (var at = 0; at < order.Count; at++)
        {
            if (!LayNext(at) && !LayForAnother(at)) return false;
        }
        return true;
    }

    void Reorder(int one, int other) => (order[one], order[other]) = (order[other], order[one]);

    bool LayNext(int at)
    {
        for (var next = at; next < order.Count; next++)
        {
            board.Put(Layer.Piece, free[at], order[next]);
            if (LegalMoves.IsInGroup(board, free[at])) continue;
            Reorder(at, next);
            return true;
        }
        Reorder(at, order.Count - 1);   // the one that lies there now
        return false;
    }

    /// <summary>All that is left makes a group here: the piece changes places with an earlier one, so that neither does.</summary>
    bool LayForAnother(int at)
    {
        for (var other = 0; other < at; other++)
        {
            Exchange(free[at], free[other]);
            if (!LegalMoves.IsInGroup(board, free[at]) && !LegalMoves.IsInGroup(board, free[other])) return true;
            Exchange(free[at], free[other]);
        }
        return false;
    }

    bool GivePlane()
    {
        var cell = FindPlace(isApart: false);
        if (cell == Layout.Nowhere) return false;
        trace?.Add(BeatKind.Shuffle);
        Turn(cell, PieceIds.Plane, CreateType.Combined);
        return true;
    }
}
