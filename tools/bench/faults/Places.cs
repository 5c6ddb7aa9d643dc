using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using tbl;

namespace Bench;

/// <summary>Looks at every place where people stand during their day, as players usually see it, and names what hides them there, or all of something that players look for, what they seem to stand in, where they close the way for others, and places close by to which they go the long way round.</summary>
static class Places
{
    const int Enough = 2;       // spots
    const float FarAway = 30, Reach = 0.4f;   // units
    const float Close = 7, Detour = 4;        // units; and how many times as far somebody walks who goes round
    const float Squeeze = 0.6f;            // units from who stands somewhere: nearer ways lead through them
    const float Skirt = 0.45f, Waist = 1, Knee = 0.3f;   // units: what is higher than that, and so near, goes into their clothes
    const int Sits = 10;   // a row of AIUnit
    const string Walker = "Walker";
    static readonly string[] Pets = ["Bramble", "Mallow", "Dog", "Cat"];   // who fit in anywhere

    /// <summary>Spots on a person, to the side and upwards; most are on the head.</summary>
    static readonly Vector2[] Body = [new(0, 1.3f), new(-0.35f, 1.2f), new(0.35f, 1.2f), new(0, 1), new(-0.25f, 1.5f), new(0.25f, 1.5f), new(-0.2f, 0.6f), new(0.2f, 0.6f)];

    [Word("places", Purpose.Fault, "everybody is seen well wherever they stand during their day, and in nobody's way, and hidden things where hints lead")]
    public static void Watch()
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-places-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;
        StoryBot.ComeTo(StoryReader.Ending, 0);   // the gardens have everything that they can get
        var told = new HashSet<(Vector3, string)>();
        foreach (var garden in TableGardenUtility.Instance.Data.Values)
        {
            StoryReader.Go(garden.id);
            AgentService.Instance.HideAllAgents();   // nobody is in the way by chance
            foreach (var (from, way) in Detours([.. PlacesOf(garden.id).Select(static found => found.Place).Distinct()]))
                if (told.Add((from, way))) Console.WriteLine($"{garden.staticGardenRes}, {way}");
            var things = ThingsToSee();
            Vector3[] all = [.. PlacesOf(garden.id).Select(static found => found.Place).Distinct()];
            var pairs = from one in all from other in all where one != other select (one, other);
            var ways = Walkers(pairs).ConvertAll(static walker => (walker.Transform.Position, walker.Destination, walker.Path.ToArray()));
            foreach (var (who, place, sitting) in PlacesOf(garden.id))
            {
                if (!NavSurface.Current!.Nearest(place, out var stand, Reach)) Tell("nobody gets there");
                else
                {
                    if (Before(stand, things) is { } thing) Tell($"{thing} hides them");
                    if (sitting.Exists(way => At(stand - Skirt * AgentDirection.GetDirection((AgentDirectionType)way), things) is null)) Tell("there is nothing to sit on");
                    if (sitting.Count == 0 && !Pets.Contains(who.Split(',', ' ')[0]) && Around(stand, things) is { } solid) Tell($"they stand in {solid}");
                    if (Closed(stand, ways) is > 0 and var closed) Tell($"{closed} of {ways.Count} ways lead through them");
                }

                void Tell(string fault)
                {
                    if (told.Add((place, fault))) Console.WriteLine($"{garden.staticGardenRes}, {who} at {place.X:0.0#} {place.Y:0.0#} {place.Z:0.0#}: {fault}");
                }
            }
            foreach (var egg in Scenes.FindAll<LogicObjectEasterEggs>())
                if (Before(egg, things) is { } cover && told.Add((egg.Middle, cover))) Console.WriteLine($"{garden.staticGardenRes}, {egg.Object.Name}: {cover} hides all of it");
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Console.WriteLine($"{told.Count} faults");
        Bars.Keep(told.Count == 0);
    }

    /// <summary>Somebody sets out from each place to each that is close by: a thing that stands in a passage sends them around the house.</summary>
    static IEnumerable<(Vector3 From, string Way)> Detours(Vector3[] places)
    {
        foreach (var walker in Walkers(from one in places from other in places where one != other && Vector3.Distance(one, other) <= Close select (one, other)))
        {
            var (from, to) = (walker.Transform.Position, walker.Destination);
            var straight = Vector3.Distance(from, to);
            if (walker.RemainingDistance > Detour * (straight + 1))
                yield return (from, $"from {from.X:0.0#} {from.Z:0.0#} to {to.X:0.0#} {to.Z:0.0#}: {walker.RemainingDistance:0} units to walk, {straight:0.0} away");
        }
    }

    /// <summary>Of all who go from one place to another, how many have to walk through somebody who stands here.</summary>
    static int Closed(Vector3 stand, List<(Vector3 From, Vector3 To, Vector3[] Path)> ways)
    {
        var somebody = new SceneObject("Somebody").Add<NavAgent>();
        somebody.Transform.Position = stand;
        var through = ways.Where(way => Vector3.Distance(way.From, stand) > 1 && Vector3.Distance(way.To, stand) > 1 && IsThrough([way.From, .. way.Path], stand));
        var closed = Walkers(through.Select(static way => (way.From, way.To))).Count(walker => IsThrough([walker.Transform.Position, .. walker.Path], stand));
        somebody.Object.DestroyNow();
        return closed;
    }

