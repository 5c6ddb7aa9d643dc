using Engine.Content;

namespace ContentBuild;

/// <summary>Makes the assets of one kind among some sources, each once, when something first refers to it.</summary>
sealed class Making<T>(AssetKind kind, IReadOnlyList<Source> sources, Func<Source, T> make) where T : class
{
    readonly Manifest addresses = new([.. sources.Select(source => new AssetEntry(kind, source.Path, source.Relative, "", "", []))]);
    readonly Dictionary<Source, T> made = [];
    readonly Dictionary<Source, ContentException> broken = [];
    readonly HashSet<Source> inWork = [];

    public T? Find(string address) => addresses.Find(kind.Type, address) is var found and >= 0 ? Make(sources[found]) : null;

    /// <summary>What the source becomes; its mistake again, where it has one, for all that refer to it.</summary>
    public T Make(Source source)
    {
        if (made.TryGetValue(source, out var known)) return known;
        if (broken.TryGetValue(source, out var mistake)) throw mistake;
        if (!inWork.Add(source)) throw source.Error(1, $"The {kind.Name} \"{source.Name}\" uses itself, by way of others or at once.");
        try
        {
            return made[source] = make(source);
        }
        catch (ContentException found)
        {
            broken[source] = found;
            throw;
        }
    }
}
