using System.Numerics;
using Engine.Ui;

namespace Vxf.UI;

public sealed class ListViewStartScrollingDispatcher() : ControlDispatcher<EasyListView>("No EasyListView Component is found!!!")
{
    protected override void Listen(EasyListView list) => list.OnStartScrolling += () => SendPanelMessage("OnListViewStartScrolling");
}

public sealed class ListViewEndScrollingDispatcher() : ControlDispatcher<EasyListView>("No EasyListView Component is found!!!")
{
    protected override void Listen(EasyListView list) => list.OnEndScrolling += () => SendPanelMessage("OnListViewEndScrolling");
}

/// <summary>Tells when an item is pulled out of a list that scrolls from left to right, and by which finger: rather upwards, or anywhere if there is nothing to scroll to. All other drags scroll the list; whoever pulls something out finds it where it was.</summary>
public sealed class ListItemPullDispatcher() : ControlDispatcher<ScrollView>("No ScrollRect Component is found!!!"), IDragReady, IDrag
{
    const float Least = 50;   // interface units: less is a restless tap
    const float Steep = 0.6f;   // hands move in arcs

    ScrollView? scroll;
    ListViewItem? item;
    PointerEvent? hand;
    Vector2 before;   // where the list was

    protected override void Listen(ScrollView view) => scroll = view;

    public void OnDragReady(PointerEvent pointer) => (hand, item, before) = (pointer, pointer.Target?.GetAbove<ListViewItem>(), scroll?.Content?.AnchoredPosition ?? default);

    public void OnDrag(PointerEvent pointer)
    {
        if (hand != pointer || item.OrNone() is not { Index: >= 0 and var index } || scroll is null) return;
        var (at, way) = (pointer.In(scroll.View), pointer.In(scroll.View) - scroll.View.FromScreen(pointer.PressPosition, pointer.PressCamera));
        var isPulled = scroll.CanScroll(0) ? way.Y >= MathF.Max(Least, Steep * MathF.Abs(way.X)) : way.Length() >= Least;
        if (!isPulled && at.Y < scroll.View.Max.Y) return;
        hand = null;
        scroll.Release();
        scroll.Content?.AnchoredPosition = before;
        SendPanelMessage("OnListItemPulled", index, pointer.Pointer);
    }
}
