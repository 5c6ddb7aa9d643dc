using System.Numerics;
using tbl;
using VX.Game;

// The painted map of the gardens for scripts.
public static partial class LuaGamePlayExport
{
    /// <summary>Fingers move the map, and not the garden behind it.</summary>
    public static void EnableMapHandle() => SetMapHandle(true);

    public static void DisableMapHandle() => SetMapHandle(false);

    static void SetMapHandle(bool isOn)
    {
        MapHandle.Instance?.CanOperation = isOn;
        Engine.Gestures.IncludesUi = isOn;
        WorldInputManager.Instance?.worldController.CanOperation = !isOn;
    }

    public static void EnlargeMap() => MapHandle.Instance?.Enlarge();
    public static void NarrowMap() => MapHandle.Instance?.Narrow();
    public static void ResetMap() => MapHandle.Instance?.ResetMap();

    /// <summary>Brings a garden into the middle of the map.</summary>
    /// <param name="pointId">A row of <see cref="TableCityMap"/>.</param>
    public static void FocusMapPoint(int pointId) => MapHandle.Instance?.MoveMapLayer(-PlaceOf(pointId));

    /// <summary>The same, gliding there.</summary>
    public static void FocusMoveToMapPoint(int pointId) => MapHandle.Instance?.AutoMoveMap(-PlaceOf(pointId));

    static Vector2 PlaceOf(int pointId) => TableCityMapUtility.Instance.Get(pointId) is { } point ? new Vector2(point.pos_x, point.pos_y) : default;
}
