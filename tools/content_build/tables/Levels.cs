using System.Text.RegularExpressions;
using MatchCore;
using QmCore.Data;

namespace ContentBuild;

/// <summary>The levels: text pictures, turned into the rows of the map table.</summary>
static partial class Levels
{
    /// <summary>The pieces come along, since a level may only use those that have a row.</summary>
    public const string Sources = "levels/**.txt tables/PieceTable.txt";

    public static void Build(Job job)
    {
        if (Tables.ReadAll(job.Sources.Where(static source => !IsLevel(source))) is not [var pieces]) return;
        var kinds = pieces.Rows.Select(static row => ((QmPieceInfo)row).Id).ToHashSet();
        var table = new QmMapTable();
        foreach (var source in job.Sources.Where(IsLevel))
        {
            var level = LevelRows.Of(Load(source));
            foreach (var id in level.ResourcePieces)
                if (!kinds.Contains(id)) throw source.Error(0, $"The level uses {PieceWords.Of(id)} ({id}), which has no row in PieceTable.txt.");
            table.Data.Add(level);
        }
        table.Data.Sort(static (a, b) => a.Id.CompareTo(b.Id));
        job.Write("data", "tables/MapTable", "tables/MapTable.bytes", Wire.Codec.Encode(table));
    }

    /// <summary>Bots play the level: one that nobody can win must not reach a player.</summary>
    public static void Play(Job job)
    {
        foreach (var problem in LevelCheck.FindProblems(Load(job.Source))) job.Report(job.Source.Error(0, problem));
    }

    public static bool IsLevel(Source source) => source.Path.StartsWith("levels/");

    static MapRow Load(Source source)
    {
        try
        {
            return LevelPicture.Read(Path.GetFileName(source.Location), source.Text);
        }
        catch (LevelException mistake)
        {
            var place = Place().Match(mistake.Message);
            throw place.Success ? source.Error(int.Parse(place.Groups[1].Value), place.Groups[2].Value) : source.Error(0, mistake.Message);
        }
    }

    [GeneratedRegex(@"\((\d+)\): (.*)")]
    private static partial Regex Place();
}
