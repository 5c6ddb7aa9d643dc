using System.Runtime.InteropServices;

namespace MatchCore;

/// <summary>Gives every beat of a trace its tick, and writes the events that show it.</summary>
/// <remarks>
/// A trace holds a wave, or several where one has to know of the next: a plane starts towards the cell that it will hit.
/// An impact takes its time from what caused it; what lies on a cell is never told out of order.
/// Earlier commands may still be told: this one begins beside them, and what it changes on their cells waits for them.
/// </remarks>
public sealed partial class Director
{
    readonly Level level;
    readonly Layout layout;
    readonly Timings timings;
    readonly Timeline timeline;
    readonly Clock clock;
    readonly FallingPieces falls;
    readonly Accounts accounts;

    readonly List<int> ids = [], beside = [], below = [], cells = [];
    readonly List<(long Tick, int Beat, bool IsTurned, bool IsChain)> claims = new(256);
    readonly List<(long Tick, int Beat)> payments = new(64);
    Trace trace = new();
    long[] ticks = new long[16384];   // per beat, for those that cause others
    int wave;
    long firstGroup = long.MaxValue; // when the first one of this wave bursts
    int blasts;                      // that have been set off since the chain began
    int lastImpact, turned;          // what a new special belongs to, and how many a rainbow has turned so far

    public Director(Level level, Timings timings, Timeline timeline, FallingPieces falls, Accounts accounts)
    {
        this.level = level;
        layout = level.Layout;
        this.timings = timings;
        this.timeline = timeline;
        this.falls = falls;
        this.accounts = accounts;
        (clock, falling, ahead) = (new Clock(layout), new int[layout.Count], new int[layout.Count]);
    }

    /// <summary>The last tick in which anything happens on the cell, as far as is known.</summary>
    public long Settles(int cell) => clock.Settles(cell);

    /// <summary>What is told next follows from nothing before it.</summary>
    public void BeginChain()
    {
        blasts = 0;
        accounts.BeginChain();
    }

    /// <summary>Writes the events of a command that begins now, or of a wave that follows from it, and returns the tick in which the last of them is told.</summary>
    /// <param name="shown">What was done.</param>
    /// <param name="now">The tick in which it begins.</param>
    public long Show(Trace shown, long now)
    {
        clock.Start(now);
        (trace, wave) = (shown, 0);
        if (ticks.Length < trace.Count) Array.Resize(ref ticks, trace.Count * 2);
        for (var beat = 0; beat < trace.Count; beat++) beat = Show(beat);
        WriteCombo();
        accounts.NoteBlasts(blasts);
        WriteClaims();
        WriteTakings();
        WritePayments();
        return clock.End;
    }

    /// <summary>When a group bursts to which the cell belongs.</summary>
    public long Bursts(int cell) => clock.Settles(cell) + timings.AfterLanding;

    /// <summary>Writes that a swap is refused, and returns when the two pieces are back in their places.</summary>
    public long Refuse(Verdict verdict, int id, int partner, int cell, int to, long now)
    {
        timeline.At(now, Slot.Swap).Swap(EventKind.evt_swap_enable, (int)verdict, id, partner, cell, to, timings.Swap);
        clock.Note(cell, now + timings.Swap);
        clock.Note(to, now + timings.Swap);
        return now + timings.Swap;
    }

    /// <summary>Until then no cell is settled.</summary>
    public void Hold(long tick) => clock.NoteAll(tick);

