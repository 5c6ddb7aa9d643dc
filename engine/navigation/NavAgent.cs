using System.Numerics;
using System.Runtime.InteropServices;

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

/// <summary>Walks its object over the current <see cref="NavSurface"/>, around things and other agents (a navigation agent).</summary>
/// <remarks>
/// Its object's place is the only one that it has: whoever moves the object moves the agent. Every member may be used at any time;
/// an agent that is switched off stands still and forgets its path.
/// </remarks>
public sealed class NavAgent : Component
{
    const float LongestStep = 0.05f;   // seconds; slow frames are walked in several steps
    const float Hair = 0.01f, Patience = 0.3f, Steepest = 1.25f;

    readonly List<Vector3> corners = new(32);
    int next, searched, looked;   // the latter two are versions of the surface
    float least, waited;

    internal static List<NavAgent> All => PerWorld<NavAgents>.Current.All;

    /// <summary>Units per second.</summary>
    [Authored] public float Speed { get; set; } = 2.5f;

    /// <summary>Units per second, gained or lost in a second.</summary>
    [Authored] public float Acceleration { get; set; } = 10;

    /// <summary>Degrees per second by which it turns to where it walks.</summary>
    [Authored] public float AngularSpeed { get; set; } = 480;

    /// <summary>How far before the destination it stops.</summary>
    [Authored] public float StoppingDistance { get; set; }

    /// <summary>How much room others leave to it.</summary>
    [Authored] public float Radius { get; set; } = 0.35f;

    /// <summary>From its place, in units: so far to one side others also walk around it while it stands, as somebody looks at it from there.</summary>
    public Vector3 Sight { get; set; }

    /// <summary>Walks around other agents, and around obstacles that cut no holes.</summary>
    [Authored] public bool Avoids { get; set; } = true;

    /// <summary>The layers of those whom it walks around: who is hidden on another one is in nobody's way.</summary>
    [Authored] public LayerMask Notices { get; set; } = -1;

    /// <summary>The kinds of ground that it walks on, a bit for each <see cref="NavArea.Number"/>.</summary>
    [Authored] public int Areas { get; set; } = -1;

    /// <summary>Whether it moves its object. While it doesn't it waits on its path, wherever others put the object.</summary>
    [Authored] public bool MovesObject { get; set; } = true;

    /// <summary>Whether it turns its object.</summary>
    [Authored] public bool TurnsObject { get; set; } = true;

    /// <summary>Waits on its path until this is taken back.</summary>
    public bool IsStopped { get; set; }

    /// <summary>Where it was sent.</summary>
    public Vector3 Destination { get; private set; }

    /// <summary>It has a new destination, and the path there is found in this frame or one of the next.</summary>
    public bool IsPathPending { get; private set; }

    /// <summary>How far its path leads or, after it has arrived, has led.</summary>
    public PathStatus Status { get; private set; }

    /// <summary>It is on its way.</summary>
    public bool HasPath => next < corners.Count;

    /// <summary>The corners of the path that are still ahead; the last one is where it ends.</summary>
    public ReadOnlySpan<Vector3> Path => CollectionsMarshal.AsSpan(corners)[next..];

    /// <summary>The next corner of its path, or its own place.</summary>
    public Vector3 SteeringTarget => HasPath ? corners[next] : Transform.Position;

    /// <summary>How far it still has to walk; 0 without a path.</summary>
    public float RemainingDistance
    {
        get
        {
            var (sum, at) = (0f, Transform.Position);
            foreach (var corner in Path)
            {
                sum += Flat(corner - at).Length();
                at = corner;
            }
            return sum;
        }
    }

    /// <summary>Units per second. It may be set: to zero, to stand still at once.</summary>
    public Vector3 Velocity { get; set; }

    /// <summary>How much of the room between it and others it keeps: less and less where it gets on no further, until they pass through each other.</summary>
    internal float Caution => Math.Clamp(1 + (Patience - waited) * 3, 0, 1);

    /// <summary>Sends it to a place, or to the reachable one nearest to that.</summary>
    /// <returns>False where it can't set out: it is switched off, there is no surface, or the place is no place.</returns>
    public bool GoTo(Vector3 destination)
    {
        if (!IsRunning || NavSurface.Current is null || !float.IsFinite(destination.LengthSquared())) return false;
        (Destination, IsPathPending) = (destination, true);
        return true;
    }

    /// <summary>Forgets the destination and stands still.</summary>
    public void ResetPath()
    {
        corners.Clear();
        (next, IsPathPending, Status, Velocity) = (0, false, PathStatus.None, Vector3.Zero);
    }

    /// <summary>Puts the object on the ground at a place, without a path.</summary>
    /// <returns>Whether one can walk there. From anywhere else its next way leads to the surface first.</returns>
    public bool Warp(Vector3 place)
    {
        ResetPath();
        var surface = NavSurface.Current;
        Transform.Position = surface?.OnGround(place) ?? place;
        return surface is not null && surface.Holds(place);
    }

    protected override void OnDisable() => ResetPath();

