using System.Numerics;

namespace Engine.Navigation;

/// <summary>Something on a <see cref="NavSurface"/> that agents walk around. It may come, go and move at any time.</summary>
public sealed class NavObstacle : Component
{
    const float Moment = 0.3f;
    NavSurface? cutInto;
    Footprint hole, seen;
    float rest;

    internal static List<NavObstacle> All => PerWorld<List<NavObstacle>>.Current;

    [Authored] public Vector3 Center { get; set; }

    /// <summary>A box that turns with the object.</summary>
    [Authored] public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Cuts a hole into the surface, so that paths lead around it. Otherwise agents only avoid it when they come near, as people need it: they must not close a bridge by standing there.</summary>
    [Authored] public bool Carves { get; set; } = true;

    /// <summary>Cuts the hole only when it has stood still for a moment; for things that move much.</summary>
    [Authored] public bool CarvesAtRest { get; set; } = true;

    internal bool HasHole => cutInto is not null;
    internal Footprint Place => Footprint.Of(Transform, Center, Size);

    protected override void OnEnable()
    {
        (seen, rest) = (Place, Moment);
        Follow();
    }

    protected override void OnAnimate() => Follow();

    protected override void OnDisable() => Fill();

    void Follow()
    {
        var (surface, now) = (Carves ? NavSurface.Current : null, Place);
        if (cutInto == surface && (surface is null || hole.IsLike(now))) return;
        rest = seen.IsLike(now) ? rest + Time.Delta : 0;
        seen = now;
        Fill();
        if (surface is null || (CarvesAtRest && rest < Moment)) return;
        surface.Cut(now);
        (cutInto, hole) = (surface, now);
    }

    void Fill()
    {
        cutInto?.Cut(hole, fill: true);
        cutInto = null;
    }

    internal override void Enlist() => All.Add(this);

    internal override void Delist() => All.Remove(this);
}
