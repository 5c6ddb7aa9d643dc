/*
 * Converts values between the game's types and those of Lua, with one form object for each type.
 * Of finds a form or builds one and keeps it; LuaForm<T>.Current holds the same object for code
 * that knows the type when it is compiled. Such code uses Give and Take, while reflection goes
 * through ToLua and ToObject, which box. Takes is the test to make before a conversion, since the
 * conversions themselves check little. Whole numbers too large for a script's number travel as
 * WideNumber objects.
 */
using System.Collections;
using System.Numerics;
using Lua;

namespace Vxf;

/// <summary>How the values of a type look in scripts, and how they come back.</summary>
/// <remarks>What scripts can't look into, such as scene objects and messages, they hold as handles that come back unchanged.</remarks>
abstract class LuaForm(LuaValueType kind, params LuaValueType[] others)
{
    /// <summary>
    /// Forms that need their own conversion; Of adds the others to the same dictionary. The first
    /// Lua type of each is its exact match, those at the end are accepted as well: a string
    /// parameter matches a string exactly, but also takes nil or a number. An object is given by
    /// the form of its runtime type, so a boxed int reaches the script as a number.
    /// </summary>
    static readonly Dictionary<Type, LuaForm> Known = new LuaForm[]
    {
        new LuaForm<bool>(LuaValueType.Boolean, static value => value, static value => value.ToBoolean(), LuaValueType.Nil),
        new LuaForm<string?>(LuaValueType.String, static value => value is null ? LuaValue.Nil : value, Text, LuaValueType.Nil, LuaValueType.Number),
        new LuaForm<float>(LuaValueType.Number, static value => value, static value => (float)value.Read<double>()),
        new LuaForm<double>(LuaValueType.Number, static value => value, static value => value.Read<double>()),
        new LuaForm<sbyte>(LuaValueType.Number, static value => value, static value => (sbyte)Whole(value)),
        new LuaForm<byte>(LuaValueType.Number, static value => value, static value => (byte)Whole(value)),
        new LuaForm<short>(LuaValueType.Number, static value => value, static value => (short)Whole(value)),
        new LuaForm<ushort>(LuaValueType.Number, static value => value, static value => (ushort)Whole(value)),
        new LuaForm<int>(LuaValueType.Number, static value => value, static value => (int)Whole(value)),
        new LuaForm<uint>(LuaValueType.Number, static value => value, static value => (uint)Whole(value)),
        new LuaForm<long>(LuaValueType.Number, static value => WideNumber.ToLua(value),
            static value => (long)WideNumber.Read(value), LuaValueType.UserData),
        new LuaForm<ulong>(LuaValueType.Number, static value => WideNumber.ToLua(value),
            static value => (ulong)WideNumber.Read(value), LuaValueType.UserData),
        new LuaForm<byte[]?>(LuaValueType.String, static value => value is null ? LuaValue.Nil : LuaByteString.FromBytes(value),
            static value => value.Type == LuaValueType.Nil ? null : LuaByteString.ToBytes(value.Read<string>()), LuaValueType.Nil),
        new LuaForm<LuaTable?>(LuaValueType.Table, static value => value is null ? LuaValue.Nil : value, Reference<LuaTable>, LuaValueType.Nil),
        new LuaForm<LuaFunction?>(LuaValueType.Function, static value => value is null ? LuaValue.Nil : value, Reference<LuaFunction>, LuaValueType.Nil),
        new LuaForm<LuaValue>(LuaValueType.Nil, static value => value, static value => value, Enum.GetValues<LuaValueType>()),
        new LuaForm<object?>(LuaValueType.LightUserData, static value => value is null ? LuaValue.Nil : Of(value.GetType()).ToLua(value),
            static value => value.Type == LuaValueType.Nil ? null : value.Read<object>(), Enum.GetValues<LuaValueType>()),
        new LuaForm<Vector2>(LuaValueType.Table, static value => new LuaTable { ["x"] = value.X, ["y"] = value.Y },
            static value => new Vector2(Coordinate(value, "x"), Coordinate(value, "y"))),
        new LuaForm<Vector3>(LuaValueType.Table, static value => new LuaTable { ["x"] = value.X, ["y"] = value.Y, ["z"] = value.Z },
            static value => new Vector3(Coordinate(value, "x"), Coordinate(value, "y"), Coordinate(value, "z"))),
    }.ToDictionary(static form => form.Type);

