using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Engine.Content;
using MatchCore;
using QmCore.Data;

namespace ContentBuild;

/// <summary>The levels: text pictures, turned into the rows of the map table.</summary>
static partial class Levels
{
    /// <summary>The kinds of pieces, without which no level can be read.</summary>
    public const string Kinds = "tables/PieceTable.txt";

    static readonly ConcurrentDictionary<string, Lazy<KindTable?>> known = new();   // by the table's text: every level asks

    /// <summary>The version of all that decides how a level is played.</summary>
    static readonly Lazy<string> players = new(static () => CodeMark.Of(Load) + CodeMark.Of(LevelCheck.FindProblems));

    public static void Build(Job job)
    {
        if (KindsBeside(job.Source) is not { } kinds) return;
        var table = new QmMapTable();
        foreach (var source in job.Sources) table.Data.Add(LevelRows.Of(Load(source, kinds), kinds));
        table.Data.Sort(static (a, b) => a.Id.CompareTo(b.Id));
        job.Write("data", "tables/MapTable", "tables/MapTable.bytes", Wire.Codec.Encode(table));
    }

    /// <summary>Bots play the level: one that nobody can win must not reach a player.</summary>
    /// <remarks>What they have played is noted, since most changes of the pieces' table are none of the rules, and hundred games take a while.</remarks>
    public static void Play(Job job)
    {
        if (KindsBeside(job.Source) is not { } kinds) return;
        var rules = $"{players.Value} {string.Join(' ', Enumerable.Range(1, kinds.Count - 1).Select(number => kinds[(short)number]))}";
        var (file, played) = ($"played/{job.Source.Name}.hash", SHA256.HashData(Encoding.UTF8.GetBytes(rules + job.Source.Text)));
        if (job.Holds(file, played)) return;
        var problems = LevelCheck.FindProblems(Load(job.Source, kinds), kinds);
        foreach (var problem in problems) job.Report(job.Source.Error(0, problem));
        if (problems.Count == 0) job.WriteFile(file, played);
    }

    /// <summary>The levels as they name rows of tables. One that can't be read is left out: its own job tells why.</summary>
    public static IEnumerable<(QmMapInfo Row, IWritten Text)> ReadAll(IReadOnlyList<Source> sources)
    {
        if (sources is not [var first, ..] || KindsBeside(first) is not { } kinds) yield break;
        foreach (var source in sources)
        {
            QmMapInfo row;
            try
            {
                row = LevelRows.Of(Load(source, kinds), kinds);
            }
            catch (ContentException)
            {
                continue;
            }
            yield return (row, new LevelText(source));
        }
    }

    /// <summary>The kinds as the match core reads them; null when there is no table or it has a mistake, which its own job tells.</summary>
    static KindTable? KindsBeside(Source level)
    {
        var table = level.Beside(Kinds);
        return File.Exists(table.Location) ? known.GetOrAdd(table.Text, _ => new(() => Read(table))).Value : null;
    }

    static KindTable? Read(Source table) => Tables.ReadAll([table]) is [var pieces] ? KindTable.Read(pieces.Kind.Encode(pieces.Rows)) : null;

    static MapRow Load(Source source, KindTable kinds)
    {
        try
        {
            return LevelPicture.Read(Path.GetFileName(source.Location), source.Text, kinds);
        }
        catch (LevelException mistake)
        {
            var place = Place().Match(mistake.Message);
            throw place.Success ? source.Error(int.Parse(place.Groups[1].Value), place.Groups[2].Value) : source.Error(0, mistake.Message);
        }
    }

    [GeneratedRegex(@"\((\d+)\): (.*)")]
    private static partial Regex Place();

    /// <summary>The text of a level, whose settings have names of their own.</summary>
    sealed class LevelText(Source source) : IWritten
    {
        public string NameOf(string column) => column switch
        {
            nameof(QmMapInfo.LevelGuideId) => "guide",
            nameof(QmCollectInfo.Id) => "targets",
            nameof(QmMapInfo.CurtainData.TargetID) => "curtain",
            _ => column,
        };

        public ContentException Error(object row, string column, string message) =>
            source.Error(1 + Array.FindIndex(source.Text.Split('\n'), line => line.StartsWith(NameOf(column) + ' ')), message);
    }
}
