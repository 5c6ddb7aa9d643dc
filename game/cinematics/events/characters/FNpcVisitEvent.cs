using System.Numerics;

/// <summary>A character of its own accord walks up to another one, who waits. Then both stand face to face while the scene goes on, until one has something else to do.</summary>
public sealed class FNpcVisitEvent : FAgentEvent
{
    const float TurnSpeed = 5, LongestWalk = 40;

    Agent? guest, host;
    GoalIdleAction? waiting;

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
        Face(guest, host.GetWorldPosition());
        Face(host, guest.GetWorldPosition());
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
    }
}
