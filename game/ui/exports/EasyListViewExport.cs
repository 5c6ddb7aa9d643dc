using static WindowParts;

/// <summary>Lists of any length. Rows count from 0.</summary>
public static class EasyListViewExport
{
    /// <summary>Sets the number of rows; the list then asks for them by "OnListViewUpdate" and, with the row's window and index, "OnListItemUpdate".</summary>
    public static void SetDataSource(uint windowId, int dataSourceCount) => On<EasyListView>(windowId)?.SetDataSource(dataSourceCount);

    /// <summary>The row that a list's item shows; -1 for any other window.</summary>
    public static int GetListItemIndex(uint windowId) => On<ListViewItem>(windowId)?.Index ?? -1;

    public static bool IsTopVisible(uint windowId) => On<EasyListView>(windowId)?.IsTopVisible() ?? true;

    /// <inheritdoc cref="EasyListView.IsListItemVisibleByIndex"/>
    public static int IsListItemVisibleByIndex(uint windowId, int index) => On<EasyListView>(windowId)?.IsListItemVisibleByIndex(index) ?? 0;

    public static void ScrollToTop(uint windowId) => On<EasyListView>(windowId)?.ScrollToTop();

    /// <summary>For lists from top to bottom.</summary>
    public static void ScrollToIndex(uint windowId, int index) => On<EasyListView>(windowId)?.ScrollToIndex(index, reverse: false);

    /// <summary>For lists from left to right.</summary>
    public static void ScrollToIndexReverse(uint windowId, int index) => On<EasyListView>(windowId)?.ScrollToIndex(index, reverse: true);

    /// <inheritdoc cref="EasyListView.SetScrollValue"/>
    public static void SetScrollValue(uint windowId, float value) => On<EasyListView>(windowId)?.SetScrollValue(value, callScrollUpdate: true);

    /// <summary>How wide a list from left to right is with so many rows.</summary>
    public static float GetListViewWidth(uint windowId, int dataSourceCount) =>
        On<EasyListView>(windowId) is { } list ? Length(list, 0, dataSourceCount) : 0;

    /// <summary>How high a list from top to bottom is with so many rows.</summary>
    public static float GetListViewHeight(uint windowId, int dataSourceCount) =>
        On<EasyListView>(windowId) is { } list ? Length(list, 1, dataSourceCount) : 0;

    /// <summary>How far a row lies from the left end of the list.</summary>
    /// <param name="index">Counted from 1, unlike elsewhere.</param>
    public static float GetListViewItemHScrollValue(uint windowId, int index) =>
        On<EasyListView>(windowId) is { } list ? list.Margin(0) + Step(list, 0) * (index - 1) : 0;

    static float Length(EasyListView list, int axis, int rows) => Step(list, axis) * rows - list.Spacing[axis] + 2 * list.Margin(axis);

    static float Step(EasyListView list, int axis) => list.DefaultItem!.Object.Rect.Size[axis] + list.Spacing[axis];
}
