using System.Numerics;

/// <summary>Turns objects in steps, like the hand of a clock; several of them begin as a fan.</summary>
public sealed class CustomRotate : Component
{
    [Authored] public Vector3 direction = Vector3.UnitZ;

    /// <summary>Seconds for a full turn.</summary>
    [Authored] public float speed = 1;

    /// <summary>Degrees of a step.</summary>
    [Authored] public float step = 30;

    /// <summary>What turns; the object itself when there are none.</summary>
    [Authored] public List<Transform> targets = [];

    float time;

    protected override void OnEnable()
    {
        time = 0;
        for (var i = 0; i < targets.Count; i++) targets[i].LocalEuler = direction * step * i;
    }

    protected override void OnUpdate()
    {
        var interval = speed * Math.Abs(step) / 360;
        time += Time.Delta;
        if (time <= interval) return;
        time -= interval;
        if (targets.Count == 0) Transform.Turn(direction * step);
        foreach (var target in targets) target.Turn(direction * step);
    }
}
