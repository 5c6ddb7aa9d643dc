using System.Numerics;
using Engine;
using Engine.Drawing;

namespace ContentBuild;

/// <summary>A corner of a face: where it is and how it is painted.</summary>
record struct Corner(Vector3 Place, Color Color);

/// <summary>Triangles in the making, each clockwise as seen from outside.</summary>
sealed class Solid
{
    const float SmoothUpTo = 0.62f;   // the cosine of about 52 degrees: the sides of an eight-sided pole look round, a box keeps its edges

    readonly List<(Corner A, Corner B, Corner C, bool Smooth)> faces = [];

    public void Add(Vector3 a, Vector3 b, Vector3 c) => faces.Add((new(a, Color.White), new(b, Color.White), new(c, Color.White), true));

    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Add(a, b, c);
        Add(a, c, d);
    }

    public void Add(Solid other) => faces.AddRange(other.faces);

    public void Sharpen()
    {
        for (var i = 0; i < faces.Count; i++) faces[i] = faces[i] with { Smooth = false };
    }

    /// <summary>The lowest and the highest point of it.</summary>
    public (float Low, float High) Heights =>
        faces.Count == 0 ? default : (faces.Min(static face => Math.Min(face.A.Place.Y, Math.Min(face.B.Place.Y, face.C.Place.Y))),
            faces.Max(static face => Math.Max(face.A.Place.Y, Math.Max(face.B.Place.Y, face.C.Place.Y))));

    public Solid Changed(Func<Corner, Corner> change, bool turnedInsideOut = false)
    {
        var changed = new Solid();
        foreach (var (a, b, c, smooth) in faces)
            changed.faces.Add(turnedInsideOut ? (change(a), change(c), change(b), smooth) : (change(a), change(b), change(c), smooth));
        return changed;
    }

    public Solid Moved(Matrix4x4 placement) => Changed(corner => corner with { Place = Vector3.Transform(corner.Place, placement) });

    public (MeshVertex[] Vertices, int[] Indices) ToMesh()
    {
        faces.RemoveAll(static face => Normal(face).LengthSquared() < 1e-12f);   // at the tip of a cone a side shrinks to nothing
        var around = faces.SelectMany(static face => new[] { face.A, face.B, face.C }.Select(corner => (Key(corner.Place), Normal: Normal(face))))
            .ToLookup(static corner => corner.Item1, static corner => corner.Normal);
        var numbers = new Dictionary<MeshVertex, int>();
        var indices = faces.SelectMany(face => new[] { face.A, face.B, face.C }.Select(corner => Number(corner, Normal(face), face.Smooth))).ToArray();
        return ([.. numbers.Keys], indices);

        int Number(Corner corner, Vector3 normal, bool smooth)
        {
            if (smooth)
            {
                var own = Vector3.Normalize(normal);
                normal = around[Key(corner.Place)].Where(other => Vector3.Dot(Vector3.Normalize(other), own) > SmoothUpTo).Aggregate(Vector3.Zero, Vector3.Add);
            }
            var vertex = new MeshVertex(corner.Place, Vector3.Normalize(normal), Vector2.Zero, corner.Color.Pack());
            if (!numbers.TryGetValue(vertex, out var number)) numbers[vertex] = number = numbers.Count;
            return number;
        }
    }

    static Vector3 Normal((Corner A, Corner B, Corner C, bool) face) => Vector3.Cross(face.B.Place - face.A.Place, face.C.Place - face.A.Place);

    static (int, int, int) Key(Vector3 place) => ((int)MathF.Round(place.X * 1000), (int)MathF.Round(place.Y * 1000), (int)MathF.Round(place.Z * 1000));
}
