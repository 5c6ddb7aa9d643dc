using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore;
using VX.Core.QmCore.Common;
using PieceIds = MatchCore.PieceIds;

/// <summary>Draws the board below the pieces: chequered cells with a border around them.</summary>
/// <remarks>
/// The tiles stand on the corners between cells, so that each shows how up to four cells meet. They count from the graphic's own
/// middle as if the board had a row and a column more; the scene therefore places it one and a half cells to the right and down.
/// </remarks>
public sealed class GridBoardGraphic : Graphic
{
    const int AtlasColumns = 3, AtlasRows = 4, PlainRows = 16;
    const int Shapes = 6, Phase = 24;   // tiles of the plain atlas: for one way to lie, and for one of the two colours

    /// <summary>Tile and quarter turns for the cells that are there: 1 upper left, 2 upper right, 4 lower left, 8 lower right. For even corners; odd ones swap the two halves of the tiles.</summary>
    static readonly (int Tile, int Turns)[] Tiles =
    [
        (0, 0), (1, 0), (7, 3), (2, 0), (7, 1), (3, 0), (10, 1), (11, 1),
        (1, 2), (4, 0), (3, 2), (5, 0), (2, 2), (5, 2), (11, 3), (6, 0),
    ];

    /// <summary>The plain atlas has tiles of their own for four ways to lie. This is the way for the cells that are there.</summary>
    static readonly int[] Ways = [0, 0, 2, 0, 1, 0, 2, 2, 3, 0, 1, 0, 1, 1, 3, 0];

    MapControllerUtility? mapControllerUtility;
    Texture? plain;   // in the second kind of interface
    int CellSize = 116;

    /// <summary>The twelve tiles of the usual interface, three in a row.</summary>
    [Authored] public Texture? Atlas { get; set; }

    protected override Texture? Surface => plain ?? Atlas;

    public void SetMapControllerUtility(MapControllerUtility utility, int cell)
    {
        (mapControllerUtility, CellSize) = (utility, cell);
        plain = UIPanelServiceExport.GetUIType() == 0 ? null : Assets.Load<Texture>("board_tiles_plain");
        Refill();
    }

    /// <summary>Whether the cell can carry pieces.</summary>
    public static bool ISHavePiece(QmMapInfo mapInfo, QmVector2 cell)
    {
        if (!cell.In(new QmVector2(mapInfo.Column, mapInfo.Row))) return false;
        var index = QmMap.GetIndex(cell.X, cell.Y, mapInfo.Column);
        return index < mapInfo.Board.Count && mapInfo.Board[index] is var tile && tile != PieceIds.Void && !PieceIds.IsHole(tile);
    }

    /// <summary>The tile for the corner at the lower right of a cell; 0 where nothing is drawn.</summary>
    public static int GetGridType(QmMapInfo mapInfo, QmVector2 cell, out int degree)
    {
        (var tile, degree) = Tiles[Around(mapInfo, cell)];
        if (tile == 0 || (cell.X + cell.Y) % 2 == 0) return tile;
        return tile > Shapes ? tile - Shapes : tile + Shapes;
    }

    /// <summary>The same for the plain atlas.</summary>
    public static int GetGridType2(QmMapInfo mapInfo, QmVector2 cell, out int degree) => GetGridType(mapInfo, cell, out degree) switch
    {
        0 => 0,
        > Shapes and var odd => odd - Shapes + Ways[Around(mapInfo, cell)] * Shapes,
        var even => even + Ways[Around(mapInfo, cell)] * Shapes + Phase,
    };

    static int Around(QmMapInfo map, QmVector2 cell) =>
        (ISHavePiece(map, cell) ? 1 : 0) + (ISHavePiece(map, cell + QmVector2.Right) ? 2 : 0)
        + (ISHavePiece(map, cell + QmVector2.Down) ? 4 : 0) + (ISHavePiece(map, cell + QmVector2.DownRight) ? 8 : 0);

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility?.MapInfo is not { Column: > 0 } map) return;
        var (columns, rows) = (map.Column, map.Board.Count / map.Column);
        for (var i = -1; i < columns; i++)
        {
            for (var j = -1; j < rows; j++)
            {
                var tile = plain is null ? GetGridType(map, new QmVector2(i, j), out var degree) : GetGridType2(map, new QmVector2(i, j), out degree);
                if (tile > 0) AddTile(shape, new Vector2(i - (columns + 1) / 2f, (rows + 1) / 2f - j) * CellSize, tile, degree);
            }
        }
    }

    /// <summary>Shows the inner half of the tile's picture; what lies around it keeps neighbours from shining in.</summary>
    void AddTile(Shape shape, Vector2 middle, int tile, int turns)
    {
        var atlasRows = plain is null ? AtlasRows : PlainRows;
        var size = new Vector2(1f / AtlasColumns, 1f / atlasRows);
        var min = new Vector2((tile - 1) % AtlasColumns, atlasRows - 1 - (tile - 1) / AtlasColumns) * size + size / 4;
        var first = shape.Corners.Length;
        for (var corner = 0; corner < 4; corner++)
            shape.AddCorner(middle + (CornerOf(corner) - new Vector2(0.5f)) * CellSize, min + CornerOf(corner + turns) * size / 2);
        shape.AddTriangle(first, first + 1, first + 2);
        shape.AddTriangle(first + 2, first + 3, first);
    }

    /// <summary>Lower left, upper left, upper right, lower right, and again.</summary>
    static Vector2 CornerOf(int number) => (number % 4) switch { 0 => Vector2.Zero, 1 => Vector2.UnitY, 2 => Vector2.One, _ => Vector2.UnitX };
}
