/// <summary>Finds the player's own files by paths that scripts or servers give.</summary>
public static class DataFolder
{
    /// <param name="path">Seen from the folder for persistent data, or a whole path in it.</param>
    /// <returns>The whole path; none for one that leads out of the folder.</returns>
    public static string? Find(string path)
    {
        var root = Path.GetFullPath(Folders.Persistent);
        var full = Path.GetFullPath(path.StartsWith(root, StringComparison.Ordinal) ? path : Path.Join(root, path));
        return full.StartsWith(root + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? full : null;
    }

    /// <summary>The content of such a file; none when it can't be read.</summary>
    public static byte[]? Read(string path)
    {
        try
        {
            return Find(path) is { } full && File.Exists(full) ? File.ReadAllBytes(full) : null;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }
}
