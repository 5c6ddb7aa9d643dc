using System.Numerics;

namespace Engine.Navigation;

/// <summary>How far the path of an agent leads.</summary>
public enum PathStatus
{
    /// <summary>There is no path.</summary>
    None,

    /// <summary>To the destination.</summary>
    Complete,

    /// <summary>To the reachable place nearest to the destination.</summary>
    Partial,
}

/// <summary>Walks its object over the running <see cref="NavSurface"/>, around things and other agents (a navigation agent).</summary>
/// <remarks>
/// Its object's place is the only one it has: whoever moves the object moves the agent. Every member may be used at any time, be
/// the agent enabled or not; one that is switched off keeps standing and forgets its path.
/// </remarks>
public sealed class NavAgent : Component
{
    /// <summary>Units per second.</summary>
    [Authored] public float Speed { get; set; } = 2.5f;

    /// <summary>Units per second, gained or lost in a second.</summary>
    [Authored] public float Acceleration { get; set; } = 10;

    /// <summary>Degrees per second by which it turns to where it walks.</summary>
    [Authored] public float AngularSpeed { get; set; } = 480;

    /// <summary>How far before the destination it stops.</summary>
    [Authored] public float StoppingDistance { get; set; }

    /// <summary>How much room others leave to it.</summary>
    [Authored] public float Radius { get; set; } = 0.4f;

    /// <summary>Walks around other agents, and around obstacles that cut no holes.</summary>
    [Authored] public bool Avoids { get; set; } = true;

    /// <summary>The kinds of ground it walks on, a bit for each <see cref="NavArea.Number"/>.</summary>
    [Authored] public int Areas { get; set; } = -1;

    /// <summary>Whether it moves its object. Otherwise somebody else does, and the agent only tells the way.</summary>
    [Authored] public bool MovesObject { get; set; } = true;

    /// <summary>Whether it turns its object.</summary>
    [Authored] public bool TurnsObject { get; set; } = true;

    /// <summary>Waits on its path until this is taken back.</summary>
    public bool IsStopped { get; set; }

    /// <summary>Where it was sent, or where it ends where that can't be reached.</summary>
    public Vector3 Destination { get; private set; }

    /// <summary>It has a destination, and its path is found in one of the next frames.</summary>
    public bool IsPathPending { get; private set; }

    public PathStatus Status { get; private set; }
    public bool HasPath => Status != PathStatus.None;

    /// <summary>The corners of what is left of its path; the last one is the destination.</summary>
    public ReadOnlySpan<Vector3> Path => default;

    /// <summary>How far it still has to walk along its path; 0 without one.</summary>
    public float RemainingDistance => 0;

    /// <summary>The next corner of its path, or its own place.</summary>
    public Vector3 SteeringTarget => Transform.Position;

    /// <summary>Units per second. Set to zero it stands still at once, and starts anew unless it is stopped.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>Sends it to a place, or to the reachable one nearest to that.</summary>
    /// <returns>False where it can't set out: it is switched off, there is no surface, or the place is no place.</returns>
    public bool GoTo(Vector3 destination) => false;

    /// <summary>Forgets the destination and stands still.</summary>
    public void ResetPath() { }

    /// <summary>Puts the object on the walkable place nearest to a point, without a path.</summary>
    public bool Warp(Vector3 place) => false;
}
