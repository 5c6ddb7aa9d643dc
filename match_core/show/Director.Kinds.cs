namespace MatchCore;

/// <summary>What the rules of single kinds show themselves.</summary>
public sealed partial class Director
{
    internal Layout Layout => layout;
    internal Timings Timings => timings;

    /// <summary>The event that is written next belongs to this tick.</summary>
    internal EventWriter At(long tick, Slot slot) => timeline.At(tick, slot);

    /// <summary>The cell is busy for a while; returns its end.</summary>
    internal long Last(int cell, long tick, int time)
    {
        clock.Touch(cell, tick + time);
        return tick + time;
    }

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
        ticks[beat] = level.Rules[told.Type]!.Show(this, told, told.Other < 0 ? clock.WaveStart : ticks[told.Other]);
    }
}
