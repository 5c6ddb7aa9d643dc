using System.Collections.Concurrent;
using System.Reflection;
using System.Text.RegularExpressions;
using Lua;

namespace Vxf;

/// <summary>Gives scripts the public static members of the game's "...Export" classes, and nothing else of the program.</summary>
/// <remarks>
/// A class is looked up when a script first names it, an operation is bound when it is first used: start-up pays for neither. <see cref="BindAhead"/> spares later frames both.
/// A new export class needs no entry anywhere.
/// </remarks>
public static partial class LuaExports
{
    static readonly string[] UsualNamespaces = ["", "Vxf.", "Vxf.UI."];
    static readonly string[] NamedOtherwise = ["BuyResultService"];
    const BindingFlags Offered = BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy;

    static readonly ConcurrentDictionary<(Type, string), LuaFunction> Bound = [];

    public static void Install(LuaState state) => state.Environment.Metatable = new LuaTable
    {
        ["__index"] = new LuaFunction("global", static (call, _) =>
        {
            var found = LuaValue.Nil;
            if (call.GetArgument(1).TryRead<string>(out var name) && IsExport(name) && Find(name) is { } type)
                call.GetArgument<LuaTable>(0)[name] = found = Open(type);
            return new(call.Return(found));
        }),
        ["__metatable"] = "the game's own",   // a script that set another one would lose the exports
    };

    public static bool IsExport(string name) => name.EndsWith("Export") || NamedOtherwise.Contains(name);

    /// <summary>Every class that scripts can name.</summary>
    public static IEnumerable<Type> All => typeof(LuaExports).Assembly.GetTypes().Where(static type => IsExport(type.Name) && Find(type.Name) == type);

    /// <summary>What scripts can use of a class.</summary>
    public static IEnumerable<MemberInfo> Members(Type type) => type.GetMembers(Offered).Where(static member => member.DeclaringType != typeof(object));

    /// <summary>A class of the game by its name alone. To go through all classes takes long, so the usual places come first.</summary>
    public static Type? Find(string name) =>
        UsualNamespaces.Select(space => typeof(LuaExports).Assembly.GetType(space + name)).FirstOrDefault(static type => type is not null)
        ?? Array.Find(typeof(LuaExports).Assembly.GetTypes(), type => type.Name == name && !type.IsNested);

    /// <summary>The class as a table: operations and constants settle in it as they are used, variables are asked for each time.</summary>
    public static LuaTable Open(Type type) => new()
    {
        Metatable = new LuaTable
        {
            ["__index"] = new LuaFunction(type.Name, (call, _) =>
            {
                var name = call.GetArgument<string>(1);
                var value = Read(type, name, out var settled);
                if (settled) call.GetArgument<LuaTable>(0)[name] = value;
                return new(call.Return(value));
            }),
            ["__newindex"] = new LuaFunction(type.Name, (call, _) =>
            {
                Write(type, call.GetArgument<string>(1), call.GetArgument(2));
                return new(call.Return());
            }),
        },
    };

    /// <summary>Binds all operations that a script calls. Any thread can do it.</summary>
    public static void BindAhead(string script)
    {
        foreach (Match named in Operation().Matches(script))
            if (Find(named.Groups[1].Value) is { } type && type.GetMember(named.Groups[2].Value, MemberTypes.Method, Offered).Length > 0) Read(type, named.Groups[2].Value, out _);
    }

    [GeneratedRegex(@"\b(\w+Export)\.(\w+)\(")]
    private static partial Regex Operation();

    static LuaValue Read(Type type, string name, out bool settled)
    {
        settled = true;
        if (Bound.TryGetValue((type, name), out var bound)) return bound;
        var members = type.GetMember(name, Offered).Where(static member => member.DeclaringType != typeof(object)).ToArray();
        switch (members.FirstOrDefault())
        {
            case MethodInfo:
                return Bound[(type, name)] = LuaOperation.Bind($"{type.Name}.{name}", [.. members.Cast<MethodInfo>()]);
            case FieldInfo field:
                settled = field.IsLiteral || field.IsInitOnly;
                return LuaForm.Of(field.FieldType).ToLua(field.GetValue(null));
            case PropertyInfo property:
                settled = false;
                return LuaForm.Of(property.PropertyType).ToLua(property.GetValue(null));
            case Type { IsEnum: true } choice:
                var names = new LuaTable();
                foreach (var option in Enum.GetNames(choice)) names[option] = Convert.ToDouble(Enum.Parse(choice, option));
                return names;
            default:
                return LuaValue.Nil;
        }
    }

    static void Write(Type type, string name, LuaValue value)
    {
        if (type.GetField(name, Offered) is { IsInitOnly: false, IsLiteral: false } field) field.SetValue(null, LuaForm.Of(field.FieldType).ToObject(value));
        else if (type.GetProperty(name, Offered) is { CanWrite: true } property) property.SetValue(null, LuaForm.Of(property.PropertyType).ToObject(value));
        else throw new ArgumentException($"{type.Name} has no variable \"{name}\".");
    }
}
