using System.Numerics;
using Lua;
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
        SetGestureUIBlock(isOn);
        WorldInputManager.Instance?.worldController.CanOperation = !isOn;
    }

    /// <summary>Gestures also see fingers that touch the interface.</summary>
    public static void SetGestureUIBlock(bool value) => Engine.Gestures.IncludesUi = value;

    public static void EnlargeMap() => MapHandle.Instance?.Enlarge();
    public static void NarrowMap() => MapHandle.Instance?.Narrow();
    public static void ResetMap() => MapHandle.Instance?.ResetMap();

    /// <summary>Fills the table with all places of the map, in their order.</summary>
    public static void GetMapPointInfo(LuaTable table)
    {
        var at = 0;
        foreach (var row in TableCityMapUtility.Instance.Data.Values) table.Set(++at, Describe(row));
    }

    static LuaTable Describe(TableCityMap row)
    {
        var point = new LuaTable();
        point.Set("id", row.id);
        point.Set("name", PlayerController.Instance.PlayerDataService.ReplacePlayerName(row.map_point_name));
        point.Set("pos_x", row.pos_x);
        point.Set("pos_y", row.pos_y);
        point.Set("map_icon", row.map_icon);
        point.Set("head_lock", row.head_lock);
        point.Set("head_unlock", row.head_unlock);
        point.Set("popUp_unlock", row.popUp_unlock);
        point.Set("popUp_lock", row.popUp_lock);
        Split("popUp_lockText", row.popUp_lockText);
        Split("popUp_unlockText", row.popUp_unlockText);
        point.Set("scene", row.scene);
        point.Set("taskId", row.taskId);
        point.Set("finish_taskId", row.finish_taskId);
        return point;

        void Split(string name, string text)
        {
            var lines = PlayerController.Instance.PlayerDataService.ReplacePlayerName(text).Split("%%", 2);
            point.Set(name, lines[0]);
            point.Set(name + "2", lines.Length > 1 ? lines[1] : "");
        }
    }

    /// <summary>Brings a garden into the middle of the map.</summary>
    /// <param name="pointId">A row of <see cref="TableCityMap"/>.</param>
    public static void FocusMapPoint(int pointId) => MapHandle.Instance?.MoveMapLayer(-PlaceOf(pointId));

    /// <summary>The same, gliding there.</summary>
    public static void FocusMoveToMapPoint(int pointId) => MapHandle.Instance?.AutoMoveMap(-PlaceOf(pointId));

    /// <summary>The garden that the player is in; empty for none.</summary>
    public static string GetCurGardenName()
    {
        if (GardenService.Instance.GetCurrentGardenConfig() is { } garden) return garden.name;
        VXDebug.LogError("There is no garden with the number " + GardenService.Instance.CurrentSelectedGardenId);
        return "";
    }

    static Vector2 PlaceOf(int pointId) => TableCityMapUtility.Instance.Get(pointId) is { } point ? new Vector2(point.pos_x, point.pos_y) : default;
}
