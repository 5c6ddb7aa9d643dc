/// <summary>The object rests on its cell.</summary>
public sealed class QmEntityIdleState : QmEntityState
{
    public override void OnEnter() => GameHelper.EntityPlayAnimation(controller, QmCore.Data.QmAnimationStateDefine.State.Idle);
}
