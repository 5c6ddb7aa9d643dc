namespace MatchCore;

/// <summary>Falls: a column starts when its last gap is free, and each piece of it when earlier commands have left its way. Where pieces slide or travel, all columns fall by one clock.</summary>
public sealed partial class Director
{
    readonly long[] starts = new long[Layout.MostCells];   // of the next piece in each column that falls: never before those ahead of it
    readonly bool[] left;                                  // a piece of this fall has been on the cell

    int ShowFall(int beat)
    {
        var end = beat;
        var isShared = false;
        for (; trace[end].Kind != BeatKind.Settled; end++) isShared |= trace[end] is { Kind: BeatKind.Fall, Type: 1 };
        FindStarts(beat, end, isShared);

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

    void FindStarts(int beat, int end, bool isShared)
    {
        for (var column = 0; column < layout.Columns; column++) starts[column] = clock.FallStart(isShared ? -1 : column);
        Array.Clear(left);
        var latest = 0L;
        for (; beat < end; beat++)
        {
            var (cell, to) = (trace[beat].Cell, trace[beat].To);
            ref var start = ref starts[layout.X(to)];
            if (isShared || !left[to]) start = Math.Max(start, clock.OthersLeave(to));   // a gap, into which all the column falls
            if (isShared) start = Math.Max(start, clock.OthersLeave(cell));
            if (cell != Layout.Nowhere) left[cell] = true;
            latest = Math.Max(latest, start);
        }
        if (isShared) Array.Fill(starts, latest);
    }
}
