/// <summary>Keeps somebody out of the picture of the main character: whoever stands before or behind it for a while steps aside and finds something else to do, and whoever is right before the eye isn't seen.</summary>
sealed class StepAside : Component
{
    const float Patience = 1;   // seconds; the main character may only pass by
    const float Close = 1.4f;   // times as large as people are seen usually

    Agent owner = null!;
    float waited;

    protected override void OnAttach() => owner = Get<Agent>()!;

    protected override void OnUpdate()
    {
        if (WorldInputManager.Instance?.worldController is { } view)
            CameraOcclusionDetection.ShowClose(Object, !view.IsIncinematic && owner != AgentService.Instance.MainAgent && view.NearnessOf(Transform.Position) > Close);
        waited = AgentService.Instance.MainAgent is { } main && main != owner && IsFree && Stands(owner) && Stands(main) && StandingRoom.IsTight(owner, main) ? waited + Time.Delta : 0;
        if (waited < Patience) return;
        waited = 0;
        if (StandingRoom.Beside(owner) is not { } place) return;
        owner.Brain.RemoveAllSubgoals();
        owner.Brain.AddSubgoal(new GoalMoveToPosition(owner, place, null, "Walk"));
    }

    /// <summary>It has neither a job nor somebody to talk to.</summary>
    bool IsFree => owner is { EnableUpdate: true, state: Agent.State.Auto, LaborAIGroup: 0, IgnoreTakePossessionByCinematic: false }
        && owner.Brain.GetFirstGoal() is not GoalFinishGroup { Group.type: < 0 };

    static bool Stands(Agent agent) => agent.navMeshAgent is { HasPath: false };
}
