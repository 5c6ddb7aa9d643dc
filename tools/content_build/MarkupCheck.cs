using System.Text;
using Engine;
using Engine.Content;

namespace ContentBuild;

/// <summary>Makes every template and scene as the game will, with the real components, so that each mistake shows here.</summary>
/// <remarks>They are checked together since templates hold one another.</remarks>
sealed class MarkupCheck
{
    static readonly AssetKind Template = AssetKind.Named("template"), Scene = AssetKind.Named("scene");

    readonly IReadOnlyList<Source> sources;
    readonly Manifest addresses;
    readonly Dictionary<Source, SceneObject> made = [];
    readonly Dictionary<Source, ContentException> broken = [];
    readonly HashSet<Source> inWork = [];

    MarkupCheck(Job job)
    {
        sources = job.Sources;
        addresses = new Manifest([.. sources.Select(static source => new AssetEntry(KindOf(source), source.Path, source.Relative, "", "", []))]);
    }

    public static void Run(Job job)
    {
        var check = new MarkupCheck(job);
        foreach (var source in job.Sources)
        {
            source.Templates = check.Find;
            try
            {
                if (KindOf(source) == Template) check.Make(source);
                else ((SceneFile)Scene.Build!(source, source.Xml)).Make();
            }
            catch (ContentException mistake)
            {
                job.Report(mistake);
            }
            job.Write(KindOf(source).Name, source.Path, source.Relative, Encoding.UTF8.GetBytes(source.Text), references: source.References);
        }
        job.WriteFile(ComponentTypes.IndexFile, Encoding.UTF8.GetBytes(string.Join('\n', ComponentTypes.Index)));
    }

    static AssetKind KindOf(Source source) => source.Relative.StartsWith("scenes/") ? Scene : Template;

    SceneObject? Find(string address) => addresses.Find(typeof(SceneObject), address) is var found and >= 0 ? Make(sources[found]) : null;

    /// <summary>The template's blueprint; its mistake again, where it has one, for those that use it.</summary>
    SceneObject Make(Source source)
    {
        if (made.TryGetValue(source, out var blueprint)) return blueprint;
        if (broken.TryGetValue(source, out var known)) throw known;
        if (!inWork.Add(source)) throw source.Error(1, $"The template \"{source.Name}\" uses itself, by way of others or at once.");
        source.Templates = Find;
        try
        {
            return made[source] = (SceneObject)Template.Build!(source, source.Xml);
        }
        catch (ContentException mistake)
        {
            broken[source] = mistake;
            throw;
        }
    }
}
