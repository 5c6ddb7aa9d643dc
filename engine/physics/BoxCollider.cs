/*
 * Answers rays and overlap tests with a box in the object's own space; both start from
 * LocalBounds, so a renderer's bounds that stand in for a zero Size reach both, and Center then
 * has no effect.
 */
using System.Numerics;
using Engine.Drawing;

namespace Engine.Physics;

/// <summary>A box that turns with its object; around what is shown beside it unless it has a size.</summary>
public sealed class BoxCollider : Collider
{
    [Authored] public Vector3 Center { get; set; }
    [Authored] public Vector3 Size { get; set; }

    public override Bounds LocalBounds => Size == Vector3.Zero && Get<Renderer>() is { } shown ? shown.LocalBounds : Bounds.Around(Center, Size);

    private protected override bool Enters(in Ray ray, out float distance) => LocalBounds.Meets(ray, out distance) && distance > 0;

    internal override Vector3 Farthest(Vector3 way)
    {
        var (placement, shape) = (Transform.WorldMatrix, LocalBounds);
        // The transpose keeps each point's dot product with way, up to a constant, so the corner
        // chosen here stays farthest even under uneven scale.
        var local = Vector3.TransformNormal(way, Matrix4x4.Transpose(placement));
        return Vector3.Transform(new Vector3(
            local.X < 0 ? shape.Min.X : shape.Max.X,
            local.Y < 0 ? shape.Min.Y : shape.Max.Y,
            local.Z < 0 ? shape.Min.Z : shape.Max.Z), placement);
    }
}
