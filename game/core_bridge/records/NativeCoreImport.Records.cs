using QmNativeImport;
using Vxf.IO;
using Wire;

namespace QmNativeCore;

/// <summary>Writes matches to files, for those who look into a fault. Off unless <see cref="ReplaySwitch"/> is set.</summary>
public static partial class NativeCoreImport
{
    /// <summary>Write all matches to files that can be played again.</summary>
    public static bool ReplaySwitch { get; set; }

    /// <summary>Writes the core's own record of the level that has just ended.</summary>
    public static void SaveRecord(Context context_)
    {
        if (ReplaySwitch && context_.GetRecordMessage() is { } record) Save(context_, record);
    }

    /// <summary>Writes all commands that the context has been given while recording.</summary>
    public static void SaveLocalRecord(Context _context)
    {
        if (ReplaySwitch && _context.localRecordMsgs.msgs.Count > 0) Save(_context, Codec.Encode(_context.localRecordMsgs));
    }

    static void Save(Context context, byte[] record)
    {
        using var file = WriteRecordFile(GetRecordFileName("RecordMessage", context.CurrentLevelId), FileService.RootPath);
        file.Write(record);
    }

    public static string GetRecordFileName(string name, int level)
    {
        var now = TimeUtil.DeviceClock.GetLocalNow();
        return $"{name}_{level}_{now.Year}_{now.Month}_{now.Day}_{now.Hour}_{now.Minute}_{now.Second}.data";
    }

    /// <summary>Opens a new file in the records' folder; one of that name is replaced.</summary>
    public static FileStream WriteRecordFile(string file, string prefixPath)
    {
        var folder = Directory.CreateDirectory(Path.Combine(prefixPath, ReplayService.Folder));
        return File.Create(Path.Combine(folder.FullName, file));
    }
}
