namespace MatchCore;

/// <summary>Falls: a column starts when its last gap is free. Where pieces slide or travel, the whole board falls by one clock.</summary>
public sealed partial class Director
{
    int ShowFall(int beat)
    {
        var end = beat;
        var isShared = false;
        for (; trace[end].Kind != BeatKind.Settled; end++) isShared |= trace[end] is { Kind: BeatKind.Fall, Type: 1 };

        falls.Begin();
        for (; beat < end; beat++)
        {
            var step = trace[beat];
            var start = clock.FallStart(isShared ? -1 : layout.X(step.To));
            var begins = start + timings.Fall.Landing(step.Value - 1);
            if (step.Kind == BeatKind.Enter)
            {
                var (x, y) = falls.Outside(step.To);
                timeline.At(begins, Slot.Create).Create(step.Id, level.Kinds[step.Type].Id, x, y, timings.Birth, CreateType.Ordinary);
            }
            if (!falls.Add(step, start)) continue;
            var at = falls.Newcomer;
            timeline.At(begins, Slot.Fall).Falling(EventKind.evt_drop, step.Id, at.X, at.Y, at.Slide, at.Speed, at.PortalSide);
        }
        foreach (ref readonly var fall in falls.Newest)
        {
            var lands = fall.Start + timings.Fall.Landing(fall.LastRound);
            timeline.At(lands, Slot.Land).Landed(fall.Id, fall.Target, FallingPieces.Direction(layout.EntrySide[fall.Target]));
            clock.Touch(fall.Target, lands);
        }
        clock.EndFall();
        return end;
    }
}
