using System.Numerics;

namespace Engine.Navigation;

/// <summary>Lets its agent walk about without an aim: from one place near its home to the next, with a rest at each.</summary>
public sealed class Stroll : Component
{
    Vector3 home;
    float rest;

    /// <summary>How far it goes from where it began.</summary>
    [Authored] public float Reach { get; set; } = 5;

    /// <summary>The longest rest, in seconds.</summary>
    [Authored] public float Rest { get; set; } = 3;

    protected override void OnStart() => home = Transform.Position;

    protected override void OnUpdate()
    {
        if (Get<NavAgent>() is not { HasPath: false, IsPathPending: false } agent || (rest -= Time.Delta) > 0) return;
        var (sin, cos) = MathF.SinCos(Random.Shared.NextSingle() * MathF.Tau);
        var away = MathF.Sqrt(Random.Shared.NextSingle()) * Reach;
        if (agent.GoTo(home + new Vector3(cos, 0, sin) * away)) rest = Random.Shared.NextSingle() * Rest;
    }
}
