using System.Collections;

namespace Engine;

/// <summary>A piece of behaviour or looks on a scene object.</summary>
/// <remarks>
/// The life of a component: attached (it has come into the world, active or not), created (once, when its object is first
/// active), enabled, started (before its first step), fixed steps, updates, late updates, disabled, destroyed, detached.
/// </remarks>
public abstract class Component : Living
{
    bool enabled = true;
    internal Stage Stage;
    internal Hooks Hooks;
    internal StepSlots Slots = StepSlots.None;

    public SceneObject Object { get; private set; } = null!;
    public Transform Transform => Object.Transform;

    /// <summary>The component's own switch; it works only while its object is active too.</summary>
    [Authored]
    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value) return;
            enabled = value;
            if (Object is not null) Lifecycle.Refresh(this);
        }
    }

    /// <summary>Enabled, created and on an active object.</summary>
    public bool IsRunning => Stage.Has(Stage.Enabled);

    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Runs the routine to its first wait now; it ends with its object's destruction or deactivation.</summary>
    public Routine StartRoutine(IEnumerator steps) => Routines.Start(this, steps);

    public void StopRoutines() => Routines.StopAll(this);

    /// <summary>Removes the component at the end of the frame.</summary>
    public void Destroy() => World.Current.Doomed.Add(this);

    public void DestroyNow() => Lifecycle.Destroy(this);

    protected virtual void OnAttach() { }
    protected virtual void OnCreate() { }
    protected virtual void OnEnable() { }
    protected virtual void OnStart() { }
    protected virtual void OnFixedStep() { }
    protected virtual void OnUpdate() { }

    /// <summary>After updates and routines, before late updates: clips, skeletons and particles move here.</summary>
    protected virtual void OnAnimate() { }
    protected virtual void OnLateUpdate() { }
    protected virtual void OnDisable() { }
    protected virtual void OnDestroy() { }
    protected virtual void OnDetach() { }

    /// <summary>The parent, an ancestor or the own place among the siblings has changed.</summary>
    protected virtual void OnHierarchyChanged() { }

    /// <summary>The program is about to end; every object still stands.</summary>
    protected virtual void OnQuit() { }

    internal void JoinObject(SceneObject owner)
    {
        Object = owner;
        Name = owner.Name;
        Hooks = HookTable.Of(GetType());
    }

    /// <summary>For engine parts that keep lists of their running components, so that no subclass can forget to tell them.</summary>
    internal virtual void Enlist() { }
    internal virtual void Delist() { }

    internal void MarkDestroyed() => IsDestroyed = true;

    internal void CallAttach() => OnAttach();
    internal void CallCreate() => OnCreate();
    internal void CallEnable() => OnEnable();
    internal void CallStart() => OnStart();
    internal void CallFixedStep() => OnFixedStep();
    internal void CallUpdate() => OnUpdate();
    internal void CallAnimate() => OnAnimate();
    internal void CallLateUpdate() => OnLateUpdate();
    internal void CallDisable() => OnDisable();
    internal void CallDestroy() => OnDestroy();
    internal void CallDetach() => OnDetach();
    internal void CallHierarchyChanged() => OnHierarchyChanged();
    internal void CallQuit() => OnQuit();
}

[Flags]
enum Stage : byte
{
    New = 0,
    Attached = 1,
    Created = 2,
    Enabled = 4,
    Started = 8,
}

/// <summary>Like <see cref="Enum.HasFlag"/>, which allocates as long as its caller is not compiled for speed.</summary>
static class FlagTests
{
    public static bool Has(this Stage reached, Stage stage) => (reached & stage) != 0;
    public static bool Has(this Hooks all, Hooks hook) => (all & hook) != 0;
}
