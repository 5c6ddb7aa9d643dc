using Pb;

namespace Server.Design;

partial class TableHomeOf
{
    /// <summary>The row of the home that everybody begins with.</summary>
    public const int Beginners = 1;

    /// <summary>The furniture as players have it.</summary>
    public IEnumerable<BuildingInfo> Layout() => Pieces.Select((piece, i) => new BuildingInfo
    {
        Index = i + 1, Itemid = piece.Item, CoordinateX = piece.X, CoordinateY = piece.Y, Rotation = piece.Turn,
        ParentIndex = piece.On == 0 ? -1 : piece.On, ParentId = piece.On == 0 ? -1 : Pieces[piece.On - 1].Item,
    });
}
