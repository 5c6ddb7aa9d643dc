using System.Numerics;
using Engine.Ui;

/// <summary>Shows a list of any length with only as many items as the view has room for. Scripts fill them in as rows come into view.</summary>
/// <remarks>
/// The template stands in the scroll view's content where the first item is to be: its distance from the edges is the list's margin.
/// The others follow, as many side by side as there is room for. A content with a layout group of its own gets an item for each row.
/// </remarks>
public sealed partial class EasyListView : Component
{
    readonly List<ListViewItem> components = [], componentsCache = [];
    int dataSourceCount, topHiddenItems;
    bool isStartedListViewCustom, canOptimize, needResize, scrolling;
    double lastScrollingTime;

    [Authored(Required = true)] public ListViewItem? DefaultItem;

    /// <summary>What the list is seen through; the view on the same object unless another is set.</summary>
    [Authored] public ScrollView? ScrollRect;

    /// <summary>Seconds without movement after which scrolling is over.</summary>
    [Authored] public float EndScrollDelay = 0.3f;

    public event Action? OnStartScrolling, OnEndScrolling;

    RectTransform Container => (RectTransform)DefaultItem!.Transform.Parent!;

    /// <summary>Sets the number of rows. The scripts then hear "OnListViewUpdate" and fill every item; a changed number waits for the next frame.</summary>
    public void SetDataSource(int sourceCount)
    {
        needResize = isStartedListViewCustom && canOptimize && sourceCount != dataSourceCount;
        dataSourceCount = sourceCount;
        if (!isStartedListViewCustom) InitStart();
        if (!needResize) UpdateView();
    }

    public bool IsValid(int index) => index >= 0 && index < dataSourceCount;

    void InitStart()
    {
        if (!DefaultItem.Alive()) throw new NullReferenceException($"DefaultItem is null. Set component of type {typeof(ListViewItem).FullName} to DefaultItem.");
        DefaultItem.Object.ActiveSelf = false;
        ScrollRect ??= Get<ScrollView>();
        canOptimize = ScrollRect.Alive() && ScrollRect.Content == Container && Container.Get<LayoutGroup>() is null;
        if (canOptimize)
        {
            Pin();
            Measure();
            ScrollRect!.Scrolled += OnScrollRectUpdate;
        }
        isStartedListViewCustom = true;
    }

    protected override void OnDestroy()
    {
        if (canOptimize) ScrollRect!.Scrolled -= OnScrollRectUpdate;
    }

    protected override void OnUpdate()
    {
        if (needResize || canOptimize && ScrollRect!.View.Size != viewSize) Resize();
        if (!scrolling || Time.Now < lastScrollingTime + EndScrollDelay) return;
        scrolling = false;
        OnEndScrolling.Tell(this);
    }

    /// <summary>Fits the list to the present size of its view.</summary>
    public void Resize()
    {
        needResize = false;
        if (canOptimize) Measure();
        UpdateView();
    }

    /// <summary>Brings every item up to date.</summary>
    void UpdateView()
    {
        if (canOptimize) FitContent();
        topHiddenItems = canOptimize ? FirstRow : 0;
        UpdateComponentsCount(canOptimize ? Math.Min(maxVisibleItems, dataSourceCount) : dataSourceCount);
        for (var row = topHiddenItems; row < topHiddenItems + components.Count; row++) Show(row, Container.ChildCount);
        foreach (var item in components) item.IsNew = false;
        TellScripts("OnListViewUpdate");
    }

    void OnScrollRectUpdate(Vector2 position)
    {
        lastScrollingTime = Time.Now;
        if (!scrolling)
        {
            scrolling = true;
            OnStartScrolling.Tell(this);
        }
        ScrollUpdate();
    }

    /// <summary>Gives the items that have left the view to the rows that come into it, and tells the scripts which.</summary>
    void ScrollUpdate()
    {
        var (before, first) = (topHiddenItems, FirstRow);
        if (first == before) return;
        topHiddenItems = first;
        var front = Container.ChildCount - components.Count;
        for (var row = first; row < first + components.Count; row++)
            if (Item(row).Index != row) Show(row, first > before ? Container.ChildCount : front + row - first);

        for (var i = 0; i < components.Count; i++)   // a script may scroll on while it hears of one
        {
            var item = Item(topHiddenItems + i);
            if (!item.IsNew) continue;
            item.IsNew = false;
            TellScripts("OnListItemUpdate", item);
        }
    }

    /// <summary>Each row has its item: the one that it leaves behind shows the row that comes into view instead.</summary>
    ListViewItem Item(int row) => components[row % components.Count];

    void Show(int row, int place)
    {
        var item = Item(row);
        (item.Index, item.IsNew, item.Transform.SiblingIndex) = (row, true, place);
        if (canOptimize) item.Object.Rect.AnchoredPosition = PlaceOf(row);
    }

    void UpdateComponentsCount(int wanted)
    {
        components.RemoveAll(static item => !item.Alive());
        componentsCache.RemoveAll(static item => !item.Alive());
        while (components.Count > wanted) Rest(components[^1]);
        while (components.Count < wanted) components.Add(componentsCache.Count > 0 ? Wake(componentsCache[^1]) : Copy());
    }

    void Rest(ListViewItem item)
    {
        components.Remove(item);
        componentsCache.Add(item);
        item.Index = -1;
        item.Object.ActiveSelf = false;
    }

    ListViewItem Wake(ListViewItem item)
    {
        componentsCache.Remove(item);
        item.Object.ActiveSelf = true;
        return item;
    }

    /// <summary>Scripts can address every item at once.</summary>
    ListViewItem Copy()
    {
        var copy = DefaultItem!.Object.Copy(Container);
        copy.Name += components.Count;
        if (Get<Window>() is { } window) PanelService.Instance?.AddWindow(copy, window.PanelId);
        copy.ActiveSelf = true;
        return copy.Get<ListViewItem>()!;
    }

    void TellScripts(string message, ListViewItem? item = null)
    {
        if (Get<Window>() is not { } window || LuaService.Instance is not { } scripts) return;
        try
        {
            if (item is null) scripts.FireEvent("OnPanelMessage", window.PanelId, window.Id, message);
            else if (item.Get<Window>() is { } shown) scripts.FireEvent("OnPanelMessage", window.PanelId, window.Id, message, shown.Id, item.Index);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, this);   // the other rows are told all the same
        }
    }
}
