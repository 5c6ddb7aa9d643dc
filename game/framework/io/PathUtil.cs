using System.Text;

/// <summary>The one form of paths that files, the packed archive and resources are looked up by.</summary>
public static class PathUtil
{
    /// <summary>Lower case, "/" as the only separator and never twice, "/./" taken out once.</summary>
    public static string NormalizePath(string? fileName)
    {
        if (string.IsNullOrEmpty(fileName)) return "";
        var path = new StringBuilder(fileName.Length);
        foreach (var letter in fileName)
        {
            if (letter is not ('/' or '\\')) path.Append(char.ToLowerInvariant(letter));
            else if (path.Length == 0 || path[^1] != '/') path.Append('/');
        }
        return path.Replace("/./", "/").ToString();
    }
}
