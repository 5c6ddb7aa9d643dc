using System.Numerics;
using Engine;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>A corner of a face: where it is and how it is painted.</summary>
/// <param name="Color">Null until a part or a group around it has one.</param>
/// <param name="Grain">How much of the material's own picture shows here; meshes have it as the first texture coordinate.</param>
/// <param name="Bent">Which way light takes it to look, as if the part were one round thing; the longer, up to 1, the more.</param>
/// <param name="Bones">The bones that hold it, from the body outwards: between two of them it follows both.</param>
record struct Corner(Vector3 Place, Color? Color = null, Vector3 Bent = default, Stroke? Stroke = null, float? Grain = null, string[]? Bones = null, Dye? Dye = null);

/// <summary>What goes over the colours of a part of a person: nothing, the skin of who wears it, the picture that belongs to its look, or both.</summary>
enum Dye { None, Skin, Picture, Face }

/// <summary>The outline of a part: a factor on its width, and how many units it counts as nearer to the eye than the part is.</summary>
readonly record struct Stroke(float Width, float Nearer)
{
    /// <summary>It lies back, so that parts that melt into each other get one line around all of them.</summary>
    public static readonly Stroke Around = new(1, -0.1f);
}

/// <summary>Triangles in the making, each clockwise as seen from outside.</summary>
sealed class Solid
{
    const float SmoothUpTo = 0.62f;   // the cosine of about 52 degrees: the sides of an eight-sided pole look round, a box keeps its edges

    const float Level = 0.94f;        // the cosine of 20 degrees: the home's camera looks down by more

    List<(Corner A, Corner B, Corner C, bool Smooth)> faces = [];

