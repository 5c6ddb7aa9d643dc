using System.Numerics;
using Engine.Drawing;
using Engine.Ui;

/// <summary>Turns drags to the side into steps, for scripts that turn a model.</summary>
public abstract class DragRotation : Component, IBeginDrag, IDrag, IEndDrag
{
    Vector2 lastPos;
    bool IsDragged;

    /// <summary>A step, as a part of the screen's width.</summary>
    [Authored] public float fingerAction = 0.025f;

    /// <summary>What scripts hear for a step.</summary>
    [Authored] public float rotateSpeed = 100;

    /// <summary>Where drags have to begin; on the own element unless it is set.</summary>
    [Authored] public RectTransform? rect;

    protected abstract string Event { get; }

    protected virtual void OnDragStarted() { }

    public void OnBeginDrag(PointerEvent pointer)
    {
        var area = rect.OrNone() ?? Object.Rect;
        IsDragged = area.Contains(area.FromScreen(pointer.PressPosition, PanelService.GetUICamera() ?? pointer.PressCamera));
        lastPos = pointer.PressPosition;
        if (IsDragged) OnDragStarted();
    }

    /// <summary>Small movements add up to a step.</summary>
    public void OnDrag(PointerEvent pointer)
    {
        var (way, step) = (pointer.Position.X - lastPos.X, fingerAction * Screen.Width);
        if (!IsDragged || MathF.Abs(way) < step) return;
        lastPos = pointer.Position;
        LuaService.Instance.FireEvent(Event, MathF.Sign(way), rotateSpeed * MathF.Abs(way) / step);
    }

    public void OnEndDrag(PointerEvent pointer) => IsDragged = false;
}

/// <summary>Tells scripts of steps by an event of any name.</summary>
public sealed class TouchRotateController : DragRotation
{
    [Authored] public string rotateEventName = "onRotate";

    protected override string Event => rotateEventName;
}

/// <summary>The same for a turntable, which turns by itself until somebody touches it.</summary>
public sealed class TouchInputController : DragRotation
{
    [Authored] public int autoDirection = 1;
    [Authored] public float autoRotateSpeed = 36;

    protected override string Event => "RotateCar";

    protected override void OnStart() => Tell(turnsByItself: true);

    protected override void OnDragStarted() => Tell(turnsByItself: false);

    void Tell(bool turnsByItself) => LuaService.Instance.FireEvent("OnIsRotation", turnsByItself, autoRotateSpeed, autoDirection);
}