    /// <summary>
    /// One bit for each Lua type that is accepted, so that Takes needs a single test. For bool
    /// these are the bits of Boolean and Nil.
    /// </summary>
    readonly int accepted = others.Aggregate(1 << (int)kind, static (all, other) => all | 1 << (int)other);

    /// <summary>What an error names when something else was given.</summary>
    public virtual string Wanted => LuaValue.ToString(kind);

    protected abstract Type Type { get; }

    public abstract LuaValue ToLua(object? value);
    public abstract object? ToObject(LuaValue value);

    /// <summary>Whether the value can be taken for one of this type; exactly, or with the help that scripts are used to.</summary>
    public virtual bool Takes(LuaValue value, bool exactly = false) => exactly ? value.Type == kind : (accepted & 1 << (int)value.Type) != 0;

    /// <summary>
    /// The order of the cases matters, because the handle form at the end fits whatever is left. An
    /// int[] becomes a ListForm of int[] and int, a List&lt;string&gt; one of List&lt;string&gt;
    /// and string. A parameter declared as IList&lt;T&gt; is a handle, since that interface does
    /// not extend the plain IList.
    /// </summary>
    public static LuaForm Of(Type type)
    {
        // Forms are also asked for by background threads, when operations are bound ahead or
        // compiled, and a Dictionary does not bear a write beside other use.
        lock (Known)
        {
            if (Known.TryGetValue(type, out var known)) return known;
            var form = type.IsEnum ? typeof(EnumForm<>).MakeGenericType(type)
                : type.IsArray ? typeof(ListForm<,>).MakeGenericType(type, type.GetElementType()!)
                : type.IsAssignableTo(typeof(IList)) && type.IsGenericType ? typeof(ListForm<,>).MakeGenericType(type, type.GenericTypeArguments[0])
                : typeof(HandleForm<>).MakeGenericType(type);
            return Known[type] = (LuaForm)Activator.CreateInstance(form)!;
        }
    }

    static string? Text(LuaValue value) => value.Type == LuaValueType.Nil ? null : value.ToString();

    /// <summary>Ids count up to 2^32, so a number takes the long way and is cut to its type: -1 and 4294967295 are one id.</summary>
    static long Whole(LuaValue value) => (long)value.Read<double>();

    /// <summary>
    /// A value of another kind becomes null here instead of an error; refusing it is left to Takes.
    /// </summary>
    static T? Reference<T>(LuaValue value) where T : class => value.TryRead<T>(out var found) ? found : null;

    /// <summary>
    /// A coordinate that is missing or no number counts as 0, so a table with only x = 1 is read as
    /// (1, 0, 0).
    /// </summary>
    static float Coordinate(LuaValue vector, string name) => vector.Read<LuaTable>()[name].TryRead<double>(out var value) ? (float)value : 0;
}

class LuaForm<T>(LuaValueType kind, Func<T, LuaValue> toLua, Func<LuaValue, T> toGame, params LuaValueType[] others) : LuaForm(kind, others)
{
    /// <summary>
    /// Looked up once for each T, so typed calls pass neither the lock nor the dictionary. The cast
    /// holds because Of keys each form by its own T.
    /// </summary>
    public static readonly LuaForm<T> Current = (LuaForm<T>)Of(typeof(T));

    public readonly Func<T, LuaValue> Give = toLua;
    public readonly Func<LuaValue, T> Take = toGame;

    protected override Type Type => typeof(T);
    public override LuaValue ToLua(object? value) => Give((T)value!);
    public override object? ToObject(LuaValue value) => Take(value);
}

/// <summary>
/// Enums travel as their numbers. Enum.ToObject does not ask whether a member has that number, so
/// the game can receive a value without a name.
/// </summary>
sealed class EnumForm<T>() : LuaForm<T>(
    LuaValueType.Number, static value => Convert.ToDouble(value), static value => (T)Enum.ToObject(typeof(T), (long)value.Read<double>()))
    where T : struct, Enum;

/// <summary>A list is a table that counts from 1.</summary>
sealed class ListForm<TList, T>() : LuaForm<TList?>(LuaValueType.Table, Write, Read, LuaValueType.Nil) where TList : class, IList<T>
{
    /// <summary>
    /// The script gets a copy: what it changes in the table does not reach the list. Elements go
    /// through their own form, so a list of lists becomes a table of tables.
    /// </summary>
    static LuaValue Write(TList? list)
    {
        if (list is null) return LuaValue.Nil;
        var table = new LuaTable(list.Count, 0);
        for (var i = 0; i < list.Count; i++) table[i + 1] = LuaForm<T>.Current.Give(list[i]);
        return table;
    }

