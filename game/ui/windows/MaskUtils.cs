/// <summary>Finds elements of the interface by paths of names.</summary>
public static class MaskUtils
{
    /// <summary>The first name is that of a root object, or of a copy of a template with that name.</summary>
    public static SceneObject? FindGameObjectByPath(string path)
    {
        var names = path.Split('/');
        return (FindRoot(names[0]) ?? FindRoot(names[0] + "(Clone)")) is { } root ? FindChildByPath(root, names, 1) : null;
    }

    /// <summary>Passes over inactive children.</summary>
    public static SceneObject? FindChildByPath(SceneObject go, string path) => FindChildByPathActive(go, path.Split('/'), 0);

    public static SceneObject? FindChildByPath(SceneObject go, string[] pathArr, int startIndex) => Find(go, pathArr, startIndex, activeOnly: false);

    public static SceneObject? FindChildByPathActive(SceneObject go, string[] pathArr, int startIndex) => Find(go, pathArr, startIndex, activeOnly: true);

    static SceneObject? FindRoot(string name)
    {
        foreach (var scene in Scenes.Loaded.Append(Scenes.Kept))
            foreach (var root in scene.Roots)
                if (root.Object.ActiveSelf && root.Object.Name == name) return root.Object;
        return null;
    }

    static SceneObject? Find(SceneObject? at, string[] names, int start, bool activeOnly)
    {
        for (var i = start; i < names.Length && at is not null; i++)
            if (names[i] != "") at = FindDirect(at, names[i], activeOnly);
        return at;
    }

    static SceneObject? FindDirect(SceneObject at, string name, bool activeOnly)
    {
        foreach (var child in at.Transform.Children)
            if (child.Object.Name == name && (child.Object.ActiveSelf || !activeOnly)) return child.Object;
        return null;
    }
}
