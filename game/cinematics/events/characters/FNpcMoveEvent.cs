using System.Numerics;
using Engine.Motion;
using Engine.Navigation;

/// <summary>Lets a character walk while the scene goes on. It stands still where it arrives, and while the scene waits.</summary>
public sealed class FNpcMoveEvent : FEvent
{
    const float Nowhere = 0.0001f;

    NavAgent? agent;
    float defaultSpeed;
    bool isWalking, hasSetOut;

    [Authored] public string moveAnimation = "Walk";

    /// <summary>1 makes a run of a walk.</summary>
    [Authored] public float walkAndRun;
    [Authored] public bool backToIdleOnFinish;

    /// <summary>Begins at the start position; else wherever the character is.</summary>
    [Authored] public bool setStartPos = true;
    [Authored] public Vector3 startRotation;
    [Authored] public Vector3 startPosition;
    [Authored] public Vector3 endPosition;

    /// <summary>In units a second; 0 for the character's own.</summary>
    [Authored] public float speed;

    /// <summary>The scene waits afterwards, until scripts let it go on.</summary>
    [Authored] public bool afterDisableEvent;

    Animator? animator => Owner?.Object.GetBelow<Animator>();
    NPCAnimationState? npcAnimation => Owner?.Object.GetBelow<NPCAnimationState>();

    protected override void OnTrigger(float time)
    {
        if (!NPCHolders.NeedLoadNPC() || Owner is not { } walker) return;
        hasSetOut = false;
        var character = walker.Get<Agent>();
        character?.ForceTakePossession();
        agent = walker.Get<NavAgent>();
        if (setStartPos)
        {
            walker.LocalEuler = startRotation;
            Put(walker, startPosition);
        }
        if (time >= Lasts)
        {
            Put(walker, endPosition);   // the player has skipped the walk
            return;
        }
        if (agent is null || Lasts < 2f / Sequence.FrameRate || Vector3.DistanceSquared(walker.Position, endPosition) < Nowhere) return;

        character?.TurnToObstacle(false);
        defaultSpeed = agent.Speed;
        if (speed > 0) agent.Speed = speed;
        (agent.Enabled, agent.IsStopped, agent.TurnsObject) = (true, false, true);
        agent.ResetPath();
        isWalking = hasSetOut = agent.GoTo(endPosition);
        if (isWalking) Step();
    }

    void Put(Transform walker, Vector3 place)
    {
        if (agent is null) walker.Position = place;
        else agent.Warp(place);
    }

    void Step()
    {
        if (npcAnimation is { } character) character.TriggerAnimation(moveAnimation, false, speed > 0 ? speed / defaultSpeed : 1, "", "", 0);
        else if (animator is { } body)
        {
            body.ResetTriggers();
            body.Trigger(moveAnimation);
            body.Set("WalkAndRun", walkAndRun);
        }
    }

    protected override void OnUpdateEvent(float time)
    {
        if (!isWalking || !agent.Alive()) return;
        var isThere = !agent.IsPathPending && !agent.HasPath;
        if (isThere || IsBestMomentToStand(Lasts - time)) StopWalk(backToIdleOnFinish || isThere);
    }

    /// <summary>The walk would be over before its feet come together again.</summary>
    bool IsBestMomentToStand(float left) =>
        backToIdleOnFinish && animator?.Get<AnimatorTransitionPoint>() is { } steps && steps.IsBestTransitionPointToIdle() && steps.GetNextPointTimeToIdle() > left;

    void StopWalk(bool stands)
    {
        if (!isWalking) return;
        isWalking = false;
        if (agent.Alive()) (agent.Velocity, agent.IsStopped) = (Vector3.Zero, true);
        if (npcAnimation is { } character)
        {
            if (stands) character.BackToIdle(moveAnimation);
        }
        else if (animator is { } body)
        {
            body.Speed = 1;
            body.ResetTriggers();
            body.Set("WalkAndRun", 0);
            if (stands) body.Trigger("Idle");
        }
    }

    protected override void OnPause() => Wait(true);
    protected override void OnResume() => Wait(false);

    void Wait(bool waits)
    {
        if (!isWalking || !agent.Alive()) return;
        agent.IsStopped = waits;
        if (waits) animator?.Trigger("Idle");
        else Step();
    }

    /// <summary>Whatever has kept the walker from its mark, the scene goes on with everybody in place.</summary>
    protected override void OnFinish()
    {
        StopWalk(backToIdleOnFinish);
        if (hasSetOut && Owner is { } walker) Put(walker, endPosition);
        ResetSpeed();
        if (afterDisableEvent) Held.Pause();
    }

    protected override void OnStop()
    {
        StopWalk(true);
        ResetSpeed();
    }

    void ResetSpeed()
    {
        if (speed > 0 && defaultSpeed > 0) agent.OrNone()?.Speed = defaultSpeed;
        defaultSpeed = 0;
    }
}
