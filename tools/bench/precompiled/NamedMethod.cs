using System.Reflection;

namespace Bench;

/// <summary>A method as one process tells another of it, and as a profile names it.</summary>
/// <param name="Owner">With all its types, as "Dictionary&lt;int, string&gt;".</param>
/// <param name="Written">As the source says it, with types yet to be chosen.</param>
/// <param name="Own">The method's own types, as of "Select&lt;int, string&gt;".</param>
readonly record struct NamedMethod(Type Owner, MethodBase Written, Type[] Own)
{
    const char Between = '\t';

    /// <summary>The parts of the program that it speaks of.</summary>
    public string Assemblies => string.Join(';', Own.Prepend(Owner).SelectMany(WithArguments).Select(static type => type.Assembly.GetName().Name).Distinct());

    public static string Write(MethodBase method)
    {
        var arguments = method.IsGenericMethod ? method.GetGenericArguments() : [];
        return string.Join(Between, [method.DeclaringType!.AssemblyQualifiedName!, method.MetadataToken.ToString(), .. arguments.Select(static type => type.AssemblyQualifiedName!)]);
    }

    /// <returns>Null for what was only made while the other process ran.</returns>
    public static NamedMethod? Read(string line)
    {
        var parts = line.Split(Between);
        var types = Array.ConvertAll([parts[0], .. parts[2..]], Type.GetType);
        return types.Contains(null) ? null : new(types[0]!, types[0]!.Module.ResolveMethod(int.Parse(parts[1]))!, types[1..]!);
    }

    static IEnumerable<Type> WithArguments(Type type) => type.HasElementType ? WithArguments(type.GetElementType()!) : type.GetGenericArguments().SelectMany(WithArguments).Prepend(type);
}
