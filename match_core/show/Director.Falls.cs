namespace MatchCore;

/// <summary>Falls: a column starts when its last gap is free, and each piece of it when earlier commands have left its way. Columns between which pieces slide or travel fall by one clock.</summary>
public sealed partial class Director
{
    readonly long[] starts = new long[Layout.MostCells];   // of the next piece in each column that falls: never before those ahead of it
    readonly int[] clocks = new int[Layout.MostCells];     // by which each column falls: the number of a column
    readonly bool[] left;                                  // a piece of this fall has been on the cell

    int ShowFall(int beat)
    {
        var end = beat;
        for (var column = 0; column < layout.Columns; column++) clocks[column] = column;
        for (; trace[end].Kind != BeatKind.Settled; end++)
            if (trace[end] is { Kind: BeatKind.Fall, Type: 1, Cell: var from, To: var to }) clocks.AsSpan(0, layout.Columns).Replace(clocks[layout.X(from)], clocks[layout.X(to)]);
        FindStarts(beat, end);

        falls.Begin();
        for (; beat < end; beat++)
        {
            var step = trace[beat];
            ref var start = ref starts[layout.X(step.To)];
            start = Math.Max(start, clock.OthersLeave(step.Cell));
            var begins = start + timings.Fall.Landing(step.Value - 1);
            if (step.Kind == BeatKind.Enter)
            {
                var (x, y) = falls.Outside(step.To);
                timeline.At(begins, Slot.Create).Create(step.Id, level.Kinds[step.Type].Id, x, y, timings.Birth, CreateType.Ordinary);
            }
            else clock.Note(step.Cell, begins);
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
        }
        clock.EndFall();
        return end;
    }

    void FindStarts(int beat, int end)
    {
        Array.Clear(left);
        for (var column = 0; column < layout.Columns; column++) starts[column] = clock.FallStart(column);
        for (; beat < end; beat++)
        {
            var (cell, to) = (trace[beat].Cell, trace[beat].To);
            var isShared = clocks.AsSpan(0, layout.Columns).Count(clocks[layout.X(to)]) > 1;
            ref var start = ref starts[layout.X(to)];
            if (isShared || !left[to]) start = Math.Max(start, clock.OthersLeave(to));   // a gap, into which all the column falls
            if (isShared) start = Math.Max(start, clock.OthersLeave(cell));
            if (cell != Layout.Nowhere) left[cell] = true;
        }
        for (var column = 0; column < layout.Columns; column++)
            for (var other = 0; other < layout.Columns; other++)
                if (clocks[other] == clocks[column]) starts[column] = Math.Max(starts[column], starts[other]);
    }
}
