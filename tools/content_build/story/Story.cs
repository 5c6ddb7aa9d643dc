/*
 * Holds the names that scenes, texts and tables use against the names that exist, and reports the
 * missing ones at the place where they are written. Check groups the sources by folder, reads the
 * tables and makes one Story, whose three sets of known names are filled while it is constructed.
 * Scenes, text lines and table rows are then gone through in turn, and their lookups meet in
 * Expect. The same tables go on to TaskRules and ComponentRows. Rows and Error also serve
 * TaskRules, which finds rows by type and points at a column through them.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using System.Xml.Linq;
using Engine.Content;
using tbl;

namespace ContentBuild;

/// <summary>Finds what scenes of the story and the tables beside them name and nobody has. In the game somebody would stand still or be silent there, and only a log would tell.</summary>
sealed partial class Story(Job job, List<TableFile> tables, ILookup<string, Source> sources)
{
    /// <summary>
    /// The folder each pattern begins with is a key by which the checks look sources up, so a
    /// renamed folder must change there too.
    /// </summary>
    public const string Connected = "tables/**.txt texts/**.txt animators/**.xml "
        + "templates/cinematics/**.xml templates/tasks/**.xml templates/world/**.xml templates/eggs/**.xml templates/home/**.xml "
        + "scenes/gardens/**.xml sounds/banks/**.xml";

    /// <summary>
    /// The messages stop where Expect goes on with the name in quotes and a full stop.
    /// </summary>
    const string People = "NPC/", Nobody = "Nobody in TableTaskPrefab is called", Nothing = "Nothing in a garden is called", NoAction = "No animator has the trigger";

    // Each is empty where content that a test makes up does without: then nothing is expected of it.
    readonly HashSet<string> people = [.. Rows<TableTaskPrefab>(tables).Select(static thing => thing.instName)];

    // What people do, by a trigger or by the name of the state, and what things do that tasks bring.
    readonly HashSet<string> actions =
    [
        .. sources["animators"]
            .SelectMany(static animator => animator.Xml.Descendants())
            .Where(static part => part.Name.LocalName is "Trigger" or "State")
            .Attributes("Name")
            .Select(static name => name.Value),
        .. sources["templates"].SelectMany(static template => template.Xml.Descendants("Parameter")).Attributes("parameter").Select(static name => name.Value),
    ];

    // What stands in gardens, from the start or by a task.
    readonly HashSet<string> things =
    [
        .. Rows<TableTaskPrefab>(tables).Select(static thing => thing.instName),
        .. sources["scenes"].Concat(sources["templates"]).SelectMany(static place => place.Xml.DescendantsAndSelf().Attributes("name").Select(static name => name.Value).Append(place.Name)),
    ];

    public static void Check(Job job)
    {
        // A path such as "texts/a.txt" is filed under "texts". It must hold a slash: without one
        // IndexOf gives -1, and the range throws.
        ILookup<string, Source> sources = job.Sources.ToLookup(static source => source.Relative[..source.Relative.IndexOf('/')]);
        if (Tables.ReadAll(sources["tables"]) is not { } tables) return;
        var story = new Story(job, tables, sources);
        foreach (var scene in sources["templates"].Where(static template => template.Xml.Element(nameof(FSequence)) is not null)) story.CheckScene(scene.Xml);
        foreach (var text in sources["texts"]) story.CheckSpeakers(text);
        story.CheckTables();
        TaskRules.Check(tables, sources["templates"], job.Report);
        ComponentRows.Check(tables, sources, job.Report);
    }

    /// <summary>
    /// The row must come from one of these tables: its runtime type picks the table, and with no
    /// match Find gives null and the call fails.
    /// </summary>
    public static ContentException Error(List<TableFile> tables, object row, string column, string mistake) =>
        tables.Find(table => table.Kind.Row == row.GetType())!.Reader.Error(row, column, mistake);

    /// <summary>
    /// A table that is absent gives no rows, so loops over them do nothing and report nothing.
    /// </summary>
    public static IEnumerable<T> Rows<T>(List<TableFile> tables) => tables.Find(static table => table.Kind.Row == typeof(T))?.Rows.Cast<T>() ?? [];

    void CheckScene(XElement scene)
    {
        // A scene whose length is missing or unreadable gets the greatest float as its end, so
        // nothing in it counts as too late.
        var ends = Seconds(scene.Element(nameof(FSequence))!.Attribute("lasts"), float.MaxValue);
        foreach (var happening in scene.Descendants())
        {
            // With lasts="12" a happening at 12.5 is reported and one at 12 is not. An unreadable
            // time counts as 0.
            if (happening.Attribute("at") is { } at && Seconds(at, 0) > ends) job.Report(new ContentException(at, $"This never happens: the scene ends at {ends}."));
            switch (happening.Name.LocalName)
            {
                // This case must stay before the next, which would also take such an owner and
                // look its last part up among things. Here "NPC/Cook/Hand" asks for "Cook" among
                // people.
                case nameof(FTimeline) when happening.Attribute("owner") is { } owner && owner.Value.StartsWith(People):
                    Expect(owner, owner.Value[People.Length..].Split('/')[0], people, Nobody);
                    break;
                // Of a path such as "Yard/Bench" just the last part, "Bench", is looked up. The
                // three values excluded here pass unchecked.
                case nameof(FTimeline) when happening.Attribute("owner") is { Value: not ("" or "CS" or "Lead") } owner:
                    Expect(owner, owner.Value.Split('/')[^1], things, Nothing);
                    break;
                case nameof(FSetAnimatorTriggerEvent) when happening.Attribute("triggerName") is { } action:
                    Expect(action, action.Value, actions, NoAction);
                    break;
                case nameof(FTaskObjectsEvent) when happening.Attribute("animation") is { } action:
                    Expect(action, action.Value, actions, "No thing of a task has the animation");
                    break;
                case nameof(FHideOthersEvent) when happening.Attribute("things") is { } hidden:
                    foreach (var thing in hidden.Value.Split(',', StringSplitOptions.TrimEntries)) Expect(hidden, thing, things, Nothing);
                    break;
            }
        }
    }

    void Expect(XAttribute place, string name, HashSet<string> known, string mistake) => Expect(told => new ContentException(place, told), name, known, mistake);

    /// <summary>
    /// The error comes as a function, so that an exception is made just for a name that is missing,
    /// and attributes, text lines and table cells can share this test.
    /// </summary>
    void Expect(Func<string, ContentException> error, string name, HashSet<string> known, string mistake)
    {
        if (known.Count > 0 && !known.Contains(name)) job.Report(error($"{mistake} \"{name}\".{Guess.Of(name, known)}"));
    }

    /// <summary>
    /// Invariant culture reads "1.5" alike on machines that write a decimal comma.
    /// </summary>
    static float Seconds(XAttribute? written, float otherwise) => float.TryParse(written?.Value, CultureInfo.InvariantCulture, out var seconds) ? seconds : otherwise;

    /// <summary>Whoever says something gets the name beside their words, and moves their mouth.</summary>
    void CheckSpeakers(Source text)
    {
        // Index counts from 0, so 1 is added for the line number that is told.
        foreach (var (number, line) in text.Text.Split('\n').Index())
            if (Spoken().Match(line) is { Success: true } spoken) Expect(told => text.Error(number + 1, told), spoken.Groups[1].Value, people, Nobody);
    }

    /// <summary>Whom tables know by name, and what people do.</summary>
    void CheckTables()
    {
        foreach (var group in Rows<AIGroup>(tables))
            foreach (var name in group.npc) Find(group, nameof(group.npc), name, people, Nobody);
        foreach (var errand in Rows<ScheduledAI>(tables)) Find(errand, nameof(errand.npc), errand.npc, people, Nobody);
        foreach (var view in Rows<TableNewGardenCameraConfig>(tables)) Find(view, nameof(view.look_name), view.look_name, people, Nobody);
        foreach (var action in Rows<AIAnimation>(tables)) Find(action, nameof(action.condition_name), action.condition_name, actions, NoAction);
        foreach (var thing in Rows<ClothingConfig>(tables)) Find(thing, nameof(thing.animation), thing.animation, actions, NoAction);

        // An empty cell names nobody and is passed over. Other names are reported at their row and
        // column, so callers hand over the name of the column they read.
        void Find(object row, string column, string name, HashSet<string> known, string mistake)
        {
            if (name != "") Expect(told => Error(tables, row, column, told), name, known, mistake);
        }
    }

    /// <summary>
    /// From "Line_12 = Cook: Hello" the group takes "Cook". The name ends at the first colon, which
    /// a space must follow; with a slash before that colon the line does not match and is skipped.
    /// </summary>
    [GeneratedRegex(@"^(?:Line|News)_\w+ = ([^:/]+): ")]
    private static partial Regex Spoken();
}
