namespace MatchCore;

/// <summary>Moves: a swap of two pieces, or the tap that sets off a special. Each begins as soon as its pieces are settled, whatever else is still told.</summary>
/// <remarks>
/// A move belongs to the pieces that the player has seen, not to their cells. If these still fall, it waits for them,
/// and is played where they come to lie if it is allowed there.
/// </remarks>
public sealed partial class LevelPlay
{
    /// <summary>So many ticks later the player still expects an answer: a refusal, or a piece that was only on its way to where the touch was.</summary>
    const int Fresh = 45;

    /// <summary>So far from a move its first groups reach.</summary>
    const int Near = 2;

    /// <param name="Id">The piece that is dragged or tapped.</param>
    /// <param name="Partner">The one that it is dragged to; 0 for a tap.</param>
    /// <param name="IsSeen">Both were there when the player touched them.</param>
    /// <param name="FreshUntil">The last tick in which that is not long ago.</param>
    readonly record struct PlayersMove(int Id, int Partner, bool IsSeen, long FreshUntil);

    readonly List<PlayersMove> moving = [];   // that have not begun yet
    readonly int[] seen;                      // the piece that the player sees on each cell

    /// <summary>The player may make a move, also while something on the board is about to open.</summary>
    bool TakesMoves => State == LevelState.Playing && outcome is Outcome.Playing or Outcome.Waiting && (position.Steps > 0 || level.IsEndless) && !position.IsComplete;

    /// <summary>On a settled cell it is the one that the rules know there. One that is about to burst has made room for what comes there.</summary>
    int PieceSeenOn(int cell) => !IsSettled(cell) && CellOf(seen[cell]) != Layout.Nowhere ? seen[cell] : position.Board.Pieces[cell].Id;

    void SeeAll()
    {
        for (var cell = 0; cell < seen.Length; cell++) seen[cell] = position.Board.Pieces[cell].Id;
    }

    void See(int id, int cell)
    {
        if (Array.IndexOf(seen, id) is var before and >= 0) seen[before] = 0;   // whoever presses there means what comes next
        seen[cell] = id;
    }

    void Move(int id, int partner = 0)
    {
        if (!TakesMoves) return;
        for (var at = moving.Count - 1; at >= 0; at--)
        {
            var (older, other, _, _) = moving[at];
            if (older == id || older == partner || other != 0 && (other == id || other == partner)) moving.RemoveAt(at);   // the player wants something else of them now
        }
        moving.Add(new(id, partner, IsSeen(id) && (partner == 0 || IsSeen(partner)), now + Fresh));
        MakeMoves();
    }

    bool IsSeen(int id) => CellOf(id) is var cell and not Layout.Nowhere && (IsSettled(cell) || Array.IndexOf(seen, id) >= 0);

    /// <summary>Makes all moves that can begin now, and drops those that are no longer possible.</summary>
    void MakeMoves()
    {
        if (!TakesMoves) moving.Clear();
        for (var at = 0; at < moving.Count && TakesMoves && !WaitsForRest; at++)
        {
            var (id, partner, isSeen, freshUntil) = moving[at];
            var (cell, to, isFresh) = (CellOf(id), CellOf(partner), now <= freshUntil);
            var isExpected = isFresh || isSeen && (partner == 0 || !level.IsFollowed);   // where belts turn it is soon about something else
            var isPossible = isExpected && cell != Layout.Nowhere && (partner == 0 || to != Layout.Nowhere && AreNeighbours(cell, to));
            if (isPossible && !CanBegin(cell, to)) continue;
            moving.RemoveAt(at--);
            if (!isPossible) continue;
            if (partner == 0) SetOff(cell);
            else Swap(cell, to, tellsRefusal: isFresh);
        }
    }

    /// <summary>All that the player will see there has been told: the rules may go on from it.</summary>
    bool IsSettled(int cell) => !isBusy || director.Settles(cell) < now;

    /// <summary>All is settled that the move is about.</summary>
    bool CanBegin(int cell, int to)
    {
        if (!isBusy) return true;
        if (level.IsFollowed && rest > now + Fresh) return false;   // else pieces would hang there until all that is worked out has been shown
        if (to == Layout.Nowhere) return IsSettledAround(cell, to);
        return !IsAboutToBurst(cell) && !IsAboutToBurst(to) && (IsMatch(cell, to) || IsSettledAround(cell, to));
    }

    bool IsAboutToBurst(int cell) => LegalMoves.IsInGroup(position.Board, cell);

