// The registry of windows: an element can be addressed from when it is registered until it is destroyed.
public sealed partial class PanelService
{
    readonly Dictionary<uint, Window> mWindowMap = [];

    public Window? GetWindow(uint id) => mWindowMap.GetValueOrDefault(id);

    public static SceneObject? GetWindowObject(uint id) => Instance?.GetWindow(id)?.Object;

    /// <summary>The component on the window's own object.</summary>
    public static T? GetWindowComponent<T>(uint id) where T : class => GetWindowObject(id)?.Get<T>();

    public static List<T>? GetWindowComponents<T>(uint id) where T : class
    {
        if (GetWindowObject(id) is not { } found) return null;
        var components = new List<T>();
        found.GetAll(components);
        return components;
    }

    /// <summary>Registers the object; it gets an id if it has none.</summary>
    public Window AddWindow(SceneObject obj)
    {
        var window = obj.GetOrAdd<Window>();
        return mWindowMap[window.Id] = window;
    }

    /// <summary>The same as a part of a panel; registering again only changes the panel.</summary>
    public uint AddWindow(SceneObject obj, uint panelId)
    {
        var window = AddWindow(obj);
        window.PanelId = panelId;
        return window.Id;
    }

    public bool IsPanel(Window window) => window.Id == window.PanelId;

    /// <summary>Forgets the id; the object stays.</summary>
    public void RemoveWindow(uint id) => mWindowMap.Remove(id);

    /// <summary>The id of the window at a path from the top of the scenes, registered or not; 0 when there is none.</summary>
    public uint GetWindowIDByPath(string? path)
    {
        if (!string.IsNullOrEmpty(path)) return MaskUtils.FindGameObjectByPath(path)?.Get<Window>()?.Id ?? 0;
        VXDebug.LogError("传进来了空的path");
        return 0;
    }

    /// <summary>The id of what is at a path of active objects below a window; it is not registered. 0 when there is nothing.</summary>
    public static uint AutoGetWindowIDByPath(uint windowId, string path) =>
        GetWindowObject(windowId) is { } above && MaskUtils.FindChildByPath(above, path) is { } found ? found.GetOrAdd<Window>().Id : 0;

    /// <summary>A registered copy beside the window. Of the windows in it, none is registered.</summary>
    public uint CloneWindow(uint windowId)
    {
        if (GetWindow(windowId) is not { } source) return Window.INVALID_ID;
        return AddWindow(source.Object.Copy(source.Transform.Parent), source.PanelId);
    }

    /// <summary>A registered copy of the window in its place on the screen, but below another window.</summary>
    public uint CloneWindowAndAddNewParent(uint windowId, uint parentWindowId, uint panelWindowId)
    {
        if (GetWindow(windowId) is not { } source || GetWindow(parentWindowId) is not { } parent || GetWindow(panelWindowId) is not { } panel)
            return Window.INVALID_ID;
        return AddWindow(CopyInPlace(source.Transform, parent.Transform), panel.PanelId);
    }

    /// <summary>Shows a copy of an element elsewhere in the tree; it is no window.</summary>
    public void CloneWindow(Transform? source, Transform newParent, out SceneObject? copy)
    {
        copy = source.Alive() ? CopyInPlace(source, newParent) : null;
        if (copy is null) VXDebug.LogError("局内道具 切换选择copy 失败！！！！！！");
    }

    static SceneObject CopyInPlace(Transform source, Transform parent)
    {
        var copy = source.Object.Copy(parent);
        (copy.Transform.Position, copy.Transform.Rotation) = (source.Position, source.Rotation);
        return copy;
    }

    /// <summary>Moves a child to just before a sibling.</summary>
    public void InsertWindowChild(uint parentId, uint childId, uint referenceId)
    {
        if (ChildOf(parentId, childId) is not { } child || ChildOf(parentId, referenceId) is not { } reference || child == reference) return;
        var place = reference.SiblingIndex;
        child.SiblingIndex = child.SiblingIndex < place ? place - 1 : place;
    }

    /// <summary>Moves a child behind its siblings.</summary>
    public void ReaddWindowChild(uint parentId, uint childId)
    {
        if (ChildOf(parentId, childId) is { } child) child.SiblingIndex = child.Parent!.ChildCount;
    }

    Transform? ChildOf(uint parentId, uint childId) =>
        GetWindow(parentId) is { } parent && GetWindow(childId) is { } child && child.Transform.Parent == parent.Transform ? child.Transform : null;
}
