/// <summary>Finds files by paths that scripts or servers give, in the folder for persistent data or another one.</summary>
public static class DataFolder
{
    /// <param name="path">Seen from the folder, or a whole path in it.</param>
    /// <returns>The whole path; none for one that leads out of the folder.</returns>
    public static string? Find(string path, string? folder = null)
    {
        var root = Path.GetFullPath(folder ?? Folders.Persistent);
        var full = Path.GetFullPath(path.StartsWith(root, StringComparison.Ordinal) ? path : Path.Join(root, path));
        return full.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? full : null;
    }

    /// <summary>The content of such a file; none when it can't be read.</summary>
    public static byte[]? Read(string path, string? folder = null)
    {
        try
        {
            return Find(path, folder) is { } full && File.Exists(full) ? File.ReadAllBytes(full) : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
