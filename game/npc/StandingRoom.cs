using System.Numerics;
using Engine.Drawing;
using Engine.Navigation;

/// <summary>Finds places where nobody stands in somebody else or hides them from the player, and no house has to fade to show the main character.</summary>
static class StandingRoom
{
    const float Apart = 1.7f, Behind = 2.8f, Step = 0.3f, Away = 9, Tight = 0.6f, Reach = 0.4f;
    const float Tall = 2.2f;    // people with their hats
    const float Hat = 4.2f;     // so far behind somebody theirs still covers a part of others
    const float Shoulder = 0.03f;   // the part of the window that somebody reaches to each side of their feet
    const float Steep = 1.7f;   // the way on the ground that looks as long as a unit upwards
    public const float Talking = 1.75f;   // units between two who talk
    const int Seen = 3;   // the best that a place to talk can be

    static readonly Vector3[] Ways = [.. Enumerable.Range(0, 12).Select(static i => new Vector3(MathF.Cos(i * MathF.Tau / 12), 0, MathF.Sin(i * MathF.Tau / 12)))];

    /// <summary>People appear all at once, after a scene or when the player arrives: whoever has no free place moves to the nearest one.</summary>
    /// <param name="seen">These keep their places unless one hides much of another; the main character does unless something hides a part of it.</param>
    /// <param name="restored">What the player has restored last: nobody stays before or behind it until there is something newer.</param>
    public static void Make(HashSet<Transform?> seen, Vector3? restored)
    {
        PerWorld<Newest>.Current.Put(restored);
        var (service, toPlayer) = (AgentService.Instance, AgentDirection.GetDirection(AgentDirectionType.Camera));
        var standing = new List<Vector3>();
        foreach (var agent in service.Agents.OrderBy(agent => agent == service.MainAgent ? 0 : seen.Contains(agent.Transform) ? 1 : 2).ToArray())
        {
            if (!agent.Alive()) continue;
            var (place, isMain) = (agent.GetWorldPosition(), agent == service.MainAgent);
            if (isMain && WorldInputManager.Instance?.worldController?.Reaches(place) == false && Home is { } home) agent.SetWorldPosition(place = home);
            var stays = isMain ? !CameraOcclusionDetection.IsHidden(place, isPartly: true)
                : seen.Contains(agent.Transform) ? !standing.Exists(other => Room(place, other, toPlayer) < Tight)
                : IsOnGround(place) && IsFree(place, standing);
            var isInTheWay = IsAtNewest(place, toPlayer);
            if (!stays || isInTheWay) agent.SetWorldPosition(FindPlaceInCrowd(place, standing) ?? place);
            standing.Add(agent.GetWorldPosition());
        }
    }

    /// <summary>Something has just been restored: the main character goes on if it stands in the way.</summary>
    /// <returns>Whether it does.</returns>
    public static bool GiveWay(Vector3 restored)
    {
        PerWorld<Newest>.Current.Put(restored);
        if (AgentService.Instance.MainAgent is not { } main || !IsAtNewest(main.GetWorldPosition(), AgentDirection.GetDirection(AgentDirectionType.Camera))) return false;
        if (FindPlace(main.GetWorldPosition(), PlacesOfOthers(main)) is not { } free) return false;
        main.MoveInClickFloor(free, "Walk");
        return true;
    }

    /// <summary>The garden is left, and with it what was new there.</summary>
    public static void Leave() => PerWorld<Newest>.Current.Put(null);

    sealed class Newest
    {
        const float Looking = 8;                  // seconds in which the camera comes close to it, and back
        const float Usual = 4.8f, Close = 20;   // units before it

        double looksUntil;

        public Vector3? Place { get; private set; }

        /// <summary>So far before it nobody stands. After a scene that is as far as the garden goes: who steps back only a little is behind the buttons below.</summary>
        public float Free => Time.Now < looksUntil ? Close : Usual;

        public void Put(Vector3? place) => (Place, looksUntil) = (place, Time.Now + Looking);
    }

    static bool IsAtNewest(Vector3 place, Vector3 toPlayer) => PerWorld<Newest>.Current is { Place: { } thing, Free: var free } && IsBefore(place, thing with { Y = 0 }, toPlayer, far: free, broad: 2.3f, behind: Math.Clamp(1 + Steep * thing.Y, 3, 5));

