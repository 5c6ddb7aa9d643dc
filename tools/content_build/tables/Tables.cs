using System.Xml.Linq;
using Engine;
using Engine.Content;
using QmCore.Data;
using tbl;

namespace ContentBuild;

/// <summary>The design tables: text that people write, turned into the files that the game reads.</summary>
static class Tables
{
    /// <summary>One table, as far as it can be checked without the others.</summary>
    public static void Build(Job job)
    {
        var table = Read(job.Source);
        TableRules.Check(table);
        job.Write("data", "tables/" + table.Kind.Name, $"tables/{table.Kind.Name}.bytes", table.Kind.Encode(table.Rows));
    }

    /// <summary>Besides the tables themselves, what they name by number or name.</summary>
    public const string Connected = "tables/**.txt levels/**.txt texts/**.txt sounds/banks/**.xml templates/pieces/**.xml skeletons/**.xml";

    /// <summary>What tables say of each other. Tables that nobody has written yet come to be empty here.</summary>
    public static void Connect(Job job)
    {
        ILookup<string, Source> sources = job.Sources.ToLookup(static source => source.Relative[..source.Relative.IndexOf('/')]);
        foreach (var files in sources["tables"].GroupBy(static source => source.Name))
            if (files.Count() > 1) throw files.Last().Error(0, $"{files.Key} is already written in {files.First().Path}.");
        if (ReadAll(sources["tables"]) is not { } tables) return;
        References.Check(tables, [.. sources["levels"]], sources["sounds"].SelectMany(EventsOf), job.Report);
        References.CheckLines(tables, [.. sources["texts"].Select(static source => (Texts)AssetKind.For(typeof(Texts)).Read(source))], job.Report);
        new PieceLooks(sources["templates"], sources["skeletons"]).Check(tables, job.Report);

        const string nothing = "tables/none.bytes";
        job.WriteFile(nothing, []);
        foreach (var name in TableKind.All.Keys.Except(tables.Select(static table => table.Kind.Name))) job.Add("data", "tables/" + name, nothing);

        // An asset loads what it refers to, and no picture shall be loaded with a table: so another one, which nobody loads, does the asking.
        job.Add("data", "checks/assets of tables", nothing, references: [.. job.Sources.SelectMany(static source => source.References)]);
    }

    public static IEnumerable<string> EventsOf(Source bank) => bank.Xml.Elements().Attributes("name").Select(static name => name.Value);

    /// <summary>Several tables; null when one has a mistake, which its own job tells.</summary>
    public static List<TableFile>? ReadAll(IEnumerable<Source> sources)
    {
        try
        {
            return [.. sources.Select(Read)];
        }
        catch (ContentException)
        {
            return null;
        }
    }

    static TableFile Read(Source source)
    {
        if (!TableKind.All.TryGetValue(source.Name, out var kind))
            throw source.Error(1, $"There is no table {source.Name}.{Guess.Of(source.Name, TableKind.All.Keys)}");
        var reader = new RowReader(source);
        var rows = reader.Read(kind);
        foreach (var row in rows) Complete(row);
        return new(kind, rows, reader);
    }

    /// <summary>What follows from the rest of a row, so that nobody has to write it.</summary>
    static void Complete(object row)
    {
        switch (row)
        {
            case QmPieceInfo piece:
                foreach (var name in PieceTraits.OnEveryRow)
                {
                    var trait = typeof(QmPieceInfo).GetProperty(name)!;
                    if (trait.GetValue(piece) is null) trait.SetValue(piece, PieceTraits.For(name));
                }
                piece.MiddleResource = Or(piece.MiddleResource, piece.LowResource);
                piece.HighResource = Or(piece.HighResource, piece.MiddleResource);
                break;
            case QmEffectInfo effect:
                effect.MiddleResource = Or(effect.MiddleResource, effect.LowResource);
                effect.HighResource = Or(effect.HighResource, effect.MiddleResource);
                break;
            case ClothingConfig thing:
                thing.clothingIcon = Or(thing.clothingIcon, $"clothes_{thing.id}");   // Wardrobe draws them
                break;
            case ClothingTexture look:
                look.icon = Or(look.icon, $"look_{look.id}");
                break;
        }
    }

    static string Or(string text, string other) => text.Length > 0 ? text : other;
}

/// <summary>A table as people wrote it, with the reader that knows where everything stands.</summary>
sealed record TableFile(TableKind Kind, List<object> Rows, RowReader Reader);
