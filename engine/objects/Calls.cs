using System.Reflection;
using Engine.Content;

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
                method.Invoke(component, method.GetParameters() is [var wanted] ? [Fit(argument, wanted.ParameterType)] : null);
            }
            catch (Exception failure)
            {
                Log.Exception(failure is TargetInvocationException { InnerException: { } inner } ? inner : failure, component);
            }
        }
        return heard;
    }

    /// <summary>Clips and markup hold arguments as text, whatever the method takes.</summary>
    static object? Fit(object? argument, Type wanted) =>
        argument is string text && !wanted.IsInstanceOfType(text) ? Values.Parse(wanted, text) : argument;

    static MethodInfo? Find(Type type, string name)
    {
        if (Known.TryGetValue((type, name), out var known)) return known;
        const BindingFlags any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.FlattenHierarchy;
        var found = type.GetMethods(any).FirstOrDefault(method => method.Name == name && method.GetParameters().Length <= 1);
        return Known[(type, name)] = found;
    }
}
