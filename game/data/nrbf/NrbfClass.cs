using System.Collections.Concurrent;
using System.Reflection;

namespace Nrbf;

/// <summary>The name that files have for a class, where it is not the class's own.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class StoredNameAttribute(string name) : Attribute
{
    public string Name => name;
}

/// <summary>A value within an object, as files name it.</summary>
readonly record struct Member(string Name, Type Type);

/// <summary>How objects of a class lie in a file: the class's name and its members in their order.</summary>
/// <remarks>
/// Of the game's own classes the public fields are stored, in the order in which they are declared; of one that has none, such as
/// a row of a table, the properties that can be set.
/// </remarks>
abstract class NrbfClass
{
    /// <summary>The libraries that files name for the game's classes and for those of .NET.</summary>
    public const string Library = "Tansy", SystemLibrary = "mscorlib";

    static readonly ConcurrentDictionary<Type, NrbfClass> Known = [];

    public required string Name { get; init; }
    public required Member[] Members { get; init; }
    public abstract bool IsOwn { get; }

    public abstract object?[] Take(object from);

    /// <param name="values">In the order of the members; null for what the file lacks.</param>
    public abstract object Make(object?[] values);

    public static NrbfClass Of(Type type) => Known.GetOrAdd(type, static type => type.IsGenericType ? Collection(type) : new OwnClass(type)
    {
        Name = type.GetCustomAttribute<StoredNameAttribute>()?.Name ?? type.FullName!,
        Members = [.. OwnClass.PartsOf(type).Select(static part => new Member(part.Name, OwnClass.TypeOf(part)))],
    });

    static NrbfClass Collection(Type type)
    {
        var kind = type.GetGenericTypeDefinition();
        var form = kind == typeof(List<>) ? nameof(List) : kind == typeof(Dictionary<,>) ? nameof(Map) : kind == typeof(KeyValuePair<,>) ? nameof(Pair)
            : throw new NotSupportedException($"Files can't hold a {type}.");
        var make = typeof(NrbfClass).GetMethod(form, BindingFlags.Static | BindingFlags.NonPublic)!.MakeGenericMethod(type.GetGenericArguments());
        return (NrbfClass)make.Invoke(null, [$"{type.Namespace}.{type.Name}[{string.Join(',', type.GetGenericArguments().Select(NameWithLibrary))}]"])!;
    }

    static string NameWithLibrary(Type type) => $"[{Of(type).Name}, {(Of(type).IsOwn ? Library : SystemLibrary)}]";

    static NrbfClass List<T>(string name) => new SystemClass<List<T>>(
        static list => [list.ToArray(), list.Count, 0],
        static values => [.. ((T[])values[0]!).AsSpan(0, (int)values[1]!)])
    {
        Name = name,
        Members = [new("_items", typeof(T[])), new("_size", typeof(int)), new("_version", typeof(int))],
    };

    static NrbfClass Map<TKey, TValue>(string name) where TKey : notnull => new SystemClass<Dictionary<TKey, TValue>>(
        static map => [0, null, map.Count, map.ToArray()],
        static values => new((KeyValuePair<TKey, TValue>[])values[3]!))
    {
        Name = name,
        Members =
        [
            new("Version", typeof(int)), new("Comparer", typeof(object)), new("HashSize", typeof(int)),
            new("KeyValuePairs", typeof(KeyValuePair<TKey, TValue>[])),
        ],
    };

    static NrbfClass Pair<TKey, TValue>(string name) => new SystemClass<KeyValuePair<TKey, TValue>>(
        static pair => [pair.Key, pair.Value],
        static values => new((TKey)values[0]!, (TValue)values[1]!))
    {
        Name = name,
        Members = [new("key", typeof(TKey)), new("value", typeof(TValue))],
    };

    sealed class SystemClass<T>(Func<T, object?[]> take, Func<object?[], T> make) : NrbfClass where T : notnull
    {
        public override bool IsOwn => false;
        public override object?[] Take(object from) => take((T)from);
        public override object Make(object?[] values) => make(values);
    }

    sealed class OwnClass(Type type) : NrbfClass
    {
        readonly MemberInfo[] parts = PartsOf(type);

        public override bool IsOwn => type.Assembly != typeof(object).Assembly;

        public static MemberInfo[] PartsOf(Type type)
        {
            MemberInfo[] parts = type.GetFields(BindingFlags.Public | BindingFlags.Instance);
            if (parts.Length == 0) parts = [.. type.GetProperties(BindingFlags.Public | BindingFlags.Instance).Where(static property => property.CanWrite)];
            return [.. parts.OrderBy(static part => part.MetadataToken)];
        }

        public static Type TypeOf(MemberInfo part) => part is FieldInfo field ? field.FieldType : ((PropertyInfo)part).PropertyType;

        public override object?[] Take(object from) =>
            Array.ConvertAll(parts, part => part is FieldInfo field ? field.GetValue(from) : ((PropertyInfo)part).GetValue(from));

        /// <summary>What an older file lacks stays as in a fresh object, so that its owner finds no hole.</summary>
        public override object Make(object?[] values)
        {
            var made = Activator.CreateInstance(type)!;
            for (var i = 0; i < parts.Length; i++)
            {
                if (values[i] is not { } value) continue;
                if (parts[i] is FieldInfo field) field.SetValue(made, value);
                else ((PropertyInfo)parts[i]).SetValue(made, value);
            }
            return made;
        }
    }
}
