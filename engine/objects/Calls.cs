using System.Reflection;
using Engine.Content;

namespace Engine;

/// <summary>Calls component methods by name, as clips, effects and markup name them.</summary>
static class Calls
{
    static readonly Dictionary<(Type, string, bool), MethodInfo?> Known = [];

    public static bool Send(SceneObject target, string name, object? argument)
    {
        var heard = false;
        for (var i = 0; i < target.Components.Length; i++)
        {
            var component = target.Components[i];
            if (Find(component.GetType(), name, argument is not null) is not { } method) continue;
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

    /// <summary>Private methods count too, also those of base types. Of two with the same name the one that suits the call is meant.</summary>
    static MethodInfo? Find(Type type, string name, bool withArgument)
    {
        if (Known.TryGetValue((type, name, withArgument), out var known)) return known;
        const BindingFlags declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
        MethodInfo? found = null;
        for (var at = type; at is not null && found is null; at = at.BaseType)
            found = at.GetMember(name, MemberTypes.Method, declared).Cast<MethodInfo>().Where(static method => method.GetParameters().Length <= 1)
                .MaxBy(method => method.GetParameters().Length == (withArgument ? 1 : 0));
        return Known[(type, name, withArgument)] = found;
    }
}