    /// <summary>Returns the last beat that has been shown with this one.</summary>
    int Show(int beat)
    {
        ref readonly var told = ref trace[beat];
        switch (told.Kind)
        {
            case BeatKind.Swap: ShowSwap(told); break;
            case BeatKind.Exchange: ShowExchange(told); break;
            case BeatKind.Step: timeline.At(clock.WaveStart, Slot.Steps).Steps(told.Value, 0, 0); break;
            case BeatKind.Wave: StartWave(told.Value); break;
            case BeatKind.Strike: ShowStrike(beat); break;
            case BeatKind.Impact: ShowImpact(beat); break;
            case BeatKind.Fire: ShowFire(beat); break;
            case BeatKind.Shaken: return ShowTremor(beat);
            case BeatKind.Merge: ShowMerge(beat); break;
            case BeatKind.Flight: return ShowFlights(beat);
            case BeatKind.Born: ShowBorn(told); break;
            case BeatKind.Turned: ShowTurned(beat); break;
            case BeatKind.Own: ShowOwn(beat); break;
            case BeatKind.Coins: payments.Add((ticks[beat - 1], beat)); break;
            case BeatKind.Fall or BeatKind.Enter: return ShowFall(beat);
            case BeatKind.Shuffle: return ShowShuffle(beat);
        }
        return beat;
    }

    void StartWave(int number)
    {
        WriteCombo();
        clock.WaveStart = wave > 0 && number > 1 ? clock.End + timings.AfterLanding : Math.Max(clock.WaveStart, clock.End);
        wave = number;
    }

    void ShowSwap(in Beat swap)
    {
        var start = clock.WaveStart;
        timeline.At(start, Slot.Swap).Swap(EventKind.evt_swap, (int)Verdict.Allowed, swap.Id, swap.Other, swap.Cell, swap.To, timings.Swap);
        timeline.At(start + timings.Swap, Slot.StopSwap).Swapped(swap.Id, swap.Other, swap.Cell, swap.To, timings.Swap, swap.Value == 1);
        timeline.Place(start + timings.Swap, swap.Id, swap.To);
        timeline.Place(start + timings.Swap, swap.Other, swap.Cell);
        foreach (var cell in (ReadOnlySpan<int>)[swap.Cell, swap.To])
        {
            clock.Touch(cell, start + timings.Swap);
            clock.Free(cell, start + timings.Swap);
        }
    }

    void ShowExchange(in Beat exchange)
    {
        timeline.At(clock.WaveStart, Slot.Swap).Exchange(exchange.Id, exchange.Other, exchange.Cell, exchange.To);
        timeline.Place(clock.WaveStart + timings.Exchange, exchange.Id, exchange.To);
        timeline.Place(clock.WaveStart + timings.Exchange, exchange.Other, exchange.Cell);
        clock.Touch(exchange.Cell, clock.WaveStart + timings.Exchange);
        clock.Touch(exchange.To, clock.WaveStart + timings.Exchange);
    }

    void ShowImpact(int beat)
    {
        var impact = trace[beat];
        var isGroup = IsGroup(impact);
        var tick = isGroup ? clock.Begin : impact.Other < 0 ? clock.WaveStart + impact.Value * timings.BonusFuse : ticks[impact.Other] + Delay(trace[impact.Other], impact.Value);
        var rests = isGroup && SourceOf(impact) == 1 ? timings.AfterLanding : 0;   // the player's own match bursts at once
        for (var item = beat + 1; IsPartOfImpact(item); item++) tick = Math.Max(tick, clock.Busy(trace[item].Cell) + rests);
        (ticks[beat], lastImpact, turned) = (tick, beat, 0);

        var meets = false;   // the pieces fly together to become a special
        for (var item = beat + 1; isGroup && IsPartOfImpact(item); item++) meets |= trace[item].Kind == BeatKind.Born;
        var free = tick + (meets ? timings.CellFreeMerged : timings.CellFree);

        ids.Clear();
        beside.Clear();
        below.Clear();
        for (var item = beat + 1; IsPartOfImpact(item); item++) AddItem(trace[item], tick, free);
        claims.Add((tick, beat, IsTurned: false, IsChain: isGroup && !meets));
        if (ids.Count + beside.Count + below.Count > 0)
        {
            var time = impact.Type == (int)CrashType.Rainbow ? timings.RainbowCrash : timings.Crash;
            timeline.At(tick, Slot.Crash).Crash(impact.Type, SourceOf(impact), impact.Cell, Span(ids), Span(beside), Span(below), time);
        }
        if (isGroup) firstGroup = Math.Min(firstGroup, tick);
        clock.Touch(Layout.Nowhere, tick);
    }