    static bool IsThrough(Vector3[] path, Vector3 stand)
    {
        for (var i = 1; i < path.Length; i++)
        {
            var (from, way) = (path[i - 1], path[i] - path[i - 1]);
            if (Vector3.Distance(stand, from + way * Math.Clamp(Vector3.Dot(stand - from, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1)) < Squeeze) return true;
        }
        return false;
    }

    /// <summary>People who have found their ways and not yet begun to walk.</summary>
    static List<NavAgent> Walkers(IEnumerable<(Vector3 From, Vector3 To)> ways)
    {
        foreach (var gone in Scenes.FindAll<NavAgent>())
            if (gone.Object.Name == Walker) gone.Object.DestroyNow();
        var walkers = new List<NavAgent>();
        foreach (var (from, to) in ways.ToArray())
        {
            if (!NavSurface.Current!.Nearest(from, out var start, Reach)) continue;
            var walker = new SceneObject(Walker).Add<NavAgent>();
            (walker.Transform.Position, walker.MovesObject) = (start, false);
            if (walker.GoTo(to)) walkers.Add(walker);
        }
        while (walkers.Exists(static walker => walker.IsPathPending)) World.Current.Step(Engine.Time.FixedStep);
        return walkers;
    }

    static List<MeshCollider> ThingsToSee()
    {
        var things = new List<MeshCollider>();
        foreach (var shape in Scenes.FindAll<MeshRenderer>())
        {
            if (!Camera.Main!.Mask.Has(shape.Object.Layer) || shape.Get<Animator>() is not null) continue;
            var thing = shape.Get<MeshCollider>();
            if (thing is null) (thing = shape.Object.Add<MeshCollider>()).Enabled = false;   // only this bot asks it
            things.Add(thing);
        }
        return things;
    }

    /// <summary>Where people stand, and where they look if they sit there.</summary>
    static IEnumerable<(string Who, Vector3 Place, List<int> Sitting)> PlacesOf(int garden)
    {
        foreach (var resident in Scenes.FindAll<GardenResident>()) yield return ($"{resident.Object.Name}, who lives", resident.Transform.Position, []);
        foreach (var group in AIGroupUtility.Instance.Data.Values)
        {
            if (group.garden != garden || !GoalFinishGroup.TryReadBehaviours(group, out var first, out var last)) continue;
            for (var id = first; id <= last; id++)
            {
                var seat = AIBehaviourUtility.Instance.Get(id + 1) is { unit: Sits } seated ? seated.directions : [];
                foreach (var point in AIBehaviourUtility.Instance.Get(id)?.points ?? [])
                    yield return ($"{string.Join(", ", group.npc)} ({id})", new Vector3(point.x, point.y, point.z), seat);
            }
        }
    }

    static string? Before(Vector3 place, List<MeshCollider> things)
    {
        var (forward, right) = (Camera.Main!.Transform.Forward, Camera.Main.Transform.Right);
        return NameOf(things.Find(thing => Body.Count(spot => thing.Meets(new Ray(place + right * spot.X + Vector3.UnitY * spot.Y - forward * FarAway, forward), out _, FarAway - 0.3f)) >= Enough));
    }

    static string? Before(LogicObjectEasterEggs egg, List<MeshCollider> things)
    {
        const float aside = 0.25f;   // units
        var (forward, right, up) = (Camera.Main!.Transform.Forward, Camera.Main.Transform.Right * aside, Camera.Main.Transform.Up * aside);
        Vector3[] spots = [egg.Middle, egg.Middle - right, egg.Middle + right, egg.Middle + up, egg.Middle - up];
        return NameOf(things.Find(thing => thing.Object.GetAbove<LogicObjectEasterEggs>() != egg && spots.Count(spot => Hides(thing, spot)) > Enough));

        bool Hides(MeshCollider thing, Vector3 spot) => thing.Meets(new Ray(spot - forward * FarAway, forward), out _, FarAway - aside);
    }

    /// <summary>What one can walk past may still be too near to stand beside.</summary>
    static string? Around(Vector3 stand, List<MeshCollider> things)
    {
        const int spots = 12;
        return Enumerable.Range(0, spots)
            .Select(static spot => spot * MathF.Tau / spots)
            .Select(angle => At(stand + Skirt * new Vector3(MathF.Cos(angle), 0, MathF.Sin(angle)), things))
            .FirstOrDefault(static solid => solid is not null);
    }

    /// <summary>What is as high there as a seat.</summary>
    static string? At(Vector3 spot, List<MeshCollider> things) => NameOf(things.Find(thing => thing.Meets(new Ray(spot + Waist * Vector3.UnitY, -Vector3.UnitY), out _, Waist - Knee)));

    static string? NameOf(MeshCollider? thing) => thing is null ? null : $"{thing.Transform.Parent?.Object.Name}/{thing.Object.Name}";
}
