using System.Globalization;

namespace MatchCore;

/// <summary>A map made ready for one play: everything about it that does not change any more.</summary>
public sealed class Level
{
    /// <summary>From here on a number of steps means that they never run out.</summary>
    const int EndlessSteps = 999;

    public readonly MapRow Map;
    public readonly StartOrder Order;
    public readonly KindTable Kinds;
    public readonly Layout Layout;
    public readonly Pool Colours;
    public readonly MapRow.Goal[] Goals;

    /// <summary>Number of the goal for which a kind counts at its end, and for each lost point; -1 for none.</summary>
    internal readonly sbyte[] GoalOf, PointGoalOf;

    internal readonly Pool?[] OwnPools;
    internal readonly short[][] Queues;
    internal readonly Pool?[] DropItems;
    internal readonly LevelRules Rules;
    internal readonly Adaptation Adaptation;
    internal readonly DropStages? Stages;

    /// <summary>So many equal pieces may lie together where a new one lands.</summary>
    internal readonly int MostTogether;

    public Level(MapRow map, KindTable kinds, StartOrder order, Adaptation? adaptation = null)
    {
        (Map, Kinds, Order, Layout) = (map, kinds, order, new Layout(map));
        Adaptation = adaptation ?? new Adaptation(new ConfigRecords());
        var usual = ChoosePool();
        (var shifted, MostTogether) = Adaptation.Shift.Apply(usual, order.Change);
        Colours = new Pool(kinds, KeepAll(usual, shifted));
        if (order is { DropSections: [var lastChance, var danger, ..], DangerDrops.Count: > 0, LastChanceDrops.Count: > 0 })
            Stages = new DropStages(danger, lastChance, new Pool(kinds, Weigh(usual, order.DangerDrops)), new Pool(kinds, Weigh(usual, order.LastChanceDrops)));
        Goals = [.. map.Target];
        HasWallpaper = map.Floor.Any(text => text.Length > 0 && kinds[Kind(text)].Id == PieceIds.Wallpaper);
        GoalOf = new sbyte[kinds.Count];
        PointGoalOf = new sbyte[kinds.Count];
        for (short kind = 0; kind < kinds.Count; kind++) (GoalOf[kind], PointGoalOf[kind]) = (FindGoal(kinds[kind].CollectId), FindGoal(kinds[kind].PointCollectId));

        OwnPools = new Pool?[Layout.Count];
        DropItems = new Pool?[Layout.Count];
        Queues = new short[Layout.Count][];
        for (var cell = 0; cell < Layout.Count; cell++)
        {
            var birth = map.Drops.At(cell);
            Queues[cell] = [.. birth?.FirstDrop.Select(Kind) ?? []];
            if (birth is { Type: 2, SpecialPool.Count: > 0 }) OwnPools[cell] = new Pool(kinds, birth.SpecialPool);
            if (map.DropItemIndexes.At(cell) is > 0 and var pool && pool <= map.DropItemPools.Count)
                DropItems[cell] = new Pool(kinds, [.. map.DropItemPools[pool - 1].Select(id => new MapRow.Share(id, 1))]);
        }
        Rules = new LevelRules(this);
    }

    /// <summary>Cells without another floor can be papered.</summary>
    public readonly bool HasWallpaper;

    public bool IsEndless => Map.MaxStep >= EndlessSteps;

    /// <summary>Belts, cats or their like act after each move.</summary>
    public bool IsFollowed => Rules.Following.Length > 0;

    /// <summary>The player gathers coins until the steps have run out, and cannot lose.</summary>
    public bool IsForCoins => Map.LevelModel == 2;

    /// <summary>The numbers behind the colon of a cell text.</summary>
    public static int[] ArgumentsOf(string text) => [.. NumbersIn(text).Skip(1)];

    /// <summary>A cell text's kind, and the numbers behind its colon.</summary>
    internal static IEnumerable<int> NumbersIn(string text) =>
        text.Split(':', ',', '_').Select(static part => int.TryParse(part, CultureInfo.InvariantCulture, out var number) ? number : 0);

    /// <summary>The kind that a cell text names: an id, with arguments of its own behind a colon.</summary>
    internal short Kind(string text)
    {
        var colon = text.IndexOf(':');
        var number = int.TryParse(colon < 0 ? text : text.AsSpan(0, colon), NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var id) ? Kinds.Number(id) : (short)0;
        return number != 0 ? number : throw new LevelException($"map {Map.Id}: '{text}' names no kind of the piece table");
    }

    /// <summary>A match of this colour beside the thing, or a blast on it (0), does it harm.</summary>
    internal bool IsHurt(Thing thing, byte key)
    {
        if (!Kinds[thing.Kind].Is(key == 0 ? Trait.HurtByBlast : Trait.HurtBeside)) return false;
        return (key == 0 || Kinds.Keys[thing.Kind] is var own && (own == 0 || own == key)) && Rules[thing.Kind]?.Minds(thing, key) != false;
    }

    List<MapRow.Share> ChoosePool()
    {
        if (Order.UseB && Map.ItemsPoolB.Count > 0) return Map.ItemsPoolB;
        var own = Order.PlayerTag switch { 0 or 2 => Map.ItemsPool, 1 => Map.SprogItemsPool, _ => Map.SupperItemsPool };
        return own.Count > 0 ? own : Map.ItemsPool;
    }

    /// <summary>No colour goes away altogether: a target may ask for it, or a coloured box.</summary>
    static List<MapRow.Share> KeepAll(List<MapRow.Share> usual, IReadOnlyList<MapRow.Share> pool) =>
        [.. pool, .. usual.Where(share => !pool.Any(kept => kept.Id == share.Id))];

    /// <inheritdoc cref="KeepAll"/>
    static List<MapRow.Share> Weigh(List<MapRow.Share> usual, IReadOnlyList<int> weights) =>
        [.. usual.Select(share => share with { Probability = share.Id - PieceIds.FirstColour is >= 0 and var colour && colour < weights.Count ? Math.Max(weights[colour], 1) : 0 })];

    sbyte FindGoal(int collectId) => (sbyte)(collectId == 0 ? -1 : Array.FindIndex(Goals, goal => goal.Id == collectId));
}

/// <summary>Kinds to draw from, each as often as its weight says.</summary>
public sealed class Pool(KindTable kinds, IReadOnlyList<MapRow.Share> shares)
{
    readonly short[] numbers = [.. shares.Select(share => kinds.Number(share.Id))];
    readonly int[] weights = [.. shares.Select(share => Math.Max(share.Probability, 0))];
    readonly int total = shares.Sum(share => Math.Max(share.Probability, 0));

    public bool IsEmpty => total == 0;

    public ReadOnlySpan<short> Kinds => numbers;

    public short Draw(ref Stream stream)
    {
        var left = stream.Below(total);
        var at = 0;
        while (left >= weights[at]) left -= weights[at++];
        return numbers[at];
    }
}
