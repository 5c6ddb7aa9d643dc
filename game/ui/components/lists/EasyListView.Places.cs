using System.Numerics;

// Where the rows lie, and which of them are in view. A block is one line of items across the way in which the list scrolls.
public sealed partial class EasyListView
{
    const float Tolerance = 0.001f;   // scrolling ends a little beside round numbers

    int itemsPerBlock = 1, maxVisibleItems;
    Vector2 viewSize;

    /// <summary>The room between two items.</summary>
    [Authored] public Vector2 Spacing;

    /// <summary>0 lists from left to right, 1 from top to bottom; it is also the axis on which the list scrolls.</summary>
    [Authored]
    public int Direction
    {
        get;
        set
        {
            field = value;
            if (!isStartedListViewCustom) return;
            if (canOptimize) Pin();
            Resize();
        }
    } = 1;

    int Across => 1 - Direction;
    RectTransform Template => DefaultItem!.Object.Rect;
    Vector2 Step => Template.Size + Spacing;

    /// <summary>The scroll value at the end of the list.</summary>
    float Limit => MathF.Max(0, Container.Size[Direction] - viewSize[Direction]);

    /// <summary>The first row that has an item. Near the end it stays back, so that no item is without a row.</summary>
    int FirstRow
    {
        get
        {
            var block = (int)((GetScrollValue() - Margin(Direction)) / Step[Direction]);
            return Math.Clamp(block * itemsPerBlock, 0, Math.Max(0, dataSourceCount - maxVisibleItems));
        }
    }

    /// <summary>How far the content is scrolled, counted from the beginning of the list.</summary>
    public float GetScrollValue() => MathF.Max(0, Direction == 0 ? -Container.AnchoredPosition.X : Container.AnchoredPosition.Y);

    /// <param name="value">Where the content goes as it stands: a list from left to right scrolls on with values less than 0.</param>
    /// <param name="callScrollUpdate">Shows the rows there at once.</param>
    public void SetScrollValue(float value, bool callScrollUpdate)
    {
        if (!canOptimize) return;
        var at = Container.AnchoredPosition;
        if (MathF.Abs(at[Direction] - value) <= 0.1f) return;
        at[Direction] = value;
        ScrollRect!.StopMovement();
        Container.AnchoredPosition = at;
        if (callScrollUpdate) ScrollUpdate();
    }

    /// <summary>Goes to the beginning.</summary>
    public void Clear() => SetScrollValue(0, true);

    public void ScrollToTop() => ScrollTo(0);

    /// <summary>Scrolls as little as brings the row into view.</summary>
    public void ScrollTo(int index) => ScrollToIndex(index, reverse: Direction == 0);

    /// <param name="reverse">To be set for lists from left to right; see <see cref="SetScrollValue"/>.</param>
    public void ScrollToIndex(int index, bool reverse)
    {
        if (!canOptimize || components.Count == 0) return;
        var start = index / itemsPerBlock * Step[Direction];
        var end = start + Template.Size[Direction] + 2 * Margin(Direction) - viewSize[Direction];
        float target;
        if (index < GetFirstVisibleIndex(strict: true)) target = start;
        else if (index > GetLastVisibleIndex(strict: true)) target = MathF.Max(0, end);
        else return;
        SetScrollValue(reverse ? -target : target, true);
    }

    public bool IsTopVisible() => components.Count == 0 || GetFirstVisibleIndex(strict: true) == 0;

    /// <summary>1 when the whole row is in view, -1 when it comes before the view, -2 behind it, 0 in an empty list.</summary>
    public int IsListItemVisibleByIndex(int index) =>
        components.Count == 0 ? 0 : index < GetFirstVisibleIndex(strict: true) ? -1 : index > GetLastVisibleIndex(strict: true) ? -2 : 1;

    /// <param name="strict">Counts only rows that are in view as a whole.</param>
    public int GetFirstVisibleIndex(bool strict)
    {
        var block = (GetScrollValue() - Margin(Direction)) / Step[Direction];
        return Math.Max(0, (int)(strict ? MathF.Ceiling(block - Tolerance) : MathF.Floor(block))) * itemsPerBlock;
    }

    /// <inheritdoc cref="GetFirstVisibleIndex"/>
    public int GetLastVisibleIndex(bool strict)
    {
        var block = (GetScrollValue() + viewSize[Direction] - Margin(Direction) + Spacing[Direction]) / Step[Direction];
        return (int)(strict ? MathF.Floor(block + Tolerance) : MathF.Ceiling(block)) * itemsPerBlock - 1;
    }

    void Measure()
    {
        (ScrollRect!.Horizontal, ScrollRect.Vertical, viewSize) = (Direction == 0, Direction == 1, ScrollRect.View.Size);
        var room = viewSize[Across] - 2 * Margin(Across) + Spacing[Across];
        var blocks = Math.Max(2, (int)MathF.Ceiling(viewSize[Direction] / Template.Size[Direction]) + 1);
        itemsPerBlock = Math.Max(1, (int)(room / Step[Across] + Tolerance));
        maxVisibleItems = blocks * itemsPerBlock;
    }

    /// <summary>Makes the content as long as its rows, and stays within it.</summary>
    void FitContent()
    {
        var blocks = (dataSourceCount + itemsPerBlock - 1) / itemsPerBlock;
        var size = Container.Size;
        size[Direction] = blocks == 0 ? 0 : blocks * Step[Direction] - Spacing[Direction] + 2 * Margin(Direction);
        Container.Size = size;
        if (GetScrollValue() > Limit) SetScrollValue(Direction == 0 ? -Limit : Limit, callScrollUpdate: false);
    }

    Vector2 PlaceOf(int row)
    {
        var (block, lane) = Math.DivRem(row, itemsPerBlock);
        var cell = Direction == 0 ? new Vector2(block, -lane) : new Vector2(lane, -block);
        return Template.AnchoredPosition + cell * Step;
    }

    /// <summary>The distance of the first item from the edge of the content.</summary>
    public float Margin(int axis) => axis == 0
        ? Template.LocalPosition.X + Template.Min.X - Container.Min.X
        : Container.Max.Y - Template.LocalPosition.Y - Template.Max.Y;

    /// <summary>Holds the content and the template to the edge where the list begins.</summary>
    void Pin()
    {
        var (pivot, at) = (Container.Pivot, Container.AnchoredPosition);
        (pivot[Direction], at[Direction]) = (Direction, 0);
        Hold(Container);
        (Container.Pivot, Container.AnchoredPosition) = (pivot, at);
        Hold(Template);
    }

    void Hold(RectTransform rect)
    {
        var (size, place) = (rect.Size, rect.LocalPosition);
        var (min, max) = (rect.AnchorMin, rect.AnchorMax);
        min[Direction] = max[Direction] = Direction;   // 0 is the left edge, 1 the upper one
        (rect.AnchorMin, rect.AnchorMax, rect.Size, rect.LocalPosition) = (min, max, size, place);
    }
}
