using tbl;

/// <summary>Finds something to do for a character that has nothing left.</summary>
public abstract class GoalEvaluator(float characterBias)
{
    protected float CharacterBias => characterBias;

    /// <summary>How much it wants to decide; below 0 it doesn't.</summary>
    public abstract float CalculateDesirability(Agent agent);

    public abstract void SetGoal(Agent agent);

    /// <summary>The character was taken out of its day.</summary>
    public abstract void Reset(Agent agent);
}

/// <summary>A character's brain: all its goals. When none is left, the evaluator that wants it most finds new ones.</summary>
public sealed class GoalThink(Agent owner) : GoalComposite(GoalType.GoalThink, owner)
{
    static readonly GameEventDefine.AIGroupCompletedEventArgs groupCompleted = new();
    static readonly GameEventDefine.NpcLeaveInCinematicCompletedEventArgs leaveCompleted = new();

    readonly List<GoalEvaluator> goalEvaluators = [new GoalEvaluatorSimpleAction(1)];

    public Goal? GetFirstGoal() => Front;

    /// <summary>None while nothing is done.</summary>
    public Goal? FindCurrentGoal() => Front is { State: GoalState.Active } front ? front.GetCurrentGoal() : null;

    public void AddGoalFinishGroup(AIGroup group) => AddSubgoal(new GoalFinishGroup(Owner, group));

    /// <summary>A unit without an animation adds nothing.</summary>
    public void AddGoalIdleAction(AIUnit unit)
    {
        if (unit.animation_ids is [var first, ..] && AIAnimationUtility.Instance.Get(first) is { } animation) AddSubgoal(new GoalIdleAction(Owner, animation.play_length, unit));
    }

    public void ResetGoalEvaluators()
    {
        foreach (var evaluator in goalEvaluators) evaluator.Reset(Owner);
    }

    /// <summary>Another evaluator decides from now on.</summary>
    public void ChangeEvaluator(GoalEvaluator evaluator)
    {
        goalEvaluators.Clear();
        goalEvaluators.Add(evaluator);
    }

    public override void Activate()
    {
        if (!Owner.Decides) return;
        MakeDecision();
        State = GoalState.Active;
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (UpdateAllSubgoals() == GoalState.Completed) State = GoalState.Inactive;   // the next frame decides anew
        return State;
    }

    void MakeDecision()
    {
        var best = 0f;
        GoalEvaluator? chosen = null;
        foreach (var evaluator in goalEvaluators)
        {
            var wish = evaluator.CalculateDesirability(Owner);
            if (wish >= best) (best, chosen) = (wish, evaluator);
        }
        chosen?.SetGoal(Owner);
    }

    protected override void OnRemoveSubgoal(Goal goal)
    {
        if (goal is GoalFinishGroup finished)
        {
            (groupCompleted.npcName, groupCompleted.aiGroupId) = (Owner.npcName, finished.Group.id);
            GameEventManager.Instance.RaiseEvent(GameEventDefine.OnAIGroupCompleted, groupCompleted);
        }
        else if (Owner.state == Agent.State.Cinematic && Front is null)
        {
            leaveCompleted.npcName = Owner.npcName;
            GameEventManager.Instance.RaiseEvent(GameEventDefine.OnNpcLeaveInCinematicCompleted, leaveCompleted);
        }
    }
}
