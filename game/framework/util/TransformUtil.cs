/// <summary>Looks through and switches whole parts of the object tree.</summary>
public static class TransformUtil
{
    /// <summary>The child of that name or path, else the nearest descendant of that name.</summary>
    public static Transform? FindFirstChild(Transform root, string name)
    {
        if (root.Find(name) is { } direct) return direct;
        foreach (var below in BreadthFirst(root))
            if (below != root && below.Object.Name == name) return below;
        return null;
    }

    public static List<Transform> FindAllChilds(Transform? root, string name) =>
        root is null ? [] : [.. BreadthFirst(root).Where(below => below.Object.Name == name)];

    public static List<Transform> FindAllChilds(Transform? root) => root is null ? [] : [.. BreadthFirst(root)];

    /// <summary>The first component of the type of each object, nearest objects first.</summary>
    public static List<T> FindAllComponents<T>(Transform? root) where T : class =>
        root is null ? [] : [.. BreadthFirst(root).Select(below => below.Get<T>()).OfType<T>()];

    /// <summary>The root and all below it, level by level.</summary>
    static IEnumerable<Transform> BreadthFirst(Transform root)
    {
        List<Transform> reached = [root];
        for (var i = 0; i < reached.Count; i++)
        {
            yield return reached[i];
            reached.AddRange(reached[i].Children);
        }
    }

    public static void SetChildrenVisible(Transform parent, bool visible)
    {
        for (var i = 0; i < parent.ChildCount; i++) parent.Child(i).Object.ActiveSelf = visible;
    }

    /// <summary>Shows the first child of the name, or all of them, and hides the others.</summary>
    public static void SetChildExclusiveVisible(Transform? parent, string name, bool multiple = false)
    {
        if (parent is null)
        {
            VXDebug.LogError("[TransformUtil][SetChildExclusiveVisible]null parent");
            return;
        }
        var found = false;
        for (var i = 0; i < parent.ChildCount; i++)
        {
            var child = parent.Child(i).Object;
            var shown = child.Name == name && (multiple || !found);
            child.ActiveSelf = shown;
            found |= shown;
        }
        if (!found) VXDebug.LogError($"SetChildExclusiveVisible {parent.Object.Name} 找不到子节点 {name}");
    }

    /// <summary>Shows the child after the one that is seen now, and only that; after the last comes the first.</summary>
    public static void SetChildExclusiveVisibleInTurn(Transform parent)
    {
        var seen = -1;
        for (var i = parent.ChildCount - 1; i >= 0; i--)
            if (parent.Child(i).Object.ActiveInHierarchy) seen = i;
        for (var i = 0; i < parent.ChildCount; i++) parent.Child(i).Object.ActiveSelf = i == (seen + 1) % parent.ChildCount;
    }

    public static bool IsChild(Transform child, Transform parent, bool includeSelf = false) =>
        child.IsUnder(parent) && (includeSelf || child != parent);

    public static void SetLayerRecursively(Transform root, int layer)
    {
        root.Object.Layer = layer;
        foreach (var child in root.Children) SetLayerRecursively(child, layer);
    }

    /// <summary>The object itself or its nearest ancestor of that name.</summary>
    public static Transform? FindTransformUpwards(Transform start, string target)
    {
        for (var at = start; at is not null; at = at.Parent)
            if (at.Object.Name == target) return at;
        VXDebug.LogErrorFormat("FindTransformUpwards fail from {0} to {1}", start.Object.Name, target);
        return null;
    }

    /// <summary>The names from below the target down to the start, separated by "/"; without a target from the root down.</summary>
    public static string GetPathUpwards(Transform start, Transform? target)
    {
        if (start == target) return "";
        var path = start.Object.Name;
        var at = start.Parent;
        for (; at is not null && at != target; at = at.Parent) path = $"{at.Object.Name}/{path}";
        if (at == target) return path;
        VXDebug.LogError($"GetPathUpwards fail from {start.Object.Name} to {target!.Object.Name}");
        return "";
    }
}
