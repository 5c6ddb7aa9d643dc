/*
 * Turns the beats of fires, merges, flights, strikes and tremors into timed events on the
 * timeline. Each beat takes its tick from its cause through ticks[Other], or from the start of the
 * wave, so a cause must be shown before its effects. Some beats are rewritten on the way: ShowFire
 * and ShowFlights store counts in Value, which Delay and ShowStrike read later. The clock learns
 * when cells are busy or free, and falls wait for that. The lists ids, cells and beside are shared
 * scratch space, cleared before each use.
 */
namespace MatchCore;

/// <summary>Specials as the eye sees them: what explodes, flies and merges, and how long that takes.</summary>
public sealed partial class Director
{
    const int SecondPlaneDelay = 8;   // two or more planes spread before they fly
    const int TremorDistance = 10;    // hundredths: right beside the blast

    void ShowFire(int beat)
    {
        var fire = trace[beat];
        blasts++;
        var tick = ticks[beat] = fire.Other < 0 ? clock.WaveStart : ticks[fire.Other];
        var (x, y) = (layout.X(fire.Cell), layout.Y(fire.Cell));
        var type = (CrashType)fire.Type;
        switch (type)
        {
            case CrashType.Rainbow:
                ids.Clear();
                // Coins beats may lie between the beams: they are passed over without ending the
                // run.
                for (var beam = beat + 1; beam < trace.Count && trace[beam].Kind is BeatKind.Beam or BeatKind.Coins; beam++)
                {
                    if (trace[beam].Kind == BeatKind.Beam) ids.Add(trace[beam].Id);
                }
                timeline.At(tick, Slot.Explode).Beams(fire.Id, Span(ids), fire.Cell);
                // Delay needs the number of beams to time the hits, so this must be stored before
                // anything that the rainbow causes is timed.
                trace[beat].Value = ids.Count;
                break;
            case CrashType.TwoRainbows:
                timeline.At(tick, Slot.Explode).TwoRainbows(fire.Id, fire.Value, fire.Cell, timings.TwoRainbows);
                break;
            case CrashType.BigCross:
                // Up to three rows and three columns go off. One for which the layout has no cell
                // is left out, and each measures its reach from its own middle cell, not from that
                // of the fire.
                for (var offset = -1; offset <= 1; offset++)
                {
                    var id = offset == -1 ? fire.Id : 0;
                    if (layout.Cell(x, y + offset) is var row and not Layout.Nowhere)
                        timeline.At(tick, Slot.Explode).Explode(CrashType.Row, row, id, 0, 0, Reach(beat, row, -1, 0), Reach(beat, row, 1, 0));
                    if (layout.Cell(x + offset, y) is var column and not Layout.Nowhere)
                        timeline.At(tick, Slot.Explode).Explode(CrashType.Column, column, 0, Reach(beat, column, 0, -1), Reach(beat, column, 0, 1), 0, 0);
                }
                break;
            case CrashType.BigArea:
                timeline.At(tick, Slot.ExplodeCreated).Explode(type, fire.Cell, fire.Id, 0, 0, 0, 0);
                // The crash waits as long as Delay makes the hits of this blast wait, so both come
                // in the same tick.
                CrashAlone(tick + timings.AreaWait, Slot.Crash, type, fire.Cell, fire.Id);
                break;
            default:
                // A cross counts as both. Types that are neither, such as a single area, get four
                // reaches of 0.
                var (isAcross, isDown) = (type is CrashType.Row or CrashType.LandingRow or CrashType.Cross, type is CrashType.Column or CrashType.LandingColumn or CrashType.Cross);
                timeline.At(tick, Slot.Explode).Explode(type, fire.Cell, fire.Id, isDown ? Reach(beat, fire.Cell, 0, -1) : 0, isDown ? Reach(beat, fire.Cell, 0, 1) : 0,
                    isAcross ? Reach(beat, fire.Cell, -1, 0) : 0, isAcross ? Reach(beat, fire.Cell, 1, 0) : 0);
                break;
        }
        clock.Touch(fire.Cell, tick);
    }

    /// <summary>How many cells a beam flies: to the edge, or to what has ended its line.</summary>
    int Reach(int fire, int from, int dx, int dy)
    {
        var (x, y) = (layout.X(from), layout.Y(from));
        var reach = dx < 0 ? x : dy < 0 ? y : dx > 0 ? layout.Columns - 1 - x : layout.Rows - 1 - y;
        foreach (var (stopped, cell) in trace.Stops)
        {
            // Steps along the beam, negative for what lies behind it. With 9 columns, a beam to
            // the right from column 3 could fly 5 cells; a stop in column 6 of the same row gives
            // 3 and shortens it to 3. The comparison of coordinates drops stops that lie off the
            // line.
            var way = (layout.X(cell) - x) * dx + (layout.Y(cell) - y) * dy;
            if (stopped == fire && way > 0 && (layout.X(cell), layout.Y(cell)) == (x + dx * way, y + dy * way)) reach = Math.Min(reach, way);
        }
        return reach;
    }

