namespace MatchCore;

/// <summary>Where a falling piece is, in ten-thousandths of a cell, and how it moves.</summary>
public readonly record struct FallingPoint(int X, int Y, int Slide, int Speed, int PortalSide);

/// <summary>A piece on its way down: its steps, and the clock by which it falls.</summary>
public struct Fall
{
    public int Id, Target, LastRound;
    public long Start;            // when the clock begins; the piece itself may wait for its first round
    internal long Begins, Lands;
    internal int Step, LastStep;
}

/// <summary>All pieces that are in the air. While they fall the view is told their places in every tick.</summary>
public sealed class FallingPieces(Layout layout, Timings timings)
{
    struct Step
    {
        public int Round, Next;
        public short FromX, FromY, ToX, ToY;
        public sbyte PortalSide;
    }

    static readonly (int X, int Y)[] Outwards = [(0, -1), (0, 1), (-1, 0), (1, 0)];

    readonly int[] fallAt = new int[layout.Count];   // which fall a cell's piece belongs to, from 1
    Fall[] falls = new Fall[256];
    Step[] steps = new Step[1024];
    int count, stepCount, newest, landed;

    public void Clear() => count = stepCount = newest = landed = 0;

    /// <summary>A new fall of the board begins.</summary>
    public void Begin()
    {
        Array.Clear(fallAt);
        newest = count;
    }

    /// <summary>The pieces of the last fall of the board.</summary>
    public ReadOnlySpan<Fall> Newest => falls.AsSpan(newest, count - newest);

    /// <summary>The place from which a cell's pieces enter it: outside the board for those that are born.</summary>
    public (int X, int Y) Outside(int cell)
    {
        var (x, y) = Outwards[layout.EntrySide[cell]];
        return (layout.X(cell) + x, layout.Y(cell) + y);
    }

    /// <summary>The side on which a fall ends, as the messages count it: 0 up, 1 right, 2 down, 3 left.</summary>
    public static int Direction(byte entrySide) => entrySide switch { 0 => 2, 1 => 0, 2 => 1, _ => 3 };

    /// <summary>Takes in a step of a piece; true when it is the first, by which the piece has its start.</summary>
    public bool Add(in Beat beat, long start)
    {
        var isThroughPortal = beat.Kind == BeatKind.Fall && layout.Arrival[beat.To] && layout.Feed[beat.To] == beat.Cell;
        var (fromX, fromY) = beat.Kind == BeatKind.Enter || isThroughPortal ? Outside(beat.To) : (layout.X(beat.Cell), layout.Y(beat.Cell));
        if (stepCount == steps.Length) Array.Resize(ref steps, stepCount * 2);
        steps[stepCount] = new Step
        {
            Round = beat.Value, Next = -1, FromX = (short)fromX, FromY = (short)fromY, ToX = (short)layout.X(beat.To), ToY = (short)layout.Y(beat.To),
            PortalSide = (sbyte)(isThroughPortal ? layout.EntrySide[beat.To] : -1),
        };

        var known = beat.Kind == BeatKind.Fall ? fallAt[beat.Cell] : 0;
        if (known == 0)
        {
            if (count == falls.Length) Array.Resize(ref falls, count * 2);
            falls[count++] = new Fall { Id = beat.Id, Start = start, Step = stepCount, LastStep = stepCount, Begins = start + timings.Fall.Landing(beat.Value - 1) };
        }
        ref var fall = ref falls[(known == 0 ? count : known) - 1];
        if (known != 0) steps[fall.LastStep].Next = stepCount;
        (fall.LastStep, fall.Target, fall.LastRound, fall.Lands) = (stepCount++, beat.To, beat.Value, fall.Start + timings.Fall.Landing(beat.Value));
        if (beat.Kind == BeatKind.Fall) fallAt[beat.Cell] = 0;
        fallAt[beat.To] = known == 0 ? count : known;
        return known == 0;
    }

    /// <summary>Where the newest piece is when it begins to fall.</summary>
    public FallingPoint Newcomer => PointOf(ref falls[count - 1], falls[count - 1].Begins);

    /// <summary>Writes the place of every piece that is in the air in this tick.</summary>
    public void Tell(long tick, EventWriter events, Action send)
    {
        while (landed < count && falls[landed].Lands <= tick) landed++;
        for (var number = landed; number < count; number++)
        {
            ref var fall = ref falls[number];
            if (fall.Begins >= tick || fall.Lands <= tick) continue;
            var at = PointOf(ref fall, tick);
            events.Falling(EventKind.evt_sync_pos, fall.Id, at.X, at.Y, at.Slide, at.Speed, at.PortalSide);
            send();
        }
    }

    FallingPoint PointOf(ref Fall fall, long tick)
    {
        var time = (int)(tick - fall.Start);
        var distance = timings.Fall.Distance(time);
        while (steps[fall.Step].Next >= 0 && (steps[steps[fall.Step].Next].Round - 1) * FallClock.Cell <= distance) fall.Step = steps[fall.Step].Next;
        ref readonly var step = ref steps[fall.Step];
        var done = Math.Clamp(distance - (step.Round - 1) * FallClock.Cell, 0, FallClock.Cell);
        return new(step.FromX * FallClock.Cell + (step.ToX - step.FromX) * done, step.FromY * FallClock.Cell + (step.ToY - step.FromY) * done,
            step.ToX - step.FromX, timings.Fall.Speed(time), step.PortalSide);
    }
}
