/*
 * Checks by play that the main character goes where a tap on the ground sends it, and not through
 * solid shapes. Try first searches the finished gardens, then takes the story task by task, and at
 * each builds a Solid from the shapes of the scene and shares out the taps. Tap gives the ground
 * that was meant; Walk steps the world until the goal is done and compares the end with the best
 * place that Reachable finds. Reachable and InTheWay both rest on CellsFrom, which floods the walk
 * grid. Faults are printed and counted, and Bars.Keep is told whether there were none.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Navigation;
using tbl;

namespace Bench;

/// <summary>Lets a player tap anywhere in the gardens, at all states of the story, and tells where the main character doesn't do what a player expects.</summary>
static class Taps
{
    const int Prompt = 3;   // frames in which a walk begins
    /// <summary>
    /// Near and Beside are distances on the ground; LongestWalk is in seconds of game time, added
    /// up from fixed steps.
    /// </summary>
    const float Near = 0.3f, Beside = 1.5f, LongestWalk = 40;

    /// <summary>
    /// The fixed seed gives each run the same sequence of draws. One more draw anywhere shifts all
    /// taps and looks after it.
    /// </summary>
    static readonly Random random = new(1);

    static Agent Walker => AgentService.Instance.MainAgent!;
    static NavSurface Ground => NavSurface.Current!;

    /// <summary>
    /// The number of taps is for all tasks together, and a tap that hits a button or no floor
    /// counts too.
    /// </summary>
    [Word("taps 1000", Purpose.Fault, "a player taps anywhere in the gardens")]
    public static void Try(int times)
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-taps-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;
        int[] tasks = [.. StoryBot.Scenes().Select(static scene => scene.Task).Where(static task => task > TaskService.INIT_TASK_ID)];
        var (faults, walks, slowest) = (LookAtFinishedGardens(), 0, 0);
        for (var i = 0; i < tasks.Length; i++)
        {
            StoryBot.Begin(tasks[i]);
            StoryBot.ReadToTheEnd();
            foreach (var egg in TableEasterEggsUtility.Instance.Data.Keys) EasterEggsService.Instance.AddEasterEggs(egg, EasterEggsService.Completed);   // a tap on one leads elsewhere
            Person.Wait(0.1f);
            // Built once for all taps of this task, after the story has been read: it keeps the
            // shapes as they stand now and doesn't follow what moves later.
            var solid = new Solid();
            foreach (var crowd in StoryBot.Crowds()) Tell($"at the start {crowd}");
            foreach (var (thing, place) in InTheWay(solid)) Tell($"one can walk through {thing} at {place}");
            // Differences of rounded shares add up to exactly the number wanted: 1000 taps over 3
            // tasks give 333, 333 and 334.
            for (var left = times * (i + 1) / tasks.Length - times * i / tasks.Length; left > 0; left--)
            {
                Look();
                if (Tap() is not { } place) continue;
                walks++;
                if (Walk(place, solid) is { } fault) Tell($"tap at {place}: {fault}");
            }

            void Tell(string fault)
            {
                faults++;
                Console.WriteLine($"before task {tasks[i]}, {fault}");
            }
        }
        Console.WriteLine($"{times} taps, {walks} on the ground, {faults} faults; the slowest walk began after {slowest} frames");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Bars.Keep(faults == 0);

        // Gives null for a good walk, else the first fault. A walk that is given up leaves its
        // goal behind, which Tap removes before the next click.
        string? Walk(Vector3 place, Solid solid)
        {
            var (from, frames) = (Walker.GetWorldPosition(), 0);
            // Also ends when the goal is completed without a move, as after a tap at the walker's
            // feet; then the next loop is skipped and only the end is judged.
            for (; Walker.GetWorldPosition() == from && IsOnTheWay; frames++)
            {
                // Compared before the step, so four steps are allowed: frames 0 to 3 each take
                // one, and at 4 a walker who hasn't moved is a fault.
                if (frames > Prompt) return $"nobody has started from {from}";
                Step();
            }
            slowest = Math.Max(slowest, frames);
            for (var walked = 0f; IsOnTheWay; walked += Engine.Time.FixedStep)
            {
                if (walked > LongestWalk) return $"still on the way at {Walker.GetWorldPosition()}";
                Step();
                if (solid.At(Walker.GetWorldPosition()) is { } thing) return $"walks through {thing} at {Walker.GetWorldPosition()}";
            }
            // The best place is sought from where the walk began, so an end on ground that is cut
            // off from there can't set its own measure.
            var (end, best) = (Walker.GetWorldPosition(), Reachable(from, place));
            var isTaken = NavAgent.All.Exists(other => other.Object != Walker.Object && Apart(other.Transform.Position, best) < Beside);
            // Distances to the tapped place are compared, so another spot just as near is as good.
            // If the best is 2 away, the end may be 2.3 away, or 3.5 when somebody else stands
            // within 1.5 of the best.
            return Apart(end, place) > Apart(best, place) + (isTaken ? Beside : Near) ? $"from {from} ended at {end} and not at {best}" : null;
        }
    }

    /// <summary>
    /// Height is left out, so a slope or step between two places doesn't count.
    /// </summary>
    static float Apart(Vector3 one, Vector3 other) => new Vector2(one.X - other.X, one.Z - other.Z).Length();

    static bool IsOnTheWay => Walker.Brain.GetFirstGoal() is GoalMoveToPosition { State: not GoalState.Completed };

    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    /// <summary>The player looks around now and then.</summary>
    static void Look()
    {
        // Goes on in one of four cases on average.
        if (random.Next(4) > 0) return;
        Person.Drag(Screen.Size / 2, Screen.Size * new Vector2(random.NextSingle(), random.NextSingle()), 0.3f);
        Input.Post(new InputEvent(InputKind.Wheel, Screen.Size / 2, Wheel: random.Next(-3, 4)));
        Person.Wait(0.5f);
    }

    /// <returns>The ground that was tapped; none where something else answers.</returns>
    static Vector3? Tap()
    {
        // Leaves out the lowest 15 % and the uppermost 20 % of the screen.
        var point = Screen.Size * new Vector2(random.NextSingle(), 0.15f + 0.65f * random.NextSingle());
        if (Person.Under(point) is not null) return null;   // a button leads elsewhere
        // Without this an unfinished walk would make IsOnTheWay true below, even if the click
        // itself led to none.
        Walker.Brain.RemoveAllSubgoals();
        Person.Click(point);
        var ray = Camera.Main!.Ray(point);   // the camera may still have been on its way
        if (Person.Sees("Sheet/Close"))   // a button was there
        {
            // The condition itself presses the button, and does so again each time it is asked
            // while the panel is still seen.
            Person.WaitUntil("the panel is closed", static () =>
            {
                if (Person.Sees("Sheet/Close")) Person.Click("Sheet/Close");
                Person.Wait(0.5f);
                return !Person.Sees("Sheet/Close");
            });
            return null;
        }
        // Needs both a walk that has begun and a floor under the ray. Walk judges by the place
        // that LogicFloor makes of the hit, not by the hit itself.
        return IsOnTheWay && PrefabPhysics.RaycastFloor(ray) is { } floor ? LogicFloor.Meant(ray.At(floor.distance), Walker) : null;
    }

    /// <summary>Tells what one can walk through when the gardens have everything that they can get.</summary>
    static int LookAtFinishedGardens()
    {
        var faults = 0;
        StoryBot.ComeTo(StoryReader.Ending, 0);
        foreach (var garden in TableGardenUtility.Instance.Data.Values)
        {
            StoryReader.Go(garden.id);
            // Each garden needs its own Solid, as that reads the scene which has just been
            // entered.
            foreach (var (thing, place) in InTheWay(new Solid()))
            {
                faults++;
                Console.WriteLine($"{garden.staticGardenRes}, one can walk through {thing} at {place}");
            }
        }
        return faults;
    }

    /// <summary>Each thing that somebody can have inside who walks, and where.</summary>
    static IEnumerable<KeyValuePair<string, Vector3>> InTheWay(Solid solid)
    {
        const int spots = 5;   // along each side of a cell
        var (grid, found) = (Ground.Map!.Grid, new Dictionary<string, Vector3>());
        foreach (var cell in CellsFrom(Walker.GetWorldPosition()))
        {
            for (var i = 0; i < spots * spots; i++)
            {
                // The spots lie at -0.4, -0.2, 0, 0.2 and 0.4 of a cell from its middle, so none
                // is on an edge. For i = 7 the offset is 0 along X and -0.2 along Z.
                var spot = grid.Middle(cell) + grid.Cell * (new Vector2(i % spots + 0.5f, i / spots + 0.5f) / spots - new Vector2(0.5f));
                var place = Ground.OnGround(new(spot.X, 0, spot.Y));
                // The first place is kept for each name, so a long fence is told once and not for
                // each spot.
                if (solid.At(place) is { } thing) found.TryAdd(thing, place);
            }
        }
        return found;
    }

    /// <summary>The place nearest to another to which one can walk.</summary>
    static Vector3 Reachable(Vector3 from, Vector3 place)
    {
        var grid = Ground.Map!.Grid;
        Ground.Nearest(from, out from);
        // The start stands in as the answer if the flood yields no free cell.
        var (best, least) = (from, float.MaxValue);
        foreach (var cell in CellsFrom(from))
        {
            var middle = grid.Middle(cell);
            // The point of this cell nearest to the wanted place, or that place itself if it lies
            // inside. With cells 1 wide, a middle at (2.5, 0.5) and a place at (5, 0.7) this is
            // (3, 0.7), at distance 2.
            var inCell = Vector2.Clamp(new(place.X, place.Z), middle - new Vector2(grid.Cell / 2), middle + new Vector2(grid.Cell / 2));
            var distance = Vector2.Distance(inCell, new(place.X, place.Z));
            if (distance < least) (least, best) = (distance, Ground.OnGround(new(inCell.X, 0, inCell.Y)));
        }
        return best;
    }

    /// <summary>All of the ground to which one can walk, found by going everywhere.</summary>
    static IEnumerable<int> CellsFrom(Vector3 place)
    {
        var grid = Ground.Map!.Grid;
        Ground.Nearest(place, out place);
        var (open, seen) = (new Stack<int>([grid.At(place)]), new bool[grid.Count]);
        while (open.TryPop(out var cell))
        {
            // A cell can be pushed by several neighbours before it is popped; this check yields it
            // once at most and lets the flood end.
            if (seen[cell]) continue;
            seen[cell] = true;
            // A cell that isn't free is not yielded, but the ways out of it are still followed.
            if (Ground.IsFree(cell, -1)) yield return cell;
            for (var way = 0; way < 8; way++)
                if (Ground.Leads(cell, way, -1)) open.Push(grid.Beside(cell, way));
        }
    }

    /// <summary>The shapes of the garden, through which nobody may walk, with all looks among which players choose.</summary>
    sealed class Solid
    {
        const float Fine = 0.05f;
        /// <summary>
        /// At a fine step of 0.05 these are 0.4 and 1.0 above the ground.
        /// </summary>
        const int Knee = 8, Chest = 20;   // in fine steps above the ground; people step over what is lower, and under what is higher

        readonly Dictionary<(int X, int Y, int Z), string> places = [];

        public Solid()
        {
            var looks = Scenes.FindAll<PrefabSkinEngine>().SelectMany(static thing => thing.configs).Select(static look => look.gameObject).OfType<SceneObject>();
            // Looks that aren't chosen are inactive, so they are gathered through their configs;
            // Union drops the renderers that were found both ways.
            foreach (var thing in Scenes.FindAll<MeshRenderer>().Union(looks.SelectMany(static look => look.GetAllBelow<MeshRenderer>(inactiveToo: true))))
            {
                // Only an obstacle that is there and turned off exempts a thing; one without any
                // NavObstacle stays solid.
                if (thing.Mesh is not { } mesh || thing.Object.Layer == LayerUtil.Culling || thing.Get<NavObstacle>() is { Enabled: false }) continue;   // nobody walks around a stool
                Vector3[] corners = [.. mesh.Vertices.Select(corner => thing.Transform.ToWorld(corner.Position))];
                for (var i = 0; i < mesh.Indices.Length; i += 3) Add(thing.Object, corners[mesh.Indices[i]], corners[mesh.Indices[i + 1]], corners[mesh.Indices[i + 2]]);
            }
        }

        /// <summary>What a person who stands there has inside.</summary>
        public string? At(Vector3 place)
        {
            var (x, y, z) = Cell(place);
            for (var height = Knee; height <= Chest; height++)
                if (places.TryGetValue((x, y + height, z), out var thing)) return thing;
            return null;
        }

        /// <summary>
        /// Floor and not a plain cast, which rounds towards zero: -0.02 belongs to cell -1, and a
        /// cast would put it into cell 0 with 0.02.
        /// </summary>
        static (int X, int Y, int Z) Cell(Vector3 place) => ((int)MathF.Floor(place.X / Fine), (int)MathF.Floor(place.Y / Fine), (int)MathF.Floor(place.Z / Fine));

        void Add(SceneObject thing, Vector3 a, Vector3 b, Vector3 c)
        {
            // Skips only triangles that lie wholly above 3; one that reaches below is entered in
            // full.
            if (MathF.Min(MathF.Min(a.Y, b.Y), c.Y) > 3) return;
            // Points along the two sides from a lie two thirds of a fine cell apart: a side of 1
            // gives 30 steps. At least 1 keeps the division below valid for a triangle without
            // size, and 200 limits the work.
            var steps = Math.Clamp((int)(MathF.Max(Vector3.Distance(a, b), Vector3.Distance(a, c)) / Fine * 1.5f), 1, 200);
            // As i + j never exceeds steps, the points stay inside the triangle; 30 steps make 496
            // of them.
            for (var i = 0; i <= steps; i++)
                for (var j = 0; j <= steps - i; j++)
                    places.TryAdd(Cell(a + ((b - a) * i + (c - a) * j) / steps), $"{thing.Transform.Parent?.Object.Name}/{thing.Name}");
        }
    }
}