    /// <summary>How long after its cause an impact at a distance comes.</summary>
    int Delay(in Beat cause, int distance)
    {
        if (cause.Kind == BeatKind.Own) return distance * timings.VacuumCell;
        if (cause.Kind != BeatKind.Fire) return 0;
        switch ((CrashType)cause.Type)
        {
            case CrashType.Rainbow:
                // Hits wait until the last beam is out: 3 beams take the charge, two intervals and
                // the hit. Without beams the interval counts as none, not as less than nothing.
                var beams = timings.RainbowCharge + Math.Max(cause.Value - 1, 0) * timings.BeamInterval + timings.RainbowHit;
                return cause.To == cause.Cell || cause.To == Layout.Nowhere ? beams : beams + timings.RainbowWait;   // what was turned goes off together, and the rainbow with it
            case CrashType.TwoRainbows: return timings.TwoRainbows;
            case CrashType.BigArea: return timings.AreaWait;
            case CrashType.Plane or CrashType.TwoPlanes: return 0;
            case CrashType.LandingRow or CrashType.LandingColumn or CrashType.LandingArea: return distance * timings.BlastCellLanded;
            default: return distance * timings.BlastCell;
        }
    }

    /// <summary>Whatever the blast passes at one cell shakes together. What is still on its way there doesn't.</summary>
    int ShowTremor(int beat)
    {
        var (first, next) = (trace[beat], beat);
        var fire = trace[first.Other];
        var tick = ticks[first.Other] + Delay(fire, first.Value);
        ids.Clear();
        for (; next < trace.Count && trace[next].Kind == BeatKind.Shaken && (trace[next].Other, trace[next].To) == (first.Other, first.To); next++)
        {
            // A piece and its covering share a cell. Shaking the first makes the cell busy until
            // exactly this tick, so the comparison must stay strict or the covering would be left
            // out.
            if (clock.Busy(trace[next].Cell) > tick) continue;
            ids.Add(trace[next].Id);
            clock.Shake(trace[next].Cell, tick);
        }
        if (ids.Count > 0) timeline.At(tick, Slot.Hit).Hit((CrashType)fire.Type, first.To, Span(ids), timings.Hit, TremorDistance);
        return next - 1;
    }

    void ShowMerge(int beat)
    {
        var merge = trace[beat];
        var kind = level.Kinds[merge.Type];
        var tick = clock.WaveStart;
        if (kind.Special == Special.BigArea)
        {
            timeline.At(tick, Slot.Explode).Merge(merge.Other, merge.Value, merge.Cell, timings.AreaMerge);
            tick += timings.AreaMerge;
        }
        // Set after the time for merging is added, so that whatever this merge sets off starts
        // when the new piece is there.
        ticks[beat] = tick;
        timeline.At(tick, Slot.Create).Create(merge.Id, kind.Id, layout.X(merge.Cell), layout.Y(merge.Cell), timings.Birth, CreateType.Merged);
        timeline.At(tick, Slot.ReplaceCreated).Replace(merge.Other, merge.Id, merge.Cell);
        timeline.At(tick, Slot.ReplaceCreated).Replace(merge.Value, merge.Id, merge.To);
        clock.Free(merge.Cell, tick + timings.CellFreeMerged);
        clock.Free(merge.To, tick + timings.CellFreeMerged);
    }

    /// <summary>All planes that start from one piece. A single one is the piece itself, which sees to its own end; of several the view makes copies.</summary>
    int ShowFlights(int beat)
    {
        var start = trace[beat];
        var tick = ticks[start.Other];
        var isMerged = trace[start.Other].Kind == BeatKind.Merge;
        cells.Clear();
        beside.Clear();
        var last = beat;
        for (; last < trace.Count && trace[last].Kind == BeatKind.Flight && trace[last].Id == start.Id; last++)
        {
            if (trace[last].To == Layout.Nowhere) continue;
            cells.Add(trace[last].To);
            beside.Add(trace[last].Value);
        }
        // The targets have been copied to the lists by now, so Value can be overwritten.
        // ShowStrike reads the count from it to see whether the plane had company.
        for (var flight = beat; flight < last; flight++) (ticks[flight], trace[flight].Value) = (tick, cells.Count);

        if (cells.Count > 0) timeline.At(tick, isMerged ? Slot.FlyCreated : Slot.Flight).Planes(start.Id, Span(cells), Span(beside));
        // Without any target the piece still has to go, and crashes where it stands as a single
        // plane.
        if (cells.Count != 1) CrashAlone(tick, isMerged ? Slot.CrashCreated : Slot.Crash, cells.Count > 1 ? CrashType.TwoPlanes : CrashType.Plane, start.Cell, start.Id);
        clock.Free(start.Cell, tick + timings.CellFree);
        return last - 1;
    }

    void ShowStrike(int beat)
    {
        var strike = trace[beat];
        var flight = trace[strike.Other];
        var time = timings.Flight(layout.X(flight.Cell) - layout.X(strike.Cell), layout.Y(flight.Cell) - layout.Y(strike.Cell));
        if (flight.Value > 1) time += SecondPlaneDelay;
        // A plane that arrives while its target is still busy strikes only when that is over: due
        // at 40 on a cell busy until 46, it strikes at 46.
        ticks[beat] = Math.Max(ticks[strike.Other] + time, clock.Busy(strike.Cell));
        // The next wave can't begin before the latest strike, since fires without a cause start at
        // WaveStart.
        clock.WaveStart = Math.Max(clock.WaveStart, ticks[beat]);
    }

    /// <summary>
    /// Tells of a piece that goes by itself, with no others in the event, and holds back falls
    /// through its cell until CellFree has passed.
    /// </summary>
    void CrashAlone(long tick, Slot slot, CrashType type, int cell, int id)
    {
        timeline.At(tick, slot).Crash((int)type, 0, cell, [id], [], [], timings.Crash);
        clock.Free(cell, tick + timings.CellFree);
    }
}