    /// <summary>Where the main character stood when the player came here first.</summary>
    static Vector3? Home => GardenResident.Of(MakeUpService.GetMainNPCId())?.Transform.Position;

    /// <summary>Somebody will come to look at the main character: it goes where the player sees all of it, and has room for them beside it. From behind a house it comes home.</summary>
    public static void ShowMain()
    {
        if (AgentService.Instance.MainAgent is not { } main) return;
        var others = PlacesOfOthers(main);
        if (IsOpen(main.GetWorldPosition())) return;
        if ((FindPlace(main.GetWorldPosition(), others, isFit: IsOpen) ?? FindPlace(main.GetWorldPosition(), others, isFit: place => IsOpen(place) && CanWalkTo(main, place), isStraight: false) ?? (Home is { } home ? FindPlaceInCrowd(home, others) : null)) is { } free) main.SetWorldPosition(free);

        bool IsOpen(Vector3 place) => IsSeen(place) && (HasRoom(place + Talking * Vector3.UnitX) || HasRoom(place - Talking * Vector3.UnitX));
        bool HasRoom(Vector3 place) => IsSeen(place) && IsFree(place, others);
        static bool IsSeen(Vector3 place) => IsOnGround(place) && IsInView(place) && !IsHiddenAnywhere(place);
    }

    static bool CanWalkTo(Agent agent, Vector3 place) => agent.navMeshAgent is not { } walker || Vector3.Distance(walker.EndOfWayTo(place), place) < Step;

    /// <summary>Whether a tree or a house hides any of somebody there, now or when the camera has come along.</summary>
    static bool IsHiddenAnywhere(Vector3 place) => CameraOcclusionDetection.IsHidden(place, isPartly: true) || CameraOcclusionDetection.IsHidden(place, isPartly: true, isFromHere: true);

    /// <summary>The nearest free place for somebody, best where nothing covers them; none where it is too crowded.</summary>
    /// <param name="isCovered">They go for that reason only.</param>
    public static Vector3? Beside(Agent agent, bool isCovered)
    {
        var others = PlacesOfOthers(agent);
        var here = agent.GetWorldPosition();
        return FindPlace(here, others, isFit: static place => !IsCovered(place))
            ?? (isCovered ? FindPlace(here, others, isFit: place => !IsCovered(place) && CanWalkTo(agent, place), isStraight: false) : FindPlace(here, others) ?? FindPlace(here, others, isStraight: false));
    }

    /// <summary>Whether somebody who goes there hides nobody, and isn't hidden.</summary>
    public static bool IsFree(Vector3 place, Agent agent)
    {
        var toPlayer = AgentDirection.GetDirection(AgentDirectionType.Camera);
        foreach (var other in AgentService.Instance.Agents)   // characters ask this all day long: without a trace
            if (other != agent && other.Alive() && PlaceOf(other) is var taken && (Room(place, taken, toPlayer) < 1 || IsBeforeMain(place, taken, toPlayer))) return false;
        return !HidesThing(place);
    }

    /// <summary>Whether somebody who goes there passes right before or behind the main character.</summary>
    public static bool IsPastMain(Vector3 place, Agent agent)
    {
        const int steps = 8;
        if (AgentService.Instance.MainAgent is not { } main || main == agent) return false;
        var (from, middle, toPlayer) = (agent.GetWorldPosition(), main.GetWorldPosition(), AgentDirection.GetDirection(AgentDirectionType.Camera));
        for (var i = 1; i < steps; i++)
            if (Room(Vector3.Lerp(from, place, (float)i / steps), middle, toPlayer) < Tight) return true;
        return false;
    }

    static List<Vector3> Things => PerWorld<List<Vector3>>.Current;

    /// <summary>Says that the player may look for something there: nobody stays before it.</summary>
    public static void KeepInSight(Vector3 thing, bool isWanted)
    {
        Things.Remove(thing);
        if (isWanted) Things.Add(thing);
    }

