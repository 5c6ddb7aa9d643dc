/*
 * Moves components through the stages recorded as flags in Component.Stage. Enter, Attach and the
 * two Refresh methods bring them up through Join, Create and Enable; Disable and End take them
 * down. Join, Create, Enable and Disable test their flag first, so repeated or nested calls do
 * nothing twice. Work on a whole tree goes through Each, and hooks run inside Guard.
 */
namespace Engine;

/// <summary>Brings components through their stages; the only place that calls their life hooks.</summary>
static class Lifecycle
{
    /// <summary>Trees have come into the world: attach all of them, then wake what is active.</summary>
    public static void Enter(params ReadOnlySpan<SceneObject> roots)
    {
        foreach (var root in roots) Each(root, Join);
        foreach (var root in roots)
            if (root.ActiveInHierarchy) Each(root, Create, activeOnly: true);
        // Active trees of all roots have been created by now, so OnEnable in one root can rely on
        // OnCreate in another.
        foreach (var root in roots) Refresh(root);
    }

    /// <summary>Brings every component of the tree to the stage that its object's activity asks for: all are created before any is enabled.</summary>
    public static void Refresh(SceneObject root)
    {
        if (!root.InWorld) return;
        if (root.ActiveInHierarchy)
        {
            Each(root, Create, activeOnly: true);
            Each(root, Enable, activeOnly: true);
        }
        else
        {
            Each(root, Disable);
            Routines.StopUnder(root);
        }
    }

    public static void Refresh(Component component)
    {
        if (!component.Object.InWorld || component.IsDestroyed) return;
        // A component that is switched off is still created on an active object; Enable then
        // returns by itself.
        if (component.Object.ActiveInHierarchy)
        {
            Create(component);
            Enable(component);
        }
        if (!component.Enabled) Disable(component);
    }

    public static void Attach(Component component)
    {
        if (!component.Object.InWorld) return;
        Join(component);
        Refresh(component);
    }

    static void Join(Component component)
    {
        if (component.Stage.Has(Stage.Attached)) return;
        // The flag is set before the hook, so a hook that leads back here finds the step done.
        component.Stage |= Stage.Attached;
        Guard(component, static c => c.CallAttach());
    }

    public static void Quit(SceneObject root) => Each(root, static component => Guard(component, static c => c.CallQuit()));

    static void Create(Component component)
    {
        if (component.Stage.Has(Stage.Created) || component.IsDestroyed) return;
        component.Stage |= Stage.Created;
        Guard(component, static c => c.CallCreate());
    }

    static void Enable(Component component)
    {
        if (!component.Enabled || component.IsDestroyed || component.Stage.Has(Stage.Enabled)) return;
        // Asked again for each component, since a hook earlier in the same pass may have
        // deactivated the object.
        if (!component.Stage.Has(Stage.Created) || !component.Object.ActiveInHierarchy) return;
        component.Stage |= Stage.Enabled;
        // Joined before the hook, so when OnEnable switches its own component off, Disable finds
        // the flag and the list entry to undo.
        World.Current.Steps.Join(component);
        component.Enlist();
        Guard(component, static c => c.CallEnable());
    }

    static void Disable(Component component)
    {
        if (!component.Stage.Has(Stage.Enabled)) return;
        component.Stage &= ~Stage.Enabled;
        World.Current.Steps.Leave(component);
        component.Delist();
        Guard(component, static c => c.CallDisable());
    }

    public static void Destroy(Component component)
    {
        if (component.IsDestroyed) return;
        End(component);
        component.Object.Forget(component);
    }

    public static void Destroy(SceneObject root)
    {
        if (root.IsDestroyed) return;
        // The whole tree is disabled before any OnDestroy runs, and its objects are marked
        // destroyed only after the last hook.
        Each(root, Disable);
        Routines.StopUnder(root);
        Each(root, End);
        root.Transform.LeaveParent();
        MarkDestroyed(root);
    }

    static void End(Component component)
    {
        Disable(component);
        Routines.StopAll(component);
        // A component whose object was never active has only the Attached flag: it gets OnDetach
        // without OnDestroy.
        if (component.Stage.Has(Stage.Created)) Guard(component, static c => c.CallDestroy());
        if (component.Stage.Has(Stage.Attached)) Guard(component, static c => c.CallDetach());
        component.MarkDestroyed();
    }

    static void MarkDestroyed(SceneObject root)
    {
        root.MarkDestroyed();
        foreach (var child in root.Transform.Children) MarkDestroyed(child.Object);
    }

    /// <summary>Visits parents before children; a visit may add, move and remove objects and components. What moves itself elsewhere is left alone from then on.</summary>
    public static void Each(SceneObject root, Action<Component> visit, bool activeOnly = false)
    {
        // Testing the object's own flag is enough, because callers start at an active root and the
        // descent stops at each inactive object.
        if (activeOnly && !root.ActiveSelf) return;
        var place = root.Transform.Parent;
        for (var i = 0; i < root.Components.Length;)
        {
            var component = root.Components[i];
            visit(component);
            if (root.Transform.Parent != place) return;
            // With components T, A, B, a visit that removes A at index 1 moves B there; i stays 1
            // and B is visited next.
            if (i >= root.Components.Length || root.Components[i] == component) i++;   // else another one has moved up to its place
        }
        for (var i = 0; i < root.Transform.ChildCount;)
        {
            var child = root.Transform.Child(i);
            Each(child.Object, visit, activeOnly);
            if (i >= root.Transform.ChildCount || root.Transform.Child(i) == child) i++;
        }
    }

    /// <summary>
    /// A hook that throws is logged and its stage flag stays set, so it is not retried and the pass
    /// goes on.
    /// </summary>
    static void Guard(Component component, Action<Component> call)
    {
        try
        {
            call(component);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, component);
        }
    }
}
