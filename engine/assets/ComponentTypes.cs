using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Xml.Linq;

namespace Engine.Content;

/// <summary>The component classes by the names that markup uses.</summary>
/// <remarks>
/// The build notes where the classes lie that content uses. So the running game looks up these few, and goes through all
/// types only for a name that is not among them.
/// </remarks>
public static class ComponentTypes
{
    public const string IndexFile = "components.txt";

    static readonly ConcurrentDictionary<string, Type> Known = [];
    static Dictionary<string, string> index = [];
    static ILookup<string, Type>? all;

    /// <summary>Every class that markup can name.</summary>
    public static IEnumerable<Type> All => (all ??= FindAll()).SelectMany(static named => named);

    internal static void UseIndex(string file)
    {
        if (!File.Exists(file)) return;
        index = File.ReadLines(file).TakeWhile(static line => line.Length > 0)   // what no content uses follows, for people
            .Select(static line => line.Split('\t')).ToDictionary(static parts => parts[0], static parts => parts[1]);

        // Content also names layers, which a program's part defines as it is loaded: that must come before the first file is read.
        foreach (var place in index.Values.DistinctBy(static place => place[place.IndexOf(',')..]))
            if (Type.GetType(place) is { } type) RuntimeHelpers.RunModuleConstructor(type.Module.ModuleHandle);
    }

    /// <summary>The class that the element names. Where several share a name, the full one tells them apart: "Engine.UI.Text".</summary>
    internal static Type Of(XElement element)
    {
        var name = element.Name.LocalName;
        return Known.TryGetValue(name, out var known) ? known : Known[name] = (index.TryGetValue(name, out var place) ? Type.GetType(place) : null) ?? Search(element, name);
    }

    static Type Search(XElement element, string name)
    {
        all ??= FindAll();
        var found = all[name[(name.LastIndexOf('.') + 1)..]].Where(type => !name.Contains('.') || type.FullName == name).ToList();
        return found.Count switch
        {
            1 => found[0],
            0 => throw new ContentException(element, $"There is no component \"{name}\".{Guess.Of(name, all.Select(static named => named.Key))}"),
            _ => throw new ContentException(element, $"\"{name}\" can be {string.Join(" or ", found.Select(static type => type.FullName))}. Write the full name."),
        };
    }

    static ILookup<string, Type> FindAll() => AppDomain.CurrentDomain.GetAssemblies()
        .Where(static assembly => assembly == typeof(Component).Assembly || References(assembly, typeof(Component).Assembly))
        .SelectMany(static assembly => assembly.GetTypes())
        .Where(static type => type.IsSubclassOf(typeof(Component)) && type is { IsAbstract: false, ContainsGenericParameters: false } && !type.IsAssignableTo(typeof(Transform)))
        .ToLookup(static type => type.Name);

    static bool References(Assembly assembly, Assembly other) =>
        Array.Exists(assembly.GetReferencedAssemblies(), name => name.Name == other.GetName().Name);
}
