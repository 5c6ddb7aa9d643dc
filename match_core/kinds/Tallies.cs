namespace MatchCore;

/// <summary>Cameras and phonographs count every hit, and never go.</summary>
sealed class Tallies : KindRule
{
    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        if (play.IsFirstHit(cell)) play.CountOne(play.Board.Pieces[cell], cell);
        return true;
    }
}
