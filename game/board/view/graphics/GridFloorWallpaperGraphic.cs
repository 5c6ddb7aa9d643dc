/*
 * Draws the base class's rounded tiles over cells whose floor item shows wallpaper.
 */
using Engine.Ui;
using VX.Core.QmCore.Common;

/// <summary>The wallpaper over all papered cells, in one piece.</summary>
public sealed class GridFloorWallpaperGraphic : CellShapeGraphic
{
    public MapControllerUtility? mapControllerUtility;

    /// <summary>
    /// AddCells also asks about cells just outside the board, from -1, so the lookup must bear
    /// them.
    /// </summary>
    private protected override bool Shows(QmVector2 cell) =>
        mapControllerUtility!.GetFloorWallpaperItem(cell) is { CurrentState: not EEntityState.Wallpaper, Looks: WallpaperLooks { IsShowWallpaper: true } };

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility?.MapInfo is { Column: > 0 } map) AddCells(shape, map);
    }
}