    /// <summary>Whether somebody who stands there hides what the player may look for, or is in the way of what is new.</summary>
    public static bool HidesThing(Vector3 place)
    {
        var toPlayer = AgentDirection.GetDirection(AgentDirectionType.Camera);
        return HidesFind(place, toPlayer) || IsAtNewest(place, toPlayer);
    }

    static bool HidesFind(Vector3 place, Vector3 toPlayer)
    {
        foreach (var thing in Things)
        {
            var (far, broad) = PerWorld<Search>.Current.IsFor(thing) ? (5.5f, 1.6f) : (3.4f, 1.4f);   // hats hide as much
            if (IsBefore(place, thing with { Y = 0 }, toPlayer, far, broad)) return true;
        }
        return false;
    }

    /// <summary>What the player is shown for a while. From nearby, people hide more of what is behind them.</summary>
    sealed class Search
    {
        Vector3 thing;
        double until;

        public void Begin(Vector3 thing, float seconds) => (this.thing, until) = (thing, Time.Now + seconds);

        public bool IsFor(Vector3 other) => other == thing && Time.Now < until;
    }

    /// <summary>The player is shown for so many seconds where something hides: everybody steps aside, their own character at once.</summary>
    public static void ShowHideout(Vector3 thing, float seconds)
    {
        PerWorld<Search>.Current.Begin(thing, seconds);
        ShowFind();
    }

    /// <summary>Where the player's character stops who is sent there: beside what the player may look for, not before it.</summary>
    public static Vector3 BesideFind(Vector3 wanted, Agent agent) => HidesFind(wanted, AgentDirection.GetDirection(AgentDirectionType.Camera)) ? Near(wanted, agent) : wanted;

    /// <summary>The player wants to see what they have found, or may look for: their character goes on if it stands before it, or is on the way there.</summary>
    public static void ShowFind()
    {
        if (AgentService.Instance.MainAgent is not { Decides: true } main) return;
        var place = PlaceOf(main);
        if (BesideFind(place, main) is var free && free != place) main.MoveInClickFloor(free, "Walk");
    }

    /// <param name="far">So far before the thing, and <paramref name="broad"/> to both sides, somebody hides it.</param>
    /// <param name="behind">So far behind it somebody is still seen through it.</param>
    static bool IsBefore(Vector3 place, Vector3 thing, Vector3 toPlayer, float far, float broad, float behind = 0) =>
        place - thing is var away && Vector3.Dot(away, toPlayer) is var depth && depth > -behind && depth < far && (away - depth * toPlayer).Length() < broad;

    /// <summary>The free place that is nearest to where somebody wants to go; that place itself where it is too crowded.</summary>
    public static Vector3 Near(Vector3 wanted, Agent agent) => IsFree(wanted, agent) ? wanted : FindPlace(wanted, PlacesOfOthers(agent)) ?? wanted;

    /// <summary>Whether nothing has been put there since.</summary>
    public static bool IsOnGround(Vector3 place) => NavSurface.Current?.Nearest(place, out _, Reach) != false;

    /// <summary>Puts somebody there while the player can't see it. Others make way, the main character doesn't.</summary>
    public static void Put(Agent agent, Vector3 wanted)
    {
        var main = AgentService.Instance.MainAgent;
        if (NavSurface.Current?.Nearest(wanted, out var ground) == true) wanted = ground;   // beside who is on a bridge there is water
        var place = HidesThing(wanted) || main is not null && IsTight(main, wanted) ? Near(wanted, agent) : wanted;
        agent.SetWorldPosition(place);
        foreach (var other in AgentService.Instance.Agents)
            if (other != agent && other != main && other is { state: Agent.State.Auto } && IsTight(other, place) && FindPlaceInCrowd(other.GetWorldPosition(), PlacesOfOthers(other)) is { } free) other.SetWorldPosition(free);
    }

    /// <summary>Where somebody stands who talks to another one: beside them, or in a narrow window across the main character. None where the player wouldn't see it.</summary>
    public static Vector3? ToTalk(Agent guest, Agent host)
    {
        var (place, main) = (host.GetWorldPosition(), AgentService.Instance.MainAgent);
        var side = new Vector3(guest.GetWorldPosition().X < place.X ? -Talking : Talking, 0, 0);
        var across = main is not null && main != host && main.GetWorldPosition() is var middle && Vector3.Distance(middle, place) < Behind ? 2 * middle - place : place + side;
        var (best, worth) = (default(Vector3?), 0);
        foreach (var spot in (ReadOnlySpan<Vector3>)[place + side, place - side, across])
            if (Worth(spot, guest, main, place) is var found && found > worth) (best, worth) = (spot, found);
        return worth < Seen && host == main ? InSight(guest, host, Seen) ?? best ?? InSight(guest, host, 1) : best;
    }

