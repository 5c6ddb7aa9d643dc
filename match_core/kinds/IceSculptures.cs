namespace MatchCore;

/// <summary>Under this ice stands a sculpture: it appears when the ice is gone, and wants to be freed too.</summary>
sealed class IceSculptures : KindRule
{
    const int IceId = 40061, SculptureId = 50382;

    internal override bool Wants(Position position, int collectId) => collectId == IceId && IsNeeded(position, SculptureId);

    /// <summary>Only the end of the piece above breaks this ice, so the cell is free.</summary>
    internal override void Gone(Resolver play, int cell, Thing thing) => play.Make(cell, SculptureId, Layer.Piece, CreateType.Ordinary);
}
