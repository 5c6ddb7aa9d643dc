using System.Numerics;
using Engine.Ui;

namespace Vxf.UI;

/// <summary>Keeps one of the tabs below it chosen, at first the one on the left.</summary>
public class TabButtonList : Component
{
    protected List<TabContainer> Containers = [];

    /// <summary>Another tab is chosen, by the player or a script.</summary>
    public event Action<int>? Selected;

    /// <summary>The chosen tab, counted from 0; -1 without tabs.</summary>
    public int Current { get; private set; } = -1;

    protected override void OnCreate()
    {
        RefreshTabContainerList();
        SetSelectedByIndex(0);
    }

    /// <summary>Looks for the tabs anew, after some have come or gone.</summary>
    public void RefreshTabContainerList()
    {
        foreach (var tab in Containers) tab.Clicked -= SetSelected;
        Containers = Object.GetAllBelow<TabContainer>(inactiveToo: true);
        foreach (var tab in Containers) tab.Clicked += SetSelected;
    }

    public void SetSelected(TabContainer tab) => SetSelectedByIndex(Containers.IndexOf(tab));

    public void SetSelectedByIndex(int index)
    {
        if (index < 0 || index >= Containers.Count) return;
        for (var i = 0; i < Containers.Count; i++) Containers[i].SetSelected(i == index);
        if (Current == index) return;
        Current = index;
        Selected.Tell(this, index);
    }
}

/// <summary>Tabs that are known by the names of their objects.</summary>
public sealed class Tabs : TabButtonList
{
    public int Count => Containers.Count;

    public string TabName(int index) => Containers[index].Object.Name;

    public void Select(string name) => SetSelectedByIndex(Containers.FindIndex(tab => tab.Object.Name == name));

    /// <summary>Whether players can choose the tab.</summary>
    public void Enable(string name, bool enabled) =>
        Containers.Find(tab => tab.Object.Name == name)?.Get<Selectable>()?.Interactable = enabled;

    /// <summary>Shows the first tabs where there are more than fit.</summary>
    public void ScrollToStart() => Object.GetBelow<ScrollView>()?.Position = new Vector2(0, 1);
}
