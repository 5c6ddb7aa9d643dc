using System.Diagnostics;

namespace Engine;

/// <summary>Writes files whole: after a crash or a power cut the old or the new content is there, never a half.</summary>
public static class SafeFile
{
    static readonly TimeSpan Patience = TimeSpan.FromSeconds(1), Pause = TimeSpan.FromMilliseconds(10);

    /// <summary>Makes the folder too.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        var fresh = path + ".new";
        using (var file = File.Create(fresh))
        {
            file.Write(content);
            file.Flush(flushToDisk: true);
        }
        Patiently(() => File.Move(fresh, path, overwrite: true));
    }

    public static void Delete(string path) => Patiently(() => File.Delete(path));

    /// <summary>
    /// Moves, replaces or deletes something on the disk. Windows refuses that as long as another program has it open, and virus scanners
    /// look into every new file for a moment.
    /// </summary>
    public static void Patiently(Action change)
    {
        for (var start = Stopwatch.GetTimestamp(); ; Thread.Sleep(Pause))
        {
            try
            {
                change();
                return;
            }
            catch (Exception failure) when (MayBeInUse(failure) && Stopwatch.GetElapsedTime(start) < Patience) { }
        }
    }

    /// <summary>Windows says "access denied" or "sharing violation" then. A full disk has a code of its own.</summary>
    static bool MayBeInUse(Exception failure) => OperatingSystem.IsWindows() && (failure.HResult & 0xFFFF) is 5 or 32;
}
