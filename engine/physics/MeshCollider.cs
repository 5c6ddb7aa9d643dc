/*
 * Tests rays against each triangle of the mesh and keeps the nearest hit, while overlap tests get
 * only the farthest corner. Both read Solid, so a mesh set here replaces the one shown for either
 * purpose. Without a mesh no ray enters.
 */
using System.Numerics;
using Engine.Drawing;

namespace Engine.Physics;

/// <summary>As exact as what is seen: the triangles of a mesh, by default of the one shown beside it. Rays meet them from outside.</summary>
/// <remarks>It costs as much as the mesh has triangles; for most things a <see cref="BoxCollider"/> does.</remarks>
public sealed class MeshCollider : Collider
{
    [Authored] public Mesh? Mesh { get; set; }

    Mesh? Solid => Mesh ?? Get<MeshRenderer>()?.Mesh;

    public override Bounds LocalBounds => Solid is { } mesh ? new Bounds(mesh.Min, mesh.Max) : default;

    private protected override bool Enters(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        if (Solid is not { } mesh) return false;
        var (corners, indices) = (mesh.Vertices, mesh.Indices);
        for (var i = 0; i + 2 < indices.Length; i += 3)
            if (Enters(ray, corners[indices[i]].Position, corners[indices[i + 1]].Position, corners[indices[i + 2]].Position, out var at) && at < distance)
                distance = at;
        return distance < float.MaxValue;
    }

    static bool Enters(in Ray ray, Vector3 a, Vector3 b, Vector3 c, out float distance)
    {
        distance = 0;
        var (ab, ac, from) = (b - a, c - a, ray.From - a);
        var outwards = Vector3.Cross(ab, ac);
        var against = -Vector3.Dot(ray.Direction, outwards);
        // Zero means the ray runs along the plane, below zero that it comes from behind; leaving
        // here also keeps the division from meeting zero.
        if (against <= 0) return false;
        distance = Vector3.Dot(from, outwards) / against;
        if (distance <= 0) return false;
        var aside = Vector3.Cross(from, ray.Direction);
        // Both weights are still multiplied by against, hence the last comparison. With a at the
        // origin, b (1,0,0), c (0,1,0) and a ray from (0.25,0.25,2) along (0,0,-1), against is 1,
        // distance 2 and both weights 0.25: a hit.
        var (alongB, alongC) = (Vector3.Dot(ac, aside), -Vector3.Dot(ab, aside));
        return alongB >= 0 && alongC >= 0 && alongB + alongC <= against;
    }

    internal override Vector3 Farthest(Vector3 way)
    {
        var placement = Transform.WorldMatrix;
        var local = Vector3.TransformNormal(way, Matrix4x4.Transpose(placement));
        // Any corner beats this start; with none, the answer is the object's own origin.
        var (farthest, most) = (Vector3.Zero, float.MinValue);
        foreach (ref readonly var corner in (Solid?.Vertices).AsSpan())
        {
            var along = Vector3.Dot(corner.Position, local);
            if (along > most) (farthest, most) = (corner.Position, along);
        }
        return Vector3.Transform(farthest, placement);
    }
}
