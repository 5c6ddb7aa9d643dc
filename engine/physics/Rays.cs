namespace Engine.Physics;

/// <summary>What a ray has met, and how far away.</summary>
public readonly record struct RayHit(Collider Collider, float Distance);

/// <summary>Ray casts through the world. They meet running colliders on the given layers, and no triggers.</summary>
public static class Rays
{
    static readonly Comparison<RayHit> Nearest = static (a, b) => a.Distance.CompareTo(b.Distance);

    /// <summary>The nearest thing that the ray meets within a length.</summary>
    public static bool Cast(in Ray ray, out RayHit hit, LayerMask? layers = null, float length = float.MaxValue)
    {
        hit = default;
        foreach (var collider in PerWorld<Colliders>.Current.All)
        {
            if (!Counts(collider, layers) || !collider.Meets(ray, out var distance, length)) continue;
            hit = new RayHit(collider, distance);
            length = distance;
        }
        return hit.Collider is not null;
    }

    /// <summary>Fills the list with all that the ray meets, the nearest first.</summary>
    public static void CastAll(in Ray ray, List<RayHit> hits, LayerMask? layers = null, float length = float.MaxValue)
    {
        hits.Clear();
        foreach (var collider in PerWorld<Colliders>.Current.All)
            if (Counts(collider, layers) && collider.Meets(ray, out var distance, length)) hits.Add(new RayHit(collider, distance));
        hits.Sort(Nearest);
    }

    static bool Counts(Collider collider, LayerMask? layers) => !collider.IsTrigger && layers?.Has(collider.Object.Layer) != false;
}
