/*
 * Turns the raw input of a frame into hover, press, click, drag, scroll, selection and typing
 * calls on scene objects. Run first lets go of released fingers, then takes the input events in
 * order, and at last follows each pointer in use once more. Follow finds the frontmost hit and
 * updates hover before drag; Press, Release and Scroll rely on the Target it has just set. What a
 * pointer is doing is kept in its PointerEvent between frames, from Press until Release.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Follows each pointer over the interface and turns its movements into events.</summary>
sealed class Pointers
{
    public readonly PointerEvent[] All = [.. Enumerable.Range(0, 10).Select(static number => new PointerEvent(number))];
    readonly List<Hit> hits = [];

    bool control, shift;

    public SceneObject? Selected { get; private set; }

    public void Run()
    {
        foreach (var pointer in All)
            if (pointer.IsLeaving) Leave(pointer);

        // By reference, because Take writes IsOnUi back into the input for those who read it
        // later.
        foreach (ref var happened in Input.Changeable) Take(ref happened);

        // Also where nothing was moved: the interface may have moved below the pointer.
        foreach (var pointer in All)
            if (pointer.IsSeen) Follow(pointer);
    }

    public void Select(SceneObject? next)
    {
        var before = Selected.OrNone();
        // Selecting the same object again sends nothing. Otherwise Selected changes before the
        // calls, so OnDeselect already sees the new selection.
        if (before == next) return;
        Selected = next;
        EventSystem.Send<IDeselect>(before, All[0], static (listener, _) => listener.OnDeselect());
        EventSystem.Send<ISelect>(next, All[0], static (listener, _) => listener.OnSelect());
    }

    void Take(ref InputEvent happened)
    {
        if (happened.Kind is InputKind.KeyDown or InputKind.KeyUp or InputKind.Text)
        {
            Type(happened);
            return;
        }
        if (happened.Pointer == Input.RightButton)
        {
            // The right button is only marked as on the interface or not; it neither presses nor
            // hovers.
            EventSystem.Collect(happened.Position, hits, onlyFirst: true);
            happened = happened with { IsOnUi = hits.Count > 0 };
            return;
        }
        // Numbers beyond the last slot share it: pointer 12 uses slot 9.
        var pointer = All[Math.Clamp(happened.Pointer, 0, All.Length - 1)];
        // Adds up until Follow clears it, so moves of 3 and 4 pixels give 7. A pointer just seen
        // has no earlier position to measure from and adds nothing.
        pointer.Delta += pointer.IsSeen ? happened.Position - pointer.Position : Vector2.Zero;
        (pointer.Position, pointer.Moment) = (happened.Position, happened.Moment);
        (pointer.IsSeen, pointer.IsLeaving) = (true, false);
        if (happened.Kind == InputKind.PointerMove) return;   // many moves of one frame count as one

        // Brings hover and drag up to this event's position first, so that a press or release
        // meets the right target.
        Follow(pointer);
        happened = happened with { IsOnUi = pointer.Target is not null };
        if (happened.Kind == InputKind.PointerDown) Press(pointer);
        else if (happened.Kind == InputKind.PointerUp) Release(pointer);
        else if (happened.Kind == InputKind.Wheel) Scroll(pointer, happened.Wheel);
    }

    void Type(in InputEvent happened)
    {
        // Noted before the selection is checked, so the state is right for whatever is selected
        // later.
        if (happened.Key == Key.Control) control = happened.Kind == InputKind.KeyDown;
        if (happened.Key == Key.Shift) shift = happened.Kind == InputKind.KeyDown;
        if (!Selected.Alive()) return;
        for (var i = 0; i < Selected.Components.Length; i++)
        {
            if (Selected.Components[i] is not ITyping listener || !Selected.Components[i].IsRunning) continue;
            try
            {
                listener.OnTyping(happened, control, shift);
            }
            catch (Exception failure)
            {
                Log.Exception(failure, Selected);
            }
            // The listener may have cleared or destroyed the selection, which the loop reads
            // again.
            if (!Selected.Alive()) return;
        }
    }

    void Follow(PointerEvent pointer)
    {
        EventSystem.Collect(pointer.Position, hits, onlyFirst: true);
        Hover(pointer, hits.Count > 0 ? hits[0].Object : null);
        Drag(pointer);
        pointer.Delta = Vector2.Zero;
    }

    /// <summary>Tells every object that the pointer leaves or enters, children and parents alike.</summary>
    static void Hover(PointerEvent pointer, SceneObject? target)
    {
        pointer.Target = target;
        var over = pointer.Over;
        // Backwards, because RemoveAt shifts the entries behind it. With no target, everything is
        // left.
        for (var i = over.Count - 1; i >= 0; i--)
        {
            var left = over[i];
            if (target?.Transform.IsUnder(left.Transform) ?? false) continue;
            over.RemoveAt(i);
            EventSystem.Send<IPointerExit>(left, pointer, static (listener, e) => listener.OnPointerExit(e));
        }
        // Stops at the first ancestor already entered. Moving from one child to its sibling sends
        // an exit and an enter to the children but nothing to their parent.
        for (var at = target?.Transform; at is not null && !over.Contains(at.Object); at = at.Parent)
        {
            over.Add(at.Object);
            EventSystem.Send<IPointerEnter>(at.Object, pointer, static (listener, e) => listener.OnPointerEnter(e));
        }
    }

    void Press(PointerEvent pointer)
    {
        if (pointer.Pressed is not null || pointer.Dragged is not null) Release(pointer);   // its release went by unseen
        pointer.PressPosition = pointer.Position;
        // The hits are those of the Follow just before. A press beside the interface leaves null,
        // and PointerEvent.In then uses the main camera.
        pointer.PressCamera = hits.Count > 0 ? hits[0].Canvas.Camera : null;
        pointer.Clicked = EventSystem.Listener<IPointerClick>(pointer.Target);
        pointer.Pressed = EventSystem.Listener<IPointerDown>(pointer.Target) ?? pointer.Clicked;
        // Only IDrag counts in this search; the ready, begin and end calls go to the object found
        // here and to no other.
        pointer.Dragged = EventSystem.Listener<IDrag>(pointer.Target);
        // A press where nothing listens for ISelect clears the selection.
        Select(EventSystem.Listener<ISelect>(pointer.Target));
        EventSystem.Send<IPointerDown>(pointer.Pressed, pointer, static (listener, e) => listener.OnPointerDown(e));
        EventSystem.Send<IDragReady>(pointer.Dragged, pointer, static (listener, e) => listener.OnDragReady(e));
    }

    static void Drag(PointerEvent pointer)
    {
        if (!pointer.Dragged.Alive() || pointer.Delta == Vector2.Zero) return;
        if (!pointer.IsDragging)
        {
            // Measured from the press, not from the last frame. With a threshold of 10, moving 6
            // pixels a frame starts the drag in the second frame, at 12, and its first call
            // carries a Delta of 6.
            if (Vector2.Distance(pointer.Position, pointer.PressPosition) < EventSystem.DragThreshold) return;
            pointer.IsDragging = true;
            // EndPress also forgets Clicked, so no click follows. An object that takes both press
            // and drag keeps its press and can still be clicked after dragging.
            if (pointer.Pressed != pointer.Dragged) EndPress(pointer);   // a list that is pulled by a button on it must not press the button
            EventSystem.Send<IBeginDrag>(pointer.Dragged, pointer, static (listener, e) => listener.OnBeginDrag(e));
        }
        EventSystem.Send<IDrag>(pointer.Dragged, pointer, static (listener, e) => listener.OnDrag(e));
    }

    static void Release(PointerEvent pointer)
    {
        // Read before EndPress clears it. The order for listeners is up, click, end of drag.
        var clicked = pointer.Clicked;
        EndPress(pointer);
        // Compares listeners, not targets: pressing a button's label and releasing on its icon
        // still clicks the button.
        if (clicked.Alive() && clicked == EventSystem.Listener<IPointerClick>(pointer.Target))
        {
            pointer.ClickTime = pointer.Moment;
            EventSystem.Send<IPointerClick>(clicked, pointer, static (listener, e) => listener.OnPointerClick(e));
        }
        if (pointer.IsDragging) EventSystem.Send<IEndDrag>(pointer.Dragged, pointer, static (listener, e) => listener.OnEndDrag(e));
        (pointer.Dragged, pointer.IsDragging) = (null, false);
        pointer.IsLeaving = pointer.Pointer > 0;   // a finger is gone; whoever asks in this frame still learns where it was
    }

    static void EndPress(PointerEvent pointer)
    {
        // Cleared before the call, so a listener already finds Pressed empty.
        var pressed = pointer.Pressed;
        (pointer.Pressed, pointer.Clicked) = (null, null);
        EventSystem.Send<IPointerUp>(pressed, pointer, static (listener, e) => listener.OnPointerUp(e));
    }

    /// <summary>
    /// Runs at the start of the next Run, unless new input from the same pointer has cancelled the
    /// leaving.
    /// </summary>
    static void Leave(PointerEvent pointer)
    {
        (pointer.IsSeen, pointer.IsLeaving) = (false, false);
        Hover(pointer, null);
    }

    static void Scroll(PointerEvent pointer, float wheel)
    {
        pointer.Wheel = wheel;
        EventSystem.Send<IScroll>(EventSystem.Listener<IScroll>(pointer.Target), pointer, static (listener, e) => listener.OnScroll(e));
    }
}
