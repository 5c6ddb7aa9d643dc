/// <summary>A flight in steps, each of which waits or follows a curve.</summary>
public abstract class QmMoveableState : QmEntityState
{
    /// <summary>A curve counts as followed a little before its end, where some have no direction any more.</summary>
    const float End = 0.999f;

    /// <summary>The steps. They are made once; <see cref="InitParam"/> gives them their times and aims on each entry.</summary>
    protected readonly List<MoveableStateConfig> states = [];

    protected float elapseTime, lifeTime;   // seconds in the current step
    protected IFlyCurve? curve;
    protected int curState;
    protected bool stop = true;

    public override void OnEnter()
    {
        (stop, curState) = (false, 0);
        InitParam();
        if (states.Count > 0) ChangeState(states[0]);
    }

    public override void OnLeave() => (curve, stop, elapseTime) = (null, true, 0);

    public override void Update()
    {
        if (stop) return;
        elapseTime += Time.Delta;
        if (curve is not null) UpdateMove(elapseTime);
        if (stop || elapseTime < lifeTime) return;
        if (++curState < states.Count)
        {
            ChangeState(states[curState]);
            return;
        }
        stop = true;
        OnAllStateFinished();
    }

    protected void ChangeState(MoveableStateConfig config)
    {
        (elapseTime, lifeTime) = (0, config.LifeTime);
        curve = config.Moveable ? config.Curve : null;
        if (curve is not null) controller.PositionV3 = curve.GetPosition(0);
        OnStateChange(curState);
    }

    protected virtual void UpdateMove(float elapsed) =>
        controller.PositionV3 = curve!.GetPosition(lifeTime > 0 ? Math.Clamp(elapsed / lifeTime, 0, End) : End);

    protected virtual void InitParam() { }

    /// <summary>A step begins.</summary>
    protected virtual void OnStateChange(int step) { }

    protected virtual void OnAllStateFinished() => elapseTime = 0;
}

/// <param name="LifeTime">Seconds that the step takes.</param>
/// <param name="Moveable">The view follows the curve meanwhile.</param>
public readonly record struct MoveableStateConfig(float LifeTime, bool Moveable = false, IFlyCurve? Curve = null)
{
    public MoveableStateConfig ChangeLifeTime(float seconds) => this with { LifeTime = seconds };
}
