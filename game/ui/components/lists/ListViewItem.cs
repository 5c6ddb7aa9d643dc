/// <summary>An item of a list, and the row that it shows.</summary>
public sealed class ListViewItem : Component
{
    /// <summary>The row, counted from 0; -1 while the item is not in use.</summary>
    public int Index { get; internal set; } = -1;

    /// <summary>The scripts have not yet heard of the row.</summary>
    internal bool IsNew;
}
