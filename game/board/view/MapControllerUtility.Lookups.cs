/*
 * Answers which view, curtain or level setting belongs to a number or a cell. Apart from
 * GetEntity, which uses the dictionary, the view lookups scan _entities by layer and LiesOn, so a
 * view is found on whatever cells it says it lies on. First carries the single-view lookups and
 * returns the earliest made view that fits.
 */
using System.Runtime.InteropServices;
using QmCore.Data;
using VX.Core.QmCore.Common;
using static QmCore.Data.QmPieceInfo.QmEnumLayer;

// Who lies where.
public sealed partial class MapControllerUtility
{
    /// <summary>Every view, in the order in which they were made.</summary>
    public ReadOnlySpan<QMEntityController> Entities => CollectionsMarshal.AsSpan(_entities);

    public QMEntityController? GetEntity(int id) => _entityDic.GetValueOrDefault(id);

    /// <summary>The pieces on a cell.</summary>
    public List<QMEntityController> GetItem(QmVector2 pos) => GetItemByLayer(pos, LayerPiece);

    /// <summary>
    /// Builds a new list on each call, so a caller may remove views while walking through it.
    /// </summary>
    public List<QMEntityController> GetItemByLayer(QmVector2 pos, QmPieceInfo.QmEnumLayer layer) =>
        _entities.FindAll(view => view.EnumLayer == layer && view.LiesOn(pos));

    /// <summary>
    /// Passes over views whose EntityID is zero or less, though GetItem does return them.
    /// </summary>
    public QMEntityController? GetPiece(QmVector2 pos) => First(pos, LayerPiece, static view => view.EntityID > 0);
    public QMEntityController? GetCovering(QmVector2 pos) => First(pos, LayerCoverings, static _ => true);
    /// <summary>The curtain with this number, while it is closed.</summary>
    public GridCurtainGraphic? GetCurtain(int index)
    {
        // Curtains come from the controller's own list and not from _entities; one whose object is
        // inactive is skipped.
        foreach (var curtain in _controller.GetGridCurtainList)
            if (curtain is { ActiveSelf: true } && curtain.Get<GridCurtainGraphic>() is { } graphic && graphic.curIndex == index) return graphic;
        return null;
    }

    public QMEntityController? GetBoardItem(QmVector2 pos) => First(pos, LayerBoard, static _ => true);
    /// <summary>
    /// Several kinds share the floor layer, so the layer alone would not tell ice from wallpaper or
    /// a conveyor.
    /// </summary>
    public QMEntityController? GetFloorIceItem(QmVector2 pos) => First(pos, LayerFloor, static view => view.IsIceFloor || view.IsIce_ScultureFloor);
    public QMEntityController? GetFloorWallpaperItem(QmVector2 pos) => First(pos, LayerFloor, static view => view.IsWallpaper);

    public QMEntityController? GetConveyorItem(QmVector2 pos) => First(pos, LayerFloor, static view => view.isConveyor);

    QMEntityController? First(QmVector2 pos, QmPieceInfo.QmEnumLayer layer, Func<QMEntityController, bool> fits)
    {
        foreach (var view in _entities)
            if (view.EnumLayer == layer && view.LiesOn(pos) && fits(view)) return view;
        return null;
    }

    /// <summary>
    /// Between two levels MapInfo is null, and the answer is -1 here and 0 for the delay below.
    /// </summary>
    public int IsLevelGuide() => MapInfo?.LevelGuideId ?? -1;
    public int OutsideItemStepDelay() => MapInfo?.OutsideItemStepDelay ?? 0;
}
