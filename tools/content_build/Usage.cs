namespace ContentBuild;

/// <summary>The files that use something, as the build's pages tell them.</summary>
static class Usage
{
    const int Shown = 4;

    public static string Of(IEnumerable<string> files)
    {
        var all = files.Distinct().ToList();
        return string.Join(", ", all.Take(Shown)) + (all.Count > Shown ? $" and {all.Count - Shown} more" : "");
    }
}
