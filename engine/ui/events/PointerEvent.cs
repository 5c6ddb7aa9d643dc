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
        return point;
    }

    /// <summary>Where a line crosses the rectangle's plane; it does not where it comes from behind.</summary>
    internal static bool TryCross(RectTransform rect, in (Vector3 From, Vector3 Direction) line, out Vector2 point)
    {
        point = default;
        if (!Matrix4x4.Invert(rect.WorldMatrix, out var inward)) return false;
        var from = Vector3.Transform(line.From, inward);
        var direction = Vector3.TransformNormal(line.Direction, inward);
        if (direction.Z == 0) return false;
        var crossing = from - direction * (from.Z / direction.Z);
        point = new Vector2(crossing.X, crossing.Y);
        return direction.Z > 0;
    }
}
