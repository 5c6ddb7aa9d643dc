using System.Numerics;
using Engine.Drawing;
using tbl;

namespace Vxf;

/// <summary>Lets somebody keep their own hair below a hat, whose model comes with hair of its own.</summary>
static class HairBelowHat
{
    const string HeadBone = "Bip001 Head", HairBone = "Hair";     // the second one holds what hangs down, with all that is tied into it
    const int Directions = 8, Most = 5;     // around the head; in most of them a hat covers it, though a kerchief leaves the forehead free
    const float Near = 0.2f, Far = 0.43f;     // distances from the head's axis between which a hat sits on the hair; what is nearer closes it above,
    const float Axis = 0.1f;    // or, where it isn't all around the head, only what is so near: feelers and crowns aren't closed
    const float Hem = 0.04f, Neck = 0.35f;     // so far below a hat hair still lies close; but what hangs down comes out below a kerchief
    const float Top = 0.55f;            // only what lies on the crown is so high above the chin; where a kerchief leaves the forehead free, tufts stay below that
    const float Loose = 0.42f;      // so much is left of what would stand before a small hat,
    const float Little = 0.105f, Thin = 0.03f;       // and hide more of it than the first; what sticks out less lies on it
    const float Roundness = 2.35f;      // of the head: 2 is a ball

    /// <summary>Where hair lies that a hat covers: close to the head, below what grows on all heads.</summary>
    static readonly Vector3 Middle = new(0, 0.28f, 0), Reach = new(0.34f, 0.3f, 0.295f);

    /// <summary>The hat that somebody wears and the hair that they have below it; nothing for who has a hat with its own hair, or none.</summary>
    public static (ClothingConfig Hat, ClothingConfig Hair)? Of(ClothingDefault outfit) =>
        ClothingRules.IsA(ClothingRules.Hat, outfit.hair) && ClothingRules.IsA(ClothingRules.Hair, outfit.ornament)
            ? (ClothingConfigUtility.Instance.Get(outfit.hair)!, ClothingConfigUtility.Instance.Get(outfit.ornament)!) : null;

    /// <summary>The hat loses its own hair, and hair that the hat covers lies close to the head. Below what leaves it free, only what would hide much of that stands up less.</summary>
    public static void Fit(SceneObject hat, SceneObject hair)
    {
        foreach (var cover in hat.GetAllBelow<SkinnedMeshRenderer>(inactiveToo: true))
        {
            if (cover.Mesh is not { Skin: not null } mesh) continue;
            cover.Mesh = Change(mesh, Bare);
            var (rim, covered) = (RimOf(cover.Mesh), SeenOf(cover.Mesh).Where(static place => place.Y > Neck).ToList());
            foreach (var part in hair.GetAllBelow<SkinnedMeshRenderer>(inactiveToo: true))
                if (part.Mesh is { Skin: not null } below) part.Mesh = Change(below, form => Press(form, rim, covered));
        }
    }

    static Mesh Change(Mesh mesh, Func<Mesh, MeshForm> change)
    {
        var form = change(mesh);
        var changed = new Mesh { Name = mesh.Name, Skin = mesh.Skin, Finer = mesh.Finer is { } finer ? new(() => Change(finer.Value, change)) : null };
        changed.Fill(form.Vertices, form.Indices);
        return changed;
    }

    /// <summary>What takes the colour of the hair goes, and what is tied into it. Its faces shrink to nothing, so that all others keep their places.</summary>
    static MeshForm Bare(Mesh hat)
    {
        var (corners, faces, skin) = (hat.Vertices, (int[])hat.Indices.Clone(), hat.Skin!);
        for (var i = 0; i < faces.Length; i += 3)
            if (IsHair(faces[i])) faces[i + 1] = faces[i + 2] = faces[i];
        return new(corners, faces);

        bool IsHair(int corner) => corners[corner].Uv.X >= 0 || skin.Bones[skin.Holds[corner].First].Name == HairBone || skin.Bones[skin.Holds[corner].Second].Name == HairBone;
    }