    /// <summary>
    /// Reads only the array part of the table; entries under names are left out. The elements are
    /// converted without a call of Takes, which has looked at the table alone.
    /// </summary>
    static TList? Read(LuaValue value)
    {
        if (!value.TryRead<LuaTable>(out var table)) return null;
        var items = new List<T>(table.ArrayLength);
        foreach (var item in table.GetArraySpan()[..table.ArrayLength]) items.Add(LuaForm<T>.Current.Take(item));
        // The List<T> itself is returned where TList allows it, otherwise an array is tried. A
        // list class that is neither gives null.
        return items as TList ?? items.ToArray() as TList;
    }
}

/// <summary>Whatever scripts only hold and hand back.</summary>
sealed class HandleForm<T>() : LuaForm<T?>(
    LuaValueType.LightUserData, static value => value is null ? LuaValue.Nil : LuaValue.FromObject(value), Read, LuaValueType.Nil)
{
    /// <summary>
    /// All handles have the same Lua type, so the object inside is tested too; that lets overloads
    /// differ by class alone. Nil passes only the loose test and is sorted out first, as it holds
    /// no object to read.
    /// </summary>
    public override bool Takes(LuaValue value, bool exactly = false) =>
        base.Takes(value, exactly) && (value.Type == LuaValueType.Nil || value.Read<object>() is T);

    public override string Wanted => typeof(T).Name;

    static T? Read(LuaValue value) => value.Type == LuaValueType.Nil ? default : (T)value.Read<object>();
}

/// <summary>A whole number beyond 2^53, which a script's number would round: scripts compare it, add and subtract, write it out and hand it back.</summary>
sealed class WideNumber : ILuaUserData
{
    /// <summary>
    /// Up to here a double holds each whole number. The next one, 9007199254740993, would be
    /// rounded to 9007199254740992.
    /// </summary>
    const long LargestExact = 1L << 53;

    /// <summary>
    /// Shared by all wide numbers. One operand may be a plain number, which Read accepts as well.
    /// Equality needs no entry, because ToLua gives equal values the same object.
    /// </summary>
    static readonly LuaTable Meaning = new()
    {
        ["__tostring"] = new LuaFunction("tostring", static (call, _) => new(call.Return(Read(call.GetArgument(0)).ToString()))),
        ["__add"] = OfTwo("add", static (a, b) => ToLua(a + b)),
        ["__sub"] = OfTwo("subtract", static (a, b) => ToLua(a - b)),
        ["__lt"] = OfTwo("less", static (a, b) => a < b),
        ["__le"] = OfTwo("at most", static (a, b) => a <= b),
    };

    /// <summary>
    /// Int128 covers the ranges of both long and ulong, so sums and differences of two such values
    /// do not overflow.
    /// </summary>
    readonly Int128 value;

    WideNumber(Int128 value) => this.value = value;

    /// <summary>
    /// The setter drops what it is given, so the operators stay the same for all scripts.
    /// </summary>
    LuaTable? ILuaUserData.Metatable { get => Meaning; set { } }
    Span<LuaValue> ILuaUserData.UserValues => default;

    /// <summary>Equal numbers are one object, so that they are equal in scripts and as keys of tables.</summary>
    public static LuaValue ToLua(Int128 value)
    {
        // Results that fit become plain numbers again: 2^53 + 1 less 1 leaves this method as a
        // number, not as an object. A value therefore has just one look in scripts, which
        // comparison by identity relies on.
        if (value >= -LargestExact && value <= LargestExact) return (double)value;
        var known = PerWorld<Dictionary<Int128, WideNumber>>.Current;
        if (!known.TryGetValue(value, out var wide)) known[value] = wide = new WideNumber(value);
        return LuaValue.FromUserData(wide);
    }

    static LuaFunction OfTwo(string name, Func<Int128, Int128, LuaValue> work) =>
        new(name, (call, _) => new(call.Return(work(Read(call.GetArgument(0)), Read(call.GetArgument(1))))));

    /// <summary>
    /// Plain numbers lose their fraction on the way: 2.9 is read as 2.
    /// </summary>
    public static Int128 Read(LuaValue value) =>
        value.TryRead<ILuaUserData>(out var held) && held is WideNumber wide ? wide.value : (long)value.Read<double>();
}
