namespace ContentBuild;

/// <summary>What earlier builds did and need not do again. The file is held open, so that a second build waits for the first.</summary>
sealed class BuildState : IDisposable
{
    readonly FileStream file;

    BuildState(FileStream file)
    {
        this.file = file;
        Jobs = Read();
    }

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
                Thread.Sleep(50);
            }
        }
    }

    public bool Holds(string name, string stamp) => Jobs.TryGetValue(name, out var job) && job.Stamp == stamp;

    public void Replace(IEnumerable<DoneJob> jobs)
    {
        Jobs = jobs.ToDictionary(static job => job.Name);
        file.SetLength(0);
        using var writer = new StreamWriter(file, leaveOpen: true);
        foreach (var job in Jobs.Values)
        {
            writer.WriteLine($"job\t{job.Name}\t{job.Stamp}");
            foreach (var asset in job.Assets)
            {
                writer.WriteLine($"asset\t{asset.Kind}\t{asset.Path}\t{asset.File}\t{asset.Details}");
                foreach (var to in asset.References) writer.WriteLine($"refers\t{to.Kind}\t{to.Address}\t{to.File}\t{to.Line}");
            }
        }
    }

    Dictionary<string, DoneJob> Read()
    {
        var jobs = new Dictionary<string, DoneJob>();
        List<BuiltAsset> assets = [];
        List<Reference> references = [];
        using var reader = new StreamReader(file, leaveOpen: true);
        while (reader.ReadLine() is { } line)
        {
            switch (line.Split('\t'))
            {
                case ["job", var name, var stamp]:
                    jobs[name] = new DoneJob(name, stamp, assets = []);
                    break;
                case ["asset", var kind, var path, var built, var details]:
                    assets.Add(new BuiltAsset(kind, path, built, details, references = []));
                    break;
                case ["refers", var kind, var address, var source, var at]:
                    references.Add(new Reference(kind, address, source, int.Parse(at)));
                    break;
            }
        }
        return jobs;
    }

    public void Dispose() => file.Dispose();
}

sealed record DoneJob(string Name, string Stamp, IReadOnlyList<BuiltAsset> Assets);