    /// <summary>A wave counts with its first group.</summary>
    void WriteCombo()
    {
        if (firstGroup != long.MaxValue) accounts.AddCombo(firstGroup);
        firstGroup = long.MaxValue;
    }

    static bool IsGroup(in Beat impact) => impact.Type is >= (int)Shape.ThreeDown and <= (int)Shape.Square;

    /// <summary>What an impact sets off is told between its own items, and takes its tick from it.</summary>
    bool IsPartOfImpact(int beat) => beat < trace.Count && trace[beat].Kind is BeatKind.Gone or BeatKind.Hurt or BeatKind.WallHurt or BeatKind.Counted or BeatKind.Papered
        or BeatKind.Fire or BeatKind.Beam or BeatKind.Flight or BeatKind.Born or BeatKind.Turned or BeatKind.Coins or BeatKind.Own;

    void AddItem(in Beat item, long tick, long free)
    {
        switch (item.Kind)
        {
            case BeatKind.Gone:
                (item.Value == 1 ? ids : item.Type == (int)Layer.Floor ? below : beside).Add(item.Id);
                var width = layout.X(item.Cell) - layout.X(item.To);
                for (var first = item.To; first <= item.Cell; first += layout.Columns)
                    for (var cell = first; cell <= first + width; cell++) clock.Free(cell, free);
                break;
            case BeatKind.Hurt:
                timeline.At(tick, Slot.Points).Points(item.Id, item.Value);
                clock.Free(item.Cell, tick);   // it does not fall before it is hit
                break;
            case BeatKind.WallHurt: timeline.At(tick, Slot.Points).WallPoints(item.Id, item.Value, item.Other); break;
            case BeatKind.Papered: timeline.At(tick, Slot.Points).Papered(item.Id); break;
            case BeatKind.Own: break;
            default:
                if (item.Cell != Layout.Nowhere) clock.Note(item.Cell, tick);
                return;
        }
        clock.Touch(item.Cell, tick);
    }

    /// <summary>Things are claimed for their goals before they crash: only what is claimed flies there.</summary>
    void WriteClaims()
    {
        claims.Sort();
        foreach (var (tick, beat, isTurned, isChain) in claims)
        {
            var place = 0;   // pieces of a match set off one after the other, and are counted like that: tick, tick, tick
            for (var points = 0; points <= 1; points++)
            {
                var call = 0;
                for (var item = beat + 1; isTurned ? item == beat + 1 : IsPartOfImpact(item); item++)
                {
                    var counted = trace[item];
                    if (counted.Kind != BeatKind.Counted || counted.Other != points || IsTurned(item) != isTurned) continue;
                    if (call == 0) call = accounts.BeginClaims(tick);
                    accounts.AddClaim(call, counted, delay: isChain ? 1 + 2 * place++ : 0);
                }
            }
        }
        claims.Clear();
    }

    void WritePayments()
    {
        if (payments.Count == 0) return;
        var total = trace[payments[0].Beat].Other - trace[payments[0].Beat].Value;
        payments.Sort();
        foreach (var (tick, beat) in payments) timeline.At(tick, Slot.Coins).Coins(trace[beat].Cell, trace[beat].Value, total += trace[beat].Value);
        payments.Clear();
    }

    /// <summary>The piece counts, but turns into something else instead of crashing.</summary>
    bool IsTurned(int counted) => counted + 1 < trace.Count && trace[counted + 1].Kind == BeatKind.Turned && trace[counted + 1].Id == trace[counted].Id;

    /// <summary>0 the player's own move, 1 a group that follows from it, 2 a rainbow, 3 a rainbow with another special.</summary>
    int SourceOf(in Beat impact)
    {
        if (impact.Other >= 0 && trace[impact.Other] is { Kind: BeatKind.Fire, Type: (int)CrashType.Rainbow } rainbow) return rainbow.To == rainbow.Cell || rainbow.To == Layout.Nowhere ? 2 : 3;
        return IsGroup(impact) && impact.Id == 0 ? 1 : 0;
    }

