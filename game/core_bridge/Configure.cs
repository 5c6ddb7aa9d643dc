using MatchCore;

namespace QmNativeCore.Data;

/// <summary>Gives the core a file's content; null when it has none.</summary>
/// <returns>0, or a negative code when the file cannot be read.</returns>
public delegate int OnReadFileFunction(string file_name, out byte[]? data);

/// <summary>The match core's way to its configuration files.</summary>
public static class Configure
{
    public static OnReadFileFunction? OnReadFile { get; set; }

    public static void Initilaze()
    {
        NativeCore.qm_core_context_configure_init();
        NativeCore.qm_core_context_configure_set_loader(Read, 0);
    }

    /// <returns>Above 0 when the core has what it needs.</returns>
    public static int ReloadAll() => NativeCore.qm_core_context_configure_reload_all();

    static int Read(CoreBuffer buffer, string file_name, long priv_data)
    {
        if (OnReadFile is null) return -1;
        var result = OnReadFile(file_name, out var data);
        if (result < 0 || data is null) return result;
        if (NativeCore.qm_core_context_configure_resize(buffer, data.Length) is not { } storage) return -1;
        NativeCore.qm_core_context_configure_memcpy(storage, data, data.Length);
        return result;
    }
}
