using VX.Core.QmCore.Data;

/// <summary>The piece is on its new cell from one moment to the next, while a tool covers the change.</summary>
public sealed class QmEntityForceMoveState : QmEntityState
{
    float _currentTime, _swapTick;   // seconds
    bool _swapped;

    public override void OnEnter()
    {
        controller.Velocity = 1;
        (_currentTime, _swapTick, _swapped) = (0, QmConfig.Instance.ReloadConfig.SwapLogicTick * Time.FixedStep, false);
    }

    public override void Update()
    {
        _currentTime += Time.Delta;
        if (_swapped || _currentTime < _swapTick) return;
        _swapped = true;
        (controller.PositionV3, controller.Pos) = (controller.TargetPos, controller.TargetVec2);
    }

    public override void OnLeave() =>
        (controller.Velocity, controller.TargetPos, controller.TargetVec2, controller.TickDuration) = (0, default, default, 0);
}
