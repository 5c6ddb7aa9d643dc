using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using VX.Core.QmCore.Common;

/// <summary>The shape of what a tutorial leaves bright: cells of the board, openings of portals, and rectangles around it.</summary>
/// <remarks>
/// Tiles stand on the corners between cells, as those of <see cref="GridBoardGraphic"/> do, so the graphic belongs at the same place.
/// Holes and portals count from its parent instead, which stands <see cref="ToHoles"/> away.
/// </remarks>
public sealed class GridLevelGuideRoleGraphic : Graphic
{
    const int AtlasColumns = 3, AtlasRows = 4, Cell = 116, UsualTarget = 110;

    public static readonly Vector2 ToHoles = new(-174, 232);

    /// <summary>Tile and mirroring for the cells that are there: 1 upper left, 2 upper right, 4 lower left, 8 lower right. 1 turns upside down, 3 swaps left and right, 2 does both.</summary>
    static readonly (int Tile, int Degree)[] Tiles =
    [
        (0, 0), (1, 0), (1, 3), (2, 0), (1, 1), (3, 0), (4, 1), (5, 3),
        (1, 2), (4, 0), (3, 2), (5, 0), (2, 2), (5, 2), (5, 1), (6, 0),
    ];

    /// <summary>Parts of the atlas: a portal or a wide rectangle, and a hole.</summary>
    static readonly (Vector2 Min, Vector2 Max) Opening = (Vector2.Zero, new(2 / 3f, 0.5f)), Hole = (new(2 / 3f, 0), new(1, 0.25f));

    readonly List<QmVector2> block_list = [];
    readonly List<Vector2> show_pos = [];
    readonly List<(Vector2 Middle, int Size)> portal_Blocks = [];
    readonly List<(Vector2 Middle, Vector2 Size, int Type)> show_block_list = [];
    MapControllerUtility? mapControllerUtility;
    Vector2 targetSize = new(Cell);

    [Authored] public Texture? Atlas { get; set; }

    protected override Texture? Surface => Atlas;

    public void SetMapControllerUtility(MapControllerUtility? utility) => mapControllerUtility = utility;

    public void ClearData()
    {
        block_list.Clear();
        show_pos.Clear();
        portal_Blocks.Clear();
        show_block_list.Clear();
        Refill();
    }

    /// <param name="cells">Counted from 1.</param>
    public void SetBlockList(IEnumerable<QmVector2> cells)
    {
        block_list.Clear();
        foreach (var cell in cells) block_list.Add(new QmVector2(cell.X - 1, cell.Y - 1));
        Refill();
    }

    public void SetShowPos(float x, float y) => show_pos.Add(new Vector2(x, y));

    public void SetTargetWAndH(float width, float height) => targetSize = width > 0 && height > 0 ? new(width, height) : new(UsualTarget);

    /// <param name="dir">0 moves the opening up by the offset, 1 down.</param>
    public void AddPortalBlocks(int x, int y, int dir, int offset, int size, float outVec_x, float outVec_y) =>
        portal_Blocks.Add((new Vector2(outVec_x, outVec_y + dir switch { 0 => offset, 1 => -offset, _ => 0 }), size < 1 ? Cell : size));

    /// <param name="showtype">1 the wide rectangle, 2 the hole, 3 nothing.</param>
    public void AddShowBlock_list(int showtype, float outVec_x, float outVec_y, float width, float height) =>
        show_block_list.Add((new Vector2(outVec_x, outVec_y), new Vector2(width, height), showtype is >= 1 and <= 3 ? showtype : 1));

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility is { } board)
        {
            if (board.MapInfo is not { Column: > 0 } map) return;
            AddCells(shape, map.Column, map.Board.Count / map.Column);
            foreach (var (middle, size) in portal_Blocks) AddPart(shape, middle + ToHoles, new Vector2(size / 2 * 2), Opening);
        }
        foreach (var middle in show_pos) AddPart(shape, middle + ToHoles, targetSize, Hole);
        foreach (var (middle, size, type) in show_block_list)
            if (type != 3) AddPart(shape, middle, size, type == 1 ? Opening : Hole);
    }

    void AddCells(Shape shape, int columns, int rows)
    {
        for (var i = -1; i < columns; i++)
            for (var j = -1; j < rows; j++)
            {
                var (tile, degree) = Tiles[Has(i, j) + Has(i + 1, j) * 2 + Has(i, j + 1) * 4 + Has(i + 1, j + 1) * 8];
                if (tile > 0) AddTile(shape, new Vector2(i - (columns + 1) / 2f, (rows + 1) / 2f - j) * Cell, tile, degree);
            }

        int Has(int x, int y) => block_list.Contains(new QmVector2(x, y)) ? 1 : 0;
    }

    /// <summary>Shows the inner half of the tile's picture, mirrored.</summary>
    static void AddTile(Shape shape, Vector2 middle, int tile, int degree)
    {
        var size = new Vector2(1f / AtlasColumns, 1f / AtlasRows);
        var center = new Vector2((tile - 1) % AtlasColumns + 0.5f, AtlasRows - (tile - 1) / AtlasColumns - 0.5f) * size;
        var reach = size / 4 * new Vector2(degree is 2 or 3 ? -1 : 1, degree is 1 or 2 ? -1 : 1);
        shape.AddQuad(middle - new Vector2(Cell / 2), middle + new Vector2(Cell / 2), center - reach, center + reach);
    }

    static void AddPart(Shape shape, Vector2 middle, Vector2 size, (Vector2 Min, Vector2 Max) part) =>
        shape.AddQuad(middle - size / 2, middle + size / 2, part.Min, part.Max);
}
