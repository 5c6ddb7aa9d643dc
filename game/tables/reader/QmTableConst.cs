using System.Globalization;
using System.Reflection;
using Engine.Content;
using Wire;

namespace QmCore.Data;

/// <summary>Gives the bytes of a table file, or raises what went wrong.</summary>
public delegate byte[]? LoadFunc(string path);

/// <summary>Reads table files. It keeps nothing: the accessors do.</summary>
public static class QmTableConst
{
    public const string Path = "DataTables/";
    public const string DefaultFolder = "./Assets/BundleAssets/";
    public const string DefaultExt = ".bytes";
    public const string ResourcesFolder = "/BundleAssets/";
    public const string Ext = ".bytes";

    static readonly byte[] emptyBytes = [];

    /// <summary>Where the bytes come from; the default is taken when nobody has installed one before the first table is read.</summary>
    public static LoadFunc? Loader { get; set; }

    /// <summary>The folder that tools write to.</summary>
    public static string? Root { get; private set; }

    public static void InitLoader(LoadFunc loader) => Loader = loader;

    /// <summary>Reads the tables of the content, for tools and tests that don't start the game.</summary>
    public static void InitContentLoader() => Loader = static path => Assets.Load<DataFile>("tables/" + path[Path.Length..])?.Bytes;

    public static byte[]? ReadFile(string name)
    {
        Loader ??= DefaultLoader;
        try
        {
            return Loader(Path + name);
        }
        catch (Exception failure)
        {
            VXDebug.LogError("TableCons, Load Failed : " + failure);
            return null;
        }
    }

    public static byte[] DefaultLoader(string path)
    {
        var file = DefaultFolder + path + DefaultExt;
        if (File.Exists(file)) return File.ReadAllBytes(file);
        VXDebug.LogError("TableConst loader file not exit" + file);
        return emptyBytes;
    }

    /// <summary>A whole table, or null when it could not be read, which is logged.</summary>
    public static T? Load<T>(string name) where T : class => ReadFile(name) is { } bytes ? Parse<T>(name, bytes) : null;

    internal static T? Parse<T>(string name, byte[] bytes) where T : class
    {
        try
        {
            return Codec.Decode<T>(bytes);
        }
        catch (Exception failure)
        {
            VXDebug.LogErrorFormat("Deserialize Failed : Table[{0}], Exception[{1}] Stack:{2}", name, failure, failure.StackTrace);
            ContentUpdates.Blame($"{name}: {failure.Message}");
            return null;
        }
    }

    public static void Add<T>(int key, T row, IDictionary<int, T> map) => map[key] = row;

    public static T? Get<T>(int key, IDictionary<int, T> map) => map.TryGetValue(key, out var row) ? row : default;

    public static void SetSaveRoot(string root) => Root = root + ResourcesFolder;

    public static FileStream WriteFile(string name)
    {
        var file = Root + Path + name + Ext;
        if (File.Exists(file)) File.SetAttributes(file, FileAttributes.Normal);
        return new FileStream(file, FileMode.Create, FileAccess.Write, FileShare.ReadWrite);
    }

    public static void Save(string name, object data)
    {
        using var file = WriteFile(name);
        file.Write(Codec.Encode(data));
    }

    public static bool SetProperty(object target, string property, string? value)
    {
        if (target.GetType().GetProperty(property) is not { } found) return false;
        found.SetValue(target, GetValue(found, value));
        return true;
    }

    public static object? GetProperty(object target, string property) => target.GetType().GetProperty(property)?.GetValue(target);

    public static object? GetValue(PropertyInfo property, string? value) => GetValue(property.PropertyType, value);

    /// <summary>What a text means as a value of this type; null for types that are not written as one text.</summary>
    public static object? GetValue(Type type, string? value)
    {
        if (type == typeof(string)) return value;
        if (type.IsEnum) return Enum.Parse(type, value!);
        if (type == typeof(int)) return string.IsNullOrEmpty(value) ? 0 : int.Parse(value, CultureInfo.InvariantCulture);
        if (type == typeof(float)) return string.IsNullOrEmpty(value) ? 0f : float.Parse(value, NumberStyles.Float, CultureInfo.InvariantCulture);
        if (type == typeof(uint)) return string.IsNullOrEmpty(value) ? 0u : uint.Parse(value, CultureInfo.InvariantCulture);
        if (type == typeof(bool)) return !string.IsNullOrEmpty(value) && bool.Parse(value);
        return null;
    }
}
