namespace MatchCore;

/// <summary>Falls: a column starts when its last gap is free and earlier commands have left it. Where pieces slide or travel, all columns fall by one clock.</summary>
public sealed partial class Director
{
    readonly long[] starts = new long[Layout.MostCells];   // of each column that falls

    int ShowFall(int beat)
    {
        var end = beat;
        var (isShared, columns) = (false, 0);
        for (; trace[end].Kind != BeatKind.Settled; end++)
        {
            isShared |= trace[end] is { Kind: BeatKind.Fall, Type: 1 };
            columns |= 1 << layout.X(trace[end].To) | (trace[end].Kind == BeatKind.Fall ? 1 << layout.X(trace[end].Cell) : 0);
        }
        for (var column = 0; column < layout.Columns; column++)
        {
            if ((columns >> column & 1) != 0) starts[column] = Math.Max(clock.FallStart(isShared ? -1 : column), clock.OthersLeave(isShared ? columns : 1 << column));
        }

        falls.Begin();
        for (; beat < end; beat++)
        {
            var step = trace[beat];
            var start = starts[layout.X(step.To)];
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
}
