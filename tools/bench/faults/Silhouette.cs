using System.Numerics;
using Engine;
using Engine.Drawing;

namespace Bench;

/// <summary>What somebody's head covers of the picture, with hair and hat, seen as the least space between parallel lines in eight directions.</summary>
readonly struct Silhouette
{
    const int Sides = 8;
    const string Head = "Bip001 Head";

    static readonly Vector2[] Across = [.. Enumerable.Range(0, Sides).Select(static i => new Vector2(MathF.Cos(i * MathF.PI / Sides), MathF.Sin(i * MathF.PI / Sides)))];
    static readonly Dictionary<Mesh, Vector3[]> Shapes = [];

    readonly float[] from, to;

    /// <summary>How far away it is, in units.</summary>
    public float Distance { get; }

    Silhouette(IEnumerable<Vector2> points, float distance)
    {
        (from, to, Distance) = ([.. Across.Select(static _ => float.MaxValue)], [.. Across.Select(static _ => float.MinValue)], distance);
        foreach (var point in points)
            for (var i = 0; i < Sides; i++)
            {
                var along = Vector2.Dot(point, Across[i]);
                (from[i], to[i]) = (MathF.Min(from[i], along), MathF.Max(to[i], along));
            }
    }

    public Vector2 Min => new(from[0], from[Sides / 2]);
    public Vector2 Max => new(to[0], to[Sides / 2]);

    /// <returns>None for whoever has no head, or is behind the camera.</returns>
    public static Silhouette? Of(Transform person, Camera camera)
    {
        if (BoneOf(person) is not { } head) return null;
        Vector3[] corners = [.. person.Object.GetAllBelow<SkinnedMeshRenderer>().SelectMany(ShapeOf)];   // glasses may be a mesh of their own
        var distance = camera.WorldToScreen(head.Position).Z;
        if (corners.Length == 0 || distance < camera.Near) return null;
        return new Silhouette(corners.Select(corner => Flat(camera.WorldToScreen(head.ToWorld(corner)))), distance);

        static Vector2 Flat(Vector3 seen) => new(seen.X, seen.Y);
    }

    public static Silhouette Of(RectTransform element, Camera camera)
    {
        Vector2[] corners = [element.Min, element.Max, new(element.Min.X, element.Max.Y), new(element.Max.X, element.Min.Y)];
        return new Silhouette(corners.Select(corner => camera.WorldToScreen(element.ToWorld(new Vector3(corner, 0))) is var seen ? new Vector2(seen.X, seen.Y) : default), 0);
    }

    public static Transform? BoneOf(Transform person) => TransformUtil.FindFirstChild(person, Head);

    /// <summary>How many pixels the two would have to move apart, at least; 0 where they don't touch.</summary>
    public float Overlap(in Silhouette other)
    {
        var least = float.MaxValue;
        for (var i = 0; i < Sides; i++) least = MathF.Min(least, MathF.Min(to[i], other.to[i]) - MathF.Max(from[i], other.from[i]));
        return MathF.Max(least, 0);
    }

    /// <summary>By how many pixels it shows beside the other at most; 0 or less where it is hidden altogether.</summary>
    public float Beside(in Silhouette other)
    {
        var most = float.MinValue;
        for (var i = 0; i < Sides; i++) most = MathF.Max(most, MathF.Max(other.from[i] - from[i], to[i] - other.to[i]));
        return most;
    }

    /// <summary>The outermost corners that go with the head, seen from its bone.</summary>
    static Vector3[] ShapeOf(SkinnedMeshRenderer body)
    {
        if (body.Mesh is not { Skin: { } skin } mesh) return [];
        if (Shapes.TryGetValue(mesh, out var known)) return known;
        var bone = Array.FindIndex(skin.Bones, static bone => bone.Name == Head);
        var own = mesh.Vertices.Where((_, i) => BelongsTo(skin, MainBone(skin.Holds[i]), bone));
        Vector3[] corners = [.. own.Select(corner => corner.Position - skin.Bones[bone].Place)];
        var ways = Enumerable.Range(0, 27).Select(static i => new Vector3(i % 3 - 1, i / 3 % 3 - 1, i / 9 - 1)).Where(static way => way != Vector3.Zero);
        return Shapes[mesh] = corners.Length == 0 ? [] : [.. ways.Select(way => corners.MaxBy(corner => Vector3.Dot(corner, way))).Distinct()];
    }

    static int MainBone(BoneHold hold) => hold.Share > 127 ? hold.Second : hold.First;

    static bool BelongsTo(Skin skin, int bone, int head)
    {
        for (; bone >= 0; bone = skin.Bones[bone].Parent)
            if (bone == head) return true;
        return false;
    }
}
