namespace Engine.Content;

/// <summary>An asset as the build wrote it.</summary>
/// <param name="Path">Its place in the content, without ending: "templates/panels/Login".</param>
/// <param name="File">The built file that holds it, seen from the folder of all built content.</param>
/// <param name="Label">What it is asked for together with others of its folder.</param>
/// <param name="Details">What its kind wants to know besides the file.</param>
/// <param name="Needs">The entries of the manifest that it refers to.</param>
public sealed record AssetEntry(AssetKind Kind, string Path, string File, string Label, string Details, int[] Needs)
{
    public string Name => Path[(Path.LastIndexOf('/') + 1)..];
}

/// <summary>The list of all assets, and the one place that knows which asset an address means.</summary>
/// <remarks>
/// An asset answers to every trailing part of its path, in any letter case, with an ending or without. Where several answer,
/// the one with that ending counts, then the first kind, then the shortest path.
/// </remarks>
public sealed class Manifest
{
    public const string FileName = "manifest.txt";

    readonly Dictionary<string, int> byName;   // the first entry of a name
    readonly int[] namesakes;                  // for each entry the next one of its name, or -1

    public Manifest(IReadOnlyList<AssetEntry> entries)
    {
        Entries = entries;
        byName = new(entries.Count, StringComparer.OrdinalIgnoreCase);
        namesakes = new int[entries.Count];
        for (var i = entries.Count - 1; i >= 0; i--)
        {
            namesakes[i] = byName.GetValueOrDefault(entries[i].Name, -1);
            byName[entries[i].Name] = i;
        }
    }

    public IReadOnlyList<AssetEntry> Entries { get; }

    /// <summary>The number of the entry, or -1.</summary>
    public int Find(Type type, string address)
    {
        var found = FindAll(type, address);
        return found.Count == 0 ? -1 : found[0];
    }

    /// <summary>Every entry that answers, the meant one first.</summary>
    public IReadOnlyList<int> FindAll(Type type, string address)
    {
        var wanted = address.AsSpan().Trim('/');
        var (folder, ending) = (wanted.LastIndexOf('/') + 1, wanted.LastIndexOf('.'));
        var found = Answering(type, wanted, folder);
        if (found.Count == 0 && ending > folder) found = Answering(type, wanted[..ending], folder);
        if (found.Count > 1) found.Sort((a, b) => Rank(a, address).CompareTo(Rank(b, address)));
        return found;
    }

    List<int> Answering(Type type, ReadOnlySpan<char> wanted, int folder)
    {
        var found = new List<int>();
        for (var i = byName.GetValueOrDefault(wanted[folder..].ToString(), -1); i >= 0; i = namesakes[i])
            if (type.IsAssignableFrom(Entries[i].Kind.Type) && EndsWith(Entries[i].Path, wanted)) found.Add(i);
        return found;
    }

    (bool OtherEnding, int Kind, int Length, string Path) Rank(int i, string address)
    {
        var entry = Entries[i];
        var ending = Path.GetExtension(entry.File.AsSpan());
        return (!address.AsSpan().EndsWith(ending, StringComparison.OrdinalIgnoreCase), entry.Kind.Order, entry.Path.Length, entry.Path);
    }

    static bool EndsWith(string path, ReadOnlySpan<char> part) =>
        path.AsSpan().EndsWith(part, StringComparison.OrdinalIgnoreCase) && (path.Length == part.Length || path[^(part.Length + 1)] == '/');

    public static Manifest Read(string file) => new(File.ReadAllLines(file).Select(line =>
    {
        var parts = line.Split('\t');
        if (parts.Length != 6) throw new CannotRunException($"The built content is damaged: {file} ends in the middle of a line. Build or install the game anew.");
        int[] needs = parts[5].Length == 0 ? [] : [.. parts[5].Split(' ').Select(int.Parse)];
        return new AssetEntry(AssetKind.Named(parts[0]), parts[1], parts[2], parts[3], parts[4], needs);
    }).ToArray());

    public void Write(string file) => File.WriteAllLines(file, Entries.Select(static entry =>
        string.Join('\t', entry.Kind.Name, entry.Path, entry.File, entry.Label, entry.Details, string.Join(' ', entry.Needs))));
}
