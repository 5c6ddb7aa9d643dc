using System.Numerics;

// Who decides: the character, the story, or the player.
public sealed partial class Agent
{
    int laborAIGroup;
    double stayUntil;

    /// <summary>The next release by a scene leaves the character where it is for so many seconds.</summary>
    public bool StayAfterExorcise { get; set; }
    public int StayTimeInSeconds { get; set; }

    /// <summary>The story passes this character by.</summary>
    public bool IgnoreTakePossessionByCinematic { get; set; }

    /// <summary>The group of the character's job; 0 for none. While it has one it does nothing else.</summary>
    public int LaborAIGroup => laborAIGroup;

    public bool IsInState(State asked) => state == asked;
    public bool IsNotInState(State asked) => state != asked;

    /// <summary>A scene of the story takes the character.</summary>
    public void TakePossession()
    {
        if (IgnoreTakePossessionByCinematic || state == State.Cinematic) return;
        Possess();
        TurnToObstacle(false);
        navMeshAgent?.ResetPath();
    }

    /// <summary>The same for one that is leaving a scene.</summary>
    public void ForceTakePossession()
    {
        if (IgnoreTakePossessionByCinematic || state != State.Cinematic) return;
        Possess();
        navMeshAgent?.ResetPath();
    }

    void Possess()
    {
        (state, StayTimeInSeconds) = (State.Possessed, 0);
        ForgetPlans();
    }

    void ForgetPlans()
    {
        Brain.RemoveAllSubgoals();
        Brain.ResetGoalEvaluators();
        ResetAnimation(true);
    }

    /// <summary>The scene lets go.</summary>
    public void Exorcise()
    {
        if (IgnoreTakePossessionByCinematic || state == State.Cinematic) return;
        var stays = StayAfterExorcise && StayTimeInSeconds > 0;
        state = stays ? State.Stay : State.Auto;
        if (stays) stayUntil = Time.Now + StayTimeInSeconds;
        ResetAnimation(false);
        navMeshAgent?.ResetPath();
    }

    public void ChangeStateToAuto()
    {
        if (state == State.Stay) (state, StayTimeInSeconds) = (State.Auto, 0);
    }

    /// <summary>Lets a possessed character leave the scene on foot. It stays in that state until it is taken or its object goes.</summary>
    public void MoveInCinematic(Vector3 targetPosition, string walkActionName)
    {
        if (state != State.Possessed)
        {
            VXDebug.LogErrorFormat("[Agent][MoveInCinematic] not in State.Possessed, npc name = {0}, current state = {1}", npcName, state);
            return;
        }
        Brain.RemoveAllSubgoals();
        Brain.AddSubgoal(new GoalMoveToPosition(this, targetPosition, null, walkActionName));
        state = State.Cinematic;
    }

    public void MoveInAiSequence(Vector3 targetPosition, string walkActionName)
    {
        Brain.AddSubgoalToFront(new GoalMoveToPosition(this, targetPosition, null, walkActionName) { Ended = AgentService.Instance.MoveInAiSequenceEnd });
        state = State.AiSequence;
    }

    /// <summary>The walk for a staged scene is over.</summary>
    public void ResetAiSequenceAgent()
    {
        state = AgentService.Instance.IsStoryPlaying ? State.Possessed : State.Auto;
        ResetAllAnimatorTriggers();
        SetTrigger("Idle");
    }

    /// <summary>Walks or runs to where the player has tapped. Whoever does that already only gets another target.</summary>
    public void MoveInClickFloor(Vector3 pos, string walkActionName)
    {
        if (Brain.GetFirstGoal() is GoalMoveToPosition { State: not GoalState.Completed } walk && walk.Gait == walkActionName) walk.ResetTargetPosition(pos);
        else
        {
            Brain.RemoveAllSubgoals();
            Brain.AddSubgoal(new GoalMoveToPosition(this, pos, null, walkActionName));
        }
        state = State.ClickFloor;
    }

    /// <summary>Turns to the player and throws up its arms so many times.</summary>
    public void Rejoice(int times)
    {
        Brain.RemoveAllSubgoals();
        Brain.AddSubgoal(new GoalRotateToDirection(this, AgentDirection.GetDirection(AgentDirectionType.Camera)));
        Brain.AddSubgoal(new GoalLoopAction(this, "Happy", "Happy", times, null, AgentDirectionType.None));
    }

    /// <summary>Gives the character a job, or takes it away. What it was doing waits until the job is over.</summary>
    public void SetLaborAIGroup(int laborAIGroup)
    {
        if (state == State.Possessed || laborAIGroup == this.laborAIGroup) return;
        (this.laborAIGroup, state) = (laborAIGroup, State.Auto);
        if (laborAIGroup >= 1)
        {
            priorityAIGroups.Clear();
            priorityAIGroups.Add(GetCurrentAIGroup());
        }
        ForgetPlans();
        navMeshAgent?.ResetPath();
    }

    public void AddPriorityAIGroup(int aiGroupId) => priorityAIGroups.Add(aiGroupId);

    /// <summary>It has begun a staged scene of its own, and is on the way to it or plays it.</summary>
    public bool IsStaging => state == State.AiSequence || Brain.GetFirstGoal() is GoalFinishGroup { IsSequence: true, State: GoalState.Active };

    /// <summary>0 while it does none.</summary>
    public int GetCurrentAIGroup() => Brain.GetFirstGoal() is GoalFinishGroup running ? running.Group.id : 0;
}
