using System.Numerics;
using Engine.Navigation;

/// <summary>A character of its own accord walks up to another one, who waits. Then both stand face to face while the scene goes on, until one has something else to do. Nobody passes before them meanwhile.</summary>
public sealed class FNpcVisitEvent : FAgentEvent
{
    const float TurnSpeed = 5, LongestWalk = 40;

    Agent? guest, host;
    GoalIdleAction? waiting;
    SceneObject? view;

    [Authored(Required = true)] public string whom = "";

    protected override void OnTrigger(float time)
    {
        (guest, host) = (Agent(), AgentService.Instance.GetAgent(whom));
        if (guest is null || host is not { Decides: true } || host.Brain.GetFirstGoal() is GoalMoveToPosition)
        {
            Sequence.Stop();   // the player has just sent the other one away
            return;
        }
        host.Brain.RemoveAllSubgoals();
        host.ResetAnimation(true);
        host.navMeshAgent?.ResetPath();
        host.Brain.AddSubgoal(waiting = new GoalIdleAction(host, LongestWalk + Lasts, null));

        AgentService.Instance.MoveInAiSequenceStart(1, Sequence);
        Sequence.Pause();
        guest.MoveInAiSequence(StandingRoom.ToTalk(guest, host), "Walk");
    }

    protected override void OnUpdateEvent(float time)
    {
        if (!guest.Alive() || !host.Alive() || Sequence.IsPaused) return;
        if (host.Brain.GetFirstGoal() != waiting)
        {
            Sequence.Stop();
            return;
        }
        view ??= KeepFree(guest.GetWorldPosition(), host.GetWorldPosition());
        Face(guest, host.GetWorldPosition());
        Face(host, guest.GetWorldPosition());
    }

    /// <summary>Others walk around the ground over which the player sees the two.</summary>
    static SceneObject KeepFree(Vector3 guest, Vector3 host)
    {
        const float near = 0.5f, far = 2.8f, beside = 0.65f;
        var view = new SceneObject("View");
        (view.Transform.Position, view.Transform.Forward) = ((guest + host) / 2, AgentDirection.GetDirection(AgentDirectionType.Camera));
        var ground = view.Add<NavObstacle>();
        (ground.CarvesAtRest, ground.Center, ground.Size) = (false, new(0, 0.5f, (near + far) / 2), new(Vector3.Distance(guest, host) + 2 * beside, 1, far - near));
        return view;
    }

    /// <summary>Not quite to each other: the player wants to see them, too.</summary>
    static void Face(Agent who, Vector3 other)
    {
        var way = (other - who.GetWorldPosition()) with { Y = 0 };
        if (way.Length() < 0.1f) return;
        way = Vector3.Normalize(way) + AgentDirection.GetDirection(AgentDirectionType.Camera) * 0.8f;
        who.SetRotation(Quaternion.Slerp(who.GetRotation(), Turns.Look(way, Vector3.UnitY), MathF.Min(TurnSpeed * Time.Delta, 1)));
    }

    protected override void OnFinish() => Part();
    protected override void OnStop() => Part();

    void Part()
    {
        waiting?.Interrupt();
        waiting = null;
        if (view.Alive()) view.DestroyNow();   // the player may have sent somebody right across it
        view = null;
    }
}
