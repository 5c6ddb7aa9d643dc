/*
 * Picks the rules that a level needs and finds them by kind. The constructor matches the map's ids
 * against the ranges in All, builds one rule for each entry that fits, and lets it reserve
 * counters through Count. Begin hands the things of the start board to their rules. Used and
 * Following keep the rules in the order of All.
 */
namespace MatchCore;

/// <summary>The rules of the kinds that a level has.</summary>
sealed class LevelRules
{
    // In the order in which they act after a move.
    static readonly (Func<Level, LevelRules, KindRule> Make, (int First, int Last)[] Ids)[] All =
    [
        (static (_, _) => new Pipes(), [(50151, 50160)]),
        (static (level, _) => new Belts(level), [(40101, 40106)]),
        (static (level, _) => new Flowerpots(level), [(50351, 50353), (60101, 60103)]),
        (static (_, _) => new CatHouses(), [(50331, 50335), (50341, 50345)]),
        (static (_, _) => new RubberBalls(), [(50250, 50250)]),
        (static (_, _) => new Vacuums(), [(50411, 50411)]),
        (static (level, rules) => new Curtains(level, rules), [(60008, 60013)]),
        (static (_, rules) => new Puzzles(rules), [(50401, 50405), (60111, 60116)]),
        (static (level, _) => new Roulettes(level.Kinds), [(60020, 60020)]),
        (static (_, _) => new SerialObstacles(), [(50061, 50065)]),
        (static (_, _) => new ShrinkingObstacles(), [(50067, 50070)]),
        (static (_, _) => new QuestionBoxes(), [(50311, 50315)]),
        (static (_, _) => new DropBoxes(), [(50321, 50325)]),
        (static (_, _) => new PumpkinBoxes(), [(50361, 50364)]),
        (static (_, _) => new CatFoodBoxes(), [(50441, 50444)]),
        (static (_, _) => new IceSculptures(), [(40061, 40061)]),
        (static (_, _) => new Statues(), [(50301, 50305)]),
        (static (_, _) => new Tallies(), [(50091, 50091), (50421, 50421)]),
    ];

    readonly KindRule?[] rules;
    readonly Level level;
    readonly List<int> counters = [];

    public readonly KindRule[] Used = [];

    /// <summary>Those that act after each move.</summary>
    public readonly FollowingRule[] Following = [];

    /// <summary>What the counters of a play begin with.</summary>
    public IReadOnlyList<int> Counters => counters;

    /// <summary>
    /// The fields are set first, because the rules built below receive this object. Its table is
    /// still being filled then: a lookup made while one rule is built would miss the later ones.
    /// </summary>
    public LevelRules(Level level)
    {
        (this.level, rules) = (level, new KindRule?[level.Kinds.Count]);
        var map = level.Map;
        var ids = map.KindsIn(level.Kinds).Where(static id => id is < PieceIds.FirstColour or > PieceIds.LastColour).ToArray();
        // Colours alone need no rule; a level with nothing else also goes without CoveredBirths.
        if (ids.Length == 0) return;
        foreach (var (make, ranges) in All)
        {
            if (!ranges.Any(range => ids.Any(id => id >= range.First && id <= range.Last))) continue;
            // The rule takes all ids of its ranges that the kind table knows, on the map or not:
            // with only pot 50351 there, vine 60101 is entered too, and the pot can grow it later.
            var rule = make(level, this);
            Used = [.. Used, rule];
            foreach (var (first, last) in ranges)
                for (var id = first; id <= last; id++)
                    if (level.Kinds.Number(id) is > 0 and var kind) rules[kind] = rule;
        }
        // It belongs to birth places and not to a kind, so the table has no entry for it; standing
        // last, it acts after the others.
        if (map.Drops.Exists(static birth => birth.SpecialCoveringsPool.Count > 0)) Used = [.. Used, new CoveredBirths(level, this)];
        Following = [.. Used.OfType<FollowingRule>()];
    }

    /// <summary>
    /// Null for a kind that its traits describe fully.
    /// </summary>
    public KindRule? this[short kind] => rules[kind];

    /// <summary>A number that belongs to the position; the rule keeps its place.</summary>
    public int Count(int from)
    {
        // The place is the index in the list: the first call returns 0, the second 1.
        counters.Add(from);
        return counters.Count - 1;
    }

    public void Begin(Position position)
    {
        if (Used.Length == 0) return;
        var map = level.Map;
        // Only the root cell of a wide thing passes, so a roulette over four cells begins once.
        foreach (var (layer, texts) in new[] { (Layer.Floor, map.Floor), (Layer.Piece, map.Pieces), (Layer.Covering, map.Coverings) })
            for (var cell = 0; cell < texts.Count; cell++)
                if (position.Board.On(layer, cell) is { Exists: true } thing && position.Board.Root(layer, cell) == cell) this[thing.Kind]?.Begin(position, layer, cell, Level.ArgumentsOf(texts[cell]));
    }
}
