using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;
using Engine.Physics;
using tbl;

namespace Bench;

/// <summary>Looks at every place where people stand during their day, as players usually see it, and names what hides them there.</summary>
static class Places
{
    public const string Argument = "places";

    const int Enough = 2;       // spots
    const float FarAway = 30, Reach = 0.4f;   // units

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
        Console.WriteLine($"{told.Count} places where nobody is seen well");
        return told.Count == 0 ? 0 : 1;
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
