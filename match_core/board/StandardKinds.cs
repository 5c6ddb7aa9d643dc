/*
 * Builds in code a table of piece kinds for callers that have no rows to read with PieceKind.Read.
 * Five methods yield the kinds group by group, and Table joins them once, when the type is
 * initialised. Families that come in several strengths go through ByPoints, which makes one id for
 * each number of points, and a with expression then overrides the match key or the target where a
 * family departs from that scheme. No kind here sets Name or NextId, so both keep their defaults.
 */
using static MatchCore.Trait;

namespace MatchCore;

/// <summary>The kinds that this core plays with, for bots and checks that have no piece table at hand.</summary>
public static class StandardKinds
{
    /// <summary>
    /// Covers both ways of losing a point. Kinds written without it take only one of them, like the
    /// pipes with HurtByBlast, or neither, like the vacuum cleaner.
    /// </summary>
    const Trait Solid = HurtBeside | HurtByBlast;

    public static readonly KindTable Table = new([.. Tiles(), .. Items(), .. Obstacles(), .. Floors(), .. Coverings()]);

    /// <summary>
    /// Only the hole has a trait here, and it closes its cell; the exits run from 20000 to 20003. A
    /// wall names itself as its target, so a goal can count it.
    /// </summary>
    static IEnumerable<PieceKind> Tiles() =>
    [
        new(PieceIds.FirstTile, Layer.Tile, None), new(PieceIds.SecondTile, Layer.Tile, None), new(PieceIds.Hole, Layer.Tile, Closes),
        .. Enumerable.Range(PieceIds.FirstExit, 4).Select(id => new PieceKind(id, Layer.Portal, None)),
        new(PieceIds.Wall, Layer.Wall, None) { CollectId = PieceIds.Wall },
    ];

    static IEnumerable<PieceKind> Items()
    {
        for (var id = PieceIds.FirstColour; id <= PieceIds.LastColour; id++)
        {
            // The id doubles as match key, so a colour groups only with itself and with the key
            // made from it.
            yield return new(id, Layer.Piece, Moves | Falls | Matches | HurtByBlast | HurtsFloor) { CrashId = id, CollectId = id };
            // Colour 50003 gives 500030: its CrashId of 50003 lets it join groups of that colour,
            // while its own CollectId keeps the two targets apart.
            yield return new(id * 10, Layer.Piece, Moves | Falls | Matches | HurtByBlast | HurtsFloor) { CrashId = id, CollectId = id * 10 };   // a key in that colour
        }

        // These have neither Matches nor a match key, so they are no part of a group and act
        // through Special. Plane and RainbowPlane share one Special and differ only by id.
        foreach (var (id, special) in new (int, Special)[]
        {
            (PieceIds.Row, Special.Row), (PieceIds.Column, Special.Column), (PieceIds.Area, Special.Area),
            (PieceIds.Rainbow, Special.Rainbow), (PieceIds.Plane, Special.Plane), (PieceIds.RainbowPlane, Special.Plane), (PieceIds.Cross, Special.Cross),
            (PieceIds.BigArea, Special.BigArea), (PieceIds.PlaneWithColumn, Special.PlaneWithColumn), (PieceIds.PlaneWithRow, Special.PlaneWithRow),
            (PieceIds.PlaneWithArea, Special.PlaneWithArea), (PieceIds.PlaneWithPlane, Special.PlaneWithPlane),
        })
            yield return new(id, Layer.Piece, Moves | Falls | HurtByBlast | HurtsFloor) { Special = special };

        // With neither hurt trait set, groups and blasts cost it no point.
        yield return new(PieceIds.DropItem, Layer.Piece, Moves | Falls) { CollectId = PieceIds.DropItem };
        // It falls but may not be swapped, and having no points it is gone with the first hit.
        yield return new(PieceIds.Coin, Layer.Piece, Solid | Falls) { CollectId = PieceIds.Coin };
    }

