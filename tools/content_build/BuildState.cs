/*
 * Keeps a tab-separated text file between builds: the mark of the sources, then each job, followed
 * by its assets, each followed by its references. Open reads it whole, and from then on Holds and
 * Jobs answer from memory. Replace changes memory and file together, and Dispose lets the next
 * build in. DoneJob.IsLike compares two results of a job by content.
 */
namespace ContentBuild;

/// <summary>What earlier builds did and need not do again. The file is held open, so that a second build waits for the first.</summary>
sealed class BuildState : IDisposable
{
    readonly FileStream file;

    BuildState(FileStream file)
    {
        this.file = file;
        (Sources, Jobs) = Read();
    }

    /// <summary>The mark of the sources as they were.</summary>
    public string? Sources { get; private set; }

    public Dictionary<string, DoneJob> Jobs { get; private set; }

    public static BuildState Open(string path)
    {
        while (true)
        {
            try
            {
                return new BuildState(new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None));
            }
            catch (IOException) when (File.Exists(path))
            {
                // The file is there but can't be opened, as when another build has it, so try
                // again shortly. If it doesn't exist, say because its folder is missing, the
                // filter lets the exception out instead of looping forever.
                Thread.Sleep(50);
            }
        }
    }

    public bool Holds(string name, string stamp) => Jobs.TryGetValue(name, out var job) && job.Stamps.Contains(stamp);

    public void Replace(string sources, IEnumerable<DoneJob> jobs)
    {
        (Sources, Jobs) = (sources, jobs.ToDictionary(static job => job.Name));
        // Reading has left the position at the end. Cutting the file to zero also moves it back to
        // the start, where the writer then begins.
        file.SetLength(0);
        using var writer = new StreamWriter(file, leaveOpen: true);
        writer.WriteLine(sources);
        foreach (var job in Jobs.Values)
        {
            writer.WriteLine($"job\t{job.Name}\t{string.Join(' ', job.Stamps)}");
            foreach (var asset in job.Assets)
            {
                writer.WriteLine($"asset\t{asset.Kind}\t{asset.Path}\t{asset.File}\t{asset.Details}");
                foreach (var to in asset.References) writer.WriteLine($"{(to.NameSuffices ? "names" : "refers")}\t{to.Kind}\t{to.Address}\t{to.File}\t{to.Line}");
            }
        }
    }

    (string? Sources, Dictionary<string, DoneJob> Jobs) Read()
    {
        var jobs = new Dictionary<string, DoneJob>();
        List<BuiltAsset> assets = [];
        List<Reference> references = [];
        using var reader = new StreamReader(file, leaveOpen: true);
        // A new file is empty: Sources is then null and no job is held.
        var sources = reader.ReadLine();
        while (reader.ReadLine() is { } line)
        {
            switch (line.Split('\t'))
            {
                case ["job", var name, var stamps]:
                    // The same new list goes into the job and into the variable, so that the asset
                    // lines below still fill it; references work alike. A line must therefore come
                    // after its owner.
                    jobs[name] = new DoneJob(name, stamps.Split(' '), assets = []);
                    break;
                case ["asset", var kind, var path, var built, var details]:
                    assets.Add(new BuiltAsset(kind, path, built, details, references = []));
                    break;
                case ["refers" or "names", var kind, var address, var source, var at]:
                    references.Add(new Reference(kind, address, source, int.Parse(at), NameSuffices: line.StartsWith("names")));
                    break;
            }
        }
        return (sources, jobs);
    }

    public void Dispose() => file.Dispose();
}

/// <param name="Stamps">Of the sources and the code, and of others that gave the same: so builds for developers and for release don't undo each other.</param>
sealed record DoneJob(string Name, IReadOnlyList<string> Stamps, IReadOnlyList<BuiltAsset> Assets)
{
    public bool IsLike(DoneJob other) =>
        Assets.Select(Alone).SequenceEqual(other.Assets.Select(Alone)) && Assets.SelectMany(static asset => asset.References).SequenceEqual(other.Assets.SelectMany(static asset => asset.References));

    /// <summary>
    /// Records compare lists by reference, so equal assets with separate lists would differ.
    /// Array.Empty gives one shared instance, and IsLike compares the references themselves.
    /// </summary>
    static BuiltAsset Alone(BuiltAsset asset) => asset with { References = Array.Empty<Reference>() };
}
