using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Effects;
using Engine.Physics;

namespace Bench;

/// <summary>Tells what stands between the camera and a spot of the garden: things, people or plants.</summary>
static class Obstacles
{
    const float Leafy = 0.3f;                // of a plant's width, to both sides of its middle: beyond that one sees through it
    const float Head = 0.56f, Body = 0.3f;   // how far people reach to the sides, as a part of the height of their necks

    static readonly Vector3[] Sides = [Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    static readonly List<MeshCollider> things = [];
    static readonly List<(SpriteField Field, Vector3 Foot, Vector2 Size)> plants = [];

    /// <summary>Something may have come or gone.</summary>
    public static void Renew()
    {
        things.Clear();
        plants.Clear();
    }

    /// <param name="of">Whatever belongs to it hides nothing.</param>
    /// <param name="reach">Units before the spot that belong to what is looked at.</param>
    /// <returns>What hides the spot; null where it is seen.</returns>
    public static string? Before(Vector3 spot, Camera camera, List<Transform> people, Transform of, float reach)
    {
        if (things.Count == 0) Gather(camera);
        var (ray, length) = Way(camera, spot);
        length -= reach;
        var hiding = things.Find(thing =>
            IsSeen(thing, camera)
            && thing.Get<MeshRenderer>() is { Enabled: true, Color.A: > 0.5f }
            && !IsPart(thing.Transform, of)
            && thing.Meets(ray, out _, length));
        if (hiding is not null) return NameOf(hiding);
        return people.Find(other => other != of && other.Object.ActiveInHierarchy && camera.Mask.Has(other.Object.Layer) && Meets(other, ray, length))?.Object.Name ?? PlantBefore(spot, camera, of);
    }

    public static string? PlantBefore(Vector3 spot, Camera camera, Transform of)
    {
        if (things.Count == 0) Gather(camera);
        var (ray, length) = Way(camera, spot);
        return plants.Find(plant => IsSeen(plant.Field, camera) && !IsPart(plant.Field.Transform, of) && Meets(plant.Foot, plant.Size, ray, length)) is { Field: { } field } ? NameOf(field) : null;
    }

    /// <summary>What somebody stands in: from every side one meets it before a spot of theirs.</summary>
    public static string? Around(Vector3 spot, Camera camera, Transform of)
    {
        const float away = 2;   // units
        if (things.Count == 0) Gather(camera);
        var around = things.Find(thing =>
            IsSeen(thing, camera)
            && !IsPart(thing.Transform, of)
            && Sides.All(side => thing.Meets(new Ray(spot + side * away, -side), out _, away)));
        return around is null ? null : NameOf(around);
    }

    static (Ray Ray, float Length) Way(Camera camera, Vector3 spot)
    {
        var way = spot - camera.Transform.Position;
        return (new Ray(camera.Transform.Position, Vector3.Normalize(way)), way.Length());
    }

    static void Gather(Camera camera)
    {
        foreach (var shape in Scenes.FindAll<MeshRenderer>())
            if (camera.Mask.Has(shape.Object.Layer)) things.Add(shape.Get<MeshCollider>() ?? Solid(shape));
        foreach (var field in Scenes.FindAll<SpriteField>())
            if (!field.IsLying && camera.Mask.Has(field.Object.Layer)) plants.AddRange(field.Standing.Select(plant => (field, plant.Foot, plant.Size)));
    }

    static MeshCollider Solid(MeshRenderer shape)
    {
        var made = shape.Object.Add<MeshCollider>();
        made.Enabled = false;   // only this bot asks it
        return made;
    }

    static bool IsSeen(Component thing, Camera camera) => thing.Alive() && thing.Object.ActiveInHierarchy && camera.Mask.Has(thing.Object.Layer);

    static bool IsPart(Transform part, Transform whole) => part == whole || part.Parent is { } parent && IsPart(parent, whole);

    static string NameOf(Component thing) => $"{thing.Transform.Parent?.Object.Name}/{thing.Object.Name}";

    /// <summary>People are as wide as their heads from the neck on, and narrow below.</summary>
    static bool Meets(Transform person, Ray ray, float length)
    {
        if (Silhouette.BoneOf(person) is not { } head) return false;
        var neck = head.Position.Y - person.Position.Y;
        var at = Nearest(person.Position, ray, length);
        return at.Y > 0 && at.Y < neck * 2 && new Vector2(at.X, at.Z).Length() < neck * (at.Y > neck ? Head : Body);
    }

    /// <summary>A plant is a picture that looks at the viewer.</summary>
    static bool Meets(Vector3 foot, Vector2 size, Ray ray, float length)
    {
        var at = Nearest(foot, ray, length);
        return at.Y > 0 && at.Y < size.Y && new Vector2(at.X, at.Z).Length() < size.X * Leafy;
    }

    /// <summary>Where a look passes what stands upright on a foot, seen from there; far below it for a look that ends before.</summary>
    static Vector3 Nearest(Vector3 foot, Ray ray, float length)
    {
        var (across, to) = (ray.Direction with { Y = 0 }, (foot - ray.From) with { Y = 0 });
        var distance = Vector3.Dot(to, across) / across.LengthSquared();
        return distance > 0 && distance < length ? ray.From + ray.Direction * distance - foot : new Vector3(0, -1, 0);
    }
}
