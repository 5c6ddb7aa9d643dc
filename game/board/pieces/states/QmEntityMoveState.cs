using System.Numerics;
using Engine.Motion;

/// <summary>The piece goes to its new cell, and waits there for the core to say that it has arrived.</summary>
public sealed class QmEntityMoveState : QmEntityState
{
    const float Haste = 1.5f;   // it is there before the core's time is over

    Vector3 _srcPos;
    float _totalTime, _currentTime;

    public override void OnEnter()
    {
        controller.Velocity = 1;
        (_srcPos, _currentTime, _totalTime) = (controller.PositionV3, 0, controller.TickDuration * Time.FixedStep / Haste);
    }

    public override void Update()
    {
        _currentTime += Time.Delta;
        var part = _totalTime > 0 ? Math.Min(_currentTime / _totalTime, 1) : 1;
        controller.TubeMove?.UpdateMove(Ease.OutSine.At(part), _srcPos, _currentTime);   // it starts at once and arrives softly
    }

    public override void OnLeave()
    {
        (controller.Velocity, controller.TargetPos, controller.TargetVec2, controller.TickDuration) = (0, default, default, 0);
        controller.TubeMove?.LeaveMove();
    }
}
