using System.Collections.Concurrent;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Engine.Content;

namespace ContentBuild;

/// <summary>Turns a content folder into what the game loads, and does again only what has changed.</summary>
public sealed class Builder(string sources, string output, IReadOnlyList<Step> steps)
{
    static readonly string OwnVersion = typeof(Builder).Assembly.GetCustomAttribute<AssemblyInformationalVersionAttribute>()!.InformationalVersion;

    readonly ConcurrentBag<ContentException> mistakes = [];
    readonly ConcurrentBag<ContentException> warnings = [];

    public IEnumerable<ContentException> Mistakes => InOrder(mistakes);
    public IEnumerable<ContentException> Warnings => InOrder(warnings);

    /// <summary>How many jobs the last run had to do.</summary>
    public int JobsDone { get; private set; }

    /// <summary>Builds what has changed. What an asset refers to is checked over all of them.</summary>
    public bool Run()
    {
        Directory.CreateDirectory(output);
        using var state = BuildState.Open(Path.Combine(output, "state.txt"));
        var manifest = Path.Combine(output, Manifest.FileName);

        var plan = Plan();
        var open = plan.Where(job => !state.Holds(job.Name, job.Stamp)).ToList();
        JobsDone = open.Count;
        if (open.Count == 0 && state.Jobs.Count == plan.Count && File.Exists(manifest)) return true;

        File.Delete(manifest);   // so that a build that fails is not taken for done
        var done = new ConcurrentBag<DoneJob>(plan.Except(open).Select(job => state.Jobs[job.Name]));
        Parallel.ForEach(open, job =>
        {
            if (Do(job) is { } finished) done.Add(finished);
        });
        var leftOver = state.Jobs.Values.SelectMany(Files).Except(done.SelectMany(Files)).ToList();
        state.Replace(done);
        foreach (var file in leftOver) File.Delete(Path.Combine(output, file));

        if (!mistakes.IsEmpty) return false;   // others would miss what the failed jobs did not write
        var entries = Connect([.. done.SelectMany(static job => job.Assets).OrderBy(static asset => asset.Path, StringComparer.Ordinal)]);
        if (!mistakes.IsEmpty) return false;
        new Manifest(entries).Write(manifest);
        return true;
    }

    static IEnumerable<string> Files(DoneJob job) => job.Assets.Select(static asset => asset.File);

    /// <summary>Each once: what stands in common for many rows is a mistake of all of them.</summary>
    static IEnumerable<ContentException> InOrder(IEnumerable<ContentException> found) =>
        found.DistinctBy(static mistake => (mistake.File, mistake.Line, mistake.Message))
            .OrderBy(static mistake => mistake.File, StringComparer.Ordinal).ThenBy(static mistake => mistake.Line).ThenBy(static mistake => mistake.Message, StringComparer.Ordinal);

    DoneJob? Do(PlannedJob planned)
    {
        var job = new Job(planned.Group, [.. planned.Sources.Select(file => new Source(sources, file))], output);
        try
        {
            planned.Step.Run(job);
        }
        catch (ContentException mistake)
        {
            job.Report(mistake);
        }
        catch (Exception failure)
        {
            job.Report(new ContentException(job.Source.Location, 0, failure.ToString().ReplaceLineEndings(" ")));
        }
        foreach (var mistake in job.Mistakes) mistakes.Add(mistake);
        return job.Mistakes.Count == 0 ? new DoneJob(planned.Name, planned.Stamp, job.Assets) : null;
    }

    List<PlannedJob> Plan()
    {
        var files = new DirectoryInfo(sources).EnumerateFiles("*", SearchOption.AllDirectories)
            .Select(file => (Path: Path.GetRelativePath(sources, file.FullName).Replace('\\', '/'), Stamp: Stamp(file)))
            .OrderBy(static file => file.Path, StringComparer.Ordinal).ToList();

        var unread = files.Select(static file => file.Path).Where(static path => !path.EndsWith(".md")).ToHashSet();
        var plan = new List<PlannedJob>();
        foreach (var step in steps)
        {
            var (takes, reads) = (Step.Matcher(step.Takes), Step.Matcher(step.Reads));
            unread.RemoveWhere(path => takes(path) || reads(path));
            var common = OwnVersion + string.Concat(step.Code.Select(static code => code.ManifestModule.ModuleVersionId)) + string.Concat(files.Where(file => reads(file.Path)));
            foreach (var group in files.Where(file => takes(file.Path)).GroupBy(file => Group(step.By, file.Path)))
            {
                var stamp = SHA256.HashData(Encoding.UTF8.GetBytes(common + string.Concat(group)));
                plan.Add(new PlannedJob(step, group.Key, Convert.ToHexString(stamp), [.. group.Select(static file => file.Path)]));
            }
        }
        foreach (var path in unread)
            warnings.Add(new ContentException(Path.Combine(sources, path), 0, "Nothing reads this file. Look at its folder and its ending; Steps.cs has the list."));
        return plan;
    }

    static string Group(Grouping by, string path) => by switch
    {
        Grouping.File => path,
        Grouping.Folder => string.Join('/', path.Split('/')[..^1].Take(2)),
        _ => "",
    };

    static string Stamp(FileInfo file) => $"{file.Length} {file.LastWriteTimeUtc.Ticks}";

    /// <summary>The entries of all assets, with what each refers to.</summary>
    List<AssetEntry> Connect(List<BuiltAsset> assets)
    {
        var entries = assets.ConvertAll(static asset =>
            new AssetEntry(AssetKind.Named(asset.Kind), asset.Path, asset.File, Steps.Label(asset.Path), asset.Details, []));
        foreach (var twins in entries.GroupBy(static entry => (entry.Kind, entry.Path.ToLowerInvariant())).Where(static group => group.Count() > 1))
            mistakes.Add(new ContentException(Path.Combine(sources, twins.Last().Path), 0,
                $"There are {twins.Count()} assets \"{twins.Last().Path}\" of the kind {twins.Last().Kind.Name}. Rename one."));

        var manifest = new Manifest(entries);
        for (var i = 0; i < entries.Count; i++)
        {
            if (assets[i].References.Count == 0) continue;
            var needs = assets[i].References.Select(reference => Resolve(reference, manifest)).Where(static need => need >= 0);
            entries[i] = entries[i] with { Needs = [.. needs.Distinct()] };
        }
        return entries;
    }

    int Resolve(Reference reference, Manifest manifest)
    {
        var kind = AssetKind.Named(reference.Kind);
        var found = manifest.FindAll(kind.Type, reference.Address);
        if (found.Count == 0)
        {
            var names = manifest.Entries.Where(entry => entry.Kind.Type == kind.Type).Select(static entry => entry.Name);
            mistakes.Add(new ContentException(reference.File, reference.Line,
                $"There is no {kind.Name} \"{reference.Address}\".{Guess.Of(Path.GetFileNameWithoutExtension(reference.Address), names)}"));
            return -1;
        }
        if (found.Count > 1)
        {
            var candidates = found.Select(i => $"\"{manifest.Entries[i].Path}\"");
            warnings.Add(new ContentException(reference.File, reference.Line,
                $"\"{reference.Address}\" can mean {string.Join(" or ", candidates)}; the first counts. Write more of the path."));
        }
        return found[0];
    }

    sealed record PlannedJob(Step Step, string Group, string Stamp, IReadOnlyList<string> Sources)
    {
        public string Name => $"{Step.Takes}: {Group}";
    }
}
