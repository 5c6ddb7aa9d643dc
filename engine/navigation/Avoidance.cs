using System.Numerics;

namespace Engine.Navigation;

/// <summary>Lets agents pass each other: of a few ways to go on, each takes the one that runs into nobody soon (reciprocal velocity obstacles).</summary>
static class Avoidance
{
    const float Foresight = 1.5f;   // seconds
    const float OneAbove = 2;       // units; who is on a bridge doesn't meet who is below
    const int Most = 8, Spots = 3;

    /// <summary>The cosine and sine of the turns that are tried. Each begins to the right, so that two who meet don't step the same way.</summary>
    static readonly Vector2[] Turns =
    [
        .. new[] { 0, -15, 15, -30, 30, -50, 50, -75, 75, -105, 105 }
            .Select(static degrees => degrees * MathF.PI / 180)
            .Select(static angle => new Vector2(MathF.Cos(angle), MathF.Sin(angle))),
    ];

    static readonly float[] Paces = [1, 0.5f];

    /// <param name="Place">Seen from the agent.</param>
    readonly record struct Other(Vector2 Place, Vector2 Velocity, float Room)
    {
        public float Gap => Place.Length() - Room;
    }

    public static Vector3 Around(NavAgent agent, NavSurface surface, Vector3 wanted)
    {
        var speed = wanted.Length();
        if (speed < 0.1f) return wanted;
        Span<Other> others = stackalloc Other[Most];
        others = others[..Find(agent, others)];
        var (straight, own) = (new Vector2(wanted.X, wanted.Z), new Vector2(agent.Velocity.X, agent.Velocity.Z));
        if (Danger(others, own, straight) == 0) return wanted;

        var (best, least) = (straight / 10, 1.6f);   // to creep on and wait costs as much as a wide turn
        foreach (var pace in Paces)
        {
            foreach (var turn in Turns)
            {
                var way = pace * new Vector2(straight.X * turn.X - straight.Y * turn.Y, straight.X * turn.Y + straight.Y * turn.X);
                var cost = (Vector2.Distance(way, straight) + 0.3f * Vector2.Distance(way, own)) / speed + 2 * Danger(others, own, way);
                if (cost >= least || turn != Turns[0] && !surface.IsStraight(agent.Transform.Position, agent.Transform.Position + new Vector3(way.X, 0, way.Y) * 0.3f, agent.Areas)) continue;
                (best, least) = (way, cost);
            }
        }
        foreach (var other in others) best -= Push(other);
        return new Vector3(best.X, 0, best.Y);
    }

    /// <summary>Whether another one stands there.</summary>
    public static bool IsTaken(Vector3 place, NavAgent agent)
    {
        foreach (var other in NavAgent.All)
            if (Counts(other, agent) && other.Velocity == Vector3.Zero && Vector3.Distance(other.Transform.Position, place) < other.Radius + agent.Radius) return true;
        return false;
    }

    /// <summary>Whether somebody stands between two places. Who is right at one of them can't be walked around.</summary>
    public static bool IsBlocked(Vector3 from, Vector3 to, NavAgent agent)
    {
        var way = to - from;
        foreach (var other in NavAgent.All)
        {
            if (!Stands(other, agent)) continue;
            var room = other.Radius + agent.Radius;
            for (var i = 0; i < SpotsOf(other); i++)
            {
                var place = Spot(other, i);
                var passing = from + way * Math.Clamp(Vector3.Dot(place - from, way) / MathF.Max(way.LengthSquared(), 1e-6f), 0, 1);
                if (IsWithin(passing, place, room) && !IsWithin(from, place, room) && !IsWithin(to, place, room)) return true;
            }
        }
        return false;

        static bool IsWithin(Vector3 one, Vector3 other, float room) => Vector3.DistanceSquared(one, other) < room * room;
    }

    /// <summary>Who stands somewhere takes a place, and more of them where somebody looks at them.</summary>
    public static int SpotsOf(NavAgent agent) => agent.Sight == default ? 1 : Spots;

    public static Vector3 Spot(NavAgent agent, int index) => agent.Transform.Position + agent.Sight * index / (Spots - 1);

    /// <summary>Whether the other one stays where it is, and the agent walks around it.</summary>
    public static bool Stands(NavAgent other, NavAgent agent) => agent.Avoids && !other.HasPath && !other.IsPathPending && Counts(other, agent);

    static bool Counts(Component other, NavAgent agent) => other.Object != agent.Object && agent.Notices.Has(other.Object.Layer);

    /// <summary>Moves those apart who have come too close.</summary>
    static Vector2 Push(in Other other)
    {
        var distance = other.Place.Length();
        return distance >= other.Room || distance == 0 ? Vector2.Zero : other.Place / distance * (other.Room - distance) * 4;
    }

    /// <summary>Fills in the nearest of those whom it can meet soon.</summary>
    static int Find(NavAgent agent, Span<Other> others)
    {
        var count = 0;
        foreach (var other in NavAgent.All)
            if (Counts(other, agent)) Add(agent, other.Transform.Position, other.Velocity, other.Radius, others, ref count);
        foreach (var obstacle in NavObstacle.All)
            if (!obstacle.HasHole && Counts(obstacle, agent)) Add(agent, obstacle.Transform.ToWorld(obstacle.Center), Vector3.Zero, obstacle.Place.Reach * 0.8f, others, ref count);
        return count;
    }

    static void Add(NavAgent agent, Vector3 place, Vector3 velocity, float radius, Span<Other> others, ref int count)
    {
        var away = place - agent.Transform.Position;
        var other = new Other(new Vector2(away.X, away.Z), new Vector2(velocity.X, velocity.Z), (radius + agent.Radius) * agent.Caution);
        if (other.Gap > (agent.Speed + velocity.Length()) * Foresight || MathF.Abs(away.Y) > OneAbove) return;
        if (count < others.Length)
        {
            others[count++] = other;
            return;
        }
        var farthest = 0;
        for (var i = 1; i < count; i++)
            if (others[i].Gap > others[farthest].Gap) farthest = i;
        if (other.Gap < others[farthest].Gap) others[farthest] = other;
    }

    static float Danger(ReadOnlySpan<Other> others, Vector2 own, Vector2 way)
    {
        var sum = 0f;
        foreach (var other in others) sum += Danger(other, own, way);
        return sum;
    }

    /// <summary>From 0, if the way leads past the other, to 1 if they are about to bump into each other.</summary>
    static float Danger(in Other other, Vector2 own, Vector2 way)
    {
        if (other.Velocity != Vector2.Zero) way = 2 * way - own - other.Velocity;   // both give way by half
        var nearing = Vector2.Dot(other.Place, way);
        if (nearing <= 0) return 0;
        var gap = other.Place.LengthSquared() - other.Room * other.Room;
        if (gap <= 0) return 1;
        var hits = nearing * nearing - way.LengthSquared() * gap;
        if (hits <= 0) return 0;
        return MathF.Max(1 - (nearing - MathF.Sqrt(hits)) / way.LengthSquared() / Foresight, 0);
    }
}
