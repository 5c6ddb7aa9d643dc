using System.Numerics;

/// <summary>Moves along with what lies two steps above it, more or less than that itself.</summary>
public sealed class UIMakeupOffset : Component
{
    Vector3 basePos;
    Transform? offsetTransform;

    [Authored] public float addOffset;

    protected override void OnCreate() => (basePos, offsetTransform) = (Transform.LocalPosition, Transform.Parent?.Parent);

    protected override void OnUpdate() => Transform.LocalPosition = basePos with { X = basePos.X + (offsetTransform?.LocalPosition.X ?? 0) * addOffset };
}
