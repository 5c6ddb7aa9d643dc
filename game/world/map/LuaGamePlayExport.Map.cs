using System.Numerics;
using tbl;
using VX.Game;

// The map of the city for scripts. Without one nothing happens.
public static partial class LuaGamePlayExport
{
    /// <summary>Fingers move the map and no longer the garden behind it.</summary>
    public static void EnableMapHandle() => OperateMap(true);

    public static void DisableMapHandle() => OperateMap(false);

    static void OperateMap(bool isMap)
    {
        MapHandle.Instance?.CanOperation = isMap;
        Gestures.IncludesUi = isMap;
        WorldView?.CanOperation = !isMap;
    }

    public static void EnlargeMap() => MapHandle.Instance?.Enlarge();
    public static void NarrowMap() => MapHandle.Instance?.Narrow();
    public static void ResetMap() => MapHandle.Instance?.ResetMap();

    /// <summary>Moves the map by the way to a place.</summary>
    /// <param name="PointId">A row of <see cref="TableCityMap"/>.</param>
    public static void FocusMapPoint(int PointId)
    {
        if (PlaceOf(PointId) is { } place) MapHandle.Instance?.MoveMapLayer(-place);
    }

    /// <summary>The map glides to a place.</summary>
    /// <inheritdoc cref="FocusMapPoint"/>
    public static void FocusMoveToMapPoint(int PointId)
    {
        if (PlaceOf(PointId) is { } place) MapHandle.Instance?.AutoMoveMap(-place);
    }

    static Vector2? PlaceOf(int point) => TableCityMapUtility.Instance.Get(point) is { } row ? new Vector2(row.pos_x, row.pos_y) : null;
}
