/// <summary>What a touch has reached.</summary>
/// <param name="collider">What is touched.</param>
/// <param name="distance">How far along the ray.</param>
/// <param name="propagations">What the touch went through, with the distance of what had been found by then.</param>
public sealed record PrefabRaycastHit(PrefabCollider collider, float distance, IReadOnlyList<PrefabRaycastHit.Propagation> propagations)
{
    public readonly record struct Propagation(PrefabCollider collider, float distance);

    public SceneObject gameObject => collider.Object;
    public kColliderTag tag => collider.colliderTag;
}

/// <summary>Finds what a finger touches in a garden or home: the most important thing that its ray meets, then the nearest.</summary>
public static class PrefabPhysics
{
    /// <summary>In the order in which they came.</summary>
    static List<PrefabCollider> colliders => PerWorld<List<PrefabCollider>>.Current;

    public static void Add(PrefabCollider collider) => colliders.Add(collider);

    public static void Remove(PrefabCollider collider) => colliders.Remove(collider);

    /// <summary>None when the ray meets nothing solid, even where it has gone through something.</summary>
    public static PrefabRaycastHit? Raycast(in Ray ray)
    {
        PrefabCollider? picked = null;
        var crossed = new List<PrefabRaycastHit.Propagation>();
        var (bestPriority, bestDistance) = (0, float.MaxValue);
        foreach (var collider in colliders)
        {
            var priority = collider.Get<PrefabBoxCollider>()?._priority ?? 0;
            if (!collider.IsVisible() || !collider.Raycast(ray, out var distance)) continue;
            if (priority < bestPriority || (priority == bestPriority && distance > bestDistance)) continue;

            var isCrossed = collider.propagation;
            if (picked is not null && crossed.Count > 0)
            {
                while (crossed.Count > 0 && bestPriority == priority && bestDistance > crossed[^1].distance) crossed.RemoveAt(crossed.Count - 1);
                isCrossed &= crossed.Count > 0;
            }
            if (isCrossed) crossed.Add(new(collider, bestDistance));
            if (!collider.propagation) (picked, bestPriority, bestDistance) = (collider, priority, distance);
        }
        return picked is null ? null : new PrefabRaycastHit(picked, bestDistance, crossed);
    }

    /// <summary>The walkable ground below a finger.</summary>
    public static PrefabRaycastHit? RaycastFloor(in Ray ray)
    {
        foreach (var collider in colliders)
            if (collider.IsVisible() && collider.Raycast(ray, out var distance) && collider.Get<IFloor>() is not null) return new PrefabRaycastHit(collider, distance, []);
        return null;
    }
}
