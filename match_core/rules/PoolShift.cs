namespace MatchCore;

/// <summary>Makes a level easier or harder by how often each colour is born in it.</summary>
/// <param name="Sparse">What is left of a change that has made all colours equal lets new pieces join fewer equal ones: from this on two others,</param>
/// <param name="Sparser">above this one,</param>
/// <param name="Sparsest">and above this none.</param>
public sealed record PoolShift(double Sparse, double Sparser, double Sparsest)
{
    /// <summary>New pieces may join as many equal ones as they like.</summary>
    public const int AnyNumber = 4;

    /// <summary>Below 0 the most frequent colour stands out more, above 0 the rare ones come up to it.</summary>
    /// <returns>The new weights, and how many equal pieces may lie together where a new one lands.</returns>
    public (IReadOnlyList<MapRow.Share> Pool, int MostTogether) Apply(IReadOnlyList<MapRow.Share> pool, int change)
    {
        if (change == 0 || pool.Count <= 1) return (pool, AnyNumber);
        if (change < 0) return (SetOff(pool, -change), AnyNumber);
        var top = pool.Max(static piece => piece.Probability);
        var rest = change - pool.Sum(piece => top - piece.Probability) * 10;
        if (rest < 0) return (Level(pool, change, top), AnyNumber);
        return ([.. pool.Select(static piece => piece with { Probability = 100 })], rest > Sparsest ? 1 : rest > Sparser ? 2 : rest >= Sparse ? 3 : AnyNumber);
    }

    static List<MapRow.Share> SetOff(IReadOnlyList<MapRow.Share> pool, int change)
    {
        const int most = 50;
        var (top, cut) = (pool.MaxBy(static piece => piece.Probability).Id, Math.Min(change / (pool.Count - 1), most));
        return [.. pool.Select(piece => piece with { Probability = piece.Probability * 10 - (piece.Id == top ? 0 : cut) }).Where(static piece => piece.Probability > 0)];
    }

    /// <summary>The rarest colours come first.</summary>
    static List<MapRow.Share> Level(IReadOnlyList<MapRow.Share> pool, int change, int top)
    {
        var (raised, waiting) = (new List<MapRow.Share>(), pool.ToList());
        while (change > 0 && waiting.Exists(static piece => piece.Probability >= 1))
        {
            var rarest = waiting.Where(static piece => piece.Probability >= 1).MinBy(static piece => piece.Probability);
            var raise = Math.Min(change, (top - rarest.Probability) * 10);
            raised.Add(rarest with { Probability = rarest.Probability * 10 + raise });
            change -= raise;
            waiting.Remove(rarest);
        }
        return [.. raised, .. waiting.Select(static piece => piece with { Probability = piece.Probability * 10 })];
    }
}
