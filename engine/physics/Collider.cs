using System.Numerics;

namespace Engine.Physics;

/// <summary>A solid shape that rays meet and triggers notice. It moves nothing and stops nobody.</summary>
public abstract class Collider : Component
{
    Matrix4x4 toLocal;
    Bounds shape, around;
    int placed = -1;

    /// <summary>Who has come into this trigger. Each is told once, until it has left.</summary>
    public event Action<Collider>? Entered;

    /// <summary>Who has left this trigger, by moving away, being switched off or being destroyed.</summary>
    public event Action<Collider>? Left;

    /// <summary>Makes it a trigger volume: it tells who enters and leaves, and rays through the world pass it by.</summary>
    [Authored] public bool IsTrigger { get; set; }

    /// <summary>The layers that a trigger notices. Other triggers and what is on its own object never count.</summary>
    [Authored] public LayerMask Notices { get; set; } = -1;

    /// <summary>The box around it in the world.</summary>
    public Bounds Bounds
    {
        get
        {
            Place();
            return around;
        }
    }

    /// <summary>Whether a ray enters this collider, be it switched off, within a length, and how far away.</summary>
    /// <remarks>A ray that begins within doesn't meet it.</remarks>
    public bool Meets(in Ray ray, out float distance, float length = float.MaxValue)
    {
        Place();
        if (!around.Meets(ray, out distance) || distance > length) return false;
        return Enters(new Ray(Vector3.Transform(ray.From, toLocal), Vector3.TransformNormal(ray.Direction, toLocal)), out distance) && distance <= length;
    }

    /// <summary>Whether the two share room. A mesh counts with what lies between its parts: as its convex hull.</summary>
    public bool Touches(Collider other) => Bounds.Overlaps(other.Bounds) && Overlap.Of(this, other);

    /// <summary>The box around the shape, seen from the object.</summary>
    public abstract Bounds LocalBounds { get; }

    /// <param name="ray">Seen from the object; distances along it stay those in the world.</param>
    private protected abstract bool Enters(in Ray ray, out float distance);

    /// <summary>The point of the shape that lies farthest in a direction (a support mapping), all in the world.</summary>
    internal abstract Vector3 Farthest(Vector3 way);

    /// <summary>Works out the placement, unless it is as it was.</summary>
    void Place()
    {
        var placement = Transform.WorldMatrix;
        var now = LocalBounds;
        if (placed == Transform.Version && shape == now) return;
        (placed, shape) = (Transform.Version, now);
        around = now.Under(placement);
        Matrix4x4.Invert(placement, out toLocal);
    }

    internal void TellEntered(Collider other) => Entered.Tell(this, other);

    internal void TellLeft(Collider other) => Left.Tell(this, other);

    internal override void Enlist() => PerWorld<Colliders>.Current.Add(this);

    internal override void Delist() => PerWorld<Colliders>.Current.Remove(this);
}
