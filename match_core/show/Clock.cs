namespace MatchCore;

/// <summary>What the eye has been told so far: until when each cell is busy, so that no event overtakes another one on the same cell.</summary>
/// <remarks>Commands may be told side by side. Each has a time of its own, and waits on every cell for those that came before it.</remarks>
public sealed class Clock(Layout layout)
{
    readonly long[] busy = new long[layout.Count];
    readonly long[] free = new long[layout.Count];      // when pieces may fall into a cell that this command has emptied, or out of it; 0 for all others
    readonly long[] settles = new long[layout.Count];   // when all that is known by now has happened there
    readonly long[] others = new long[layout.Count];    // the same, of earlier commands alone

    long allWait;   // until then no cell is settled

    /// <summary>When the command began.</summary>
    public long Begin { get; private set; }

    /// <summary>When the next wave begins.</summary>
    public long WaveStart { get; set; }

    /// <summary>The last tick in which anything happens by this command.</summary>
    public long End { get; private set; }

    /// <summary>The same for all earlier ones.</summary>
    public long OthersEnd { get; private set; }

    /// <summary>A command begins. Others may still be told.</summary>
    public void Start(long now)
    {
        Array.Clear(busy);
        Array.Clear(free);
        settles.CopyTo(others, 0);
        OthersEnd = Math.Max(OthersEnd, End);
        (Begin, WaveStart, End) = (now, now, now);
    }

    public long Busy(int cell) => cell == Layout.Nowhere ? 0 : Math.Max(busy[cell], others[cell]);

    public void Touch(int cell, long tick)
    {
        Shake(cell, tick);
        if (cell != Layout.Nowhere) Note(cell, tick);
    }

    /// <summary>What lies on the cell is only stirred: later commands need not wait for that.</summary>
    public void Shake(int cell, long tick)
    {
        End = Math.Max(End, tick);
        if (cell != Layout.Nowhere) busy[cell] = Math.Max(busy[cell], tick);
    }

    /// <summary>Something on the cell goes or appears; the fall waits until this tick.</summary>
    public void Free(int cell, long tick)
    {
        free[cell] = Math.Max(free[cell], tick);
        End = Math.Max(End, tick);
        Note(cell, tick);
    }

    /// <summary>The cell changes in this tick. That only matters to later commands.</summary>
    public void Note(int cell, long tick) => settles[cell] = Math.Max(settles[cell], tick);

    /// <summary>The whole board changes until this tick.</summary>
    public void NoteAll(long tick) => allWait = Math.Max(allWait, tick);

    /// <summary>The last tick in which the cell changes, as far as is known.</summary>
    public long Settles(int cell) => Math.Max(settles[cell], allWait);

    /// <summary>When pieces may fall into the cell, or out of it.</summary>
    public long FreeFrom(int cell) => cell == Layout.Nowhere ? 0 : Math.Max(free[cell], others[cell]);
}
