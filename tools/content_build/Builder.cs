/*
 * Run plans one job per group of source files, does those whose stamp the saved state doesn't
 * hold, and joins the assets of old and new jobs into one manifest. Plan gives each job its name
 * and stamp, Do runs it and returns null if it failed, and Connect and Resolve turn references
 * into positions in the list of entries. Jobs run in parallel and share the bags of mistakes and
 * warnings, which have no order until InOrder sorts them. Any mistake keeps the manifest from
 * being written.
 */
using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using Engine.Content;

namespace ContentBuild;

/// <summary>Turns a content folder into what the game loads, and does again only what has changed.</summary>
public sealed class Builder(string sources, string output, IReadOnlyList<Step> steps)
{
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
        using var state = BuildState.Open(Path.Combine(output, ContentSources.StateFile));
        var manifest = Path.Combine(output, Manifest.FileName);

        var files = ContentSources.List(sources);
        var (mark, plan) = (ContentSources.Mark(files), Plan(files));
        var open = plan.Where(job => !state.Holds(job.Name, job.Stamp)).ToList();
        JobsDone = open.Count;
        // The count catches jobs that are gone: with none open, but 5 in the state and 4 in the
        // plan, the run goes on to delete the leftover files and write a new manifest. A missing
        // manifest also leads on, so mistakes in references are found again even when every job is
        // held.
        if (open.Count == 0 && state.Jobs.Count == plan.Count && state.Sources == mark && File.Exists(manifest)) return true;

        File.Delete(manifest);   // so that a build that fails is not taken for done
        var done = new ConcurrentBag<DoneJob>(plan.Except(open).Select(job => state.Jobs[job.Name]));
        Parallel.ForEach(open, job =>
        {
            if (Do(job, state.Jobs.GetValueOrDefault(job.Name)) is { } finished) done.Add(finished);
        });
        // Must come before Replace, which overwrites state.Jobs, and ToList makes it run now. A
        // failed job is not in done, so its earlier files go too, unless a finished job also names
        // them.
        var leftOver = state.Jobs.Values.SelectMany(Files).Except(done.SelectMany(Files)).ToList();
        // Saved even after mistakes: jobs that worked are not done again, while failed ones are
        // missing here and so are open next time.
        state.Replace(mark, done);
        foreach (var file in leftOver) File.Delete(Path.Combine(output, file));

        if (!mistakes.IsEmpty) return false;   // others would miss what the failed jobs did not write
        // The bag has no steady order, and what an entry needs is given as positions in this list,
        // so it is sorted first and must not be reordered afterwards.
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

    DoneJob? Do(PlannedJob planned, DoneJob? before)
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
        if (job.Mistakes.Count > 0) return null;
        var done = new DoneJob(planned.Name, [planned.Stamp], job.Assets);
        // Older stamps stay only if nothing was written and the assets are alike. With A before
        // and B giving the same, B and A are kept, so a return to A finds the job held. At most
        // four remain; after a different result only the new one does.
        return before is not null && !job.HasWritten && before.IsLike(done) ? done with { Stamps = [planned.Stamp, .. before.Stamps.Take(3)] } : done;
    }

    List<PlannedJob> Plan(List<(string Path, string Stamp)> files)
    {
        var unread = files.Select(static file => file.Path).Where(static path => !path.EndsWith(".md")).ToHashSet();
        var plan = new List<PlannedJob>();
        var names = new HashSet<string>();
        foreach (var (step, code) in steps.AsParallel().AsOrdered().Select(static step => (step, step.CodeMark)).ToList())
        {
            var (takes, reads) = (Step.Matcher(step.Takes), Step.Matcher(step.Reads));
            unread.RemoveWhere(path => takes(path) || reads(path));
            // Part of the stamp of every group, so a change to the step's code or to any file it
            // reads redoes all its jobs. Paths are joined in with the stamps, so a rename counts
            // too.
            var common = code + string.Concat(files.Where(file => reads(file.Path)));
            foreach (var group in files.Where(file => takes(file.Path)).GroupBy(file => Group(step.By, file.Path)))
            {
                var stamp = SHA256.HashData(Encoding.UTF8.GetBytes(common + string.Concat(group)));
                // The state finds the job by this name next time, so it must be unique and steady
                // from run to run. The order of the steps decides which one gets the suffix, hence
                // AsOrdered above.
                var name = $"{step.Takes}: {group.Key}";
                while (!names.Add(name)) name += " once more";   // several steps may take the same files
                plan.Add(new PlannedJob(step, name, group.Key, Convert.ToHexString(stamp), [.. group.Select(static file => file.Path)]));
            }
        }
        foreach (var path in unread)
            warnings.Add(new ContentException(Path.Combine(sources, path), 0, "Nothing reads this file. Look at its folder and its ending; Steps.cs has the list."));
        return plan;
    }

    /// <summary>
    /// Folder takes at most two levels: a/b/c/d.png gives a/b, a/d.png gives a, and d.png gives an
    /// empty name. The last case puts all files of a step into one job.
    /// </summary>
    static string Group(Grouping by, string path) => by switch
    {
        Grouping.File => path,
        Grouping.Folder => string.Join('/', path.Split('/')[..^1].Take(2)),
        _ => "",
    };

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
            // Entry i belongs to asset i, as ConvertAll keeps the order. Resolve gives -1 for what
            // is missing and has then noted the mistake, so below it is simply dropped.
            if (assets[i].References.Count == 0) continue;
            var needs = assets[i].References.Select(reference => Resolve(reference, manifest)).Where(static need => need >= 0);
            entries[i] = entries[i] with { Needs = [.. needs.Distinct()] };
        }
        return entries;
    }

    int Resolve(Reference reference, Manifest manifest)
    {
        var kind = AssetKind.Named(reference.Kind);
        var address = reference.Address;
        var found = manifest.FindAll(kind.Type, address);
        // A second try with the last part alone: a/b/c becomes c, and an address without a slash
        // stays whole. The variable is overwritten, so the messages below quote the shorter form.
        if (found.Count == 0 && reference.NameSuffices) found = manifest.FindAll(kind.Type, address = address[(address.LastIndexOf('/') + 1)..]);
        if (found.Count == 0)
        {
            var names = manifest.Entries.Where(entry => entry.Kind.Type == kind.Type).Select(static entry => entry.Name);
            mistakes.Add(new ContentException(reference.File, reference.Line,
                $"There is no {kind.Name} \"{address}\".{Guess.Of(Path.GetFileNameWithoutExtension(address), names)}"));
            return -1;
        }
        if (found.Count > 1)
        {
            var candidates = found.Select(i => $"\"{manifest.Entries[i].Path}\"");
            warnings.Add(new ContentException(reference.File, reference.Line,
                $"\"{address}\" can mean {string.Join(" or ", candidates)}; the first counts. Write more of the path."));
        }
        return found[0];
    }

    sealed record PlannedJob(Step Step, string Name, string Group, string Stamp, IReadOnlyList<string> Sources);
}
