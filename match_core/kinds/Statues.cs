namespace MatchCore;

/// <summary>Statues shrug off matches; only a blast breaks them.</summary>
sealed class Statues : KindRule
{
    internal override bool Minds(Thing thing, byte key) => key == 0;

    internal override bool TakeHit(Resolver play, Layer layer, int cell, byte key)
    {
        if (key == 0) return false;
        var statue = play.Board.Pieces[cell];
        TellPoints(play, statue, cell, statue.Points, fails: true);
        return true;
    }
}
