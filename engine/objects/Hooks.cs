/*
 * Finds by reflection which step methods a component type overrides and caches the answer as
 * flags, which Component.JoinObject stores in each component.
 */
using System.Collections.Concurrent;
using System.Reflection;

namespace Engine;

/// <summary>Which per-frame steps a component type has, so that nothing is called that does nothing.</summary>
[Flags]
enum Hooks : byte
{
    None = 0,
    Start = 1,
    FixedStep = 2,
    Update = 4,
    LateUpdate = 8,
    HierarchyChanged = 16,
    Animate = 32,
}

static class HookTable
{
    static readonly ConcurrentDictionary<Type, Hooks> Known = [];

    /// <summary>
    /// Two threads that miss together both search, but they store the same flags.
    /// </summary>
    public static Hooks Of(Type type) => Known.TryGetValue(type, out var hooks) ? hooks : Known[type] = Find(type);

    static Hooks Find(Type type)
    {
        return Overrides("OnStart", Hooks.Start) | Overrides("OnFixedStep", Hooks.FixedStep) | Overrides("OnUpdate", Hooks.Update)
            | Overrides("OnLateUpdate", Hooks.LateUpdate) | Overrides("OnHierarchyChanged", Hooks.HierarchyChanged)
            | Overrides("OnAnimate", Hooks.Animate);

        // Component as the declaring type means that no subclass has its own version. The names
        // must match Component's methods, or the lookup gives null and throws.
        Hooks Overrides(string name, Hooks hook) =>
            type.GetMethod(name, BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)!.DeclaringType == typeof(Component)
                ? Hooks.None
                : hook;
    }
}
