namespace Engine;

/// <summary>Writes files whole: after a crash or a power cut the old or the new content is there, never a half.</summary>
public static class SafeFile
{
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
        File.Move(fresh, path, overwrite: true);
    }
}
