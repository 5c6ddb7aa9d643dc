using static MatchCore.Trait;

namespace MatchCore;

/// <summary>The kinds that this core plays with, for bots and checks that have no piece table at hand.</summary>
public static class StandardKinds
{
    const Trait Solid = HurtBeside | HurtByBlast;

    public static readonly KindTable Table = new([.. Tiles(), .. Items(), .. Obstacles(), .. Floors(), .. Coverings()]);

    static IEnumerable<PieceKind> Tiles() =>
    [
        new(PieceIds.FirstTile, Layer.Tile, None), new(PieceIds.SecondTile, Layer.Tile, None), new(PieceIds.Hole, Layer.Tile, Closes),
        .. Enumerable.Range(PieceIds.FirstExit, 4).Select(id => new PieceKind(id, Layer.Portal, None)),
        new(PieceIds.Wall, Layer.Wall, None) { CollectId = PieceIds.Wall },
    ];

    static IEnumerable<PieceKind> Items()
    {
        for (var id = PieceIds.FirstColour; id <= PieceIds.LastColour; id++)
            yield return new(id, Layer.Piece, Moves | Falls | Matches | HurtByBlast | HurtsFloor) { CrashId = id, CollectId = id };

        foreach (var (id, special) in new (int, Special)[]
        {
            (PieceIds.Row, Special.Row), (PieceIds.Column, Special.Column), (PieceIds.Area, Special.Area),
            (PieceIds.Rainbow, Special.Rainbow), (PieceIds.Plane, Special.Plane),
            (PieceIds.BigArea, Special.BigArea), (PieceIds.PlaneWithColumn, Special.PlaneWithColumn), (PieceIds.PlaneWithRow, Special.PlaneWithRow),
            (PieceIds.PlaneWithArea, Special.PlaneWithArea), (PieceIds.PlaneWithPlane, Special.PlaneWithPlane),
        })
            yield return new(id, Layer.Piece, Moves | Falls | HurtByBlast | HurtsFloor) { Special = special };

        yield return new(PieceIds.DropItem, Layer.Piece, Moves | Falls) { CollectId = PieceIds.DropItem };
        yield return new(PieceIds.Coin, Layer.Piece, None) { CollectId = PieceIds.Coin };   // no board has it: it shows what a win pays
    }

    static IEnumerable<PieceKind> Obstacles() =>
    [
        .. ByPoints(50011, 5, Layer.Piece, Solid),            // box
        .. ByPoints(50081, 5, Layer.Piece, Solid | Falls),    // a box that falls
        .. Enumerable.Range(0, 6).SelectMany(colour => ByPoints(50121 + colour * 5, 5, Layer.Piece, Solid)
            .Select(box => box with { CrashId = PieceIds.FirstColour + colour, CollectId = 50121 })),
    ];

    static IEnumerable<PieceKind> Floors() =>
    [
        .. ByPoints(40001, 5, Layer.Floor, HurtByBlast | MindsPieces),    // ice
        new(PieceIds.Wallpaper, Layer.Floor, None) { CollectId = PieceIds.Wallpaper },
    ];

    static IEnumerable<PieceKind> Coverings() =>
    [
        .. ByPoints(60001, 2, Layer.Covering, Holds | MatchesThrough | HurtByBlast),   // rope
        .. ByPoints(60003, 5, Layer.Covering, Holds | Solid),                          // jelly
    ];

    /// <summary>One kind for every number of points at the start; all of them count for the same target.</summary>
    static IEnumerable<PieceKind> ByPoints(int first, int most, Layer layer, Trait traits) =>
        Enumerable.Range(1, most).Select(points => new PieceKind(first + points - 1, layer, traits) { Points = points, CollectId = first });
}
