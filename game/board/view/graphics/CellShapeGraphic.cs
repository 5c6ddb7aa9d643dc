using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using QmCore.Data;
using VX.Core.QmCore.Common;

/// <summary>The shape of some cells of the board, with round corners. Its tiles stand on the corners between cells, as those of <see cref="GridBoardGraphic"/> do.</summary>
public abstract class CellShapeGraphic : Graphic
{
    const int AtlasColumns = 3, AtlasRows = 4;
    private protected const int Cell = 116;

    /// <summary>Tile and mirroring for the cells that are there: 1 upper left, 2 upper right, 4 lower left, 8 lower right. 1 turns upside down, 3 swaps left and right, 2 does both.</summary>
    static readonly (int Tile, int Degree)[] Tiles =
    [
        (0, 0), (1, 0), (1, 3), (2, 0), (1, 1), (3, 0), (4, 1), (5, 3),
        (1, 2), (4, 0), (3, 2), (5, 0), (2, 2), (5, 2), (5, 1), (6, 0),
    ];

    [Authored] public Texture? Atlas { get; set; }

    protected override Texture? Surface => Atlas;

    /// <summary>Whether the cell belongs to the shape.</summary>
    private protected abstract bool Shows(QmVector2 cell);

    private protected void AddCells(Shape shape, QmMapInfo map)
    {
        foreach (var (tile, degree, middle) in TilesOf(map)) AddTile(shape, middle, tile, degree);
    }

    private protected IEnumerable<(int Tile, int Degree, Vector2 Middle)> TilesOf(QmMapInfo map)
    {
        var (columns, rows) = (map.Column, map.Board.Count / map.Column);
        for (var i = -1; i < columns; i++)
            for (var j = -1; j < rows; j++)
            {
                var (tile, degree) = Tiles[Has(i, j) + Has(i + 1, j) * 2 + Has(i, j + 1) * 4 + Has(i + 1, j + 1) * 8];
                if (tile > 0) yield return (tile, degree, new Vector2(i - (columns + 1) / 2f, (rows + 1) / 2f - j) * Cell);
            }

        int Has(int x, int y) => Shows(new QmVector2(x, y)) ? 1 : 0;
    }

    /// <summary>Shows the inner half of the tile's picture, mirrored.</summary>
    static void AddTile(Shape shape, Vector2 middle, int tile, int degree)
    {
        var size = new Vector2(1f / AtlasColumns, 1f / AtlasRows);
        var center = new Vector2((tile - 1) % AtlasColumns + 0.5f, AtlasRows - (tile - 1) / AtlasColumns - 0.5f) * size;
        var reach = size / 4 * new Vector2(degree is 2 or 3 ? -1 : 1, degree is 1 or 2 ? -1 : 1);
        shape.AddQuad(middle - new Vector2(Cell / 2), middle + new Vector2(Cell / 2), center - reach, center + reach);
    }
}
