using static EEntityState;

/// <summary>The class of each state of a view. A state is a class and a line here.</summary>
static class PieceStates
{
    public static readonly Dictionary<EEntityState, QmStatePool> Pools = new()
    {
        [Idle] = new(static () => new QmEntityIdleState()),
    };
}
