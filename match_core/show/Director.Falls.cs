namespace MatchCore;

/// <summary>Falls: each piece has a clock of its own, and starts as soon as its way is free.</summary>
public sealed partial class Director
{
    readonly int[] falling;   // the first beat of the piece that lies on a cell in this fall
    readonly int[] ahead;     // that of the last one that has left it

    int ShowFall(int beat)
    {
        var end = beat;
        while (trace[end].Kind != BeatKind.Settled) end++;
        FindStarts(beat, end);

        falls.Begin();
        for (; beat < end; beat++)
        {
            var (step, start) = (trace[beat], ticks[beat]);
            var begins = start + timings.Fall.Landing(step.Value - 1);
            if (step.Kind == BeatKind.Enter)
            {
                var (x, y) = falls.Outside(step.To);
                timeline.At(begins, Slot.Create).Create(step.Id, level.Kinds[step.Type].Id, x, y, timings.Birth, CreateType.Ordinary);
            }
            else clock.Free(step.Cell, begins);
            if (!falls.Add(step, start)) continue;
            var at = falls.Newcomer;
            timeline.At(begins, Slot.Fall).Falling(EventKind.evt_drop, step.Id, at.X, at.Y, at.Slide, at.Speed, at.PortalSide);
        }
        foreach (ref readonly var fall in falls.Newest)
        {
            var lands = fall.Start + timings.Fall.Landing(fall.LastRound);
            timeline.At(lands, Slot.Land).Landed(fall.Id, fall.Target, FallingPieces.Direction(layout.EntrySide[fall.Target]));
            timeline.Place(lands, fall.Id, fall.Target);
            clock.Touch(fall.Target, lands);
            clock.Free(fall.Target, lands);
        }
        return end;
    }

    /// <summary>Every cell on a piece's way is free when it gets there, and a piece that was there ahead of it has started before. All starts are put off until that is true.</summary>
    void FindStarts(int beat, int end)
    {
        ticks.AsSpan(beat, end - beat).Fill(clock.Begin);
        for (var changes = true; changes;)
        {
            changes = false;
            Array.Fill(falling, -1);
            Array.Fill(ahead, -1);
            for (var step = beat; step < end; step++)
            {
                var (cell, to) = (trace[step].Cell, trace[step].To);
                var piece = cell != Layout.Nowhere && falling[cell] >= 0 ? falling[cell] : step;
                var start = Math.Max(ticks[piece], Math.Max(clock.FreeFrom(cell), clock.FreeFrom(to)) - timings.Fall.Landing(trace[step].Value - 1));
                if (ahead[to] >= 0) start = Math.Max(start, ticks[ahead[to]]);
                changes |= start > ticks[piece];
                (ticks[piece], ticks[step], falling[to]) = (start, start, piece);
                if (cell != Layout.Nowhere) (ahead[cell], falling[cell]) = (piece, -1);
            }
        }
    }
}
