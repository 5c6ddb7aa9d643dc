namespace MatchCore;

/// <summary>A body of several cells that draws in its last part with every hit; the head goes last.</summary>
/// <remarks>Its state is the number of the part, the head's is 0. The kind tells in which direction the body lies.</remarks>
sealed class ShrinkingObstacles : KindRule
{
    const int FirstId = 50067;

    /// <summary>Down, left, up, right as the ids go.</summary>
    static int DirectionOf(int id) => (id - FirstId) switch { 0 => 3, 1 => 4, 2 => 1, _ => 2 };

    static int Opposite(int direction) => (direction + 1) % 4 + 1;

    static int Beside(Board board, int cell, int direction) =>
        board.Layout.Next(cell, direction) is var next and not Layout.Nowhere && board.Pieces[next].Kind == board.Pieces[cell].Kind ? next : Layout.Nowhere;

    /// <summary>The map is read from the top left, but a body may begin at its other end: its head counts all parts.</summary>
    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        var board = position.Board;
        var direction = DirectionOf(board.Piece(cell).Id);
        if (Beside(board, cell, Opposite(direction)) != Layout.Nowhere) return;
        for (var (part, at) = (0, cell); at != Layout.Nowhere; part++, at = Beside(board, at, direction)) board.Put(layer, at, board.Pieces[at] with { State = part });
    }

    static (int Head, int Last) EndsOf(Board board, int cell)
    {
        var direction = DirectionOf(board.Piece(cell).Id);
        var (head, last) = (cell, cell);
        while (board.Pieces[head].State > 0 && Beside(board, head, Opposite(direction)) is var before and not Layout.Nowhere) head = before;
        while (Beside(board, last, direction) is var next and not Layout.Nowhere && board.Pieces[next].State > 0) last = next;
        return (head, last);
    }

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        var (head, last) = EndsOf(play.Board, cell);
        if (play.IsFirstHit(head)) play.Destroy(layer, last);
        return true;
    }

    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        var back = Opposite(DirectionOf(play.Level.Kinds[thing.Kind].Id));
        for (var (at, part) = (play.Layout.Next(cell, back), thing.State - 1); part >= 0 && at != Layout.Nowhere; part--, at = play.Layout.Next(at, back))
            play.Tell(thing.Kind, play.Board.Pieces[at].Id, at, thing.State << 8 | part);
    }

    internal override void Describe(EventWriter init, Board board, Layer layer, int cell) =>
        init.Segment(6, board.Pieces[cell].Id, board.Pieces[EndsOf(board, cell).Last].State + 1, board.Pieces[cell].State);

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Points).Shrunk(told.Id, told.Value >> 8, told.Value & 255);
        return tick;
    }
}
