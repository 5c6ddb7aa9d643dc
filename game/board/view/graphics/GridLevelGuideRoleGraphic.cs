using System.Numerics;
using Engine.Ui;
using VX.Core.QmCore.Common;

/// <summary>The shape of what a tutorial leaves bright: cells of the board, openings of portals, and rectangles around it.</summary>
/// <remarks>
/// The cells belong where the board is drawn.
/// Holes and portals count from its parent instead, which stands <see cref="ToHoles"/> away.
/// </remarks>
public sealed class GridLevelGuideRoleGraphic : CellShapeGraphic
{
    const int UsualTarget = 110;

    public static readonly Vector2 ToHoles = new(-174, 232);

    /// <summary>Parts of the atlas: a portal or a wide rectangle, and a hole.</summary>
    static readonly (Vector2 Min, Vector2 Max) Opening = (Vector2.Zero, new(2 / 3f, 0.5f)), Hole = (new(2 / 3f, 0), new(1, 0.25f));

    readonly List<QmVector2> block_list = [];
    readonly List<Vector2> show_pos = [];
    readonly List<(Vector2 Middle, int Size)> portal_Blocks = [];
    readonly List<(Vector2 Middle, Vector2 Size, int Type)> show_block_list = [];
    MapControllerUtility? mapControllerUtility;
    Vector2 targetSize = new(Cell);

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
            AddCells(shape, map);
            foreach (var (middle, size) in portal_Blocks) AddPart(shape, middle + ToHoles, new Vector2(size / 2 * 2), Opening);
        }
        foreach (var middle in show_pos) AddPart(shape, middle + ToHoles, targetSize, Hole);
        foreach (var (middle, size, type) in show_block_list)
            if (type != 3) AddPart(shape, middle, size, type == 1 ? Opening : Hole);
    }

    private protected override bool Shows(QmVector2 cell) => block_list.Contains(cell);

    static void AddPart(Shape shape, Vector2 middle, Vector2 size, (Vector2 Min, Vector2 Max) part) =>
        shape.AddQuad(middle - size / 2, middle + size / 2, part.Min, part.Max);
}
