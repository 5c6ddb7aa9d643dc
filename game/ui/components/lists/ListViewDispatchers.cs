namespace Vxf.UI;

public sealed class ListViewStartScrollingDispatcher() : ControlDispatcher<EasyListView>("No EasyListView Component is found!!!")
{
    protected override void Listen(EasyListView list) => list.OnStartScrolling += () => SendPanelMessage("OnListViewStartScrolling");
}

public sealed class ListViewEndScrollingDispatcher() : ControlDispatcher<EasyListView>("No EasyListView Component is found!!!")
{
    protected override void Listen(EasyListView list) => list.OnEndScrolling += () => SendPanelMessage("OnListViewEndScrolling");
}
