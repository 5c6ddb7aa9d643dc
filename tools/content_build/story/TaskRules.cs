/*
 * Reports contradictions among tables, and between tables and templates. Check first looks for
 * circles of tasks and for regions without a row, which takes the tables alone, and goes on to the
 * looks if there is a table of them. That last step follows a look to its thing, the thing to its
 * template, and the task to its scenes. Nothing is kept between calls; findings go to the report
 * callback, and Story supplies rows and errors.
 */
using System.Xml.Linq;
using Engine.Content;
using tbl;

namespace ContentBuild;

/// <summary>What must hold between the tasks of gardens, the looks of what they bring, and their scenes.</summary>
static class TaskRules
{
    public static void Check(List<TableFile> tables, IEnumerable<Source> templates, Action<ContentException> report)
    {
        CheckOrder(tables, report);
        CheckRegions(tables, report);
        if (tables.Find(static table => table.Kind.Row == typeof(TableObjectSkin)) is not { } looks) return;
        // Paths are matched regardless of case, so two that differ in case alone would make
        // ToDictionary throw.
        var named = templates.ToDictionary(static template => template.Path, StringComparer.OrdinalIgnoreCase);
        CheckLooks(looks, tables, named, report);
    }

    /// <summary>Tasks that wait for each other would never open.</summary>
    static void CheckOrder(List<TableFile> tables, Action<ContentException> report)
    {
        var waiting = Story.Rows<TableTask>(tables).ToList();
        // Takes away tasks that wait for none of those left, or for which none of those left
        // waits, until a pass removes nothing. If 2 waits for 1, 3 for 2 and 4, and 4 for 3, then
        // 1 goes first, 2 in the next pass, and 3 and 4 stay.
        while (waiting.RemoveAll(task => !waiting.Exists(other => WaitsFor(task, other)) || !waiting.Exists(other => WaitsFor(other, task))) > 0) { }
        if (waiting is not [var first, ..]) return;   // in a table that follows the story, the one with the wrong number
        var circle = string.Join(", ", waiting.Select(static task => task.id));
        report(Story.Error(tables, first, nameof(first.prev_task),
            $"{first.id} never opens: it waits for {first.prev_task}, and that for {first.id}. In this circle are {circle}."));
    }

    /// <summary>
    /// Whole entries are compared: "12;4" names 12 and 4, not 1 or 2. An empty cell gives one empty
    /// entry, which equals no id.
    /// </summary>
    static bool WaitsFor(TableTask task, TableTask other) => task.prev_task.Split(';', StringSplitOptions.TrimEntries).Contains($"{other.id}");

    static void CheckRegions(List<TableFile> tables, Action<ContentException> report)
    {
        var regions = Story.Rows<TableRegion>(tables).Select(static region => region.id).ToHashSet();
        foreach (var task in Story.Rows<TableTask>(tables))
        {
            // Garden 3 with region 2 needs the row 302. Regions of 0 or less need none, and if
            // there are no region rows at all, nothing is reported.
            var region = task.garden_id * 100 + task.region;
            if (task.region <= 0 || regions.Count == 0 || regions.Contains(region)) continue;
            report(Story.Error(tables, task, nameof(task.region),
                $"The garden {task.garden_id} has no region {task.region}: that would be the row {region} of {nameof(TableRegion)}."));
        }
    }

    /// <summary>Who may choose a look must be asked, find every look on the thing, and see one of them before.</summary>
    static void CheckLooks(TableFile looks, List<TableFile> tables, Dictionary<string, Source> templates, Action<ContentException> report)
    {
        var things = Story.Rows<TableTaskPrefab>(tables).ToDictionary(static thing => thing.id);
        var tasks = Story.Rows<TableTask>(tables).ToDictionary(static task => task.id);
        var scenes = Story.Rows<TableCinematicInfo>(tables).ToDictionary(static scene => scene.id, static scene => scene.sequence_name);
        foreach (var choice in looks.Rows.Cast<TableObjectSkin>().GroupBy(static look => look.ObjID))
        {
            var first = choice.First();
            // Sorting comes first, so the rows may stand in any order: 2, 1, 3 passes, while 1, 2,
            // 2 differs from 1, 2, 3 and is reported.
            if (!choice.Select(static look => look.ShowOrder).Order().SequenceEqual(Enumerable.Range(1, choice.Count())))
                report(looks.Reader.Error(first, nameof(first.ShowOrder), $"The looks of {choice.Key} must have the ShowOrder 1 to {choice.Count()}, each once. 1 is worn from the start."));

            // Without the thing or its template there is nothing to compare with, so the rest is
            // left out for this choice.
            if (things.GetValueOrDefault(choice.Key) is not { } thing || Template(thing.prefab) is not { } template) continue;
            if (!thing.type.StartsWith("skin")) report(Story.Error(tables, thing, nameof(thing.type), $"{thing.id} has looks in {nameof(TableObjectSkin)}, so its type is skinEngine."));
            var names = template.Xml.Descendants("Config").Attributes("name").Select(static name => name.Value).ToList();
            foreach (var look in choice.Where(look => !names.Contains(look.SkinValue)))
                report(looks.Reader.Error(look, nameof(look.SkinValue), $"{thing.prefab} has no look \"{look.SkinValue}\" in a {nameof(PrefabSkinEngine)}.{Guess.Of(look.SkinValue, names)}"));

            // The task of the first look stands for the whole choice. It is passed over when its
            // opening scene is not found.
            if (tasks.GetValueOrDefault(first.TaskID) is not { } task || Template(scenes.GetValueOrDefault(task.cinematic, "")) is not { } scene) continue;
            // Asking in either scene is enough. A closing scene that is not found is null here and
            // counts as not asking.
            if (!new[] { scene, Template(scenes.GetValueOrDefault(task.finish_cinematic, "")) }.Any(static scene => scene?.Xml.Descendants(nameof(FNewTaskObjectEvent)).Any() == true))
                report(scene.Error(1, $"The task {task.id} brings looks to choose from, and nobody asks the player: end its scene with an {nameof(FNewTaskObjectEvent)}, as cinematics/Brook does."));
        }

        Source? Template(string address) => templates.GetValueOrDefault($"templates/{address}");
    }
}
