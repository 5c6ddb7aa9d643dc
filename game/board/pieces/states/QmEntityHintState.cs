using static coremsg.QMEnumDirection;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The piece shows that it could be moved, until the hint is taken back.</summary>
public sealed class QmEntityHintState : QmEntityState
{
    public override void OnEnter() => GameHelper.EntityPlayAnimation(controller, controller.Direction switch
    {
        EN_DIRECTION_UP => HintUp,
        EN_DIRECTION_RIGHT => HintRight,
        EN_DIRECTION_DOWN => HintDown,
        EN_DIRECTION_LEFT => HintLeft,
        _ => HintIdle,
    });

    public override void OnLeave() => controller.RemoveEffects();
}
