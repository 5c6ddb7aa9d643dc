using System.Numerics;

namespace Engine.Physics;

/// <summary>Tells whether two convex shapes share room (the algorithm of Gilbert, Johnson and Keerthi).</summary>
/// <remarks>
/// They do when the shape made of all differences between their points holds the origin. A tetrahedron of points on its surface
/// is moved towards the origin, until it encloses it or there is nothing beyond.
/// </remarks>
static class Overlap
{
    const int MostSteps = 24;   // by then the two touch by less than can be told

    public static bool Of(Collider one, Collider other)
    {
        Span<Vector3> points = stackalloc Vector3[4];   // the newest last
        var way = other.Bounds.Center - one.Bounds.Center;
        if (way == Vector3.Zero) return true;
        points[0] = Difference(one, other, way);
        var count = 1;
        way = -points[0];
        for (var step = 0; step < MostSteps; step++)
        {
            if (way.LengthSquared() < 1e-12f) return true;   // the origin lies on what is spanned so far
            var next = Difference(one, other, way);
            if (Vector3.Dot(next, way) < 0) return false;
            points[count++] = next;
            if (Encloses(points, ref count, ref way)) return true;
        }
        return true;
    }

    static Vector3 Difference(Collider one, Collider other, Vector3 way) => one.Farthest(way) - other.Farthest(-way);

    /// <summary>Keeps the corners next to the origin, and finds the way from them to it.</summary>
    static bool Encloses(Span<Vector3> points, ref int count, ref Vector3 way) => count switch
    {
        2 => Line(points, ref count, ref way),
        3 => Triangle(points, ref count, ref way),
        _ => Tetrahedron(points, ref count, ref way),
    };

    static bool Line(Span<Vector3> points, ref int count, ref Vector3 way)
    {
        var (b, a) = (points[0], points[1]);
        if (Vector3.Dot(b - a, -a) > 0)
        {
            way = Vector3.Cross(Vector3.Cross(b - a, -a), b - a);
            return false;
        }
        (points[0], count, way) = (a, 1, -a);
        return false;
    }

    static bool Triangle(Span<Vector3> points, ref int count, ref Vector3 way)
    {
        var (c, b, a) = (points[0], points[1], points[2]);
        var up = Vector3.Cross(b - a, c - a);
        if (Vector3.Dot(Vector3.Cross(up, c - a), -a) > 0) return Edge(points, a, c, ref count, ref way);
        if (Vector3.Dot(Vector3.Cross(b - a, up), -a) > 0) return Edge(points, a, b, ref count, ref way);
        if (Vector3.Dot(up, -a) > 0) way = up;
        else (points[0], points[1], way) = (b, c, -up);
        return false;
    }

    static bool Edge(Span<Vector3> points, Vector3 newest, Vector3 other, ref int count, ref Vector3 way)
    {
        (points[0], points[1], count) = (other, newest, 2);
        return Line(points, ref count, ref way);
    }

    static bool Tetrahedron(Span<Vector3> points, ref int count, ref Vector3 way)
    {
        var (d, c, b, a) = (points[0], points[1], points[2], points[3]);
        if (Vector3.Dot(Vector3.Cross(b - a, c - a), -a) > 0) return Face(points, c, b, a, ref count, ref way);
        if (Vector3.Dot(Vector3.Cross(c - a, d - a), -a) > 0) return Face(points, d, c, a, ref count, ref way);
        if (Vector3.Dot(Vector3.Cross(d - a, b - a), -a) > 0) return Face(points, b, d, a, ref count, ref way);
        return true;
    }

    static bool Face(Span<Vector3> points, Vector3 oldest, Vector3 older, Vector3 newest, ref int count, ref Vector3 way)
    {
        (points[0], points[1], points[2], count) = (oldest, older, newest, 3);
        return Triangle(points, ref count, ref way);
    }
}
