namespace MatchCore;

/// <summary>A rubber ball swells with each hit. After the third it jumps to where it helps, crushes what lies there, and stays.</summary>
sealed class RubberBalls : FollowingRule
{
    const int Full = 3;

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        var ball = play.Board.Pieces[cell];
        if (ball.State == Full || !play.IsFirstHit(cell)) return true;
        ball.State++;
        play.Board.Put(layer, cell, ball);
        TellPoints(play, ball, cell, ball.State);
        return true;
    }

    internal override bool AfterMove(Resolver play)
    {
        var jumps = false;
        for (var cell = 0; cell < play.Layout.Count; cell++)
        {
            var ball = play.Board.Pieces[cell];
            if (play.Level.Rules[ball.Kind] != this || ball.State < Full || play.Board.Coverings[cell].Exists) continue;
            if (play.FindSoftPlace() is not (>= 0 and var target)) return jumps;   // nor is there one for the others
            jumps = true;
            var flight = play.Tell(ball.Kind, ball.Id, cell, to: target, isHit: false);
            play.Strike(CrashType.RubberBall, target, flight);
            for (var hits = Math.Max(play.Board.Pieces[target].Points, (short)1); hits > 0; hits--) play.Hurt(Layer.Piece, target);   // a stack goes as a whole, and each of it counts
            play.Board.Move(cell, target);
            play.Board.Put(Layer.Piece, target, ball with { State = 0 });
        }
        return jumps;
    }

    internal override long Show(Director stage, in Beat told, long tick)
    {
        if (told.To == Layout.Nowhere) return base.Show(stage, told, tick);
        tick = Math.Max(tick, Math.Max(stage.Busy(told.Cell), stage.Busy(told.To)));   // belts move at the same time
        var time = stage.Timings.Ball(stage.Layout, told.Cell, told.To);
        stage.At(tick, Slot.Flight).Ball(told.Id, told.To, time);
        stage.At(tick + time, Slot.ReplaceCreated).Points(told.Id, 0);
        stage.Place(tick + time, told.Id, told.To);
        stage.Free(told.Cell, tick + time);
        return stage.Last(told.To, tick, time);
    }
}