    void ShowBorn(in Beat born)
    {
        var tick = ticks[lastImpact] + timings.Combining;
        timeline.At(tick, Slot.Create).Create(born.Id, level.Kinds[born.Type].Id, layout.X(born.Cell), layout.Y(born.Cell), timings.Combining, born.Value);
        timeline.Place(tick, born.Id, born.Cell);
        clock.Free(born.Cell, tick);
        clock.Touch(born.Cell, tick + 1);
    }

    void ShowTurned(int beat)
    {
        var told = trace[beat];
        var isByRainbow = told.Value == CreateType.ByRainbow;
        var tick = isByRainbow ? ticks[trace[lastImpact].Other] + timings.RainbowCharge + timings.RainbowHit + turned++ * timings.BeamInterval : told.To >= 0 ? ticks[told.To] : clock.WaveStart;
        if (told.To >= 0) clock.Free(told.Cell, tick);   // nothing falls before it has come
        var isCounted = beat > 0 && trace[beat - 1].Kind == BeatKind.Counted && IsTurned(beat - 1);
        if (isCounted) claims.Add((tick, beat - 2, IsTurned: true, IsChain: false));
        // What a rainbow turns never reports its arrival: the old piece must not wait for it, unless it has a goal to report to.
        timeline.At(tick, isByRainbow && !isCounted ? Slot.ReplaceCreated : Slot.Replace).Replace(told.Id, told.Other, told.Cell);
        var (born, birthplace) = (tick, told.Cell);
        if (told.To >= 0 && trace[told.To] is { Kind: BeatKind.Own, Value: ThrowingBoxes.Food, Cell: var box }) (born, birthplace) = (FlyIn(told, box, tick), box);
        timeline.At(born, Slot.Create).Create(told.Other, level.Kinds[told.Type].Id, layout.X(birthplace), layout.Y(birthplace), timings.BonusBirth, told.Value);
        clock.Shake(told.Cell, isByRainbow ? tick + 1 : tick + timings.BonusBirth + timings.Birth);
        clock.Note(told.Cell, tick + timings.Birth);
        timeline.Place(born, told.Other, told.Cell);
        if (told.Value == CreateType.Bonus) clock.WaveStart += timings.BonusTurn;
    }

    /// <summary>After a shuffle has found a playable board: the pieces fly to their new cells, and new colours appear where there had to be some.</summary>
    int ShowShuffle(int beat)
    {
        var start = Math.Max(clock.End, clock.OthersEnd);
        timeline.Call(start, Slot.Finish, DueKind.Account);
        timeline.ChangeState(start, LevelState.Shuffling);
        timeline.At(start, Slot.Finish).NeedShuffle();
        clock.WaveStart = start + timings.ShuffleWait;

        ids.Clear();
        cells.Clear();
        beside.Clear();
        for (; beat + 1 < trace.Count && trace[beat + 1].Kind is BeatKind.Placed or BeatKind.Turned; beat++)
        {
            var told = trace[beat + 1];
            if (told.Kind == BeatKind.Turned)
            {
                ShowTurned(beat + 1);
                continue;
            }
            ids.Add(told.Id);
            cells.Add(told.To);
            beside.Add(told.Cell);
        }
        var end = clock.WaveStart + timings.ShuffleFlight;
        if (ids.Count > 0)
        {
            timeline.At(clock.WaveStart, Slot.Swap).Shuffle(1, Span(ids), Span(cells), Span(beside));
            timeline.At(end, Slot.Swap).Shuffle(2, Span(ids), Span(cells), Span(beside));
        }
        clock.Touch(Layout.Nowhere, end);
        clock.NoteAll(end);
        return beat;
    }

    static ReadOnlySpan<int> Span(List<int> list) => CollectionsMarshal.AsSpan(list);
}
