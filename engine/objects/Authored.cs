using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Marks a field or property that content files set and that copies take over; all else is run-time state.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AuthoredAttribute : Attribute
{
    /// <summary>A content file that leaves this member out is refused.</summary>
    public bool Required { get; init; }
}

/// <summary>A plain value object inside an authored member, such as an entry of a list: copied member by member.</summary>
public interface IAuthoredValue;

/// <summary>One authored member of a type.</summary>
/// <remarks>Accessors that the compiler wrote are passed over: thousands of members are copied for a panel, and each accessor would have to be compiled first.</remarks>
public sealed class AuthoredMember
{
    readonly PropertyInfo? property;
    readonly FieldInfo? read, written;

    internal AuthoredMember(MemberInfo member)
    {
        property = member as PropertyInfo;
        read = member as FieldInfo ?? FieldBehind(property!.GetMethod!);
        written = member as FieldInfo ?? FieldBehind(property!.SetMethod!);
        Name = member.Name;
        Type = property?.PropertyType ?? read!.FieldType;
        Required = member.GetCustomAttribute<AuthoredAttribute>()!.Required;
    }

    public string Name { get; }
    public Type Type { get; }
    public bool Required { get; }

    static FieldInfo? FieldBehind(MethodInfo accessor) =>
        accessor.IsDefined(typeof(CompilerGeneratedAttribute)) ? accessor.DeclaringType!.GetField($"<{accessor.Name[4..]}>k__BackingField", BindingFlags.Instance | BindingFlags.NonPublic) : null;

    public object? Read(object owner) => read is not null ? read.GetValue(owner) : property!.GetValue(owner);

    public void Write(object owner, object? value)
    {
        if (written is not null) written.SetValue(owner, value);
        else property!.SetValue(owner, value);
    }
}

/// <summary>The authored members of each type, inherited ones first.</summary>
public static class Authoring
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly ConcurrentDictionary<Type, AuthoredMember[]> Known = [];

    public static IReadOnlyList<AuthoredMember> Members(Type type) => Of(type);

    internal static AuthoredMember[] Of(Type type) => Known.TryGetValue(type, out var members) ? members : Known.GetOrAdd(type, Find(type));   // each type has one set, whichever thread is first

    static AuthoredMember[] Find(Type type)
    {
        var inherited = type.BaseType is { } parent && parent != typeof(object) ? Of(parent) : [];
        var own = ((MemberInfo[])[.. type.GetProperties(Declared), .. type.GetFields(Declared)])   // to know all methods, too, takes megabytes
            .Where(static member => member.IsDefined(typeof(AuthoredAttribute), inherit: false))
            .Select(member => new AuthoredMember(member));
        return [.. inherited, .. own];
    }

    /// <summary>Copies every authored member; references into the copied tree are turned to their copies.</summary>
    internal static void Copy(object from, object to, Dictionary<object, object> copies)
    {
        foreach (var member in Of(from.GetType()))
        {
            var value = Turn(member.Read(from), copies);
            if (!Equals(value, member.Read(to))) member.Write(to, value);   // most members are as a new object has them
        }
    }

    static object? Turn(object? value, Dictionary<object, object> copies) => value switch
    {
        null or string or ValueType => value,
        Living => copies.GetValueOrDefault(value, value),
        Array array => TurnArray(array, copies),
        IList list => TurnList(list, copies),
        IAuthoredValue => TurnValue(value, copies),
        _ => value,
    };

    static Array TurnArray(Array array, Dictionary<object, object> copies)
    {
        var copy = (Array)array.Clone();
        for (var i = 0; i < copy.Length; i++) copy.SetValue(Turn(copy.GetValue(i), copies), i);
        return copy;
    }

    static IList TurnList(IList list, Dictionary<object, object> copies)
    {
        var copy = (IList)Activator.CreateInstance(list.GetType())!;
        foreach (var item in list) copy.Add(Turn(item, copies));
        return copy;
    }

    static object TurnValue(object value, Dictionary<object, object> copies)
    {
        var copy = Activator.CreateInstance(value.GetType())!;
        Copy(value, copy, copies);
        return copy;
    }
}
