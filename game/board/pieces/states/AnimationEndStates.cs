using Engine.Motion;

/// <summary>A state that lasts until what the skeleton plays is over, a loop to the end of its round.</summary>
public abstract class AnimationEndState : QmEntityState
{
    readonly Action<SkeletonPlay> onComplete;

    protected AnimationEndState() => onComplete = _ => OnAnimationEnd();

    public override void OnEnter() => controller.Graphic?.Completed += onComplete;
    public override void OnLeave() => controller.Graphic?.Completed -= onComplete;

    public override void Update()
    {
        if (controller.Graphic is null) OnAnimationEnd();
    }

    protected virtual void OnAnimationEnd() => controller.ChangeState(EEntityState.Idle);
}

/// <summary>The piece has run against something that doesn't give way.</summary>
public sealed class QmEntityBlockState : AnimationEndState;

/// <summary>What held the piece has broken.</summary>
public sealed class QmEntityBreakBoundState : AnimationEndState;

/// <summary>A train has run against the object.</summary>
public sealed class QmEntityTrainBeHitState : AnimationEndState;

/// <summary>The object gets out on its cell when its animation is over, and stays in this state.</summary>
public sealed class QmEntityArrivalState : AnimationEndState
{
    protected override void OnAnimationEnd() => (controller.Pos, controller.PositionV3) = (controller.TargetVec2, controller.TargetPos);
}
