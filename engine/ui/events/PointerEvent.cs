using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>What a mouse or finger does. The same object goes through all events of one pointer.</summary>
public sealed class PointerEvent(int pointer)
{
    /// <summary>0 is the mouse or the first finger.</summary>
    public int Pointer { get; } = pointer;

    /// <summary>In pixels from the lower left of the window, like all points here.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>The movement since the last event.</summary>
    public Vector2 Delta { get; internal set; }
    public Vector2 PressPosition { get; internal set; }

    /// <summary>The camera that saw what was pressed.</summary>
    public Camera? PressCamera { get; internal set; }

    /// <summary>The frontmost object under the pointer.</summary>
    public SceneObject? Target { get; internal set; }

    /// <summary>The object that took the press, until the pointer is released.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>The object that the pointer drags or could drag.</summary>
    public SceneObject? Dragged { get; internal set; }
    public bool IsDragging { get; internal set; }

    /// <summary>Real seconds since the start, when the click happened.</summary>
    public double ClickTime { get; internal set; }

    public float Wheel { get; internal set; }

    internal double Moment;          // of the last event
    internal SceneObject? Clicked;   // what a release on it would click
    internal readonly List<SceneObject> Over = [];   // the target and what it lies in
    internal bool IsSeen, IsLeaving;

    /// <summary>Where the pointer is in a rectangle's own coordinates.</summary>
    public Vector2 In(RectTransform rect) => rect.FromScreen(Position, PressCamera ?? Camera.Main);
}

public static class ScreenPoints
{
    /// <summary>The point of the rectangle's plane, in its own coordinates, that a camera shows at a pixel.</summary>
    public static Vector2 FromScreen(this RectTransform rect, Vector2 pixel, Camera? camera)
    {
        if (camera is null) return Vector2.Zero;
        TryCross(rect, camera.Ray(pixel), out var point);
        return float.IsFinite(point.X) ? point : Vector2.Zero;   // a rectangle scaled to nothing
    }

    /// <summary>Where a line crosses the rectangle's plane; it does not where it comes from behind.</summary>
    internal static bool TryCross(RectTransform rect, in Ray line, out Vector2 point)
    {
        var placement = rect.WorldMatrix;
        var right = new Vector3(placement.M11, placement.M12, placement.M13);
        var up = new Vector3(placement.M21, placement.M22, placement.M23);
        var forward = new Vector3(placement.M31, placement.M32, placement.M33);
        var normal = Vector3.Cross(right, up);
        var onto = line.From - placement.Translation;
        onto -= line.Direction * (Vector3.Dot(normal, onto) / Vector3.Dot(normal, line.Direction));

        // Stretched and turned ancestors can leave the two axes at an angle.
        var (across, slant, along) = (right.LengthSquared(), Vector3.Dot(right, up), up.LengthSquared());
        var (x, y) = (Vector3.Dot(onto, right), Vector3.Dot(onto, up));
        point = new Vector2(x * along - y * slant, y * across - x * slant) / (across * along - slant * slant);
        return float.IsFinite(point.X) && Vector3.Dot(forward, line.Direction) >= 0;
    }
}
