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

    void ShowOwn(int beat)
    {
        var told = trace[beat];
        ticks[beat] = level.Rules[told.Type]!.Show(this, told, told.Other < 0 ? clock.WaveStart : ticks[told.Other]);
    }
}
