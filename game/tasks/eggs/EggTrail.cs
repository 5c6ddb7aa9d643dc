using System.Numerics;
using Engine.Drawing;
using Engine.Motion;
using Engine.Physics;
using QmCore.Data;
using tbl;
using VX.Common;
using Vxf.UI;

/// <summary>Leads who has searched in vain, or asks, to what is hidden in a garden: petals fly there, and it hints at itself when they arrive. Until then players look for themselves.</summary>
static class EggTrail
{
    const string Petals = "Egg_Trail";
    const float Near = 5.5f, Beside = 1;   // units between a tap and something that is told about, and what it was meant for
    const float Speed = 6, High = 1.6f, Low = 0.4f;  // units a second, above the straight way, and above the ground where they start
    const float Least = 0.9f, Landing = 1.2f, Beckons = 7, Shows = 14;   // seconds
    const float Looks = 20, Guesses = 3;   // seconds for which who has asked sees where it hides, and until it gives itself away

    [RowOf(typeof(AIUnit))] const int Warmer = 480, Whither = 481, There = 482, Neighbour = 483;

    /// <summary>What the player has just found: the same tap finds nothing else, and nobody speaks of other things.</summary>
    public static LogicObjectEasterEggs? Tapped => Hidden.FirstOrDefault(static egg => egg.IsTapped);

    /// <summary>Who taps right beside something hidden has found it, unless somebody stands before it. Near it they are told so, once they need help.</summary>
    public static void OnTapped(Vector3 place)
    {
        if (Tapped is not null || AgentService.Instance.MainAgent is not { } walker || Hidden.OrderByDescending(egg => egg.IsSeenBefore(place)).ThenBy(egg => Distance(egg, place)).FirstOrDefault() is not { } egg) return;
        if ((Distance(egg, place) < Beside || egg.IsSeenBefore(place)) && IsInSight(egg) && !IsCovered(egg))
        {
            egg.OnClick();
            return;
        }
        if (!EasterEggsService.Instance.IsHelping || Distance(egg, place) > Near) return;
        var isNearer = Distance(egg, place) < Distance(egg, walker.GetWorldPosition());
        Lead(egg, place, walker, isNearer ? Warmer : 0);
    }

    /// <summary>Who has just missed something hidden goes on looking there: nobody walks off, and the camera stays.</summary>
    public static bool IsMissedAt(Vector3 place) => Hidden.Any(egg => egg.IsMissedAt(place));

    /// <summary>Finds what the player has seen at that point of the screen just before.</summary>
    public static bool TakesTap(Vector2 finger)
    {
        if (Hidden.FirstOrDefault(egg => egg.WasSeenAt(finger) && !IsCovered(egg)) is not { } egg) return false;
        egg.OnClick();
        return true;
    }

    /// <inheritdoc cref="EasterEggsService.Next"/>
    public static void FindNext() => Hidden.FirstOrDefault(static egg => egg.EasterEggsId == EasterEggsService.Instance.Next)?.OnClick();

    /// <summary>Who has searched in vain is shown the way to something that they haven't seen, best in sight, small, which is hard to find, and with nobody before it. The camera stays with what the player looks at.</summary>
    /// <returns>False when nothing can be found now, or nobody looks.</returns>
    public static bool ShowWay()
    {
        if (Free is not { } walker) return false;
        var place = walker.GetWorldPosition();
        if (Hidden.Where(static egg => EasterEggsService.Instance.GetLevelEasterEggs(egg.EasterEggsId)?.type != EasterEggsService.Begun).OrderByDescending(IsInSight).ThenByDescending(static egg => EasterEggsService.IsSmall(egg.EasterEggsId)).ThenBy(IsCovered).ThenBy(egg => Distance(egg, place)).FirstOrDefault() is not { IsTapped: false } egg) return false;
        EasterEggsService.Instance.IsHelping = true;
        if (IsInSight(egg) && Witness(place) is { } neighbour) Lead(egg, neighbour.GetWorldPosition(), neighbour, Neighbour);
        else Lead(egg, place, walker, IsInSight(egg) ? There : Whither);
        return true;
    }

    /// <summary>Shows the part of the garden where the thing is that the player has asked for; after a while it glitters. From then on they are told when they tap near it.</summary>
    /// <returns>The seconds for which they see it; 0 when it can't be found now.</returns>
    public static float HintAt(int asked)
    {
        if (Hidden.FirstOrDefault(egg => egg.EasterEggsId == asked) is not { } egg) return 0;
        EasterEggsService.Instance.IsHelping = true;
        egg.FaceAround(Looks);
        egg.Beckon(Guesses, Looks - Guesses);
        return Looks;
    }

