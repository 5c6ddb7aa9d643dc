/*
 * Runs the innermost steps of a character's goals: waiting, playing an animation in rounds or
 * once, and turning. A parent goal calls Update again and again; the first call activates the step
 * through ActivateIfInactive, and later ones watch the elapsed time, the animation's state or the
 * remaining angle until State becomes Completed. The parent then calls Terminate. That call also
 * comes when the goals are cleared away early, so the clean-up there can't assume that a step has
 * finished or even begun.
 */
using System.Numerics;
using tbl;

/// <summary>Something that a character does in one place. Its speech bubble and sound last as long.</summary>
public abstract class GoalAction(GoalType type, Agent owner, AIUnit? unit) : Goal(type, owner)
{
    protected AIUnit? Unit => unit;

    public override void Activate()
    {
        State = GoalState.Active;
        if (unit is not null) Owner.Get<PopupChat>()?.ShowPopup(unit);
    }

    public override void Terminate()
    {
        if (unit is not null && Owner.Alive()) Owner.Get<PopupChat>()?.HidePopup(unit);
    }
}

/// <summary>Passes the time.</summary>
public sealed class GoalIdleAction(Agent owner, float idleTime, AIUnit? unit) : GoalAction(GoalType.GoalIdleAction, owner, unit)
{
    float timeElapsed;

    public override void Activate()
    {
        timeElapsed = 0;
        base.Activate();
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (!AgentService.Instance.IsQuiet) timeElapsed += Time.Delta;   // whoever waits for another one's words waits on
        // Tested in quiet time too: an idleTime of 0 ends on the first update, and Interrupt
        // needn't wait for the quiet to end.
        if (idleTime <= timeElapsed) State = GoalState.Completed;
        return State;
    }

    public override bool IsInterruptable() => true;

    public override void Interrupt() => timeElapsed = idleTime;
}

/// <summary>Plays an animation so many times.</summary>
public sealed class GoalLoopAction(Agent owner, string actionStateName, string actionConditionName, int playTimes, AIUnit? unit, AgentDirectionType directionType)
    : GoalAction(GoalType.GoalLoopAction, owner, unit)
{
    bool started;
    int startTimes;   // rounds that were over when the animation was first seen

    public override void Activate()
    {
        started = false;
        Owner.TurnToObstacle(true);
        Owner.SetDirectionType(directionType);
        Owner.SetTrigger(actionConditionName);
        base.Activate();
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (Owner.CurrentState(actionStateName) is not { } progress)
        {
            if (started) State = GoalState.Completed;   // somebody has interrupted it
            return State;
        }
        // Rounds count from here, and the one under way counts as the first: seen at 3.4 with
        // playTimes 2, startTimes is 3 and the goal completes at 5.0.
        if (!started) (started, startTimes) = (true, (int)progress);
        if (progress - startTimes >= playTimes) State = GoalState.Completed;
        return State;
    }

    /// <summary>It would go on for ever.</summary>
    public override void Terminate()
    {
        base.Terminate();
        // Only while the looped state still shows, so that whatever has replaced it isn't cut off
        // by Idle.
        if (Owner.Alive() && Owner.CurrentState(actionStateName) is not null) Owner.SetTrigger("Idle");
    }
}

/// <summary>Plays an animation once, until the character does something else.</summary>
public sealed class GoalSimpleAction(Agent owner, string actionStateName, string actionConditionName, AIUnit? unit, AgentDirectionType directionType)
    : GoalAction(GoalType.GoalSimpleAction, owner, unit)
{
    bool started;

    public override void Activate()
    {
        started = false;
        Owner.SetDirectionType(directionType);
        Owner.SetTrigger(actionConditionName);
        if (Unit?.audio_id > 0) AudioManager.Instance.PlayAudio(Unit.audio_id);
        base.Activate();
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        var isPlaying = Owner.CurrentState(actionStateName) is not null;
        // Absence counts as the end only once the state has been seen; until then the goal waits,
        // with no time limit.
        if (started && !isPlaying) State = GoalState.Completed;
        started |= isPlaying;
        return State;
    }

    public override void Terminate()
    {
        base.Terminate();
        if (Unit?.audio_id > 0) AudioManager.Instance.StopAudio(Unit.audio_id, null);
        if (Owner.Alive()) Owner.LeaveTrigger(actionConditionName);
    }
}

/// <summary>Turns to a direction.</summary>
public sealed class GoalRotateToDirection(Agent owner, Vector3 toDirection) : Goal(GoalType.GoalRotateToDirection, owner)
{
    /// <summary>
    /// The turn slows towards its end and would creep through the last bit, so it counts as done
    /// below this angle.
    /// </summary>
    const float CloseDegrees = 1;

    Quaternion targetRotation;
    float rotateSpeed;

    public override void Activate()
    {
        State = GoalState.Active;
        targetRotation = Turns.Look(toDirection, Vector3.UnitY);
        var angle = AgentDirection.Angle(Owner.GetRotation(), targetRotation);
        rotateSpeed = angle > 0 ? Owner.TurnSpeed / angle : float.MaxValue;
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (State == GoalState.Completed) return State;
        // Starts from the current rotation each time, while rotateSpeed stays fixed: with
        // TurnSpeed 180 and 90 degrees to go it is 2, and updates of 0.05 seconds turn by 9, then
        // 8.1 degrees.
        Owner.SetRotation(Quaternion.Slerp(Owner.GetRotation(), targetRotation, Math.Clamp(Time.Delta * rotateSpeed, 0, 1)));
        if (AgentDirection.Angle(Owner.GetRotation(), targetRotation) < CloseDegrees) State = GoalState.Completed;
        return State;
    }
}
