using Engine.Ui;
using VX.Core.QmCore.Common;

/// <summary>The cells on which an item can be used: all that carry pieces.</summary>
public sealed class GridInsideItemSelectRoleGraphic : CellShapeGraphic
{
    MapControllerUtility? mapControllerUtility;

    public void SetMapControllerUtility(MapControllerUtility utility)
    {
        mapControllerUtility = utility;
        Refill();
    }

    private protected override bool Shows(QmVector2 cell) => GridBoardGraphic.ISHavePiece(mapControllerUtility!.MapInfo!, cell);

    protected override void Fill(Shape shape)
    {
        if (mapControllerUtility?.MapInfo is { Column: > 0 } map) AddCells(shape, map);
    }
}
