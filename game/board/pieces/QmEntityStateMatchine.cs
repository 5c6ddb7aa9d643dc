using static EEntityState;

/// <summary>Brings a view from one state to the next.</summary>
public sealed class QmEntityStateMatchine(QMEntityController _controller)
{
    readonly Dictionary<EEntityState, QmEntityState> _states = new(8);   // few objects see more, and it grows in the midst of play

    public EEntityState CurrentState { get; private set; }
    public QmEntityState? CurrentStateInstance { get; private set; }

    public void Step() => CurrentStateInstance?.Update();

    /// <param name="force">Enter the state anew if it is the current one. It passes none of the guards.</param>
    public void SetCurrentState(EEntityState state, bool force = false)
    {
        if (force || state != CurrentState) ChangeState(state, force: false);
    }

    public void SetCurrentStateForce(EEntityState state)
    {
        if (state != CurrentState) ChangeState(state, force: true);
    }

    /// <summary>A state may ask for another one while it is entered or left; what it asked for then stays.</summary>
    void ChangeState(EEntityState target, bool force)
    {
        if (!PieceStates.Pools.TryGetValue(target, out var pool) || _controller.IsDisposed()) return;
        if (HoldsPiece(CurrentState) && !force) return;
        if (CurrentState == Crash && !MayFollowCrash(target))
        {
            VXDebug.LogErrorFormat("QmEntityStateMachine SetCurrentState Ignored!!!: from[{0}] to[{1}] pos[{2},{3}]",
                CurrentState, target, _controller.Pos.X, _controller.Pos.Y);
            return;
        }

        var binding = _controller.Binding;
        CurrentStateInstance?.OnLeave();
        if (_controller.IsDisposed() || _controller.Binding != binding) return;   // leaving has taken the piece off the board

        if (!_states.TryGetValue(target, out var state)) _states[target] = state = pool.Create(_controller);
        (CurrentState, CurrentStateInstance) = (target, state);
        state.OnEnter();
    }

    /// <summary>A piece on its way to be counted is lost to the board.</summary>
    static bool HoldsPiece(EEntityState state) => state is Collect or CurtainCollect or VacuumsCollect or PuzzleFlyCrash;

    static bool MayFollowCrash(EEntityState state) => HoldsPiece(state) || state is Crash or Replace or GameEndCollect;

    /// <summary>Ends the current state and frees all state objects.</summary>
    public void Leave()
    {
        CurrentStateInstance?.OnLeave();
        (CurrentState, CurrentStateInstance) = (None, null);
        foreach (var (value, state) in _states) PieceStates.Pools[value].Recycle(state);
        _states.Clear();
    }
}
