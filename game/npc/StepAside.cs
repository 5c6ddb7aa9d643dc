using System.Numerics;

/// <summary>Lets everybody be seen: who stands in the way for a while steps aside.</summary>
sealed class StepAside : Component
{
    const float SecondsToWait = 1, SecondsOfCalm = 4;   // others may only pass by, and there may be no better place
    const float CloseNearness = 1.4f;
    const float SightKeptFree = 2.2f;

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
        if (WorldInputManager.Instance?.worldController is not { } view) return;
        VanishBeforeEye(view);
        KeepSightFree();
        MakeWay(view);
    }

    bool IsMain => owner == AgentService.Instance.MainAgent;

    /// <summary>The dressing room has an eye of its own.</summary>
    bool IsDressing => Object.Layer == LayerUtil.MakeUp;

    void VanishBeforeEye(NewWorldCameraController view)
    {
        var isClose = !view.IsIncinematic && !IsDressing && !IsMain && view.NearnessOf(Transform.Position) > CloseNearness;
        CameraOcclusionDetection.ShowClose(Object, isClose, atOnce: hasJustCome);
        hasJustCome = false;
    }

    /// <summary>Nobody walks between the player and their own character, or one that talks.</summary>
    void KeepSightFree()
    {
        var isWatched = IsMain || Get<PopupChat>() is { IsTalking: true };
        owner.navMeshAgent?.Sight = isWatched ? SightKeptFree * AgentDirection.GetDirection(AgentDirectionType.Camera) : default;
    }

    void MakeWay(NewWorldCameraController view)
    {
        waited = CanGo && !IsDressing && IsInTheWay(view) ? waited + Time.Delta : 0;
        if (waited < SecondsToWait) return;
        waited = -SecondsOfCalm;
        var place = owner.GetWorldPosition();
        var free = StandingRoom.Near(place, owner);
        if (free != place) Go(free);
    }

    /// <summary>It stands there, and has neither a job nor somebody to talk to. The player's own character stays where they want it.</summary>
    bool CanGo => !IsMain && owner is { EnableUpdate: true, state: Agent.State.Auto, LaborAIGroup: 0, IgnoreTakePossessionByCinematic: false, navMeshAgent.HasPath: false }
        && owner.Brain.GetFirstGoal() is not GoalFinishGroup { Group.type: < 0 };

    /// <summary>Before or behind somebody else, before something new or behind buttons. Of two who could go, the later one does.</summary>
    bool IsInTheWay(NewWorldCameraController view)
    {
        var (place, isFirst) = (owner.GetWorldPosition(), true);
        foreach (var other in All)
        {
            if (other == this) isFirst = false;
            else if (isFirst || !other.CanGo)
            {
                if (other.owner.navMeshAgent is { HasPath: false } && StandingRoom.IsTight(place, other.owner.GetWorldPosition())) return true;
            }
        }
        var isPlayersView = view is { IsIncinematic: false, IsNeedCinematicReset: false, IsNear: false, Operation_exit: true };
        return StandingRoom.IsBeforeNewest(place) || isPlayersView && StandingRoom.IsBehindButtons(place);
    }

    void Go(Vector3 place)
    {
        owner.Brain.RemoveAllSubgoals();
        owner.Brain.AddSubgoal(new GoalMoveToPosition(owner, place, null, "Walk"));
        owner.Brain.Update();   // at once: who looks for a place next sees that this one is taken
    }
}
