/*
 * Treats the capsule as a core line along y with Radius around it. Enters tests a ray against a
 * ball at each end and the side between them, and all three lower one shared distance to the
 * nearest entry. Farthest works from the same core, so overlap tests see the same shape as rays.
 */
using System.Numerics;

namespace Engine.Physics;

/// <summary>A capsule that stands along the object's y, as people have it; without a height it is a sphere.</summary>
public sealed class CapsuleCollider : Collider
{
    [Authored] public Vector3 Center { get; set; }
    [Authored] public float Radius { get; set; } = 0.5f;

    /// <summary>From end to end, with both round caps.</summary>
    [Authored] public float Height { get; set; }

    /// <summary>
    /// Half the core without the caps: Height 2 and Radius 0.5 give 0.5, while Height 0 is held at
    /// 0, so both ends fall on Center.
    /// </summary>
    Vector3 HalfCore => new(0, MathF.Max(Height / 2 - Radius, 0), 0);

    public override Bounds LocalBounds => Bounds.Around(Center, 2 * (HalfCore + new Vector3(Radius)));

    private protected override bool Enters(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        var (bottom, top) = (Center - HalfCore, Center + HalfCore);
        var nearest = Vector3.Clamp(ray.From, bottom, top) with { X = Center.X, Z = Center.Z };
        if (Vector3.DistanceSquared(ray.From, nearest) <= Radius * Radius) return false;   // it begins within
        EntersBall(ray, bottom, ref distance);
        EntersBall(ray, top, ref distance);
        EntersSide(ray, bottom.Y, top.Y, ref distance);
        return distance < float.MaxValue;
    }

    void EntersBall(in Ray ray, Vector3 middle, ref float distance)
    {
        var from = ray.From - middle;
        // In object space the direction need not have length 1, so its squared length goes in as
        // a; the solution then still counts in world distance.
        var at = First(ray.Direction.LengthSquared(), Vector3.Dot(from, ray.Direction), from.LengthSquared() - Radius * Radius);
        if (at > 0) distance = MathF.Min(distance, at);
    }

    void EntersSide(in Ray ray, float bottom, float top, ref float distance)
    {
        var from = new Vector2(ray.From.X - Center.X, ray.From.Z - Center.Z);
        var way = new Vector2(ray.Direction.X, ray.Direction.Z);
        var at = First(way.LengthSquared(), Vector2.Dot(from, way), from.LengthSquared() - Radius * Radius);
        // First solved for an endless cylinder, so a hit beyond the core's ends is dropped and
        // left to the balls.
        if (at > 0 && ray.At(at).Y is var height && height >= bottom && height <= top) distance = MathF.Min(distance, at);
    }

    /// <summary>The smaller solution of a t² + 2 b t + c = 0, or -1.</summary>
    static float First(float a, float b, float c) => a > 0 && b * b - a * c is >= 0 and var root ? (-b - MathF.Sqrt(root)) / a : -1;

    internal override Vector3 Farthest(Vector3 way)
    {
        var placement = Transform.WorldMatrix;
        var local = Vector3.TransformNormal(way, Matrix4x4.Transpose(placement));
        var end = Center + (local.Y < 0 ? -HalfCore : HalfCore);
        return Vector3.Transform(end + Radius * Vector3.Normalize(local), placement);
    }
}