    /// <summary>
    /// Ids combine family and points: a coloured box with colour index 2 and 3 points is 50121 + 2
    /// * 5 + 2 = 50133, and its match key 50003 means that only groups of that colour hurt it from
    /// beside. ByPoints would give each run of five its own target, hence the override to 50121.
    /// The 50071 family trades CollectId for PointCollectId, so one with five points counts five
    /// times instead of once. Some runs touch, such as coloured boxes up to 50150 and pipes from
    /// 50151, so a larger count would repeat ids.
    /// </summary>
    static IEnumerable<PieceKind> Obstacles() =>
    [
        .. ByPoints(50011, 5, Layer.Piece, Solid),            // box
        .. ByPoints(50081, 5, Layer.Piece, Solid | Falls),    // a box that falls
        .. Enumerable.Range(0, 6).SelectMany(colour => ByPoints(50121 + colour * 5, 5, Layer.Piece, Solid)
            .Select(box => box with { CrashId = PieceIds.FirstColour + colour, CollectId = 50121 })),
        .. ByPoints(50061, 1, Layer.Piece, Solid),            // serial
        .. Enumerable.Range(50067, 4).Select(id => new PieceKind(id, Layer.Piece, Solid) { CollectId = 50067 }),   // shrinking: down, left, up, right
        .. ByPoints(50071, 5, Layer.Piece, Solid | Wide).Select(big => big with { CollectId = 0, PointCollectId = 50071 }),
        new(50091, Layer.Piece, Solid) { CollectId = 50091 },                           // camera
        .. ByPoints(50151, 5, Layer.Piece, HurtByBlast),                                // pipes, upright
        .. ByPoints(50156, 5, Layer.Piece, HurtByBlast).Select(pipe => pipe with { CollectId = 50151 }),
        new(50250, Layer.Piece, Solid | Falls),                                         // rubber ball
        .. ByPoints(50301, 5, Layer.Piece, Solid),                                      // statue
        .. ByPoints(50311, 5, Layer.Piece, Solid),                                      // question box
        .. ByPoints(50321, 5, Layer.Piece, Solid | Wide),                               // drop box
        .. ByPoints(50331, 5, Layer.Piece, Solid),                                      // cat house, with its cat at home or looking out
        .. ByPoints(50341, 5, Layer.Piece, Solid).Select(house => house with { CollectId = 50331 }),
        .. ByPoints(50351, 3, Layer.Piece, Solid),                                      // flowerpot
        .. ByPoints(50361, 4, Layer.Piece, Solid),                                      // pumpkin box and pumpkins
        .. ByPoints(50371, 2, Layer.Piece, Solid),
        .. ByPoints(50381, 2, Layer.Piece, Solid),                                      // ice sculpture
        .. ByPoints(50391, 3, Layer.Piece, Solid | Falls),                              // ice cube
        .. ByPoints(50401, 5, Layer.Piece, Solid),                                      // piece of a puzzle
        new(50411, Layer.Piece, None) { CollectId = 50411 },                            // vacuum cleaner
        new(50421, Layer.Piece, Solid) { CollectId = 50421 },                           // phonograph
        new(50431, Layer.Piece, Solid | Falls) { CollectId = 50431 },                   // a tin of cat food, two that lie or stand, and boxes of them
        .. Enumerable.Range(50432, 2).Select(id => new PieceKind(id, Layer.Piece, Solid | Falls) { Points = 2, PointCollectId = 50431 }),
        .. ByPoints(50441, 4, Layer.Piece, Solid),
        .. ByPoints(50451, 4, Layer.Piece, Solid),                                      // bow knot
    ];

    /// <summary>
    /// Coloured floor 40073 has match key 50003 and so minds only pieces of that key. The ids 40101
    /// to 40106 are the ones by which Belts recognises a belt.
    /// </summary>
    static IEnumerable<PieceKind> Floors() =>
    [
        .. ByPoints(40001, 5, Layer.Floor, HurtByBlast | MindsPieces),    // ice
        new(PieceIds.Wallpaper, Layer.Floor, None) { CollectId = PieceIds.Wallpaper },
        .. ByPoints(40061, 1, Layer.Floor, MindsPieces),    // ice over a sculpture
        .. Enumerable.Range(0, 6).Select(colour => new PieceKind(40071 + colour, Layer.Floor, MindsPieces) { CrashId = PieceIds.FirstColour + colour, CollectId = 40071 }),   // coloured floor
        .. Enumerable.Range(40101, 6).Select(id => new PieceKind(id, Layer.Floor, None)),   // belts
    ];

    /// <summary>
    /// Curtains and pictures have no hurt trait, so neither groups nor blasts wear them down. Rope
    /// ends at 60002, jelly fills 60003 to 60007 and curtains start at 60008, which leaves no room
    /// for more points in the first two.
    /// </summary>
    static IEnumerable<PieceKind> Coverings() =>
    [
        .. ByPoints(60001, 2, Layer.Covering, Holds | MatchesThrough | HurtByBlast),   // rope
        .. ByPoints(60003, 5, Layer.Covering, Holds | Solid),                          // jelly
        .. Enumerable.Range(60008, 6).Select(id => new PieceKind(id, Layer.Covering, Holds) { CollectId = 60008 }),   // curtains
        new(60020, Layer.Covering, Holds | HurtBeside | Wide) { CollectId = 60020 },                                  // roulette
        .. ByPoints(60101, 3, Layer.Covering, Holds | Solid),                                                         // vines
        .. Enumerable.Range(60111, 6).Select(id => new PieceKind(id, Layer.Covering, Holds) { CollectId = 60111 }),   // pictures of puzzles
    ];

    /// <summary>One kind for every number of points at the start; all of them count for the same target.</summary>
    static IEnumerable<PieceKind> ByPoints(int first, int most, Layer layer, Trait traits) =>
        Enumerable.Range(1, most).Select(points => new PieceKind(first + points - 1, layer, traits) { Points = points, CollectId = first });
}
