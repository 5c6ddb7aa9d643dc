using System.Runtime.InteropServices;

namespace Engine;

/// <summary>An object of a scene: a name, a place in the tree, and the components that make it something.</summary>
public sealed class SceneObject : Living
{
    readonly List<Component> components = [];
    bool activeSelf = true;
    Scene? scene;

    /// <summary>A new object at the top of the active scene, or under a parent; with a rectangle for interfaces if asked.</summary>
    public SceneObject(string name = "Object", Transform? parent = null, bool rectangle = false)
        : this(name, rectangle)
    {
        if (parent is not null) Transform.SetParent(parent, keepWorld: false);
        else Enter(Scenes.Active);
    }

    SceneObject(string name, bool rectangle)
    {
        Name = name;
        Transform = rectangle ? new RectTransform() : new Transform();
        Transform.JoinObject(this);
        components.Add(Transform);
    }

    /// <summary>An object outside the world: nothing in it wakes. Templates are made of these.</summary>
    public static SceneObject Blueprint(string name, bool rectangle = false) => new(name, rectangle);

    public Transform Transform { get; }

    /// <summary>The object's rectangle; an error on one that has none.</summary>
    public RectTransform Rect => Transform as RectTransform
        ?? throw new InvalidOperationException($"\"{Name}\" has no rectangle. Create it with one.");

    public ReadOnlySpan<Component> Components => CollectionsMarshal.AsSpan(components);

    /// <summary>The scene that holds the object; null for a blueprint.</summary>
    public Scene? Scene => Transform.Parent is { } parent ? parent.Object.Scene : scene;

    internal bool InWorld => Scene is not null && !IsDestroyed;

    [Authored] public int Layer { get; set; }
    [Authored] public string Tag { get; set; } = Tags.Untagged;

    /// <summary>The object's own flag; it is active when all its ancestors are too.</summary>
    public bool ActiveSelf
    {
        get => activeSelf;
        set
        {
            if (activeSelf == value) return;
            activeSelf = value;
            if (Transform.Parent is { Object.ActiveInHierarchy: false }) return;
            Lifecycle.Refresh(this);
        }
    }

    public bool ActiveInHierarchy
    {
        get
        {
            if (!activeSelf || IsDestroyed) return false;
            return Transform.Parent is { } parent ? parent.Object.ActiveInHierarchy : scene is not null;
        }
    }

    public T Add<T>() where T : Component, new() => (T)Add(new T());

    public Component Add(Type type) => Add((Component)Activator.CreateInstance(type)!);

    Component Add(Component component)
    {
        component.JoinObject(this);
        components.Add(component);
        Lifecycle.Attach(component);
        return component;
    }

    /// <summary>The first component of the type or of one derived from it.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T found) return found;
        return null;
    }

    public T GetOrAdd<T>() where T : Component, new() => Get<T>() ?? Add<T>();

    /// <summary>Every component of the type on this object alone.</summary>
    public void GetAll<T>(List<T> into) where T : class
    {
        foreach (var component in components)
            if (component is T found) into.Add(found);
    }

    /// <summary>The first component of the type on this object or below it, depth first.</summary>
    public T? GetBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !ActiveInHierarchy) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in Transform.Children)
            if ((inactiveToo || child.Object.activeSelf) && child.Object.GetBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>Every component of the type on this object and below it, depth first.</summary>
    public void GetAllBelow<T>(List<T> into, bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !activeSelf) return;
        GetAll(into);
        foreach (var child in Transform.Children) child.Object.GetAllBelow(into, inactiveToo);
    }

    public List<T> GetAllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        GetAllBelow(found, inactiveToo);
        return found;
    }

    /// <summary>The nearest component of the type on this object or an ancestor.</summary>
    public T? GetAbove<T>() where T : class
    {
        for (var at = Transform; at is not null; at = at.Parent)
            if (at.Object.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>A deep copy named "...(Clone)": authored values only, references into the tree turned to the copy's own parts.</summary>
    public SceneObject Copy(Transform? parent = null, bool keepWorld = false)
    {
        var copy = Twin();
        copy.Name = Name + "(Clone)";
        if (parent is not null) copy.Transform.SetParent(parent, keepWorld);
        else copy.Enter(Scenes.Active);
        return copy;
    }

    /// <summary>A copy outside the world.</summary>
    internal SceneObject Twin()
    {
        var copies = new Dictionary<object, object>();
        var copy = CopyTree(copies);
        foreach (var (from, to) in copies) Authoring.Copy(from, to, copies);
        return copy;
    }

    SceneObject CopyTree(Dictionary<object, object> copies)
    {
        var copy = new SceneObject(Name, Transform is RectTransform) { activeSelf = activeSelf };
        copies[this] = copy;
        copies[Transform] = copy.Transform;
        foreach (var component in components)
        {
            if (component == Transform || component.IsDestroyed) continue;
            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            twin.JoinObject(copy);
            copy.components.Add(twin);
            copies[component] = twin;
        }
        foreach (var child in Transform.Children) child.Object.CopyTree(copies).Transform.SetParent(copy.Transform, keepWorld: false);
        return copy;
    }

    /// <summary>Removes the object and all below it at the end of the frame; children that move out before survive.</summary>
    public void Destroy() => World.Current.Doomed.Add(this);

    public void DestroyNow() => Lifecycle.Destroy(this);

    /// <summary>Makes the object survive the loading of other scenes.</summary>
    public void Keep()
    {
        Transform.SetParent(null);
        MoveTo(Scenes.Kept);
    }

    /// <summary>Calls the method of that name, with no argument or with the given one, on every component that has it.</summary>
    public bool Call(string method, object? argument = null) => Calls.Send(this, method, argument);

    internal void Enter(Scene home)
    {
        scene = home;
        home.RootList.Add(Transform);
        Lifecycle.Enter(this);
    }

    internal void MoveTo(Scene? home)
    {
        if (scene == home) return;
        scene?.RootList.Remove(Transform);
        scene = home;
        home?.RootList.Add(Transform);
    }

    internal void Forget(Component component) => components.Remove(component);

    internal void MarkDestroyed() => IsDestroyed = true;
}
