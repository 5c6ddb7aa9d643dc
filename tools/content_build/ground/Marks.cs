/*
 * Compares where the story's scenes let people start and end a walk with the map of the garden.
 * Check goes from the garden's row to its tasks and easter eggs, from these to cinematics, and on
 * to the templates with the walks. A mark is reported when the nearest open place is farther off
 * than Near.
 */
using System.Numerics;
using System.Xml.Linq;
using Engine.Content;
using Engine.Navigation;
using tbl;

namespace ContentBuild;

/// <summary>Sees that the story sends nobody to where one can't stand. What tasks bring to a garden isn't looked at.</summary>
static class Marks
{
    public const string Tables = "tables/TableGarden.txt tables/TableTask.txt tables/TableCinematicInfo.txt tables/TableEasterEggs.txt";

    const float Near = 0.12f;   // units; a walk that ends so far off its mark looks right

    /// <summary>Checks the walks of all scenes that play in a garden.</summary>
    public static void Check(Job job, NavMap ground)
    {
        Source[] sources = [.. Tables.Split(' ').Select(job.Source.Beside)];
        // If a table is missing or can't be read, the check ends without a report.
        if (!sources.All(static source => File.Exists(source.Location)) || ContentBuild.Tables.ReadAll(sources) is not { } tables) return;
        if (Rows<TableGarden>().FirstOrDefault(garden => garden.staticGardenRes == job.Source.Name) is not { } garden) return;

        // Easter eggs hold the garden's id as text, so it is compared as text.
        var scenes = Rows<TableTask>().Where(task => task.garden_id == garden.id).Select(static task => task.cinematic)
            .Concat(Rows<TableEasterEggs>().Where(egg => egg.garden_id == $"{garden.id}").SelectMany(static egg => new[] { egg.pre_plot, egg.last_plot })).ToHashSet();
        foreach (var row in Rows<TableCinematicInfo>().Where(row => scenes.Contains(row.id)))
        {
            var scene = job.Source.Beside($"templates/{row.sequence_name}.xml");
            if (!File.Exists(scene.Location)) continue;
            foreach (var mark in scene.Xml.Descendants(nameof(FNpcMoveEvent)).Attributes())
            {
                if (mark.Name.LocalName is not (nameof(FNpcMoveEvent.startPosition) or nameof(FNpcMoveEvent.endPosition))) continue;
                var place = PlaceOf(mark);
                var free = Nearest(ground, place);
                if (Vector2.Distance(place, free) > Near)
                    job.Report(new ContentException(mark, $"Nobody can stand at {mark.Value} in {job.Source.Name}: something is there, or too near. {free.X:0.0}, 0, {free.Y:0.0} is free."));
            }
        }

        IEnumerable<T> Rows<T>() => tables.Find(static table => table.Kind.Row == typeof(T))!.Rows.Cast<T>();
    }

    /// <summary>
    /// Leaves out the height: "3,0,-2" gives (3, -2). More or fewer than three numbers give (0, 0).
    /// </summary>
    static Vector2 PlaceOf(XAttribute mark) => mark.Value.Split(',').Select(float.Parse).ToArray() is [var x, _, var z] ? new(x, z) : default;

    static Vector2 Nearest(NavMap ground, Vector2 place)
    {
        var (grid, half) = (ground.Grid, new Vector2(ground.Grid.Cell / 2));
        // Clamping gives the nearest point of a cell, or the place itself if it lies inside. For a
        // cell from x = 1 to 1.25, a mark at 0.9 is 0.1 off and passes, one at 0.85 is reported.
        // At least one cell must be open, as MinBy throws on an empty sequence here.
        return Enumerable.Range(0, grid.Count).Where(cell => ground.Kinds[cell] != NavMap.Closed)
            .Select(cell => Vector2.Clamp(place, grid.Middle(cell) - half, grid.Middle(cell) + half)).MinBy(free => Vector2.Distance(place, free));
    }
}
