using System.Numerics;
using Engine.Drawing;
using Engine.Navigation;

/// <summary>Finds places where people hide neither each other nor what was restored last, and where no button hides them.</summary>
static class StandingRoom
{
    const float SideBySide = 1.7f, OneBehindOther = 2.8f;   // hats are large
    const float ShareWhereCrowded = 0.6f;
    const float GroundPerHeight = 1.7f;
    const float Step = 0.3f, Farthest = 9;
    const float TalkingDistance = 1.75f, Body = 0.6f;

    static readonly Vector3[] Ways = [.. Enumerable.Range(0, 12).Select(static i => new Vector3(MathF.Cos(i * MathF.Tau / 12), 0, MathF.Sin(i * MathF.Tau / 12)))];

    static Vector3 ToPlayer => AgentDirection.GetDirection(AgentDirectionType.Camera);

    /// <summary>People appear all at once, after a scene or when the player arrives: whoever has no room moves to the nearest free place.</summary>
    /// <param name="cast">The player has just seen them where they are: they stay unless one hides much of another.</param>
    /// <param name="restored">The top of what the player has restored last.</param>
    public static void Make(HashSet<Transform?> cast, Vector3? restored)
    {
        PerWorld<Newest>.Current.Top = restored;
        var main = AgentService.Instance.MainAgent;
        var standing = new List<Vector3>();
        foreach (var agent in AgentService.Instance.Agents.OrderBy(agent => agent == main ? 0 : cast.Contains(agent.Transform) ? 1 : 2).ToArray())
        {
            if (!agent.Alive()) continue;
            var place = agent.GetWorldPosition();
            var hasRoom = IsFree(place, standing, cast.Contains(agent.Transform) ? ShareWhereCrowded : 1) && IsGround(place);
            var isHidden = hasRoom && agent == main && CameraOcclusionDetection.IsHidden(place, isPartly: true);
            if (!hasRoom || isHidden) agent.SetWorldPosition(Find(agent, place, standing) ?? Find(agent, place, standing, ShareWhereCrowded) ?? place);
            standing.Add(agent.GetWorldPosition());
        }
    }

    /// <summary>Something has just been restored: the main character goes on if it stands in the way.</summary>
    /// <returns>Whether it does.</returns>
    public static bool GiveWay(Vector3 restored)
    {
        PerWorld<Newest>.Current.Top = restored;
        if (AgentService.Instance.MainAgent is not { } main || !IsBeforeNewest(main.GetWorldPosition())) return false;
        if (Find(main, main.GetWorldPosition(), PlacesOfOthers(main)) is not { } free) return false;
        main.MoveInClickFloor(free, "Walk");
        return true;
    }

    /// <summary>The garden is left, and with it what was new there.</summary>
    public static void Leave() => PerWorld<Newest>.Current.Top = null;

    /// <summary>Whether the player sees all of somebody who goes there, and of all others.</summary>
    public static bool IsFree(Vector3 place, Agent agent)
    {
        foreach (var other in AgentService.Instance.Agents)   // characters ask this all day long: without a trace
            if (other != agent && other.Alive() && Room(place, PlaceOf(other)) < 1) return false;
        return !IsBeforeNewest(place) && !IsBehindButtons(place);
    }

    /// <summary>The free place that is nearest to where somebody wants to go, or where it is crowded one with a little room; else that place itself.</summary>
    public static Vector3 Near(Vector3 wanted, Agent agent)
    {
        if (IsFree(wanted, agent)) return wanted;
        var standing = PlacesOfOthers(agent);
        return Find(agent, wanted, standing, isSeen: true) ?? Find(agent, wanted, standing, ShareWhereCrowded, isSeen: true) ?? wanted;
    }

    /// <summary>Where somebody stands who talks to another one: beside them.</summary>
    public static Vector3 ToTalk(Agent guest, Agent host)
    {
        var place = host.GetWorldPosition();
        var side = new Vector3(guest.GetWorldPosition().X < place.X ? -TalkingDistance : TalkingDistance, 0, 0);
        foreach (var spot in (ReadOnlySpan<Vector3>)[place + side, place - side])
            if (IsFree(spot, guest) && IsGround(spot)) return spot;
        return Near(place + side, guest);
    }

