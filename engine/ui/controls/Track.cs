namespace Engine.Ui;

public enum TrackDirection { LeftToRight, RightToLeft, BottomToTop, TopToBottom }

/// <summary>A control with a handle that slides in the rectangle around it.</summary>
public abstract class Track : Selectable, IDrag
{
    float grabbedAt;   // where on the handle the pointer holds it, from its middle

    public event Action<float>? Changed;

    [Authored] public TrackDirection Direction { get; set => Update(ref field, value); }

    [Authored] public RectTransform? Handle { get; set => Update(ref field, value); }

    /// <summary>How far along the track the handle stands, from 0 to 1.</summary>
    private protected abstract float Place { get; set; }

    /// <summary>How much of the track the handle covers.</summary>
    private protected virtual float HandleShare => 0;

    int Axis => Direction is TrackDirection.LeftToRight or TrackDirection.RightToLeft ? 0 : 1;
    bool IsReversed => Direction is TrackDirection.RightToLeft or TrackDirection.TopToBottom;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!IsInteractable || !Handle.Alive()) return;
        var onHandle = pointer.In(Handle);
        grabbedAt = Handle.Contains(onHandle) ? onHandle[Axis] - Handle.Middle[Axis] : 0;
        OnDrag(pointer);
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!IsInteractable || Handle.OrNone()?.Parent is not RectTransform track) return;
        var room = track.Size[Axis] * (1 - HandleShare);
        if (room <= 0) return;
        var at = (pointer.In(track)[Axis] - grabbedAt - track.Min[Axis] - track.Size[Axis] * HandleShare / 2) / room;
        Place = Math.Clamp(IsReversed ? 1 - at : at, 0, 1);
    }

    private protected void Tell(float value) => Changed.Tell(this, value);

    private protected void Update<T>(ref T field, T value)
    {
        field = value;
        Show();
    }

    private protected virtual void Show()
    {
        if (Handle.Alive()) Span(Handle, Place * (1 - HandleShare), Place * (1 - HandleShare) + HandleShare);
    }

    /// <summary>Holds a rectangle to a part of the track.</summary>
    private protected void Span(RectTransform rect, float from, float to)
    {
        if (IsReversed) (from, to) = (1 - to, 1 - from);
        var (min, max) = (rect.AnchorMin, rect.AnchorMax);
        (min[Axis], max[Axis]) = (from, to);
        (rect.AnchorMin, rect.AnchorMax) = (min, max);
    }
}