    public void Add(Vector3 a, Vector3 b, Vector3 c) => faces.Add((new(a), new(b), new(c), true));

    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Add(a, b, c);
        Add(a, c, d);
    }

    public void Add(Corner a, Corner b, Corner c) => faces.Add((a, b, c, true));

    public void Add(Solid other) => faces.AddRange(other.faces);

    public void Sharpen()
    {
        for (var i = 0; i < faces.Count; i++) faces[i] = faces[i] with { Smooth = false };
    }

    /// <summary>Leaves out what nobody sees who looks down: the undersides, and the tops of the hull that is the line around it.</summary>
    /// <returns>How many undersides are left, as the last faces: the hull needs them.</returns>
    public int TurnToSky()
    {
        var facing = faces.Where(static face => !IsEmpty(face)).ToLookup(static face => Vector3.Normalize(Normal(face)).Y switch { > Level => "up", < -Level => "down", _ => "aside" });
        List<(Corner, Corner, Corner, bool)> undersides = [.. facing["down"].Where(static face => face.A.Stroke is not { Width: 0 })];
        faces = [.. facing["aside"], .. facing["up"].Select(static face => (Unlined(face.A), Unlined(face.B), Unlined(face.C), face.Smooth)), .. undersides];
        return undersides.Count;

        static Corner Unlined(Corner corner) => corner with { Stroke = new Stroke(0, 0) };
    }

    /// <summary>The lowest and the highest point of it.</summary>
    public (float Low, float High) Heights =>
        faces.Count == 0 ? default : (faces.Min(static face => Math.Min(face.A.Place.Y, Math.Min(face.B.Place.Y, face.C.Place.Y))),
            faces.Max(static face => Math.Max(face.A.Place.Y, Math.Max(face.B.Place.Y, face.C.Place.Y))));

    public Vector3 Middle
    {
        get
        {
            var places = faces.SelectMany(static face => new[] { face.A.Place, face.B.Place, face.C.Place }).ToList();
            return (places.Aggregate(Vector3.Min) + places.Aggregate(Vector3.Max)) / 2;
        }
    }

    public Solid Changed(Func<Corner, Corner> change, bool turnedInsideOut = false)
    {
        var changed = new Solid();
        foreach (var (a, b, c, smooth) in faces)
            changed.faces.Add(turnedInsideOut ? (change(a), change(c), change(b), smooth) : (change(a), change(b), change(c), smooth));
        return changed;
    }

    public Solid Moved(Matrix4x4 placement, bool turnedInsideOut = false) => Changed(corner => corner with
    {
        Place = Vector3.Transform(corner.Place, placement),
        Bent = corner.Bent == default ? default : Vector3.Normalize(Vector3.TransformNormal(corner.Bent, placement)) * corner.Bent.Length(),
    }, turnedInsideOut);

    /// <summary>All corners, three for each face.</summary>
    public IEnumerable<Corner> Corners => faces.SelectMany(static face => new[] { face.A, face.B, face.C });

    public (MeshVertex[] Vertices, int[] Indices) ToMesh() => ToMesh(static (corner, _) => new Vector2(corner.Grain ?? 0, 0), static _ => 0, out _);

    /// <param name="uv">The texture coordinates of a corner on a face that looks that way.</param>
    /// <param name="kind">Corners that look alike are one only where they are of one kind; it is asked by their places in <see cref="Corners"/>.</param>
    /// <param name="sources">For every corner of the mesh one that it was made of.</param>
    public (MeshVertex[] Vertices, int[] Indices) ToMesh(Func<Corner, Vector3, Vector2> uv, Func<int, int> kind, out int[] sources)
    {
        var faces = this.faces.Select(static (face, number) => (face.A, face.B, face.C, face.Smooth, Number: number))
            .Where(static face => !IsEmpty((face.A, face.B, face.C, face.Smooth))).ToList();
        var around = faces.SelectMany(static face => new[] { face.A, face.B, face.C }.Select(corner => (Key(corner.Place), Normal: Normal((face.A, face.B, face.C, face.Smooth)))))
            .ToLookup(static corner => corner.Item1, static corner => corner.Normal);
        var away = around.ToDictionary(static corner => corner.Key, Away);
        var numbers = new Dictionary<(MeshVertex, int Kind), int>();
        var madeOf = new List<int>();
        var indices = faces.SelectMany(face => new[] { face.A, face.B, face.C }
            .Select((corner, i) => Number(corner, face.Number * 3 + i, Normal((face.A, face.B, face.C, face.Smooth)), face.Smooth))).ToArray();
        sources = [.. madeOf];
        return ([.. numbers.Keys.Select(static known => known.Item1)], indices);

        int Number(Corner corner, int source, Vector3 normal, bool smooth)
        {
            var (key, at) = (Key(corner.Place), uv(corner, normal));
            if (smooth)
            {
                var own = Vector3.Normalize(normal);
                normal = around[key].Where(other => Vector3.Dot(Vector3.Normalize(other), own) > SmoothUpTo).Aggregate(Vector3.Zero, Vector3.Add);
            }
            normal = Vector3.Normalize(normal);
            if (corner.Bent != default) normal = Vector3.Normalize(Vector3.Lerp(normal, Vector3.Normalize(corner.Bent), corner.Bent.Length()));
            var line = corner.Stroke ?? Stroke.Around;
            var vertex = new MeshVertex(Round(corner.Place, 1 << 14), Round(normal, 1 << 10), at, (corner.Color ?? Color.White).Pack(), OutlineCorner.Pack(away[key] * line.Width, line.Nearer));
            if (numbers.TryGetValue((vertex, kind(source)), out var number)) return number;
            madeOf.Add(source);
            return numbers[(vertex, kind(source))] = numbers.Count;
        }
    }

    /// <summary>Finer steps than these nobody sees, and they would take most of the room of a packed mesh.</summary>
    static Vector3 Round(Vector3 exact, float steps) => Vector3.Round(exact * steps) / steps;

    /// <summary>A way out from all faces of a corner, as long as it takes to get a unit away from each. The edge of a thin thing, such as a brim, would get a thicker line than all else, and keeps to one unit.</summary>
    static Vector3 Away(IEnumerable<Vector3> normals)
    {
        var sides = new List<Vector3>();
        foreach (var normal in normals.Select(Vector3.Normalize))
            if (!sides.Exists(side => Vector3.Dot(side, normal) > 0.99f)) sides.Add(normal);
        var away = sides.Aggregate(Vector3.Zero, Vector3.Add);
        if (away.LengthSquared() < 1e-6f) return sides[0];
        away = Vector3.Normalize(away);
        return sides.Min(side => Vector3.Dot(side, away)) is >= 0.5f and var least ? away / least : away;
    }

    /// <summary>At the tip of a cone a side shrinks to nothing.</summary>
    static bool IsEmpty((Corner A, Corner B, Corner C, bool) face) => Normal(face).LengthSquared() <= 1e-12f;

    static Vector3 Normal((Corner A, Corner B, Corner C, bool) face) => Vector3.Cross(face.B.Place - face.A.Place, face.C.Place - face.A.Place);

    static (int, int, int) Key(Vector3 place) => ((int)MathF.Round(place.X * 1000), (int)MathF.Round(place.Y * 1000), (int)MathF.Round(place.Z * 1000));
}
