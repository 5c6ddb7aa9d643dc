namespace MatchCore;

/// <summary>What the rules of single kinds ask of a play, and when they act.</summary>
public sealed partial class Resolver
{
    readonly int[] struck;   // by the last hits that reached a thing
    int strike, strikes;     // the hits that are dealt out now, and how many there have been: a group's, or those of one blast
    int burning;             // the fire whose blast runs
    readonly int[] arrivals; // the last waves in which something was thrown onto a cell
    int waves;               // of all moves so far
    readonly List<(int From, int KindId, short Thrower, int How)> late = [];   // thrown when there was no place for it

    /// <summary>Somebody watches: what was collected acts when it has arrived there, and <see cref="Resume"/> says so. For players it acts at once.</summary>
    public bool WaitsForView { get; init; }

    /// <summary>Who watches sees what lies on the cell still fall there.</summary>
    public Func<int, bool> StillComes { get; init; } = static _ => false;

    internal Level Level => level;
    internal Board Board => board;
    internal Layout Layout => layout;

    /// <summary>Something has all that it wants of a kind, or of any (0), and waits for what still flies there.</summary>
    public bool IsAnythingFull(int collectId = 0)
    {
        foreach (var rule in level.Rules.Used)
        {
            if (rule.IsFull(position, collectId)) return true;
        }
        return false;
    }

    /// <summary>Something else is full, too, and what it has collected still flies there.</summary>
    /// <param name="arrived">The kinds of which all have.</param>
    public bool IsAnythingInFlight(List<int> arrived)
    {
        for (short kind = 1; kind < kinds.Count; kind++)
            if (kinds[kind].CollectId is > 0 and var id && !arrived.Contains(id) && IsAnythingFull(id)) return true;
        return false;
    }

    /// <summary>All that was collected has arrived.</summary>
    public void Resume()
    {
        Begin();
        StartWave();
        if (Open(hasArrived: true)) StartWave();
        Run();
    }

    bool Open(bool hasArrived)
    {
        var acts = false;
        foreach (var rule in level.Rules.Used)
        {
            if (hasArrived || !rule.IsFull(position)) acts |= rule.Open(this);
        }
        return acts;
    }

    /// <summary>The board rests: the rules of kinds follow the move once, and what has all that it wants acts.</summary>
    bool ActAtRest()
    {
        var acts = isToFollow && level.IsFollowed && ActAfterMove();
        isToFollow = false;
        return acts || Open(hasArrived: !WaitsForView);
    }

    bool ActAfterMove()
    {
        StartWave();
        aim.Forget();
        var acts = false;
        foreach (var rule in level.Rules.Following) acts |= rule.AfterMove(this);
        return acts;
    }

    bool IsTaken(Layer layer, int cell, in Thing thing, byte key = 0) => level.Rules[thing.Kind] is { } rule && rule.TakeHit(this, layer, cell, key);

    void Offer(int collectId, int id, int cell)
    {
        if (collectId == 0) return;
        foreach (var rule in level.Rules.Used) rule.Collect(this, collectId, id, cell);
    }

    /// <summary>False when the same group or blast has hit the thing already. Its cell is the one under which it is filed.</summary>
    internal bool IsFirstHit(int root)
    {
        if (struck[root] == strike) return false;
        struck[root] = strike;
        return true;
    }

    /// <summary>Takes down something that only the rule of this kind can show. It belongs to the hit that is dealt out now, or stands for itself.</summary>
    internal int Tell(short kind, int id, int cell, int value = 0, int to = Layout.Nowhere, bool isHit = true) =>
        trace?.Add(BeatKind.Own, id, cell, to, isHit ? ImpactBeat() : -1, value, kind) ?? -1;

    /// <summary>Hits that begin now and belong together. They take the place of those dealt out so far: within <see cref="KindRule.Gone"/> they would cut off the group's own.</summary>
    internal void Strike(CrashType type, int cell, int cause = -1, int distance = 0)
    {
        strike = ++strikes;
        BeginImpact((int)type, cell, cause, distance);
    }

    /// <summary>The thing counts for its goal, and for whoever collects its kind, and stays.</summary>
    internal void CountOne(Thing thing, int cell)
    {
        Count(level.GoalOf[thing.Kind], thing.Id, cell);
        Offer(kinds[thing.Kind].CollectId, thing.Id, cell);
    }

    /// <summary>Puts something new in the place of a random free colour. When the blasts have left none, it comes as soon as the board has filled up again.</summary>
    internal void Throw(int from, int kindId, short thrower, int how)
    {
        if (!ThrowTo(from, FindLanding(kindId), kindId, thrower, how)) late.Add((from, kindId, thrower, how));
    }

    /// <summary>Throws what has found no place before. True when there was anything.</summary>
    bool ThrowLate()
    {
        if (late.Count == 0) return false;
        foreach (var (from, kindId, thrower, how) in late)
        {
            Strike(CrashType.None, from);
            ThrowTo(from, FindLanding(kindId), kindId, thrower, how);
        }
        late.Clear();
        return true;
    }

    /// <summary>What stays where it lands would cut a column off from new pieces, and itself from every match: where those are born it lands only when nothing else is free.</summary>
    int FindLanding(int kindId)
    {
        if (!kinds[kinds.Number(kindId)].Is(Trait.Falls) && FindPlace(isApart: false, sparesBirths: true) is >= 0 and var cell) return cell;
        return FindPlace(isApart: false);
    }

    internal bool ThrowTo(int from, int cell, int kindId, short thrower, int how)
    {
        if (cell == Layout.Nowhere || !CanBeReplaced(cell)) return false;
        var flight = Tell(thrower, 0, from, how, cell);
        Turn(cell, kindId, CreateType.Ordinary, flight);
        arrivals[cell] = waves;
        return true;
    }

    /// <summary>What is thrown is still on its way there: in this wave nothing can hit it.</summary>
    bool IsArriving(int cell) => arrivals[cell] == waves;

    /// <summary>Where a hit helps and something else can take the piece's place; no cell when there is none.</summary>
    internal int FindSoftPlace() => aim.Choose(position, softOnly: true);

    /// <summary>Which way the blast that runs now passes a cell: 1 up or down, 2 to the side, 0 neither.</summary>
    internal int LineThrough(int cell)
    {
        if (fireCount == 0 || strike != fires[burning].Strike) return 0;
        ref readonly var fire = ref fires[burning];
        if (fire.Blast is not (Blast.Row or Blast.Column or Blast.Cross or Blast.BigCross)) return 0;
        var (dx, dy) = (Math.Abs(layout.X(cell) - layout.X(fire.Cell)), Math.Abs(layout.Y(cell) - layout.Y(fire.Cell)));
        return dx > dy ? 2 : dy > dx ? 1 : 0;
    }

    /// <summary>The line of the blast that has hit the cell ends there.</summary>
    internal void StopLine(int cell)
    {
        fires[burning].Stops |= LineBit(cell);
        trace?.Stops.Add((fires[burning].Beat, cell));
    }

    bool IsStopped(int cell) => fires[burning].Stops != 0 && (fires[burning].Stops & LineBit(cell)) != 0;

    /// <summary>A blast has up to three lines in each of four directions.</summary>
    int LineBit(int cell)
    {
        var centre = fires[burning].Cell;
        var (dx, dy) = (layout.X(cell) - layout.X(centre), layout.Y(cell) - layout.Y(centre));
        var isAside = Math.Abs(dx) > Math.Abs(dy);
        return 1 << (isAside ? dx > 0 ? 0 : 3 : dy > 0 ? 6 : 9) + Math.Clamp(isAside ? dy : dx, -1, 1) + 1;
    }
}
