namespace Engine.Ui;

/// <summary>Sizes or places its own rectangle or those below it.</summary>
public abstract class LayoutController : Component
{
    int seen;

    internal bool IsMarked = true;

    protected RectTransform Rect => Object.Rect;

    protected internal abstract void Arrange(int axis);

    /// <summary>A number that is another one when anything has changed that the outcome depends on, apart from wishes for sizes.</summary>
    private protected virtual int Look() => Rect.Size.GetHashCode();

    internal bool NeedsWork => IsMarked || seen != Look();

    internal void Settle()
    {
        IsMarked = false;
        seen = Look();
    }

    protected void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        IsMarked = true;
    }

    internal override void Enlist() => LayoutWatch.Current.Add(this);

    internal override void Delist() => LayoutWatch.Current.Remove(this);

    /// <summary>Sets a rectangle's extent on one axis and keeps the other.</summary>
    private protected static void Resize(RectTransform rect, int axis, float extent)
    {
        var size = rect.Size;
        size[axis] = extent;
        rect.Size = size;
    }

    /// <summary>Holds a rectangle to the upper left corner of its parent, this far away from it.</summary>
    private protected static void Place(RectTransform rect, int axis, float distance, float extent)
    {
        var (min, max, delta, at) = (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition);
        min[axis] = max[axis] = axis;
        delta[axis] = extent;
        at[axis] = axis == 0 ? distance + extent * rect.Pivot.X : -distance - extent * (1 - rect.Pivot.Y);
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta, rect.AnchoredPosition) = (min, max, delta, at);
    }
}