    /// <summary>The player comes for what somebody tells the main character: where trees stand beside it, they talk a little farther apart, but still side by side.</summary>
    /// <param name="least">What the place must be worth.</param>
    static Vector3? InSight(Agent guest, Agent main, int least)
    {
        if (NavSurface.Current is not { } ground) return null;
        var middle = main.GetWorldPosition();
        for (var far = Talking; far < 2 * Talking; far += Step)
            foreach (var way in Ways)
                if (MathF.Abs(way.X) > 0.7f && ground.Nearest(middle + way * far, out var place, Step / 2) && Worth(place, guest, main, middle) >= least) return place;
        return null;
    }

    /// <summary>Others make way, the main character doesn't, and nobody speaks from behind its hat. A place that is taken is worse than one that a tree hides, or where a lamp stands between the two. Whoever wanted to stand in a flower bed would stop before the other one, and hide them.</summary>
    static int Worth(Vector3 spot, Agent guest, Agent? main, Vector3 listener) =>
        !IsInView(spot) || !IsOnGround(spot) || main is not null && main != guest && (IsTight(main, spot) || IsBehindMain(spot)) ? 0
        : !IsFree(spot, guest) ? 1 : IsHiddenAnywhere(spot) || CameraOcclusionDetection.IsHidden((spot + listener) / 2, isPartly: true) ? 2 : Seen;

    /// <summary>Whether the player sees all of somebody there, hat and all: neither at the window's edge nor behind what stands there, the counters above, the buttons at the right and the larger ones below.</summary>
    /// <param name="leeway">So much of the window they may be nearer to all that: whoever has begun to speak isn't silenced by the camera's next breath.</param>
    public static bool IsInView(Vector3 place, float leeway = 0)
    {
        if (Camera.Main is not { } camera) return false;
        var (feet, head) = (camera.WorldToView(place), camera.WorldToView(place + Tall * Vector3.UnitY).Y);
        var isWide = Engine.Ui.WhenWide.IsWindowWide;
        var (across, high) = ButtonsBelow;
        var right = isWide || head < 0.5f ? 0.9f : 0.8f;   // in tall windows the buttons take more of it
        return feet is { Y: > 0.02f, Z: > 0 } && feet.X > 0.1f - leeway && feet.X < right + leeway && (feet.Y > high - leeway || MathF.Abs(feet.X - 0.5f) > across - leeway) && head < 0.93f + leeway;
    }

    /// <summary>Whether the player sees a part of somebody there, and the rest is behind buttons or the main character's hat.</summary>
    public static bool IsCovered(Vector3 place) => IsBehindMain(place) || IsBehindButtons(place);

    /// <summary>Whoever speaks there is seen only in part.</summary>
    public static bool IsBehindMain(Vector3 place) =>
        AgentService.Instance.MainAgent is { } main && IsBefore(main.GetWorldPosition(), place, AgentDirection.GetDirection(AgentDirectionType.Camera), far: Hat, broad: 1.2f);

    /// <summary>How far the buttons at the lower edge reach from its middle, and up: parts of the window.</summary>
    static (float Across, float High) ButtonsBelow => Engine.Ui.WhenWide.IsWindowWide ? (0.16f, 0.27f) : (0.5f, 0.2f);

