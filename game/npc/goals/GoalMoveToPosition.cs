using System.Numerics;
using Engine.Navigation;
using tbl;

/// <summary>Walks to a place. It ends beside it where the place is taken, and at once where no way leads there.</summary>
public sealed class GoalMoveToPosition(Agent owner, Vector3 targetPosition, AIUnit? unit, string walkActionName) : GoalAction(GoalType.GoalMoveToPosition, owner, unit)
{
    const string Walk = "Walk", Run = "Run";
    const float DegreesPerSecond = 480, RunningSpeed = 5.5f;
    const float SecondsToGiveUp = 3;   // it squeezes past others sooner

    Vector3 target = targetPosition;
    float still;   // seconds
    bool isComputingPath;
    float? walking;   // units a second: how fast its owner is when it doesn't run

    /// <summary>Called once when the walk is over, however it came to that.</summary>
    public Action? Ended { private get; set; }

    /// <summary>How it moves: the trigger of its animation.</summary>
    public string Gait => walkActionName;

    bool IsWalk => walkActionName is Walk or Run;

    NavAgent? Way => Owner.navMeshAgent;

    public override void Activate()
    {
        base.Activate();
        Owner.TurnToObstacle(false);
        Way?.TurnsObject = false;   // a person turns while he walks on
        if (walkActionName == Run && Way is { } way) (walking, way.Speed) = (walking ?? way.Speed, RunningSpeed);
        SetOut();
    }

    /// <summary>Leads a running walk elsewhere.</summary>
    public void ResetTargetPosition(Vector3 position)
    {
        target = position;
        if (State == GoalState.Active) SetOut(isWalking: !isComputingPath);
    }

    void SetOut(bool isWalking = false)
    {
        still = 0;
        if (Way?.GoTo(target) == true) isComputingPath = !isWalking;
        else State = GoalState.Completed;
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (State == GoalState.Completed || Way is not { } way) return State;
        RotatePosUpdate(Owner.Transform, way.SteeringTarget, DegreesPerSecond);
        if (isComputingPath)
        {
            if (!way.IsPathPending) StartMove(way);
        }
        else if (AlreadyReachTarget(way)) Arrive(way);
        return State;
    }

    void StartMove(NavAgent way)
    {
        isComputingPath = way.IsStopped = false;
        Owner.ResetAllAnimatorTriggers();
        Owner.SetTrigger(walkActionName);
    }

    bool AlreadyReachTarget(NavAgent way)
    {
        if (way.IsPathPending) return false;
        if (!way.HasPath) return true;
        if (way.Velocity != Vector3.Zero)
        {
            still = 0;
            return false;
        }
        still += Time.Delta;
        return way.RemainingDistance <= way.StoppingDistance || still >= SecondsToGiveUp;
    }

    void Arrive(NavAgent way)
    {
        way.ResetPath();
        Owner.TurnToObstacle(true);
        State = GoalState.Completed;
    }

    /// <summary>Turns something upright towards a place, the slower the less is left.</summary>
    public static void RotatePosUpdate(Transform transform, Vector3 towards, float turnSpeed)
    {
        var way = (towards - transform.Position) with { Y = 0 };
        if (way.Length() <= 1e-5f) return;
        var local = Turns.Apply(Quaternion.Inverse(transform.Rotation), way);
        transform.Turn(new Vector3(0, MathF.Atan2(local.X, local.Z) * turnSpeed * Time.Delta, 0));
    }

    public override bool IsInterruptable() => IsWalk;

    /// <summary>The walk begins anew when it is in front again.</summary>
    public override void Interrupt()
    {
        State = GoalState.Inactive;
        Owner.SetTrigger("Idle");
        Way?.ResetPath();
        if (Unit is not null) Owner.Get<PopupChat>()?.HidePopup(Unit);
    }

    public override void Terminate()
    {
        if (Owner.Alive())
        {
            if (walking is { } speed) Way?.Speed = speed;
            Owner.ResetAllAnimatorTriggers();
            if (IsWalk) Owner.SetTrigger("Idle");
            base.Terminate();
            if (Owner.state == Agent.State.AiSequence) Owner.ResetAiSequenceAgent();
        }
        var ended = Ended;
        Ended = null;
        ended?.Invoke();
    }
}
