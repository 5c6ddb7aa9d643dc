public enum GoalState { Inactive, Active, Completed }

public enum GoalType
{
    GoalNone = 0, GoalThink = 1, GoalMoveToPosition = 2, GoalSimpleAction = 3, GoalFinishGroup = 6, GoalFinishBehaviour = 7,
    GoalFinishStaticUnit = 8, GoalLoopAction = 10, GoalIdleAction = 11, GoalRotateToDirection = 12,
}

/// <summary>Something that a character is doing. It begins with its first update and says itself when it is over.</summary>
public abstract class Goal(GoalType type, Agent owner)
{
    public GoalType Type => type;
    public GoalState State { get; protected set; }
    public Agent Owner => owner;

    public abstract void Activate();

    public abstract GoalState Update();

    /// <summary>It is taken away, finished or not.</summary>
    public virtual void Terminate() { }

    /// <summary>What is done just now: the innermost goal.</summary>
    public virtual Goal GetCurrentGoal() => this;

    /// <summary>Whether it gives way to something more urgent and goes on later.</summary>
    public virtual bool IsInterruptable() => false;

    public virtual void Interrupt() { }

    protected void ActivateIfInactive()
    {
        if (State == GoalState.Inactive) Activate();
    }
}

/// <summary>A goal that is reached by others, one after the other. The front one is done.</summary>
public abstract class GoalComposite(GoalType type, Agent owner) : Goal(type, owner)
{
    readonly List<Goal> subgoalList = [];

    protected Goal? Front => subgoalList.Count > 0 ? subgoalList[0] : null;

    public void AddSubgoal(Goal goal) => subgoalList.Add(goal);

    /// <summary>It is done next; what was in front waits behind it.</summary>
    public void AddSubgoalToFront(Goal goal) => subgoalList.Insert(0, goal);

    public void RemoveAllSubgoals()
    {
        foreach (var goal in subgoalList) goal.Terminate();
        subgoalList.Clear();
    }

    public override void Terminate() => RemoveAllSubgoals();

    public override Goal GetCurrentGoal() => Front is { State: GoalState.Active } front ? front.GetCurrentGoal() : this;

    /// <summary>Drops what is finished and goes on with the next.</summary>
    protected GoalState UpdateAllSubgoals()
    {
        while (Front is { State: GoalState.Completed } done)
        {
            done.Terminate();
            subgoalList.Remove(done);
            OnRemoveSubgoal(done);
        }
        if (Front is not { } front) return GoalState.Completed;
        front.Update();
        return GoalState.Active;
    }

    /// <summary>A goal was finished, and not merely cleared away.</summary>
    protected virtual void OnRemoveSubgoal(Goal goal) { }
}