    /// <summary>Whether one of two who stand there hides much of the other.</summary>
    public static bool IsTight(Vector3 one, Vector3 other) => Room(one, other) < ShareWhereCrowded;

    /// <summary>Whether a button covers any of somebody who stands there. Only gardens have people around them.</summary>
    /// <param name="tall">How high what stands there is; a person with a hat if it isn't told.</param>
    public static bool IsBehindButtons(Vector3 place, float tall = 2.2f)
    {
        const float halfBroad = 0.4f;
        if (Camera.Main is not { } camera || WorldInputManager.Instance is null || camera.WorldToView(place) is not { Z: > 0 } feet) return false;
        var head = camera.WorldToView(place + tall * Vector3.UnitY).Y;
        var shoulder = camera.WorldToView(place + halfBroad * camera.Transform.Right).X - feet.X;
        return ButtonPlaces.Cover(new Vector2(feet.X - shoulder, feet.Y), new Vector2(feet.X + shoulder, head));
    }

    /// <summary>Whether somebody there is in the broad strip from what was restored last to the player, or right behind it.</summary>
    public static bool IsBeforeNewest(Vector3 place)
    {
        const float before = 4.8f, halfBroad = 2.3f;
        if (PerWorld<Newest>.Current.Top is not { } top) return false;
        var away = place - top with { Y = 0 };
        var depth = Vector3.Dot(away, ToPlayer);
        return depth < before && depth > -Math.Clamp(1 + GroundPerHeight * top.Y, 3, 5) && (away - depth * ToPlayer).Length() < halfBroad;
    }

    sealed class Newest
    {
        public Vector3? Top;
    }

    static List<Vector3> PlacesOfOthers(Agent agent) => [.. AgentService.Instance.Agents.Where(other => other != agent && other.Alive()).Select(PlaceOf)];

    /// <summary>Where somebody stands or goes.</summary>
    static Vector3 PlaceOf(Agent agent) => agent.navMeshAgent is { } walker && (walker.HasPath || walker.IsPathPending) ? walker.Destination : agent.GetWorldPosition();

    /// <summary>Whether nothing has been put there since.</summary>
    static bool IsGround(Vector3 place) => NavSurface.Current?.Nearest(place, out _, 0.4f) != false;

    static bool IsFree(Vector3 place, List<Vector3> standing, float room) => !standing.Exists(other => Room(place, other) < room) && !IsBeforeNewest(place);

    /// <summary>Whether somebody else is right there, who may find no other place.</summary>
    static bool IsTaken(Vector3 place, Agent who) => AgentService.Instance.Agents.Any(other => other != who && other.Alive() && Vector3.Distance(other.GetWorldPosition(), place) < Body);

    /// <summary>From 1 on there is room for both. Who is higher, as on a bridge, hides those farther behind.</summary>
    static float Room(Vector3 place, Vector3 other)
    {
        var away = place - other;
        var depth = Vector3.Dot(away, ToPlayer);
        var seen = depth - GroundPerHeight * away.Y;
        return (away with { Y = 0 } - depth * ToPlayer).LengthSquared() / (SideBySide * SideBySide) + seen * seen / (OneBehindOther * OneBehindOther);
    }

    /// <param name="isSeen">The camera is where the player has it: no button may cover the place.</param>
    static Vector3? Find(Agent who, Vector3 wanted, List<Vector3> standing, float room = 1, bool isSeen = false)
    {
        if (NavSurface.Current is not { } ground || !ground.Nearest(wanted, out var from)) return null;
        for (var far = Step; far <= Farthest; far += Step)
            foreach (var way in Ways)
                if (ground.Nearest(from + way * far, out var place, Step / 2) && ground.IsStraight(from, place) && Suits(place)) return place;
        return null;

        bool Suits(Vector3 place)
        {
            if (!IsFree(place, standing, room) || IsTaken(place, who)) return false;
            if (isSeen && IsBehindButtons(place)) return false;
            return !CameraOcclusionDetection.IsHidden(place, isPartly: true);
        }
    }
}
