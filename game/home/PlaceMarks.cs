using System.Numerics;
using Engine.Effects;

/// <summary>Lets the cells glow on which the selected piece of furniture would stand: one way where it may, another where it can't.</summary>
public sealed class PlaceMarks : Component
{
    /// <summary>A picture as large as a cell for each one that the piece covers.</summary>
    [Authored(Required = true)] public SpriteField Place { get; set; } = null!;
    [Authored(Required = true)] public SpriteField UnPlace { get; set; } = null!;

    /// <summary>Of a carpet only the edge glows: it lies below the marks, and the player wants to see it.</summary>
    public void Show(FurnitureInfo piece, bool canPlace)
    {
        var (cells, thing, isCarpet) = (piece.Footprint, piece.Obj.Transform, piece.Is(kFurnitureTypeFlag.Carpet));
        var count = cells.Width * cells.Depth - (isCarpet ? Math.Max(cells.Width - 2, 0) * Math.Max(cells.Depth - 2, 0) : 0);
        Transform.Position = thing.Position;
        Object.ActiveSelf = true;
        foreach (var (mark, isShown) in ((SpriteField, bool)[])[(Place, canPlace), (UnPlace, !canPlace)])
        {
            mark.Object.ActiveSelf = isShown;
            if (mark.Points.Count == count && mark.Area == new Vector2(cells.Width, cells.Depth)) continue;
            mark.Area = new Vector2(cells.Width, cells.Depth);
            mark.Points.Clear();
            for (var y = 0; y < cells.Depth; y++)
                for (var x = 0; x < cells.Width; x++)
                {
                    var isAtEdge = x == 0 || y == 0 || x == cells.Width - 1 || y == cells.Depth - 1;
                    if (isCarpet && !isAtEdge) continue;
                    mark.Points.Add(new Vector2(x - (cells.Width - 1) / 2f, y - (cells.Depth - 1) / 2f) * HomeScene.girdsize);
                }
            mark.Strew();
        }
    }

    public void Hide() => Object.ActiveSelf = false;
}
