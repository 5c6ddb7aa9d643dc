using System.Numerics;
using Engine.Navigation;

/// <summary>An event for the character that is its owner.</summary>
public abstract class FAgentEvent : FEvent
{
    protected Agent? Agent()
    {
        if (Owner?.Get<Agent>() is { } found) return found;
        VXDebug.LogError($"[{GetType().Name}] Agent component not found on object {Owner?.Object.Name}");
        return null;
    }
}

/// <summary>Sends characters to their places, each on its own way. The scene waits until all of them are there.</summary>
public sealed class FNpcMoveInAiSequence : FAgentEvent
{
    [Authored] public Vector3 targetPosition;
    [Authored] public string moveAnimation = "Walk";

    /// <summary>Who walks with the owner, and where to.</summary>
    [Authored] public string[] npcName = [];
    [Authored] public Vector3[] npcPos = [];

    protected override void OnTrigger(float time)
    {
        if (Agent() is not { } first) return;
        var walks = new List<(Agent Who, Vector3 Where)> { (first, targetPosition) };
        if (npcName.Length != npcPos.Length) VXDebug.LogError($"{Object.Name}: {npcName.Length} characters have {npcPos.Length} places to go to.");
        foreach (var (name, place) in npcName.Zip(npcPos))
            if (AgentService.Instance.GetAgent(name) is { } other) walks.Add((other, place));
            else VXDebug.LogError($"{Object.Name}: there is no character \"{name}\" who could walk.");

        AgentService.Instance.MoveInAiSequenceStart(walks.Count, Held);
        Held.Pause();
        foreach (var (who, where) in walks)
        {
            who.EnableUpdate = true;   // tasks switch everybody off
            who.MoveInAiSequence(where, moveAnimation);
        }
    }
}

/// <summary>Lets a character leave on foot; the scene goes on without it.</summary>
public sealed class FNpcLeaveInCinematicEvent : FAgentEvent
{
    [Authored] public Vector3 targetPosition;
    [Authored] public string moveAnimation = "Walk";

    /// <summary>It is gone once it has left.</summary>
    [Authored] public bool destroyAfterLeave;

    protected override void OnTrigger(float time)
    {
        if (Agent() is not { } leaving) return;
        leaving.EnableUpdate = true;
        leaving.MoveInCinematic(targetPosition, moveAnimation);
        if (destroyAfterLeave) NPCHolders.Instance.OnNPCLoadedMoveInCinematic(leaving.npcName);
    }
}

/// <summary>Keeps a character where the scene has left it, for a while.</summary>
public sealed class FNpcStayAfterCinematicEvent : FAgentEvent
{
    [Authored] public int stayTimeInSeconds = 5;

    protected override void OnTrigger(float time)
    {
        if (Agent() is { } staying) (staying.StayAfterExorcise, staying.StayTimeInSeconds) = (true, stayTimeInSeconds);
    }
}

/// <summary>Turns somebody or something, also the camera.</summary>
public sealed class FNpcTurnEvent : FEvent
{
    Quaternion from;
    NavAgent? agent;

    [Authored] public Engine.Motion.Ease Ease { get; set; } = Engine.Motion.Ease.Linear;
    [Authored] public bool setStartPos;
    [Authored] public bool setStartRotation;
    [Authored] public Vector3 startPosition;
    [Authored] public Vector3 startRotation;
    [Authored] public Vector3 endRotation;

    protected override void OnTrigger(float time)
    {
        if (Owner is not { } turning) return;
        agent = turning.Get<NavAgent>();
        if (agent is not null) (agent.MovesObject, agent.TurnsObject) = (false, false);
        if (setStartPos) turning.Position = startPosition;
        if (setStartRotation) turning.LocalEuler = startRotation;
        from = turning.LocalRotation;
    }

    protected override void OnUpdateEvent(float time) =>
        Owner?.LocalRotation = Quaternion.Slerp(from, Turns.Euler(endRotation), Engine.Motion.Eases.At(Ease, Lasts > 0 ? time / Lasts : 1));

    protected override void OnFinish() => LetGo();
    protected override void OnStop() => LetGo();

    void LetGo()
    {
        if (agent.Alive()) (agent.MovesObject, agent.TurnsObject) = (true, true);
        agent = null;
    }
}

/// <summary>A character walks straight through others.</summary>
public sealed class FNpcDisableAvoidanceEvent : FTemporaryEvent
{
    NavAgent? agent;
    bool avoided;

    protected override void Change()
    {
        agent = Owner?.Get<NavAgent>();
        if (agent is null) VXDebug.LogError($"[FNpcSetNoneObstacleAvoidanceEvent] NavMeshAgent component not found on object {Owner?.Object.Name}");
        else (avoided, agent.Avoids) = (agent.Avoids, false);
    }

    protected override void Undo() => agent.OrNone()?.Avoids = avoided;
}

/// <summary>A visitor of an activity goes.</summary>
public sealed class FDestoryActivityNPCEvent : FEvent
{
    protected override void OnTrigger(float time)
    {
        if (Owner is { } visitor) NPCHolders.Instance.Unload(visitor.Object.Name, kNPCState.Activity);
    }
}
