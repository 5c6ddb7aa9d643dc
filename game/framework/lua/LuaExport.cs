using System.Text;
using Lua;
using Vxf.IO;

namespace Vxf;

/// <summary>Files for scripts, within what the file service offers.</summary>
public static class LuaExport
{
    static UnionFileSystem Files => FileService.System!;

    public static bool FileExists(string path) => Files.Stat(path, out _) == FileSystem.Result.RESULT_OK;

    public static bool CreateSysDirectory(string path) => Files.Mkdir(path) == FileSystem.Result.RESULT_OK;

    public static string? ReadSysFile(string path)
    {
        using var reader = Files.OpenReader(path);
        if (reader?.IsSeekTellSupported() is not { Length: >= 0 } whole) return null;
        var bytes = new byte[whole.Length];
        return Encoding.UTF8.GetString(bytes, 0, whole.Read(bytes, 0, bytes.Length));
    }

    /// <summary>The count of bytes written; 0 when it could not be.</summary>
    public static int WriteSysFile(string path, string text)
    {
        using var writer = Files.OpenWriter(path);
        var bytes = Encoding.UTF8.GetBytes(text);
        return writer?.Write(bytes, bytes.Length) ?? 0;
    }

    /// <summary>The names of the scripts listed under the path; an empty table when none are.</summary>
    public static LuaTable? GetSysFiles(string path, string searchPattern, bool recursive)
    {
        if (LuaService.Instance?.NewTable() is not { } names) return null;
        if (!LuaService.Instance.LuaGetFiles.TryGetValue(path, out var files)) return names;
        for (var i = 0; i < files.Count; i++) names.Set(i + 1, files[i].Name);
        return names;
    }
}
