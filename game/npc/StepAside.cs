using System.Numerics;

/// <summary>Lets everybody be seen: whoever stands before or behind somebody else, before something hidden or behind buttons for a while steps aside and finds something else to do, the player's own character only from before something hidden, and whoever is right before the eye isn't seen.</summary>
sealed class StepAside : Component
{
    const float Patience = 1;   // seconds; others may only pass by
    const float Own = 4;        // seconds that the player's own character stays where it was sent
    const float Calm = 4;       // seconds more until who is only covered tries again
    const float Close = 1.4f;   // times as large as people are seen usually
    const float Seen = 2.2f;    // units before the player's own character and whoever talks: who passes there hides them

    Agent owner = null!;
    PopupChat? chat;
    FacePlayer? face;
    float waited;
    bool hasJustCome;

    static List<StepAside> All => PerWorld<List<StepAside>>.Current;

    protected override void OnAttach() => (owner, chat, face) = (Get<Agent>()!, Get<PopupChat>(), Get<FacePlayer>());

    protected override void OnEnable()
    {
        All.Add(this);
        hasJustCome = true;
    }

    protected override void OnDisable() => All.Remove(this);

    protected override void OnUpdate()
    {
        if (WorldInputManager.Instance?.worldController is { } view)
            CameraOcclusionDetection.ShowClose(Object, !view.IsIncinematic && !IsDressing && owner != AgentService.Instance.MainAgent && (view.NearnessOf(Transform.Position) > Close || view.IsNear && IsLeftOut), atOnce: hasJustCome);
        hasJustCome = false;
        owner.navMeshAgent?.Sight = owner == AgentService.Instance.MainAgent || chat is { IsTalking: true } ? Seen * AgentDirection.GetDirection(AgentDirectionType.Camera) : default;
        if (owner == AgentService.Instance.MainAgent)
        {
            UncoverFind();
            return;
        }
        var stands = IsFree && Stands(owner);
        var isInTheWay = stands && (IsInTheWay() || StandingRoom.HidesThing(Transform.Position) || !StandingRoom.IsOnGround(Transform.Position));
        waited = isInTheWay || stands && IsCovered ? waited + Time.Delta : 0;
        if (waited < Patience) return;
        waited = isInTheWay ? 0 : -Calm;
        Go(isCovered: !isInTheWay);
    }

    /// <summary>The player watches two others talk, and would see only a part of this one, at the edge or behind their words.</summary>
    bool IsLeftOut => face is not { IsWatched: true } && All.Exists(static other => other.face is { IsWatched: true } && other.owner != AgentService.Instance.MainAgent) && !StandingRoom.IsInView(Transform.Position);

    void UncoverFind()
    {
        waited = HasNothingToDo && !IsDressing && Stands(owner) && chat is not { IsTalking: true } ? waited + Time.Delta : 0;
        if (waited < Own) return;
        waited = 0;
        if (!All.Exists(static other => other.owner.IsStaging)) StandingRoom.ShowFind();   // somebody may be here to see them
    }

    /// <summary>As the player sees the garden usually.</summary>
    bool IsCovered => WorldInputManager.Instance?.worldController is { IsIncinematic: false, IsNeedCinematicReset: false, IsNear: false, Operation_exit: true } && !IsDressing && StandingRoom.IsCovered(Transform.Position);

    void Go(bool isCovered = false)
    {
        if (StandingRoom.Beside(owner, isCovered) is not { } place) return;
        owner.Brain.RemoveAllSubgoals();
        owner.Brain.AddSubgoal(new GoalMoveToPosition(owner, place, null, "Walk"));
        owner.Brain.Update();   // at once: who looks for a place next sees that this one is taken
    }

    /// <summary>Somebody is on the way to where they will speak to another one: whoever else would hide them there goes at once.</summary>
    public static void MakeWay(Agent speaker, Agent listener, Vector3 place)
    {
        foreach (var other in All)
            if (other.owner != speaker && other.owner != listener && other.IsFree && Stands(other.owner) && StandingRoom.IsTight(other.owner, place)) other.Go();
    }

    /// <summary>Of two who could go, only one does.</summary>
    bool IsInTheWay()
    {
        var isFirst = true;   // of the two
        foreach (var other in All)
        {
            if (other == this) isFirst = false;
            else if ((isFirst || !other.IsFree) && Stands(other.owner) && StandingRoom.IsTight(owner, other.owner, IsWatched(other))) return true;
        }
        return false;
    }

    /// <summary>The player wants to see all of their own character, of who has news for them, and of who talks.</summary>
    static bool IsWatched(StepAside other) => other.owner == AgentService.Instance.MainAgent || other.chat is { IsTalking: true } || other.owner.Brain.GetFirstGoal() is GoalFinishGroup { IsErrand: true };

    /// <summary>The dressing room has an eye of its own, wherever that of the garden is.</summary>
    bool IsDressing => Object.Layer == LayerUtil.MakeUp;

    /// <summary>It is not the player's, and has nothing else to do.</summary>
    bool IsFree => owner != AgentService.Instance.MainAgent && owner.state == Agent.State.Auto && HasNothingToDo;

    /// <summary>It has neither a job nor somebody to talk to.</summary>
    bool HasNothingToDo => owner is { EnableUpdate: true, Decides: true, LaborAIGroup: 0, IgnoreTakePossessionByCinematic: false }
        && owner.Brain.GetFirstGoal() is not GoalFinishGroup { Group.type: < 0 };

    static bool Stands(Agent agent) => agent.navMeshAgent is { HasPath: false };
}
