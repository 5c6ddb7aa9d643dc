using System.Numerics;

namespace Vxf;

/// <summary>Keeps what a hand carries upright, whatever the arm does: it turns with the body, and leans a little as the hand does.</summary>
public sealed class Upright : Component
{
    const float Lean = 0.12f;   // of the way to how the hand is turned

    /// <summary>What it turns with.</summary>
    [Authored(Required = true)] public Transform Body { get; set; } = null!;

    protected override void OnLateUpdate() => Straighten();

    /// <summary>Does so at once, for a still picture.</summary>
    public void Straighten() => Transform.Rotation = Quaternion.Slerp(Body.Rotation, Transform.Parent!.Rotation, Lean);
}
