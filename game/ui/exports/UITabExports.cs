/*
 * Passes tab commands from scripts to three kinds of component: a single TabContainer, a
 * TabButtonList and a Tabs. Each class has its own Find, which logs an error when the window lacks
 * the component; the command is then dropped. Scripts give UITabsExport a number, while Tabs
 * selects and enables by name, so those calls go through TryFind, which checks the number and
 * turns it into the name.
 */
using System.Diagnostics.CodeAnalysis;
using Vxf.UI;
using static WindowParts;

public static class TabContainerExport
{
    /// <param name="tag">The look of the tab that is meant; empty where it has one.</param>
    public static void SetClickToHideRedDot(uint windowId, bool hide, string tag = "") => Find(windowId)?.SetClickToHideRedDot(hide, tag ?? "");

    /// <inheritdoc cref="SetClickToHideRedDot"/>
    public static void SetSelected(uint windowId, bool selected, string tag = "") => Find(windowId)?.SetSelected(selected, tag ?? "");

    static TabContainer? Find(uint windowId)
    {
        var found = On<TabContainer>(windowId);
        if (found is null) VXDebug.LogError("[UITabButtonListExport] window not have TabContainer component");
        return found;
    }
}

public static class UITabButtonListExport
{
    public static void RefreshTabContainerList(uint windowId) => Find(windowId)?.RefreshTabContainerList();

    /// <param name="tabId">The window of the tab.</param>
    public static void SetSelected(uint windowId, uint tabId)
    {
        // The list is looked up first, through Find, so its absence is logged. The tab is looked
        // up with On, so a tabId without a TabContainer leaves the selection alone and logs
        // nothing.
        if (Find(windowId) is { } list && On<TabContainer>(tabId) is { } tab) list.SetSelected(tab);
    }

    public static void SetSelectedByIndex(uint windowId, int index) => Find(windowId)?.SetSelectedByIndex(index);

    static TabButtonList? Find(uint windowId)
    {
        var found = On<TabButtonList>(windowId);
        if (found is null) VXDebug.LogError("[UITabButtonListExport] window not have TabButtonList component");
        return found;
    }
}

/// <summary>Tabs by their number, counted from 0.</summary>
public static class UITabsExport
{
    public static void Initialize(uint windowId) => Find(windowId)?.RefreshTabContainerList();

    /// <summary>
    /// The empty string stands for a missing component, a number out of range and a tab without a
    /// name alike.
    /// </summary>
    public static string GetTabName(uint windowId, int tabIndex) => TryFind(windowId, tabIndex, out _, out var name) ? name : "";

    public static void SelectTab(uint windowId, int tabIndex)
    {
        if (TryFind(windowId, tabIndex, out var tabs, out var name)) tabs.Select(name);
    }

    public static void DisableTab(uint windowId, int tabIndex) => Enable(windowId, tabIndex, false);
    public static void EnableTab(uint windowId, int tabIndex) => Enable(windowId, tabIndex, true);

    public static void ScrollTabContainerToTop(uint windowId) => Find(windowId)?.ScrollToStart();

    static void Enable(uint windowId, int tabIndex, bool enabled)
    {
        if (TryFind(windowId, tabIndex, out var tabs, out var name)) tabs.Enable(name, enabled);
    }

    static Tabs? Find(uint windowId)
    {
        var found = On<Tabs>(windowId);
        if (found is null) VXDebug.LogError("[UITabsExport] window not have Tabs component");
        return found;
    }

    /// <summary>
    /// True promises a component and a name that isn't empty, so callers can use both without
    /// further checks. The name starts empty and is filled only for a valid number. With 3 tabs, 0
    /// to 2 are valid, and 3 logs "tabIndex = 3, length = 3" and gives false.
    /// </summary>
    static bool TryFind(uint windowId, int index, [NotNullWhen(true)] out Tabs? tabs, out string name)
    {
        (tabs, name) = (Find(windowId), "");
        if (tabs is null) return false;
        if (index >= 0 && index < tabs.Count) name = tabs.TabName(index);
        else VXDebug.LogError($"[UITabsExport] tabIndex not valid, tabIndex = {index}, length = {tabs.Count}");
        return name != "";
    }
}
