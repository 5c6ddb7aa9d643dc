namespace MatchCore;

/// <summary>Under this ice stands a sculpture: it appears when the ice is gone, and wants to be freed too.</summary>
sealed class IceSculptures : KindRule
{
    const int SculptureId = 50382;

    internal override void Gone(Resolver play, int cell, Thing thing)
    {
        if (play.Board.Pieces[cell].Exists) play.Turn(cell, SculptureId, CreateType.Ordinary);
        else play.Make(cell, SculptureId, Layer.Piece, CreateType.Ordinary);
    }
}
