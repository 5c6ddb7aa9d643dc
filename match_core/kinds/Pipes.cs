namespace MatchCore;

/// <summary>A pipe is hurt by blasts. The blast of a line bomb it lets through along its axis, and stops across it, unhurt. It turns after every move.</summary>
/// <remarks>Its state is the direction in which it lies: 1 upright, 2 across.</remarks>
sealed class Pipes : FollowingRule
{
    const int FirstAcross = 50156;

    internal override void Begin(Position position, Layer layer, int cell, int[] arguments) =>
        position.Board.Put(layer, cell, position.Board.Pieces[cell] with { State = position.Board.Piece(cell).Id < FirstAcross ? 1 : 2 });

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        if (key != 0) return true;
        if (play.LineThrough(cell) is var line && (line == 0 || line == play.Board.Pieces[cell].State)) return false;
        play.StopLine(cell);
        return true;
    }

    internal override bool AfterMove(Resolver play)
    {
        for (var cell = 0; cell < play.Layout.Count; cell++)
        {
            var pipe = play.Board.Pieces[cell];
            if (play.Level.Rules[pipe.Kind] != this || play.Board.Coverings[cell].Exists) continue;
            pipe.State = 3 - pipe.State;
            play.Board.Put(Layer.Piece, cell, pipe);
            play.Tell(pipe.Kind, pipe.Id, cell, pipe.State, isHit: false);
        }
        return false;   // nothing moves by it
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        stage.At(tick, Slot.Points).Pipe(told.Id, told.Value);
        return stage.Last(told.Cell, tick, TurnTime);
    }

    const int TurnTime = 20;
}
