using Engine.Content;

namespace ContentBuild;

/// <summary>Sources that become assets in one go. It is done anew when one of them changes, comes or goes.</summary>
public sealed class Job(string name, IReadOnlyList<Source> sources, string output)
{
    readonly List<BuiltAsset> assets = [];
    readonly HashSet<ContentException> mistakes = [];

    /// <summary>The source, or the folder that the sources share.</summary>
    public string Name { get; } = name;

    public IReadOnlyList<Source> Sources { get; } = sources;

    /// <summary>The source of a step that takes them one by one.</summary>
    public Source Source => Sources[0];

    public IReadOnlyList<BuiltAsset> Assets => assets;
    public IReadOnlyCollection<ContentException> Mistakes => mistakes;

    /// <summary>Whether any file is another one than before.</summary>
    public bool HasWritten { get; private set; }

    /// <summary>Notes a mistake and lets the job go on, so that one run shows all of them. To break off, throw it instead.</summary>
    public void Report(ContentException mistake)
    {
        lock (mistakes) mistakes.Add(mistake);
    }

    /// <summary>Writes an asset into a file of its own.</summary>
    /// <param name="kind">A name from the table in <see cref="AssetKind"/>; "data" for what the game reads by itself.</param>
    /// <param name="path">Its address: "tables/ItemTable".</param>
    /// <param name="file">The file to write, seen from the folder of all built content.</param>
    /// <param name="details">What the reader of its kind wants to know besides the file.</param>
    /// <param name="references">What it refers to, as the source has noted it.</param>
    public void Write(string kind, string path, string file, ReadOnlySpan<byte> bytes, string details = "", IReadOnlyList<Reference>? references = null)
    {
        WriteFile(file, bytes);
        Add(kind, path, file, details, references);
    }

    /// <summary>Names an asset that lies in a file written before, together with others.</summary>
    public void Add(string kind, string path, string file, string details = "", IReadOnlyList<Reference>? references = null) =>
        assets.Add(new BuiltAsset(kind, path, file, details, references ?? []));

    public void WriteFile(string file, ReadOnlySpan<byte> bytes)
    {
        if (Holds(file, bytes)) return;
        var location = Path.Combine(output, file);
        HasWritten = true;
        Directory.CreateDirectory(Path.GetDirectoryName(location)!);
        File.Delete(location);   // a game that runs may still show a film from the old one
        File.WriteAllBytes(location, bytes);
    }

    /// <summary>Whether an earlier build has written the same.</summary>
    public bool Holds(string file, ReadOnlySpan<byte> bytes) => Path.Combine(output, file) is var location && File.Exists(location) && bytes.SequenceEqual(File.ReadAllBytes(location));
}

public sealed record BuiltAsset(string Kind, string Path, string File, string Details, IReadOnlyList<Reference> References);