    /// <summary>Two colours match where they stand. Whatever else belongs to the match may still be on its way: they burst when it has come.</summary>
    bool IsMatch(int cell, int to)
    {
        var board = position.Board;
        return IsSettled(cell) && IsSettled(to) && board.Piece(cell).Special == Special.None && board.Piece(to).Special == Special.None
            && LegalMoves.Judge(board, cell, to) == Verdict.Allowed && !ActsBeside(cell, to);
    }

    /// <summary>Something with rules of its own is still told beside the match: a ball may be in the air.</summary>
    bool ActsBeside(int cell, int to)
    {
        for (var any = 0; any < layout.Count && level.Rules.Used.Length > 0; any++)
        {
            if (level.Rules[position.Board.Pieces[any].Kind] is null || director.Settles(any) < now) continue;
            if (Math.Min(Distance(any, cell), Distance(any, to)) <= Near + 1) return true;
        }
        return false;
    }

    int Distance(int one, int other) => Math.Abs(layout.X(one) - layout.X(other)) + Math.Abs(layout.Y(one) - layout.Y(other));

    /// <summary>Nothing changes any more in the cells around a match, nor where specials reach when they get there.</summary>
    bool IsSettledAround(int cell, int to)
    {
        var board = position.Board;
        var (special, other) = (board.Piece(cell).Special, to == Layout.Nowhere ? Special.None : board.Piece(to).Special);
        var isOtherFirst = special == Special.None || other == Special.Rainbow || other == Special.Plane && special != Special.Rainbow;   // the one that reaches farthest, and soonest
        if (isOtherFirst) (special, other) = (other, special);
        for (var any = 0; any < layout.Count; any++)
        {
            var distance = Math.Min(Distance(any, cell), to == Layout.Nowhere ? int.MaxValue : Distance(any, to));
            var isMinded = special == Special.None ? distance <= Near && MindsMatches(any) : IsReached(special, other, any, cell) || to != Layout.Nowhere && IsReached(special, other, any, to);
            if (isMinded && director.Settles(board.Root(Layer.Piece, any)) >= now + BeforeHit(special, distance)) return false;
        }
        return true;
    }

    int BeforeHit(Special special, int distance) => special switch
    {
        Special.None => 0,
        Special.Plane => distance > 1 ? timings.Flight(0, 0) : 0,
        Special.Rainbow => distance > 0 ? timings.RainbowCharge : 0,
        _ => timings.BlastCell * distance,
    };

    /// <summary>What lies there may be part of a match, or is hurt by one.</summary>
    bool MindsMatches(int cell)
    {
        var (board, covering) = (position.Board, level.Kinds[position.Board.Coverings[cell].Kind]);
        var top = covering.Id != 0 && !covering.Is(Trait.MatchesThrough) ? covering : board.Piece(cell);
        return top.Id == 0 || top.Is(Trait.Moves | Trait.Matches | Trait.HurtBeside);
    }

    bool IsReached(Special special, Special other, int cell, int from)
    {
        var (across, down) = (Math.Abs(layout.X(cell) - layout.X(from)), Math.Abs(layout.Y(cell) - layout.Y(from)));
        return special switch
        {
            Special.None => false,
            Special.Plane or Special.Rainbow => true,   // nobody knows where a plane will land
            Special.Area when other is Special.None or Special.Area => across + down <= Blasts.Reach(other == Special.None ? Blast.Area : Blast.BigArea, layout, from),
            _ when other != Special.None => Math.Min(across, down) <= 1,
            Special.Row => down == 0,
            Special.Column => across == 0,
            _ => true,
        };
    }

    void Swap(int cell, int to, bool tellsRefusal)
    {
        var (id, partner, verdict) = (position.Board.Pieces[cell].Id, position.Board.Pieces[to].Id, LegalMoves.Judge(position.Board, cell, to));
        if (verdict == Verdict.Ignored || verdict != Verdict.Allowed && !tellsRefusal) return;
        record.AddMove(now - 1, layout.X(cell), layout.Y(cell), DirectionTo(cell, to));   // also a refused one: others wait for its cells
        PrepareShow(isRefused: verdict != Verdict.Allowed);
        if (verdict != Verdict.Allowed)
        {
            StayBusy(director.Refuse(verdict, id, partner, cell, to, now));
            return;
        }
        resolver.Swap(cell, to);
        ShowAndJudge(isMove: true);
    }

    int DirectionTo(int cell, int neighbour)
    {
        var direction = 1;
        while (layout.Next(cell, direction) != neighbour) direction++;
        return direction;
    }

    void SetOff(int cell)
    {
        if (!LegalMoves.CanTap(position.Board, cell)) return;
        record.AddTap(now - 1, position.Board.Pieces[cell].Id);
        PrepareShow();
        resolver.Tap(cell);
        ShowAndJudge(isMove: true);
    }
}
