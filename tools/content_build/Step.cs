using System.Reflection;
using System.Text.RegularExpressions;
using Engine.Content;
using MatchCore;
using QmCore.Data;

namespace ContentBuild;

/// <summary>One way from sources to assets.</summary>
/// <param name="Takes">Its sources, as seen from the content folder: "tables/**.txt". Several are separated by spaces.</param>
/// <param name="Run">Checks the sources of a job and writes their assets. Mistakes are thrown as <see cref="Engine.Content.ContentException"/>.</param>
public sealed record Step(string Takes, Action<Job> Run)
{
    /// <summary>How many sources make one job: as few as can be checked without the others, since a job is done anew as a whole.</summary>
    public Grouping By { get; init; } = Grouping.File;

    /// <summary>Files that every job reads besides its own.</summary>
    public string Reads { get; init; } = "";

    public static readonly Assembly Engine = typeof(AssetKind).Assembly, Core = typeof(LevelCheck).Assembly, Game = typeof(QmMapTable).Assembly;

    /// <summary>What it looks at as a whole, besides the code that it calls: any change there means to do every job anew.</summary>
    public Assembly[] Code { get; init; } = [Engine, Core, Game];

    /// <summary>Whether it makes components or rows, which it finds by their names. Then it is enough to look at what content can set.</summary>
    public bool Authors { get; init; }

    /// <summary>How the assets are read that it reads, which leads over a table where the search for code ends.</summary>
    public AssetKind[] Kinds { get; init; } = [];

    static readonly Lazy<string> authored = new(static () => ContentBuild.CodeMark.OfAuthored(Engine, Core, Game));

    string? codeMark;

    /// <summary>Changes when the step may do something else than before.</summary>
    public string CodeMark => codeMark ??= ContentBuild.CodeMark.Of(Run)
        + string.Concat(Kinds.SelectMany(static kind => new Delegate?[] { kind.Read, kind.Build }).OfType<Delegate>().Select(ContentBuild.CodeMark.Of))
        + (Authors ? authored.Value : string.Concat(Code.Select(static code => ContentBuild.CodeMark.Of(File.ReadAllBytes(code.Location)))));

    /// <summary>A test for "**" (any folders and names) and "*" (any name). What begins with "!" is left out.</summary>
    public static Func<string, bool> Matcher(string patterns)
    {
        if (patterns.Length == 0) return static _ => false;
        var alternatives = patterns.Split(' ').ToLookup(static pattern => pattern[0] == '!', static pattern =>
            Regex.Escape(pattern.TrimStart('!')).Replace(@"\*\*", ".*").Replace(@"\*", "[^/]*"));
        var expression = new Regex($"^(?!({string.Join('|', alternatives[true])})$)({string.Join('|', alternatives[false])})$");
        return expression.IsMatch;
    }
}

public enum Grouping
{
    File,

    /// <summary>The folders below the kind's own: "art/ui" with all in it.</summary>
    Folder,
    All,
}
