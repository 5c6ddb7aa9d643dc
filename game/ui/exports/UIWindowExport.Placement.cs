/*
 * Lets scripts read and set a window's size, pivot, position, scale, rotation and colour. Sizes,
 * pivots and anchored positions need a RectTransform, found by Rect; the other placements take any
 * Transform, found by Place. Setters for one coordinate read the present value through World,
 * Local or a getter, change one part and write it all back. Screen positions are worked out with
 * the UI camera. Where a component is missing, setters do nothing and getters give 0.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Lua;
using static WindowParts;

// Where a window is, how large, and in which colour.
public static partial class UIWindowExport
{
    static Transform? Place(uint id) => On<Transform>(id);
    static RectTransform? Rect(uint id) => On<RectTransform>(id);

    public static void SetWidth(uint id, float width) => Rect(id)?.Width = width;
    public static void SetHeight(uint id, float height) => Rect(id)?.Height = height;
    public static float GetWidth(uint id) => Rect(id)?.Width ?? 0;
    public static float GetHeight(uint id) => Rect(id)?.Height ?? 0;

    public static void SetPivot(uint id, float x, float y) => Rect(id)?.Pivot = new Vector2(x, y);
    /// <summary>
    /// Reads the other axis first, as the pivot is written whole: from (0.5, 0.5), an x of 0 gives
    /// (0, 0.5).
    /// </summary>
    public static void SetPivotX(uint id, float x) => SetPivot(id, x, GetPivotY(id));
    public static void SetPivotY(uint id, float y) => SetPivot(id, GetPivotX(id), y);
    public static float GetPivotX(uint id) => Rect(id)?.Pivot.X ?? 0;
    public static float GetPivotY(uint id) => Rect(id)?.Pivot.Y ?? 0;

    public static void SetAnchoredPosition(uint id, float x, float y) => Rect(id)?.AnchoredPosition = new Vector2(x, y);
    public static float GetAnchoredPosX(uint id) => Rect(id)?.AnchoredPosition.X ?? 0;
    public static float GetAnchoredPosY(uint id) => Rect(id)?.AnchoredPosition.Y ?? 0;

    public static void ForceRebuildLayoutImmediate(uint id)
    {
        if (Rect(id) is { } rect) Layout.Rebuild(rect);
    }

    public static void SetAlpha(uint id, float alpha) => On<Graphic>(id)?.Alpha = alpha;
    public static float GetAlpha(uint id) => On<Graphic>(id)?.Alpha ?? 0;

    /// <param name="alpha">Not applied; <see cref="SetAlpha"/> sets it.</param>
    public static void SetColor(uint id, float red, float green, float blue, float alpha = 1)
    {
        // Takes the alpha from the graphic, so a recoloured window keeps its fade: at alpha 0.3,
        // red gives (1, 0, 0, 0.3).
        if (On<Graphic>(id) is { } graphic) graphic.Color = new Color(red, green, blue, graphic.Alpha);
    }

    /// <summary>
    /// The with makes a copy that differs in x only, so y and z are written back as they were. The
    /// right side runs only if Place found a transform, so the zero that World falls back on isn't
    /// written.
    /// </summary>
    public static void SetWorldPosX(uint id, float x) => Place(id)?.Position = World(id) with { X = x };
    public static void SetWorldPosY(uint id, float y) => Place(id)?.Position = World(id) with { Y = y };
    public static void SetWorldPosZ(uint id, float z) => Place(id)?.Position = World(id) with { Z = z };
    public static float GetWorldPosX(uint id) => World(id).X;
    public static float GetWorldPosY(uint id) => World(id).Y;
    public static float GetWorldPosZ(uint id) => World(id).Z;

    /// <summary>
    /// Zero when there is no transform, so the getters can't tell that from a window at the origin.
    /// </summary>
    static Vector3 World(uint id) => Place(id)?.Position ?? default;

    public static void SetLocalPosX(uint id, float x) => Place(id)?.LocalPosition = Local(id) with { X = x };
    public static void SetLocalPosY(uint id, float y) => Place(id)?.LocalPosition = Local(id) with { Y = y };
    public static float GetLocalPosX(uint id) => Local(id).X;
    public static float GetLocalPosY(uint id) => Local(id).Y;

    static Vector3 Local(uint id) => Place(id)?.LocalPosition ?? default;

    /// <summary>Also brings the window back to the depth of its parent.</summary>
    public static void SetLocalPosition(uint id, float x, float y) => Place(id)?.LocalPosition = new Vector3(x, y, 0);

    /// <summary>A button keeps this size when it is pressed.</summary>
    public static void SetLocalScale(uint id, float x, float y, float z)
    {
        if (Place(id) is { } place) IScaleKeeper.Resize(place, new Vector3(x, y, z));
    }

    /// <summary>
    /// Keeps y and z, which SetLocalScale would need from the caller.
    /// </summary>
    public static void SetLocalScaleX(uint id, float x)
    {
        if (Place(id) is { } place) place.LocalScale = place.LocalScale with { X = x };
    }

    /// <summary>In whole degrees.</summary>
    public static void SetLocalRotation(uint id, int x, int y, int z) => Place(id)?.LocalEuler = new Vector3(x, y, z);

    public static float GetScreenPosX(uint id) => OnScreen(id).X;
    public static float GetScreenPosY(uint id) => OnScreen(id).Y;

    /// <summary>
    /// Zero when either the transform or the UI camera is missing.
    /// </summary>
    static Vector3 OnScreen(uint id) => Place(id) is { } place && PanelService.GetUICamera() is { } eye ? eye.WorldToScreen(place.Position) : default;

    /// <summary>Writes into the table where in the window's own coordinates a point of the world is seen.</summary>
    public static void WorldToScreenPoint(uint id, float x, float y, float z, LuaTable point)
    {
        // Leaves the table untouched on failure, so a table that is used again still holds its
        // earlier values.
        if (Rect(id) is not { } rect || PanelService.GetUICamera() is not { } eye) return;
        var seen = eye.WorldToScreen(new Vector3(x, y, z));
        // Goes from the world to the screen and from there into the rectangle. Both steps must use
        // the same camera, or the point would land elsewhere. The depth is dropped on the way,
        // hence the z of 0 below.
        var local = rect.FromScreen(new Vector2(seen.X, seen.Y), eye);
        point.Set("x", local.X);
        point.Set("y", local.Y);
        point.Set("z", 0);
    }

    /// <summary>Whether the screen has a notch; no desktop's has.</summary>
    public static bool CheckNotchScreen()
    {
        VXDebug.Log("是否为刘海屏: " + false);
        return false;
    }

    /// <summary>Moves the window below the notch.</summary>
    /// <param name="isNotch">Moves it on any screen.</param>
    public static void FitNotchScreen(uint id, bool isNotch)
    {
        if (Rect(id) is { } rect) UIFitNotchScreen(rect, isNotch);
    }

    public static void UIFitNotchScreen(RectTransform rect, bool isNotch)
    {
        const float notchPixels = 44;
        // With isNotch true the check isn't run and logs nothing. CheckNotchScreen gives false, so
        // only isNotch leads on to the move.
        if (!isNotch && !CheckNotchScreen()) return;
        // The window moves in its parent's units, so the parent's height is the scale. Under a
        // parent without a rectangle it is 0 and the window stays put.
        var height = rect.Parent is RectTransform parent ? parent.Height : 0;
        // Turns pixels into the parent's units: on a screen 1080 high with a parent 720 high, 44 /
        // 1080 * 720 is about 29.3 down. The shift is taken from the present position, so a second
        // call moves the window down again.
        rect.LocalPosition -= new Vector3(0, notchPixels / Screen.Height * height, 0);
    }
}
