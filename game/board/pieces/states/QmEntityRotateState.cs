using static coremsg.QMEnumDirection;

/// <summary>The object turns to another side; it is seen when the state ends.</summary>
public sealed class QmEntityRotateState : QmEntityState
{
    int _currentAngle;   // degrees with the clock

    public override void OnEnter() => _currentAngle = controller.Direction switch
    {
        EN_DIRECTION_RIGHT => 90,
        EN_DIRECTION_DOWN => 180,
        EN_DIRECTION_LEFT => 270,
        _ => 0,
    };

    public override void OnLeave()
    {
        if (controller.Direction == EN_DIRECTION_NONE) return;
        controller.Transform?.LocalRotation = Turns.Euler(0, 0, 360 - _currentAngle);
        controller.Direction = EN_DIRECTION_NONE;
    }
}
