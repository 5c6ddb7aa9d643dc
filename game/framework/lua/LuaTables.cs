using Lua;

namespace Vxf;

/// <summary>Fills and reads the tables that pass between the game and its scripts.</summary>
/// <remarks>Use these in place of the table's own indexer, which rounds numbers beyond 2^53.</remarks>
public static class LuaTables
{
    public static void Set<T>(this LuaTable table, string key, T value) => table[key] = LuaForm<T>.Current.Give(value);

    public static void Set<T>(this LuaTable table, int key, T value) => table[key] = LuaForm<T>.Current.Give(value);

    /// <summary>The value, or the type's empty value when there is none of that type.</summary>
    public static T? Get<T>(this LuaTable table, string key) => Take<T>(table[key]);

    public static T? Get<T>(this LuaTable table, int key) => Take<T>(table[key]);

    static T? Take<T>(LuaValue value) => LuaForm<T>.Current is var form && form.Takes(value) ? form.Take(value) : default;
}
