using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A set of root objects that were loaded together and leave together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<Transform> RootList = [];
    readonly List<SceneObject> hidden = [];

    public string Name { get; } = name;
    public bool IsLoaded { get; internal set; } = true;
    public ReadOnlySpan<Transform> Roots => CollectionsMarshal.AsSpan(RootList);

    /// <summary>Takes the scene out of sight and puts its objects to rest, until it is shown again.</summary>
    public void Hide()
    {
        foreach (var root in RootList.ToArray())
        {
            if (!root.Object.Alive() || !root.Object.ActiveSelf) continue;
            hidden.Add(root.Object);
            root.Object.ActiveSelf = false;
        }
    }

    /// <summary>Brings back what <see cref="Hide"/> has hidden; what was inactive before stays so.</summary>
    public void Show()
    {
        foreach (var root in hidden.ToArray())
            if (root.Alive()) root.ActiveSelf = true;
        hidden.Clear();
    }
}

/// <summary>The scenes of the world.</summary>
public static class Scenes
{
    static SceneList List => World.Current.Scenes;

    /// <summary>The scene that new objects join.</summary>
    public static Scene Active
    {
        get => List.Active;
        set => List.Active = value;
    }

    public static IReadOnlyList<Scene> Loaded => List.Loaded;

    /// <summary>Holds what survives the loading of scenes.</summary>
    public static Scene Kept => List.Kept;

    /// <summary>The newest loaded scene of that name.</summary>
    public static Scene? Find(string name) => List.Loaded.FindLast(scene => scene.Name == name);

    /// <summary>An empty scene beside the others; it does not become the active one.</summary>
    public static Scene Create(string name)
    {
        var scene = new Scene(name);
        List.Loaded.Add(scene);
        return scene;
    }

    /// <summary>Loads a scene from its file. It takes the place of all others, or joins them.</summary>
    public static SceneLoad Load(string name, bool additive = false) => new(name, additive);

    /// <summary>Brings the file's objects into the world together: all are created before any is enabled or started.</summary>
    internal static Scene Begin(string name, SceneObject[] roots, bool additive)
    {
        var scene = Create(name);
        if (!additive)
        {
            Active = scene;
            foreach (var other in List.Loaded.Where(other => other != scene).ToArray()) Unload(other);
        }
        foreach (var root in roots) root.MoveTo(scene);
        Lifecycle.Enter(roots);
        return scene;
    }

    /// <summary>Destroys the scene's objects at once.</summary>
    public static void Unload(Scene scene)
    {
        while (scene.RootList.Count > 0) scene.RootList[^1].Object.DestroyNow();
        scene.IsLoaded = false;
        List.Loaded.Remove(scene);
        if (List.Active == scene) List.Active = List.Loaded.Count > 0 ? List.Loaded[^1] : Create("Empty");
    }

    /// <summary>The first active object with this name, looked for from the top of every scene; a path of names goes down from there.</summary>
    /// <param name="suits">Others of that name are passed over.</param>
    public static SceneObject? FindObject(string path, bool inactiveToo = false, Predicate<SceneObject>? suits = null)
    {
        foreach (var root in List.AllRoots())
        {
            if (!inactiveToo && !root.Object.ActiveSelf) continue;
            if (Search(root, path, inactiveToo, suits) is { } found) return found;
        }
        return null;
    }

    /// <summary>Every component of the type in all scenes.</summary>
    public static List<T> FindAll<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in List.AllRoots()) root.Object.GetAllBelow(found, inactiveToo);
        return found;
    }

    static SceneObject? Search(Transform at, string path, bool inactiveToo, Predicate<SceneObject>? suits)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path.AsSpan() : path.AsSpan(0, slash);
        if (first.SequenceEqual(at.Object.Name))
        {
            var found = slash < 0 ? at : at.Find(path[(slash + 1)..]);
            if (found is not null && (inactiveToo || found.Object.ActiveInHierarchy) && suits?.Invoke(found.Object) != false) return found.Object;
        }
        foreach (var child in at.Children)
            if ((inactiveToo || child.Object.ActiveSelf) && Search(child, path, inactiveToo, suits) is { } below) return below;
        return null;
    }
}

sealed class SceneList
{
    public readonly List<Scene> Loaded = [new Scene("Start")];
    public readonly Scene Kept = new("Kept");
    public Scene Active;

    public SceneList() => Active = Loaded[0];

    /// <summary>The top of every tree, as it is now; the caller may change the scenes while it goes through them.</summary>
    public List<Transform> AllRoots() => [.. Loaded.SelectMany(static scene => scene.RootList), .. Kept.RootList];
}