    internal void Step()
    {
        if (NavSurface.Current is not { } surface) return;
        if (surface.Paths.HasTime && (IsPathPending || (HasPath && HasLostWay(surface)))) FindPath(surface);
        for (var left = Time.Delta; left > 0 && HasPath && MovesObject; left -= LongestStep) Walk(surface, MathF.Min(left, LongestStep));
        if (TurnsObject && HasPath) Turn();
    }

    /// <summary>It was pushed off its path, or a hole was cut into that.</summary>
    bool HasLostWay(NavSurface surface)
    {
        var at = Transform.Position;
        var isNew = looked != surface.Version;
        looked = surface.Version;
        if (isNew) least = float.MaxValue;   // a longer way is no standstill
        foreach (var corner in isNew ? Path : Path[..1])
        {
            if (surface.Holds(at) && !surface.IsStraight(at, corner, Areas)) return true;
            at = corner;
        }
        return false;
    }

    void FindPath(NavSurface surface)
    {
        Status = surface.Paths.Find(this, Destination, corners);
        if (IsPathPending) (waited, least) = (0, float.MaxValue);
        (next, IsPathPending, searched, looked) = (0, false, surface.Version, surface.Version);
    }

    void Walk(NavSurface surface, float seconds)
    {
        var here = Transform.Position;
        while (next < corners.Count - 1 && surface.Paths.IsClear(here, corners[next + 1], this)) next++;
        var (ahead, remaining) = (Flat(corners[next] - here), RemainingDistance - StoppingDistance);
        if (!IsStopped) NoteProgress(remaining, seconds);
        if (remaining <= Hair || IsKeptFromTheEnd(remaining))
        {
            Arrive(surface);
            return;
        }

        // It slows down for the next corner too, unless it sees what comes after that before it is there.
        var speed = IsStopped ? 0 : MathF.Min(Speed, MathF.Sqrt(Acceleration * MathF.Min(remaining, ahead.Length())) + Hair);
        var wanted = ahead == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(ahead) * speed;
        if (Avoids && Caution > 0) wanted = Avoidance.Around(this, surface, wanted);
        var change = wanted - Velocity;
        var most = Acceleration * seconds;
        Velocity = change.Length() <= most ? wanted : Velocity + Vector3.Normalize(change) * most;
        Move(surface, here, ahead, seconds);
    }

    /// <summary>To creep on at less than a quarter of its speed is to wait.</summary>
    void NoteProgress(float remaining, float seconds)
    {
        waited = least - remaining > Speed * seconds / 4 ? MathF.Max(waited - seconds / 4, 0) : waited + seconds;
        least = MathF.Min(least, remaining);
    }

    /// <summary>Somebody stands where it wants to go: it stays beside them.</summary>
    bool IsKeptFromTheEnd(float remaining) => waited >= Patience && remaining < 4 * Radius && Avoidance.IsTaken(corners[^1], this);

    void Move(NavSurface surface, Vector3 here, Vector3 ahead, float seconds)
    {
        var step = Velocity * seconds;
        if (ahead.Length() <= MathF.Max(step.Length(), Hair) && !IsStopped)
        {
            Transform.Position = corners[next++];
            if (!HasPath) Arrive(surface);
            return;
        }
        if (surface.Holds(here) && !surface.IsStraight(here, here + step, Areas))
        {
            // Along the edge, where the way leads on there.
            var (across, along) = (step with { Z = 0 }, step with { X = 0 });
            step = surface.IsStraight(here, here + across, Areas) ? across : surface.IsStraight(here, here + along, Areas) ? along : Vector3.Zero;
            Velocity = step / seconds;
        }
        var climb = Steepest * Speed * seconds;   // steps are taken softly
        var ground = surface.OnGround(here + step);
        Transform.Position = ground with { Y = Math.Clamp(ground.Y, here.Y - climb, here.Y + climb) };
    }

    /// <summary>What kept it from its destination may be gone by now: then it looks for a way once more.</summary>
    void Arrive(NavSurface surface)
    {
        (next, Velocity) = (corners.Count, Vector3.Zero);
        IsPathPending = Status == PathStatus.Partial && searched != surface.Version;
    }

    void Turn()
    {
        var way = Flat(Velocity);
        if (way.Length() < 0.1f) return;
        var (now, wanted) = (Transform.Rotation, Turns.Look(way, Vector3.UnitY));
        var angle = 2 * MathF.Acos(MathF.Min(MathF.Abs(Quaternion.Dot(now, wanted)), 1)) * 180 / MathF.PI;
        if (angle > 0.1f) Transform.Rotation = Quaternion.Slerp(now, wanted, MathF.Min(AngularSpeed * Time.Delta / angle, 1));
    }

    static Vector3 Flat(Vector3 way) => way with { Y = 0 };

    internal override void Enlist() => All.Add(this);

    internal override void Delist() => All.Remove(this);
}

/// <summary>The running agents. They walk when everything else has moved, so that holes lie where their obstacles are.</summary>
sealed class NavAgents
{
    public NavAgents() => World.Current.Each(FrameMoment.Animation, Step);

    public List<NavAgent> All { get; } = [];

    void Step()
    {
        foreach (var agent in All) agent.Step();
    }
}
