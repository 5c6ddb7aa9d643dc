/// <summary>Whoever stands before the main character for a while, so that the player can't see it, steps aside and finds something else to do.</summary>
sealed class StepAside : Component
{
    const float Patience = 1;   // seconds; the main character may only pass by

    Agent owner = null!;
    float waited;

    protected override void OnAttach() => owner = Get<Agent>()!;

    protected override void OnUpdate()
    {
        waited = CameraOcclusionDetection.IsInTheWay(Object) && IsFree && Stands(owner) && Stands(AgentService.Instance.MainAgent) ? waited + Time.Delta : 0;
        if (waited < Patience) return;
        waited = 0;
        if (StandingRoom.Beside(owner) is not { } place) return;
        owner.Brain.RemoveAllSubgoals();
        owner.Brain.AddSubgoal(new GoalMoveToPosition(owner, place, null, "Walk"));
    }

    /// <summary>It has neither a job nor somebody to talk to.</summary>
    bool IsFree => owner is { EnableUpdate: true, state: Agent.State.Auto, LaborAIGroup: 0, IgnoreTakePossessionByCinematic: false }
        && owner.Brain.GetFirstGoal() is not GoalFinishGroup { Group.type: < 0 };

    static bool Stands(Agent? agent) => agent?.navMeshAgent is { HasPath: false };
}
