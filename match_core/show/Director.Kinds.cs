namespace MatchCore;

/// <summary>What the rules of single kinds show themselves.</summary>
public sealed partial class Director
{
    internal Layout Layout => layout;
    internal Timings Timings => timings;

    readonly List<(EventKind Event, int By, long Tick, int Count, int Wants, int Id)> takings = [];

    /// <summary>Something on the board takes a thing in, as the so-manieth that it has.</summary>
    internal void Take(EventKind kind, long tick, int by, int wants, int count, int id) => takings.Add((kind, by, tick, count, wants, id));

    void WriteTakings()
    {
        takings.Sort();
        foreach (var (kind, by, tick, count, wants, id) in takings) accounts.Take(kind, tick, by, wants, count, id);
        takings.Clear();
    }

    /// <summary>The event that is written next belongs to this tick.</summary>
    internal EventWriter At(long tick, Slot slot) => timeline.At(tick, slot);

    /// <inheritdoc cref="Timeline.Place"/>
    internal void Place(long tick, int id, int cell) => timeline.Place(tick, id, cell);

    /// <summary>The cell is busy for a while; returns its end.</summary>
    internal long Last(int cell, long tick, int time)
    {
        clock.Touch(cell, tick + time);
        return tick + time;
    }

    /// <summary>Until then something happens on the cell.</summary>
    internal long Busy(int cell) => clock.Busy(cell);

    /// <summary>Nothing falls into the cell before this tick.</summary>
    internal void Free(int cell, long tick) => clock.Free(cell, tick);

    /// <summary>What a box has thrown is seen on its way, and takes a moment to settle. Returns the tick in which it leaves the box.</summary>
    long FlyIn(in Beat thrown, int box, long landing)
    {
        var start = landing - timings.Thrown;
        timeline.At(start, Slot.FlyCreated).Fly(thrown.Other, box, thrown.Cell, timings.Thrown);
        clock.Free(thrown.Cell, landing + Timings.Settling);
        return start;
    }

    void ShowOwn(int beat)
    {
        var told = trace[beat];
        if (told.Other < 0) clock.WaveStart = Math.Max(clock.WaveStart, clock.OthersEnd + timings.AfterLanding);   // it belongs to the whole board, and comes when all rests
        ticks[beat] = level.Rules[told.Type]!.Show(this, told, told.Other < 0 ? clock.WaveStart : ticks[told.Other]);
    }
}
