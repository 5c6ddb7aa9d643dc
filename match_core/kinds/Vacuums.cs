/*
 * Runs the cleaners from filling up to driving off. Begin must come first, since it files each
 * order under the cleaner's id, where the other methods look it up; the state on the board counts
 * down what is still missing. Collect lowers it, Wants and IsFull answer questions about it, and
 * Open sends off those at 0, striking the cells on their way. Show turns the beats told by Collect
 * and Open into events.
 */
namespace MatchCore;

/// <summary>A vacuum cleaner takes in pieces of one colour. When it is full it drives off and clears its way.</summary>
/// <remarks>Its state is what it still wants, from 1; 0 when it has all.</remarks>
sealed class Vacuums : KindRule
{
    /// <summary>
    /// The index is the way given in the level and travels in the beat of the drive, so the order
    /// must stay as it is.
    /// </summary>
    static readonly (int X, int Y)[] Ways = [(0, -1), (0, 1), (-1, 0), (1, 0), (-1, -1), (1, -1), (-1, 1), (1, 1)];

    readonly Dictionary<int, (int Wants, int Count, int Way, int Distance)> orders = [];   // by the cleaner's id

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        if (arguments is not [var wants, var count, var way, var distance, ..]) throw new LevelException("a vacuum cleaner needs what it takes, how much of it, its way and how far it drives");
        var cleaner = position.Board.Pieces[cell];
        orders[cleaner.Id] = (wants, count, Math.Clamp(way, 0, 7), distance);
        position.Board.Put(layer, cell, cleaner with { State = count });
    }

    /// <summary>Nothing hurts it.</summary>
    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key) => true;

    internal override void Collect(Resolver play, int collectId, int id, int cell)
    {
        for (var at = 0; at < play.Layout.Count; at++)
        {
            var cleaner = play.Board.Pieces[at];
            // The rule is compared first because orders has no entry for other pieces and the
            // lookup would throw. A covered cleaner takes nothing in.
            if (play.Level.Rules[cleaner.Kind] != this || cleaner.State == 0 || orders[cleaner.Id].Wants != collectId || play.Board.Coverings[at].Exists) continue;
            play.Board.Put(Layer.Piece, at, cleaner with { State = cleaner.State - 1 });
            // The variable still holds the state before the Put: with a count of 10 and a state of
            // 10, the first piece is told as 1.
            play.Tell(cleaner.Kind, id, cell, orders[cleaner.Id].Count - cleaner.State + 1, to: cleaner.Id);
            return;
        }
    }

    internal override bool Wants(Position position, int collectId)
    {
        foreach (var piece in position.Board.Pieces)
            if (position.Level.Rules[piece.Kind] == this && piece.State > 0 && orders[piece.Id].Wants == collectId) return true;
        return false;
    }

    internal override bool IsFull(Position position, int collectId)
    {
        foreach (var piece in position.Board.Pieces)
            if (position.Level.Rules[piece.Kind] == this && piece.State == 0 && (collectId == 0 || orders[piece.Id].Wants == collectId)) return true;
        return false;
    }

    internal override bool Open(Resolver play)
    {
        var drives = false;
        for (var cell = 0; cell < play.Layout.Count; cell++)
        {
            var cleaner = play.Board.Pieces[cell];
            if (play.Level.Rules[cleaner.Kind] != this || cleaner.State > 0) continue;
            drives = true;
            var (_, _, way, distance) = orders[cleaner.Id];
            // Way and distance share one number, the distance in the lower four bits: way 3 and
            // distance 5 give 53, which Show takes apart again.
            var drive = play.Tell(cleaner.Kind, cleaner.Id, cell, way << 4 | distance, isHit: false);
            var at = cell;
            for (var step = 1; step <= distance; step++)
            {
                at = play.Layout.Cell(play.Layout.X(cell) + Ways[way].X * step, play.Layout.Y(cell) + Ways[way].Y * step);
                if (at == Layout.Nowhere) break;
                play.Strike(CrashType.Vacuum, at, drive, step);
                play.HitByBlast(at);
            }
            // Comes one step after the last cell, matching the distance + 1 by which Show reckons
            // the drive's length.
            play.Strike(CrashType.VacuumItself, cell, drive, distance + 1);
            play.Destroy(Layer.Piece, cell);
        }
        return drives;
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        // Only Collect names a receiver, so a beat without one is a drive.
        if (told.To is var taker and not Layout.Nowhere)
        {
            stage.Take(EventKind.evt_vacuums_collect, tick, taker, orders[taker].Wants, told.Value, told.Id);
            return tick;
        }
        var (way, distance, time) = (Ways[told.Value >> 4], told.Value & 15, stage.Timings.VacuumCell);
        stage.At(tick, Slot.Flight).Drive(told.Id, isStart: true);
        stage.At(tick, Slot.Flight).Path(told.Id, told.Cell, way, distance, time);
        stage.Last(told.Cell, tick, time * (distance + 1));
        return tick;
    }
}
