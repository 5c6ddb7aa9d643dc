/*
 * A hit runs on through touching pieces of the same kind. The links are not stored: Links works
 * them out from the board when Describe or Gone reports them, and Show passes the reported bits on
 * to the stage.
 */
namespace MatchCore;

/// <summary>Those that lie side by side are chained together, and lose their points together.</summary>
sealed class SerialObstacles : KindRule
{
    internal override void Begin(Position position, Layer layer, int cell, int[] arguments)
    {
        // With no argument, or a first one of 0 or less, the piece keeps the points it already
        // has.
        if (arguments is [> 0 and var points, ..]) position.Board.Put(layer, cell, position.Board.On(layer, cell) with { Points = (short)points });
    }

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        // Ends the recursion: two neighbours would otherwise call each other without end.
        if (!play.IsFirstHit(cell)) return true;
        var kind = play.Board.Pieces[cell].Kind;
        for (var side = 1; side <= 4; side++)
            if (play.Layout.Next(cell, side) is var next and not Layout.Nowhere && play.Board.Pieces[next].Kind == kind) TakeHit(play, layer, next, key);
        play.Hurt(layer, cell);
        return true;
    }

    /// <summary>Its neighbours let go of what is gone.</summary>
    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        for (var side = 1; side <= 4; side++)
            if (play.Layout.Next(cell, side) is var next and not Layout.Nowhere && play.Board.Pieces[next] is var other && other.Kind == thing.Kind)
                play.Tell(thing.Kind, other.Id, next, Links(play.Board, next));
    }

    /// <summary>A bit for each direction.</summary>
    static int Links(Board board, int cell)
    {
        // Sides count from 1, so bit 0 stays clear: neighbours on sides 1 and 3 give 2 + 8 = 10.
        var links = 0;
        for (var side = 1; side <= 4; side++)
            if (board.Layout.Next(cell, side) is var next and not Layout.Nowhere && board.Pieces[next].Kind == board.Pieces[cell].Kind) links |= 1 << side;
        return links;
    }

    internal override void Describe(EventWriter init, Board board, Layer layer, int cell) => init.Links(5, board.Pieces[cell].Id, Links(board, cell));

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Points).Linked(told.Id, told.Value);
        return tick;
    }
}
