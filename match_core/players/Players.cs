namespace MatchCore;

/// <summary>Chooses and makes one move on a position that is at rest and has one.</summary>
public interface IPlayer
{
    void Move(Resolver resolver);
}

static class Moving
{
    public static void Make(this Resolver resolver, in Move move)
    {
        if (move.IsTap) resolver.Tap(move.From);
        else resolver.Swap(move.From, move.To);
    }
}

/// <summary>Any legal move, all equally likely to be tried first.</summary>
public sealed class RandomPlayer(Level level, uint seed) : IPlayer
{
    readonly MoveList moves = new(level);
    Stream luck = new(seed, 9);

    public void Move(Resolver resolver)
    {
        var layout = level.Layout;
        for (var attempt = 0; attempt < 200; attempt++)
        {
            var cell = luck.Below(layout.Count);
            var direction = luck.Below(5);
            if (direction == 0 ? resolver.Tap(cell) : resolver.Swap(cell, layout.Next(cell, direction)) == Verdict.Allowed) return;
        }
        moves.Find(resolver.Position);
        resolver.Make(moves[luck.Below(moves.Count)]);
    }
}

/// <summary>Whatever matches, as beginners play: specials lie about until nothing else is left.</summary>
public sealed class MatchingPlayer(Level level, uint seed) : IPlayer
{
    readonly MoveList moves = new(level);
    Stream luck = new(seed, 9);

    public void Move(Resolver resolver)
    {
        moves.Find(resolver.Position);
        var (chosen, matches) = (moves.Best, 0);
        for (var number = 0; number < moves.Count; number++)
        {
            if (moves[number].Count > 0 && luck.Below(++matches) == 0) chosen = number;   // each of them is equally likely in the end
        }
        resolver.Make(moves[chosen]);
    }
}

/// <summary>The move that looks best at first sight: the one that the hint shows.</summary>
public sealed class GreedyPlayer(Level level) : IPlayer
{
    readonly MoveList moves = new(level);

    public void Move(Resolver resolver)
    {
        moves.Find(resolver.Position);
        resolver.Make(moves[moves.Best]);
    }
}

/// <summary>Plays every move on a copy and takes the one that leaves the least to do.</summary>
public sealed class CarefulPlayer(Level level) : IPlayer
{
    readonly MoveList moves = new(level);
    readonly Position copy = new(level);
    Resolver? trial;

    public void Move(Resolver resolver)
    {
        trial ??= new Resolver(copy);
        moves.Find(resolver.Position);
        var (best, bestScore) = (moves.Best, int.MinValue);
        for (var number = 0; number < moves.Count; number++)
        {
            copy.CopyFrom(resolver.Position);
            trial.Make(moves[number]);
            var score = Rate(resolver.Position, copy, trial) + moves[number].Score / 10;
            if (score > bestScore) (best, bestScore) = (number, score);
        }
        resolver.Make(moves[best]);
    }

    static int Rate(Position before, Position after, Resolver trial)
    {
        var score = 0;
        for (var goal = 0; goal < before.Missing.Length; goal++) score += (before.Missing[goal] - after.Missing[goal]) * 100;
        foreach (var destroyed in trial.Tally) score += destroyed;
        return score;
    }
}
