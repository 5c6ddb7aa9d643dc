using System.Numerics;
using Engine.Navigation;

/// <summary>Something that moves carries a character: a swing, a boat, the back of a cart. Afterwards it stands on the ground below, or, on the water, on the nearest shore.</summary>
public sealed class FRideEvent : FTemporaryEvent
{
    NavAgent? agent;

    /// <summary>An object whose place and turn the character takes.</summary>
    [Authored(Required = true)] public SceneObject? On { get; set; }

    protected override void Change()
    {
        agent = Owner?.Get<NavAgent>();
        if (agent is not null) (agent.MovesObject, agent.TurnsObject) = (false, false);
    }

    protected override void OnUpdateEvent(float time) => Follow();

    /// <summary>What carries the character goes on moving while the scene waits for the player.</summary>
    protected override void OnLateUpdate()
    {
        if (HasTriggered && !HasFinished) Follow();
    }

    void Follow()
    {
        if (Owner is not { } rider || !On.Alive()) return;
        (rider.Position, rider.Rotation) = (On!.Transform.Position, On.Transform.Rotation);
    }

    protected override void Undo()
    {
        if (Owner is not { } rider) return;
        rider.LocalEuler = new Vector3(0, rider.LocalEuler.Y, 0);
        if (!agent.Alive()) return;
        (agent!.MovesObject, agent.TurnsObject) = (true, true);
        agent.Warp(NavSurface.Current?.Nearest(rider.Position, out var ground) == true ? ground : rider.Position);
    }
}