    /// <summary>Shows the thing that the player has asked for from nearby.</summary>
    /// <returns>The seconds for which they see it; 0 when it can't be found now.</returns>
    public static float Show(int asked)
    {
        if (AgentService.Instance.MainAgent is not { } walker || Hidden.FirstOrDefault(egg => egg.EasterEggsId == asked) is not { } egg) return 0;
        EasterEggsService.Instance.IsHelping = true;
        var start = walker.GetWorldPosition();
        var flight = FlightTo(egg, start);
        Lead(egg, start, walker, There);
        egg.Beckon(flight, Shows);
        egg.Face(flight + Shows);
        return flight + Shows;
    }

    /// <summary>The main character has stopped beside something hidden, and says so to who needs help.</summary>
    /// <returns>False while they walk or talk, or nobody looks.</returns>
    public static bool Notice(LogicObjectEasterEggs egg)
    {
        if (!EasterEggsService.Instance.IsHelping || AgentService.Instance?.MainAgent is not { navMeshAgent: not { HasPath: true } } || Free?.Get<PopupChat>() is not { IsTalking: false } chat) return false;
        egg.Beckon(0, Beckons);
        chat.ShowPopup(AIUnitUtility.Instance.Get(There)!);
        return true;
    }

    /// <summary>The main character, while the player watches nothing else.</summary>
    static Agent? Free =>
        AgentService.Instance is { IsQuiet: false, MainAgent: { } walker } && !GameCinematicService.Instance.IsPlayingMainSequence() && !AgentService.Instance.Agents.Any(static agent => agent.IsStaging && !IsOnErrand(agent)) ? walker : null;

    static IEnumerable<LogicObjectEasterEggs> Hidden => Scenes.FindAll<LogicObjectEasterEggs>().Where(static egg => egg.CanBeFound);

    /// <summary>The nearest neighbour whom the player sees.</summary>
    static Agent? Witness(Vector3 place) => AgentService.Instance.Agents
        .Where(static agent => agent != AgentService.Instance.MainAgent && agent.npcType == "Person" && !IsOnErrand(agent) && !StandingRoom.IsBehindButtons(agent.GetWorldPosition()) && !CameraOcclusionDetection.IsHidden(agent.GetWorldPosition(), isPartly: true))
        .MinBy(agent => Vector3.Distance(agent.GetWorldPosition(), place));

    /// <summary>They may wait for the player all day with what they have to tell.</summary>
    static bool IsOnErrand(Agent agent) => agent.Brain.GetFirstGoal() is GoalFinishGroup { Group.type: -4 };

    static bool IsInSight(LogicObjectEasterEggs egg) => Bezier.IsOnScreen(egg.Middle, margin: 0);

    static bool IsCovered(LogicObjectEasterEggs egg) =>
        Camera.Main is { } eye && Rays.Cast(eye.Ray(eye.WorldToScreen(egg.Middle).AsVector2()), out var met, 1 << LayerUtil.NPC) && met.Distance < Vector3.Distance(eye.Transform.Position, egg.Middle);

    static float Distance(LogicObjectEasterEggs egg, Vector3 place) => Vector3.Distance(egg.Middle with { Y = 0 }, place with { Y = 0 });

    /// <param name="words">What the speaker says to it, a row of <see cref="AIUnit"/>; 0 for nothing.</param>
    static void Lead(LogicObjectEasterEggs egg, Vector3 start, Agent speaker, int words)
    {
        if (!egg.IsBeckoning) Fly(egg, start);
        if (AIUnitUtility.Instance.Get(words) is { } unit) speaker.Get<PopupChat>()?.ShowPopup(unit);
    }

    static float FlightTo(LogicObjectEasterEggs egg, Vector3 start) => MathF.Max(Vector3.Distance(start with { Y = Low }, egg.Middle) / Speed, Least);

    static void Fly(LogicObjectEasterEggs egg, Vector3 start)
    {
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Effect)?.Load<SceneObject>(Petals)?.Copy() is not { } petals) return;
        var end = egg.Middle;
        petals.Transform.Position = start = start with { Y = Low };
        var seconds = FlightTo(egg, start);
        if (Tweener.Begin<TweenBezier>(petals, seconds) is { } flight)
        {
            (flight.curve.Start, flight.curve.End) = (start, end);
            flight.curve.P1 = Vector3.Lerp(start, end, 0.3f) + High * Vector3.UnitY;
            flight.curve.P2 = Vector3.Lerp(start, end, 0.7f) + High * Vector3.UnitY;
        }
        egg.Beckon(seconds, Beckons);
        Tween.Sequence().Wait(seconds + Landing).Of(petals.Transform).WhenDone(petals.DestroyNow);   // also when the player is in a level by then
    }
}
