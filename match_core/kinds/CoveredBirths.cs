namespace MatchCore;

/// <summary>On some birth places what is born in a move, and stays there, is covered when the board has come to rest.</summary>
sealed class CoveredBirths : FollowingRule
{
    readonly (int Cell, Pool Coverings)[] places;
    readonly int newest;   // counts the ids that the last move has left; what was there before the first one stays free

    public CoveredBirths(Level level, LevelRules rules)
    {
        places = [.. Enumerable.Range(0, level.Map.Drops.Count).Where(cell => level.Map.Drops[cell].SpecialCoveringsPool.Count > 0)
            .Select(cell => (cell, new Pool(level.Kinds, level.Map.Drops[cell].SpecialCoveringsPool)))];
        newest = rules.Count(0);
    }

    internal override bool AfterMove(Resolver play)
    {
        ref var last = ref play.Position.Counters[newest];
        foreach (var (cell, coverings) in places)
        {
            if (last == 0 || play.Board.Pieces[cell].Id <= last || play.Board.Coverings[cell].Exists || coverings.IsEmpty) continue;
            if (coverings.Draw(ref play.Position.Misc) is not (> 0 and var kind)) continue;
            play.Strike(CrashType.None, cell);
            play.Make(cell, play.Level.Kinds[kind].Id, Layer.Covering, CreateType.Ordinary);
        }
        last = play.Board.LastId;
        return false;
    }
}
