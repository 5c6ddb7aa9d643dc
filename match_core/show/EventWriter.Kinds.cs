using static MatchCore.EventKind;

namespace MatchCore;

/// <summary>The events of single kinds.</summary>
public sealed partial class EventWriter
{
    void Describe(Level level, Board board)
    {
        for (var cell = 0; cell < layout.Count; cell++)
            foreach (var layer in (ReadOnlySpan<Layer>)[Layer.Floor, Layer.Piece, Layer.Covering])
                if (board.On(layer, cell) is { Exists: true } thing) level.Rules[thing.Kind]?.Describe(this, board, layer, cell);
    }

    /// <summary>Points that the map gives to a thing, or that its kind does not tell.</summary>
    public void PointsAtStart(int id, int points) => Begin(evt_hp_init).Int(1, id).Int(2, points).Bool(3, false).Int(4, 0).Int(5, 0).End();

    /// <summary>To which neighbours a serial obstacle is chained: a bit for each direction.</summary>
    internal void Links(int tag, int id, int links)
    {
        var entry = Wire.Open(tag);
        Int(1, id).Int(2, links >> 1 & 1).Int(3, links >> 3 & 1).Int(4, links >> 4 & 1).Int(5, links >> 2 & 1);
        Wire.Close(entry);
    }

    internal void Linked(int id, int links)
    {
        Begin(evt_obstacle_line).Links(1, id, links);
        End();
    }

    /// <summary>The place of a part within a shrinking obstacle.</summary>
    internal void Segment(int tag, int id, int total, int index)
    {
        var entry = Wire.Open(tag);
        Int(1, id).Int(2, total).Int(3, index);
        Wire.Close(entry);
    }

    internal void Shrunk(int id, int total, int index)
    {
        Begin(evt_shrink).Segment(1, id, total, index);
        End();
    }

    internal void Roulette(int id, int red, int yellow, int blue, int green) => Begin(evt_roulette_hp_sync).Int(1, id).Int(2, red).Int(3, yellow).Int(4, blue).Int(5, green).End();

    internal void Pipe(int id, int direction)
    {
        Begin(evt_pipe_dir_sync);
        var pipe = Wire.Open(1);
        Int(1, id).Int(2, direction);
        Wire.Close(pipe);
        End();
    }

    internal void Belt(int from, int to)
    {
        Begin(evt_conveyor_move);
        var belt = Wire.Open(1);
        Int(1, 0).Cell(2, from).Cell(3, to);
        Wire.Close(belt);
        End();
    }

    /// <summary>A thing is carried to another cell, or has come there.</summary>
    internal void Carry(EventKind kind, int id, int from, int to, int time, bool isBeside) =>
        Begin(kind).Int(1, id).Int(2, time).Cell(3, to).Cell(4, from).Cell(5, to).Bool(6, isBeside).End();

    internal void Ball(int id, int target, int time) => Begin(evt_rubber_ball).Int(1, id).Cell(2, target).Int(3, 0).Int(4, time).End();

    /// <summary>A curtain or a vacuum cleaner takes a piece in.</summary>
    internal void Taken(EventKind kind, int by, int goalId, int count, int id) => Begin(kind).Int(1, by).Int(2, goalId).Int(3, count).Int(4, id).End();

    internal void Drive(int id, bool isStart) => Begin(evt_vacuums_move).Int(1, id).Bool(2, isStart).End();

    /// <summary>An object moves along cells, as far as the board goes.</summary>
    internal void Path(int id, int from, (int X, int Y) way, int distance, int time)
    {
        Begin(evt_start_move_path);
        for (var step = 1; step <= distance; step++)
            if (layout.Cell(layout.X(from) + way.X * step, layout.Y(from) + way.Y * step) is var cell and not Layout.Nowhere) Cell(1, cell);
        Int(2, id).Int(3, time).End();
    }

    internal void Fragment(int id, int picture) => Begin(evt_puzzlefly_crash).Int(1, id).Int(2, picture).End();

    internal void Throw(int from, int to, int time, int how) => Begin(eve_question_box_fly).Int(1, time).Cell(2, from).Cell(3, to).Int(4, how).End();

    /// <summary>A new thing flies to its cell.</summary>
    internal void Fly(int id, int from, int to, int time) => Begin(evt_create_piece_fly).Int(1, id).Cell(2, from).Cell(3, to).Int(5, time).End();

    /// <summary>A level for coins has ended; so many would have been all.</summary>
    public void CoinsGathered(int most) => Begin(evt_gold_level_success).Int(1, most).End();

    /// <summary>How many specials a move has set off.</summary>
    public void BlastsFinish(int count) => Begin(evt_explode_combo_finish).Int(1, count).End();
}
