using System.Numerics;
using Engine.Physics;

/// <summary>A door that opens for whoever comes into the trigger on its object, and closes behind them.</summary>
public sealed class SwingDoor : Component
{
    const float Speed = 5, DegreesOfRest = 0.1f;

    int near;   // how many are there
    float angle;

    /// <summary>What turns, about its own place.</summary>
    [Authored(Required = true)] public Transform Leaf { get; set; } = null!;

    /// <summary>How far it opens, in degrees.</summary>
    [Authored] public float Opens { get; set; } = 100;

    protected override void OnCreate()
    {
        var trigger = Get<Collider>()!;
        trigger.Entered += _ => Count(1);
        trigger.Left += _ => Count(-1);
    }

    void Count(int more) => (near, Enabled) = (near + more, true);

    protected override void OnUpdate()
    {
        var wanted = near > 0 ? Opens : 0;
        angle = float.Lerp(wanted, angle, MathF.Exp(-Speed * Time.Delta));
        if (MathF.Abs(wanted - angle) < DegreesOfRest) (angle, Enabled) = (wanted, false);
        Leaf.LocalRotation = Turns.Euler(new Vector3(0, angle, 0));
    }
}
