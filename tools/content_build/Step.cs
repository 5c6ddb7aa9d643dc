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

    /// <summary>Where it looks for types by name, as whoever makes objects and reads tables does: any change there means to do every job anew. Without, only the code counts that it calls.</summary>
    public Assembly[] Code { get; init; } = [Engine, Core, Game];

    string? codeMark;

    /// <summary>Changes when the step may do something else than before.</summary>
    public string CodeMark => codeMark ??= Code.Length == 0 ? ContentBuild.CodeMark.Of(Run.Method)
        : string.Concat(Code.Append(typeof(Step).Assembly).Select(static code => ContentBuild.CodeMark.Of(File.ReadAllBytes(code.Location))));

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
