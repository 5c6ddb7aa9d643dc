using Engine.Physics;

public enum kColliderTag { PrefabObject }

/// <summary>What fingers can reach in a garden or home, since <see cref="PrefabPhysics"/> knows it.</summary>
public abstract class PrefabCollider : Component
{
    /// <summary>Touches go through it: it hears of them, and what lies behind is touched as well.</summary>
    [Authored] public bool propagation;
    [Authored] public kColliderTag colliderTag;

    /// <summary>The higher one is touched, even from behind. Below 0 it never is.</summary>
    [Authored] public int _priority;

    public virtual bool IsVisible() => IsRunning;

    /// <summary>Whether the ray meets it, and how far away.</summary>
    public abstract bool Raycast(in Ray ray, out float distance);

    protected override void OnStart() => PrefabPhysics.Add(this);

    protected override void OnDestroy() => PrefabPhysics.Remove(this);
}

/// <summary>A box in the world, a mesh of its own, or all that the object shows.</summary>
public sealed class PrefabBoxCollider : PrefabCollider
{
    const string MeshObject = "MeshColliderForPrefab";

    MeshCollider? meshCollider;
    List<Collider>? collider;

    /// <summary>In the world, wherever the object stands.</summary>
    [Authored] public Bounds bounds;

    [Authored] public bool useMeshCollider;
    [Authored] public Engine.Drawing.Mesh? ColliderMesh;
    [Authored] public System.Numerics.Vector3 offsetPosColliderMesh;
    [Authored] public System.Numerics.Vector3 scaleColliderMesh = System.Numerics.Vector3.One;
    [Authored] public System.Numerics.Vector3 rotaColliderMesh;

    /// <summary>The engine's colliders on what the object shows just now count in place of the box.</summary>
    [Authored] public bool useChildCollider;

    public MeshCollider? GetMeshCollider => meshCollider ??= ColliderMesh is null ? null : MakeMeshCollider();

    public override bool Raycast(in Ray ray, out float distance)
    {
        distance = 0;
        if (!useChildCollider) return useMeshCollider && GetMeshCollider is { } mesh ? mesh.Meets(ray, out distance) : bounds.Meets(ray, out distance);
        foreach (var child in collider ??= InitCollider())
            if (child.Alive() && child.IsRunning && child.Object.Tag != LayerUtil.TagDithering && child.Meets(ray, out distance)) return true;
        return false;
    }

    public List<Collider> InitCollider()
    {
        var shown = new List<Engine.Drawing.Renderer>();
        Object.GetAllBelow(shown, inactiveToo: true);
        return [.. shown.Select(static renderer => renderer.Get<Collider>()).OfType<Collider>()];
    }

    MeshCollider MakeMeshCollider()
    {
        var place = new SceneObject(MeshObject, Transform);
        (place.Transform.LocalPosition, place.Transform.LocalScale, place.Transform.LocalEuler) = (offsetPosColliderMesh, scaleColliderMesh, rotaColliderMesh);
        var made = place.Add<MeshCollider>();
        (made.Mesh, made.IsTrigger) = (ColliderMesh, true);
        return made;
    }
}

/// <summary>Up to five boxes in the world, such as the walls of a house. The first that a ray meets counts, and those of hidden walls don't.</summary>
public sealed class PrefabMultBoxCollider : PrefabCollider
{
    public readonly bool[] disableCollider = new bool[5];

    [Authored] public Bounds bounds_1;
    [Authored] public Bounds bounds_2;
    [Authored] public Bounds bounds_3;
    [Authored] public Bounds bounds_4;
    [Authored] public Bounds bounds_5;

    public override bool Raycast(in Ray ray, out float distance)
    {
        for (var i = 0; i < disableCollider.Length; i++)
            if (CheckInterSectIndex(i, ray, out distance)) return true;
        distance = 0;
        return false;
    }

    public bool CheckInterSectIndex(int index, in Ray ray, out float distance)
    {
        distance = 0;
        return index >= 0 && index < disableCollider.Length && !disableCollider[index] && Box(index).Meets(ray, out distance);
    }

    Bounds Box(int index) => index switch { 0 => bounds_1, 1 => bounds_2, 2 => bounds_3, 3 => bounds_4, _ => bounds_5 };
}
