namespace MatchCore;

/// <summary>The kinds that the rules know by name. All else is told by a kind's traits.</summary>
public static class PieceIds
{
    public const int
        FirstColour = 50001, LastColour = 50006,
        Column = 50106, Row = 50107, Area = 50101, Rainbow = 50103, Plane = 50104, RainbowPlane = 50105, Cross = 50108,
        BigArea = 50102, PlaneWithColumn = 50109, PlaneWithRow = 50110, PlaneWithArea = 50111, PlaneWithPlane = 50112,
        Coin = 50077, DropItem = 50201, Wallpaper = 40051, Wall = 70001,
        FirstTile = 10002, SecondTile = 10003, Void = 10001, Hole = 10004,
        FirstExit = 20000;

    /// <summary>Cells of these boards have a tile but hold no piece; what falls passes through.</summary>
    public static bool IsHole(int board) => board is 10004 or 10005 or 10013 or 10014 or 10015 or 10020;
}
