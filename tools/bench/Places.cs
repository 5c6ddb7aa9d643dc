using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using tbl;

namespace Bench;

/// <summary>Looks at every place where people stand during their day, as players usually see it, and names what hides them there, and places close by to which they go the long way round.</summary>
static class Places
{
    public const string Argument = "places";

    const int Enough = 2;       // spots
    const float FarAway = 30, Reach = 0.4f;   // units
    const float Close = 7, Detour = 4;        // units; and how many times as far somebody walks who goes round

    /// <summary>Spots on a person, to the side and upwards; most are on the head.</summary>
    static readonly Vector2[] Body = [new(0, 1.3f), new(-0.35f, 1.2f), new(0.35f, 1.2f), new(0, 1), new(-0.25f, 1.5f), new(0.25f, 1.5f), new(-0.2f, 0.6f), new(0.2f, 0.6f)];

    /// <returns>The program's exit code: 0 when everybody can be seen.</returns>
    public static int Watch()
    {
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-places-").FullName;
        using var host = new Host(new HostOptions(HostMode.None));
        OwnServer.IsWanted = false;
        StoryBot.ComeTo(StoryReader.Ending, 0);   // the gardens have everything that they can get
        var told = new HashSet<(Vector3, string)>();
        foreach (var garden in TableGardenUtility.Instance.Data.Values)
        {
            StoryReader.Go(garden.id);
            foreach (var (from, way) in Detours([.. PlacesOf(garden.id).Select(static found => found.Place).Distinct()]))
                if (told.Add((from, way))) Console.WriteLine($"{garden.staticGardenRes}, {way}");
            var things = ThingsToSee();
            foreach (var (who, place) in PlacesOf(garden.id))
            {
                var fault = !NavSurface.Current!.Nearest(place, out var stand, Reach) ? "nobody gets there" : Before(stand, things) is { } thing ? $"{thing} hides them" : null;
                if (fault is null || !told.Add((place, fault))) continue;
                Console.WriteLine($"{garden.staticGardenRes}, {who} at {place.X:0.0#} {place.Y:0.0#} {place.Z:0.0#}: {fault}");
            }
        }
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
        Console.WriteLine($"{told.Count} faults");
        return told.Count == 0 ? 0 : 1;
    }

    /// <summary>Somebody sets out from each place to each that is close by: a thing that stands in a passage sends them around the house.</summary>
    static IEnumerable<(Vector3 From, string Way)> Detours(Vector3[] places)
    {
        var walkers = new List<NavAgent>();
        foreach (var from in places)
        {
            foreach (var to in places)
            {
                if (from == to || Vector3.Distance(from, to) > Close || !NavSurface.Current!.Nearest(from, out var start, Reach)) continue;
                var walker = new SceneObject("Walker").Add<NavAgent>();
                (walker.Transform.Position, walker.MovesObject) = (start, false);
                if (walker.GoTo(to)) walkers.Add(walker);
            }
        }
        while (walkers.Exists(static walker => walker.IsPathPending)) World.Current.Step(Engine.Time.FixedStep);
        foreach (var walker in walkers)
        {
            var (from, straight) = (walker.Transform.Position, Vector3.Distance(walker.Transform.Position, walker.Destination));
            if (walker.RemainingDistance > Detour * (straight + 1)) yield return (from, $"from {from.X:0.0#} {from.Z:0.0#} to {walker.Destination.X:0.0#} {walker.Destination.Z:0.0#}: {walker.RemainingDistance:0} units to walk, {straight:0.0} away");
            walker.Object.Destroy();
        }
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

    static IEnumerable<(string Who, Vector3 Place)> PlacesOf(int garden)
    {
        foreach (var resident in Scenes.FindAll<GardenResident>()) yield return ($"{resident.Object.Name}, who lives", resident.Transform.Position);
        foreach (var group in AIGroupUtility.Instance.Data.Values)
        {
            if (group.garden != garden || !GoalFinishGroup.TryReadBehaviours(group, out var first, out var last)) continue;
            for (var id = first; id <= last; id++)
                foreach (var point in AIBehaviourUtility.Instance.Get(id)?.points ?? [])
                    yield return ($"{string.Join(", ", group.npc)} ({id})", new Vector3(point.x, point.y, point.z));
        }
    }

    static string? Before(Vector3 place, List<MeshCollider> things)
    {
        var (forward, right) = (Camera.Main!.Transform.Forward, Camera.Main.Transform.Right);
        return things.Find(thing => Body.Count(spot => thing.Meets(new Ray(place + right * spot.X + Vector3.UnitY * spot.Y - forward * FarAway, forward), out _, FarAway - 0.3f)) >= Enough) is { } found
            ? $"{found.Transform.Parent?.Object.Name}/{found.Object.Name}" : null;
    }
}
