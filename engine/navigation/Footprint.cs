using System.Numerics;

namespace Engine.Navigation;

/// <summary>The ground that a thing covers, seen from above: a turned rectangle.</summary>
/// <param name="Right">From the center to one side.</param>
/// <param name="Forward">From the center to the side beside that.</param>
readonly record struct Footprint(Vector2 Center, Vector2 Right, Vector2 Forward, float Bottom, float Top)
{
    public static Footprint Of(Transform thing, Vector3 center, Vector3 size)
    {
        var placement = thing.WorldMatrix;
        var around = Bounds.Around(center, size).Under(placement);
        var right = Vector3.TransformNormal(Vector3.UnitX * size / 2, placement);
        var forward = Vector3.TransformNormal(Vector3.UnitZ * size / 2, placement);
        return new Footprint(Flat(around.Center), Flat(right), Flat(forward), around.Min.Y, around.Max.Y);
    }

    /// <summary>From the center to the corners.</summary>
    public float Reach => MathF.Sqrt(Right.LengthSquared() + Forward.LengthSquared());

    /// <summary>Whether it is in the way of someone who stands there, or lies too close.</summary>
    public bool Covers(Vector2 place, float ground, in NavGrid grid)
    {
        if (Top <= ground || Bottom >= ground + grid.Headroom) return false;
        var beside = new Vector2(Beyond(place - Center, Right), Beyond(place - Center, Forward));
        return beside.LengthSquared() <= grid.Clearance * grid.Clearance;
    }

    static float Beyond(Vector2 way, Vector2 side)
    {
        var length = side.Length();
        return length == 0 ? way.Length() : MathF.Max(MathF.Abs(Vector2.Dot(way, side)) / length - length, 0);
    }

    /// <summary>Whether it is the same place but for a hair.</summary>
    public bool IsLike(in Footprint other) =>
        Vector2.DistanceSquared(Center, other.Center) + Vector2.DistanceSquared(Right, other.Right) + Vector2.DistanceSquared(Forward, other.Forward) < 1e-4f
        && MathF.Abs(Bottom - other.Bottom) + MathF.Abs(Top - other.Top) < 0.02f;

    static Vector2 Flat(Vector3 place) => new(place.X, place.Z);
}
