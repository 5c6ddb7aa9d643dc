using VX.Core.QmCore.Data;
using static coremsg.QMEnumDirection;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A refused swap: the pieces go towards each other and return. On the way there the mover is in front, on the way back the other.</summary>
public sealed class QmEntitySwitchState : QmEntityState
{
    const int Raise = 10, Mover = 0, Pushed = 1;

    bool has_raise;
    float _time, _half_time;   // seconds left, and when they turn round

    public override void OnEnter()
    {
        _time = QmConfig.Instance.LogicConfig.tick_swap_duration_time * Time.FixedStep;
        _half_time = _time / 2;
        SetRaised(controller.SwapState == Mover);
        var isPushed = controller.SwapState == Pushed;
        GameHelper.EntityPlayAnimation(controller, controller.Direction switch
        {
            EN_DIRECTION_UP => isPushed ? BeShiftUp : ShiftUp,
            EN_DIRECTION_RIGHT => isPushed ? BeShiftRight : ShiftRight,
            EN_DIRECTION_DOWN => isPushed ? BeShiftDown : ShiftDown,
            EN_DIRECTION_LEFT => isPushed ? BeShiftLeft : ShiftLeft,
            _ => ShiftDown,
        }, _time);
    }

    public override void Update()
    {
        _time -= Time.Delta;
        if (_time <= _half_time) SetRaised(controller.SwapState == Pushed);
        if (_time <= 0) controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave() => SetRaised(false);

    void SetRaised(bool raised)
    {
        if (has_raise == raised) return;
        has_raise = raised;
        GameHelper.AddSortingOrder(controller.Transform, raised ? Raise : -Raise);
    }
}
