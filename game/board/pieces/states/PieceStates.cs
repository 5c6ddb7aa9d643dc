using static EEntityState;

/// <summary>The class of each state of a view. A state is a class and a line here.</summary>
static class PieceStates
{
    public static readonly Dictionary<EEntityState, QmStatePool> Pools = new()
    {
        [Idle] = new(static () => new QmEntityIdleState()),
        [Hint] = new(static () => new QmEntityHintState()),
        [Switch] = new(static () => new QmEntitySwitchState()),
        [Move] = new(static () => new QmEntityMoveState()),
        [ForceMove] = new(static () => new QmEntityForceMoveState()),
        [Drop] = new(static () => new QmEntityDropState()),
        [DropEnd] = new(static () => new QmEntityDropEndState()),
        [Hide] = new(static () => new QmEntityHideState()),
        [Show] = new(static () => new QmEntityShowState()),
    };
}
