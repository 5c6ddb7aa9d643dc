/*
 * Shakes only the skeleton, so the piece keeps its own position, and goes idle when the configured
 * time is over.
 */
using System.Numerics;
using VX.Core.QmCore.Data;

/// <summary>A blast close by pushes the piece away, and it swings back.</summary>
public sealed class QmEntityHitState : QmEntityState
{
    const float Push = 26;   // interface units, right beside the blast
    const float Swings = 1.5f;

    float _time, total;
    Vector3 push;

    public override void OnEnter()
    {
        _time = total = QmConfig.Instance.LogicConfig.tick_crash_hit_duration_time * Time.FixedStep;
        var away = controller.PositionV3 - controller.TargetPos;
        // Distance 0 gives the full 26 units and 0.5 gives 13; right on the blast there is no
        // direction to normalise, so nothing moves.
        push = away.Length() > 0.01f ? Vector3.Normalize(away) * (Push * (1 - controller.Distance)) : default;
    }

    public override void Update()
    {
        _time -= Time.Delta;
        var left = total > 0 ? Math.Max(_time / total, 0) : 0;
        // At half time the sine is -1 and left is 0.5, so the piece swings half the push towards
        // the blast.
        controller.Skeleton?.LocalPosition = push * (left * MathF.Sin((1 - left) * Swings * MathF.Tau));
        if (_time <= 0) controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave() => controller.Skeleton?.LocalPosition = default;
}
