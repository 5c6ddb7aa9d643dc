/*
 * Ties patterns of source files to the methods that check them and write their assets. The program
 * hands the list and the step for whole games to the builder, which runs them as jobs. Most
 * entries name a method written for their files, while asset kinds that have source patterns get a
 * step made from their own reader.
 */
using System.Text;
using Engine.Content;

namespace ContentBuild;

/// <summary>What the build does with which files.</summary>
public static class Steps
{
    /// <summary>
    /// Files may be taken by more than one step: levels are built together in one job, then played
    /// in a job for each file, the default grouping. The known kinds are read once, when this list
    /// is initialised, so they must be registered by then; the program runs Game's module
    /// constructor first.
    /// </summary>
    public static readonly Step[] All =
    [
        new("templates/**.xml scenes/**.xml", MarkupCheck.Run) { By = Grouping.All, Reads = Palette.File, Authors = true, Kinds = [Blueprints.Template, Blueprints.Scene] },
        new("templates/**.xml scenes/**.xml", ComponentList.Run) { By = Grouping.All },
        new("scenes/**.xml", Grounds.Run)
        {
            Reads = $"{Palette.File} templates/**.xml !templates/interface/** !templates/panels/** models/**.xml {Marks.Tables}",
            Authors = true, Kinds = [Blueprints.Template, Blueprints.Scene],
        },
        Art.Step,
        new("icon.svg", Icon.Run) { Reads = Palette.File, Code = [] },
        new("films/**.svg", Films.Run) { Reads = $"{Palette.File} {Films.Scenery}/*.svg", Code = [] },
        Portraits.Step,
        Landmarks.Step,
        Wardrobe.Step,
        new("models/*.xml models/eggs/**.xml", Models.RunForScenes) { Reads = $"{Palette.File} {Models.Parts}", Code = [] },
        new("models/home/**.xml", Models.RunForHome) { Reads = $"{Palette.File} {Models.Parts}", Code = [] },
        new("models/parts/**.xml", Models.Run) { Reads = $"{Palette.File} {Models.Parts}", Code = [] },
        new("people/**.xml", Part.Run) { Reads = $"{Palette.File} {Models.Parts} templates/people/*.xml", Code = [] },
        new("sounds/effects/**.xml", Effect.Run) { Reads = Band.File, Code = [] },
        new("sounds/tunes/**.xml", Tune.Run) { Reads = Band.File, Code = [] },
        .. AssetKind.Known.Where(static kind => kind.Sources.Length > 0).Select(AsItStands),
        new(Scripts.Connected, Scripts.Run) { By = Grouping.All },
        new(Words.Connected, Words.Check) { By = Grouping.All, Code = [] },
        new("tables/**.txt", Tables.Build) { Authors = true },
        new(Tables.Connected, Tables.Connect) { By = Grouping.All, Authors = true },
        new(Story.Connected, Story.Check) { By = Grouping.All, Authors = true },
        new("levels/**.txt", Levels.Build) { By = Grouping.All, Reads = Levels.Kinds },
        new("levels/**.txt", Levels.Play) { Reads = Levels.Kinds, Code = [] },
    ];

    /// <summary>What only a whole game can keep; content that a test makes up does without.</summary>
    public static readonly Step Whole = new("tables/**.txt", NeededRows.Check) { By = Grouping.All };

    /// <summary>The labels that assets carry by the folder of their source.</summary>
    static readonly (string Folder, string Label)[] Labels =
    [
        ("lua/", "luaScript"),
        ("tables/", "DataTables"),
        ("sounds/banks/", "SoundEngineBankAsset"),
    ];

    /// <summary>
    /// Without a match, Find gives a default tuple whose label is null, hence the empty text:
    /// "tables/ItemTable" gives "DataTables", "levels/1" gives "".
    /// </summary>
    public static string Label(string path) => Array.Find(Labels, label => path.StartsWith(label.Folder)).Label ?? "";

    /// <summary>The game reads the source itself: the build does the same once to check it.</summary>
    static Step AsItStands(AssetKind kind) => new(kind.Sources, job =>
    {
        // Reading comes before writing, since it notes the references passed on below, and a
        // mistake thrown here leaves nothing written.
        var read = kind.Read(job.Source);
        // Only some kinds have this second stage; its result is dropped, so it matters here for
        // the mistakes it throws.
        kind.Build?.Invoke(job.Source, read);
        // The address lacks the ending that the file keeps: "lua/Booter" for "lua/Booter.lua".
        job.Write(kind.Name, job.Source.Path, job.Source.Relative, Encoding.UTF8.GetBytes(job.Source.Text), references: job.Source.References);
    })
    { Reads = Palette.File, Authors = true, Kinds = [kind] };
}
