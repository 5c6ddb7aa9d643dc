using System.Numerics;
using Engine.Motion;

namespace Vxf;

/// <summary>Fits the steps of a walking character to the ground that it covers, so that its feet don't slide.</summary>
public sealed class Stride : Component
{
    const float Slowest = 0.55f, Fastest = 1.7f, Softness = 10;

    /// <summary>How many units a second the clips were made for.</summary>
    static readonly (string State, float Speed)[] Gaits = [("Walk", 1.9f), ("WalkWithCup", 1.9f), ("Run", 4.2f)];

    Animator? animator;
    Vector3 last;
    float pace = 1;

    protected override void OnEnable() => last = Transform.Position;

    protected override void OnUpdate()
    {
        animator ??= Object.GetBelow<Animator>();
        if (animator is not { Layers.Length: > 0 } || Time.Delta <= 0) return;
        var covered = Vector3.Distance(Transform.Position, last) / Time.Delta;
        last = Transform.Position;
        var wanted = 1f;
        foreach (var (state, speed) in Gaits)
            if (animator.Layers[0].State.Name == state && covered > 0.05f) wanted = Math.Clamp(covered / speed, Slowest, Fastest);
        pace += (wanted - pace) * Math.Min(Softness * Time.Delta, 1);
        animator.Speed = pace;
    }
}
