namespace MatchCore;

/// <summary>What the eye has been told so far: until when each cell is busy, so that no event overtakes another one on the same cell.</summary>
public sealed class Clock(Layout layout)
{
    readonly long[] busy = new long[layout.Count];
    readonly long[] free = new long[layout.Count];   // when pieces may fall into a cell that this wave has emptied; 0 for all others

    /// <summary>When the next wave begins.</summary>
    public long WaveStart { get; set; }

    /// <summary>The last tick in which anything happened.</summary>
    public long End { get; private set; }

    long rest;   // when the last fall was over

    public void Start(long now)
    {
        Array.Clear(busy);
        Array.Clear(free);
        (WaveStart, End, rest) = (now, now, now);
    }

    public long Busy(int cell) => cell == Layout.Nowhere ? 0 : busy[cell];

    public void Touch(int cell, long tick)
    {
        End = Math.Max(End, tick);
        if (cell != Layout.Nowhere) busy[cell] = Math.Max(busy[cell], tick);
    }

    /// <summary>Something on the cell goes or appears; the fall waits until this tick.</summary>
    public void Free(int cell, long tick)
    {
        free[cell] = Math.Max(free[cell], tick);
        End = Math.Max(End, tick);
    }

    /// <summary>When all that this wave emptied in a column, or on the whole board, can be fallen into. A plane may land while the last fall still goes on.</summary>
    public long FallStart(int column)
    {
        var start = rest;
        for (var cell = column < 0 ? 0 : column; cell < layout.Count; cell += column < 0 ? 1 : layout.Columns) start = Math.Max(start, free[cell]);
        return start;
    }

    public void EndFall()
    {
        Array.Clear(free);
        rest = End;
    }
}
