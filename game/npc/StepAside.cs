using System.Numerics;

/// <summary>Lets everybody be seen: whoever stands before or behind somebody else, before something new or behind buttons for a while steps aside. Who is right before the eye isn't seen.</summary>
sealed class StepAside : Component
{
    const float Patience = 1, Calm = 4;   // seconds: others may only pass by, and there may be no better place
    const float Close = 1.4f;   // times as large as people are seen usually
    const float Seen = 2.2f;    // units before the player's own character and whoever talks: who passes there hides them

    Agent owner = null!;
    float waited;
    bool hasJustCome;

    static List<StepAside> All => PerWorld<List<StepAside>>.Current;

    protected override void OnAttach() => owner = Get<Agent>()!;

    protected override void OnEnable()
    {
        All.Add(this);
        hasJustCome = true;
    }

    protected override void OnDisable() => All.Remove(this);

    protected override void OnUpdate()
    {
        var isMain = owner == AgentService.Instance.MainAgent;
        if (WorldInputManager.Instance?.worldController is not { } view) return;
        var isDressing = Object.Layer == LayerUtil.MakeUp;   // the dressing room has an eye of its own
        CameraOcclusionDetection.ShowClose(Object, !view.IsIncinematic && !isDressing && !isMain && view.NearnessOf(Transform.Position) > Close, atOnce: hasJustCome);
        hasJustCome = false;
        owner.navMeshAgent?.Sight = isMain || Get<PopupChat>() is { IsTalking: true } ? Seen * AgentDirection.GetDirection(AgentDirectionType.Camera) : default;
        if (isMain) return;
        waited = CanGo && !isDressing && IsInTheWay(view) ? waited + Time.Delta : 0;
        if (waited < Patience) return;
        waited = -Calm;
        if (StandingRoom.Near(owner.GetWorldPosition(), owner) is var free && free != owner.GetWorldPosition()) Go(free);
    }

    /// <summary>It stands there, and has neither a job nor somebody to talk to.</summary>
    bool CanGo => owner is { EnableUpdate: true, state: Agent.State.Auto, LaborAIGroup: 0, IgnoreTakePossessionByCinematic: false, navMeshAgent.HasPath: false }
        && owner.Brain.GetFirstGoal() is not GoalFinishGroup { Group.type: < 0 };

    /// <summary>Of two who could go, the later one does.</summary>
    bool IsInTheWay(NewWorldCameraController view)
    {
        var (place, isFirst) = (owner.GetWorldPosition(), true);
        foreach (var other in All)
        {
            if (other == this) isFirst = false;
            else if ((isFirst || !other.CanGo) && other.owner.navMeshAgent is { HasPath: false } && StandingRoom.IsTight(place, other.owner.GetWorldPosition())) return true;
        }
        return StandingRoom.IsBeforeNewest(place) || view is { IsIncinematic: false, IsNeedCinematicReset: false, IsNear: false, Operation_exit: true } && StandingRoom.IsBehindButtons(place);
    }

    void Go(Vector3 place)
    {
        owner.Brain.RemoveAllSubgoals();
        owner.Brain.AddSubgoal(new GoalMoveToPosition(owner, place, null, "Walk"));
        owner.Brain.Update();   // at once: who looks for a place next sees that this one is taken
    }
}