    /// <summary>How low the hat comes down in each direction; nothing for what leaves the hair free, as ears on a band do.</summary>
    static float[]? RimOf(Mesh hat)
    {
        var (rim, nearest) = (new float[Directions], float.MaxValue);
        Array.Fill(rim, float.MaxValue);
        foreach (var place in SeenOf(hat))
        {
            var distance = new Vector2(place.X, place.Z).Length();
            if (place.Y > Top) nearest = Math.Min(nearest, distance);
            if (distance is > Near and < Far) rim[DirectionOf(place)] = Math.Min(rim[DirectionOf(place)], place.Y);
        }
        var covered = rim.Count(static low => low < float.MaxValue);
        return covered >= Most && nearest < (covered == Directions ? Near : Axis) ? Array.ConvertAll(rim, static low => Math.Min(low, Top)) : null;
    }

    /// <summary>Where what is left of a hat has corners, seen from the head.</summary>
    static IEnumerable<Vector3> SeenOf(Mesh hat)
    {
        var head = HeadOf(hat);
        return hat.Indices.Where((_, i) => hat.Indices[i - i % 3] != hat.Indices[i - i % 3 + 1]).Distinct().Select(corner => hat.Vertices[corner].Position - head);
    }

    /// <param name="rim">None for ears or a small hat: only what stands before them would hide them.</param>
    static MeshForm Press(Mesh hair, float[]? rim, List<Vector3> hat)
    {
        var (corners, head, loose) = ((MeshVertex[])hair.Vertices.Clone(), HeadOf(hair), rim is null ? Loose : 0);
        var tufts = rim is null ? ShapesBefore(hat, hair, head) : null;
        for (var i = 0; i < corners.Length; i++)
        {
            var place = corners[i].Position - head;
            if (tufts is null ? place.Y <= Math.Max(Neck, rim![DirectionOf(place)] - Hem) : place.Y <= Neck || !tufts[i]) continue;
            var length = Math.Max(1, Length((place - Middle) / Reach));
            corners[i].Position = head + Middle + (place - Middle) * ((1 + (length - 1) * loose) / length);
        }
        return new(corners, hair.Indices);
    }

    /// <summary>Which corners belong to something that hides much of a hat from the front. Each knot, tuft or spike is one shape by itself, and stays or goes as a whole.</summary>
    static bool[] ShapesBefore(List<Vector3> hat, Mesh hair, Vector3 head)
    {
        var (corners, next) = (hair.Vertices, Enumerable.Range(0, hair.Vertices.Length).ToArray());
        var first = new Dictionary<Vector3, int>();
        for (var i = 0; i < corners.Length; i++)   // edges double corners
            if (!first.TryAdd(corners[i].Position, i)) next[i] = first[corners[i].Position];
        for (var i = 0; i < hair.Indices.Length; i += 3)
        {
            next[ShapeOf(hair.Indices[i + 1])] = ShapeOf(hair.Indices[i]);
            next[ShapeOf(hair.Indices[i + 2])] = ShapeOf(hair.Indices[i]);
        }
        var before = Enumerable.Range(0, corners.Length).Where(i => corners[i].Position.Y - head.Y > Neck).GroupBy(ShapeOf).Where(shape => HiddenBy(shape.Select(i => corners[i].Position - head).ToList()) > Little).Select(static shape => shape.Key).ToHashSet();
        return Array.ConvertAll(Enumerable.Range(0, corners.Length).ToArray(), i => before.Contains(ShapeOf(i)));

        float HiddenBy(List<Vector3> shape)   // the part of the hat behind it, as if it were round
        {
            var (low, high) = (shape.Aggregate(Vector3.Min), shape.Aggregate(Vector3.Max));
            var (middle, size) = ((low + high) / 2, Vector3.Max((high - low) / 2, new Vector3(0.001f)));
            return hat.Count(place => place.Z > low.Z + Thin && new Vector2((place.X - middle.X) / size.X, (place.Y - middle.Y) / size.Y).Length() < 1) / (float)hat.Count;
        }

        int ShapeOf(int corner)
        {
            while (next[corner] != corner) corner = next[corner] = next[next[corner]];
            return corner;
        }
    }

    static Vector3 HeadOf(Mesh part) => Array.Find(part.Skin!.Bones, static bone => bone.Name == HeadBone)?.Place ?? default;

    static float Length(Vector3 way)
    {
        static float Part(float along) => MathF.Pow(Math.Abs(along), Roundness);
        return MathF.Pow(Part(way.X) + Part(way.Y) + Part(way.Z), 1 / Roundness);
    }

    static int DirectionOf(Vector3 place) => (int)((MathF.Atan2(place.X, place.Z) / MathF.Tau + 1) * Directions) % Directions;
}