    /// <summary>Gardens have them at both sides, and larger ones below.</summary>
    /// <param name="tall">How high what stands there is; a person if it isn't told.</param>
    public static bool IsBehindButtons(Vector3 place, float tall = Tall)
    {
        if (Camera.Main is not { } camera || WorldInputManager.Instance is null) return false;
        var (feet, head) = (camera.WorldToView(place), camera.WorldToView(place + tall * Vector3.UnitY).Y);
        if (feet.Z <= 0 || feet.Y > 0.95f || head < 0) return false;
        var (side, left, right) = Engine.Ui.WhenWide.IsWindowWide ? (0.08f, 0.63f, 0.43f) : (0.17f, 0.7f, 0.49f);   // parts of the window: how far they reach into it, and how far down
        var (across, high) = ButtonsBelow;
        across += Shoulder;
        return feet.X < side && feet.X > -side / 2 && head > left || feet.X > 1 - side && feet.X < 1 + side / 2 && head > right || feet.Y < high && MathF.Abs(feet.X - 0.5f) < across;
    }

    static List<Vector3> PlacesOfOthers(Agent agent) => [.. AgentService.Instance.Agents.Where(other => other != agent && other.Alive()).Select(PlaceOf)];

    /// <summary>Where somebody stands or goes.</summary>
    static Vector3 PlaceOf(Agent agent) => agent.navMeshAgent is { } walker && (walker.HasPath || walker.IsPathPending) ? walker.Destination : agent.GetWorldPosition();

    /// <summary>Whether one of two hides much of the other, whoever is in front.</summary>
    /// <param name="isWatched">Nothing may be hidden of the other one.</param>
    public static bool IsTight(Agent one, Agent other, bool isWatched)
    {
        var (place, taken, toPlayer) = (one.GetWorldPosition(), other.GetWorldPosition(), AgentDirection.GetDirection(AgentDirectionType.Camera));
        return Room(place, taken, toPlayer) < (isWatched ? 1 : Tight) || IsBeforeMain(place, taken, toPlayer);
    }

    /// <summary>Whether a hat there covers the main character, which is where somebody else is: that takes more room than there is between others.</summary>
    static bool IsBeforeMain(Vector3 place, Vector3 other, Vector3 toPlayer) =>
        AgentService.Instance.MainAgent is { } main && (other == PlaceOf(main) || other == main.GetWorldPosition()) && IsBefore(place, other, toPlayer, far: Hat, broad: 1.2f);

    /// <summary>Whether somebody would hide who stands at a place, or the other way round.</summary>
    public static bool IsTight(Agent agent, Vector3 place) => Room(agent.GetWorldPosition(), place, AgentDirection.GetDirection(AgentDirectionType.Camera)) < 1;

    static bool IsFree(Vector3 place, List<Vector3> standing, float room = 1)
    {
        var toPlayer = AgentDirection.GetDirection(AgentDirectionType.Camera);
        return !standing.Exists(other => Room(place, other, toPlayer) < room || IsBeforeMain(place, other, toPlayer)) && !HidesThing(place);
    }

    /// <summary>The player sees who stands beside somebody, and who stands far enough behind them: from 1 on there is room for both. Who is higher, as on a bridge, hides those farther behind.</summary>
    static float Room(Vector3 place, Vector3 other, Vector3 toPlayer)
    {
        var away = place - other;
        var (ground, depth) = (away with { Y = 0 }, Vector3.Dot(away, toPlayer));
        var seen = depth - Steep * away.Y;
        return (ground - depth * toPlayer).LengthSquared() / (Apart * Apart) + seen * seen / (Behind * Behind);
    }

    /// <summary>Where there is no room for all, people who appear stand closer together, but not in each other.</summary>
    static Vector3? FindPlaceInCrowd(Vector3 wanted, List<Vector3> standing) => FindPlace(wanted, standing) ?? FindPlace(wanted, standing, Tight);

    /// <param name="isStraight">Whether nothing may be in between. Who walks there can go around people who talk.</param>
    static Vector3? FindPlace(Vector3 wanted, List<Vector3> standing, float room = 1, Func<Vector3, bool>? isFit = null, bool isStraight = true)
    {
        if (NavSurface.Current is not { } ground || !ground.Nearest(wanted, out var from)) return null;
        for (var far = Step; far <= Away; far += Step)
            foreach (var way in Ways)
                if (ground.Nearest(from + way * far, out var place, Step / 2) && (!isStraight || ground.IsStraight(from, place)) && IsFree(place, standing, room) && isFit?.Invoke(place) != false && !CameraOcclusionDetection.IsHidden(place, isPartly: true)) return place;
        return null;
    }
}
