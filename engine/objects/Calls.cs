using System.Reflection;

namespace Engine;

/// <summary>Calls component methods by name, as clips, effects and markup name them.</summary>
static class Calls
{
    static readonly Dictionary<(Type, string), MethodInfo?> Known = [];

    public static bool Send(SceneObject target, string name, object? argument)
    {
        var heard = false;
        for (var i = 0; i < target.Components.Length; i++)
        {
            var component = target.Components[i];
            if (Find(component.GetType(), name) is not { } method) continue;
            heard = true;
            try
            {
                method.Invoke(component, method.GetParameters().Length == 0 ? null : [argument]);
            }
            catch (TargetInvocationException failure)
            {
                Log.Exception(failure.InnerException ?? failure, component);
            }
        }
        return heard;
    }

    static MethodInfo? Find(Type type, string name)
    {
        if (Known.TryGetValue((type, name), out var known)) return known;
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;
        var found = type.GetMethods(any).FirstOrDefault(method => method.Name == name && method.GetParameters().Length <= 1);
        return Known[(type, name)] = found;
    }
}
