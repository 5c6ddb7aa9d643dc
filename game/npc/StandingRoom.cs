using System.Numerics;
using Engine.Navigation;

/// <summary>Keeps people apart where they appear all at once: after a scene, and when the player arrives.</summary>
static class StandingRoom
{
    const float Touching = 0.6f, Apart = 0.95f, Step = 0.3f, Farthest = 4;

    /// <summary>Beside somebody before behind them, and before them last: so the player sees both.</summary>
    static readonly Vector3[] Ways = [.. new[] { 0, 180, 30, 150, 60, 120, 90, -30, -150, -60, -120, -90 }
        .Select(static degrees => new Vector3(MathF.Cos(degrees * MathF.PI / 180), 0, MathF.Sin(degrees * MathF.PI / 180)))];

    /// <summary>Whoever stands in somebody else moves to the nearest free place. The main character keeps its own, and those who are seen already.</summary>
    public static void Make(HashSet<Transform?> seen)
    {
        var service = AgentService.Instance;
        var standing = new List<Vector3>();
        foreach (var agent in service.Agents.OrderBy(agent => agent == service.MainAgent ? 0 : seen.Contains(agent.Transform) ? 1 : 2).ToArray())
        {
            if (!agent.Alive()) continue;
            if (IsNear(agent.GetWorldPosition(), Touching) && FindPlace(agent.GetWorldPosition()) is { } free) agent.SetWorldPosition(free);
            standing.Add(agent.GetWorldPosition());
        }

        bool IsNear(Vector3 place, float distance) => standing.Exists(other => Vector3.Distance(other, place) < distance);

        Vector3? FindPlace(Vector3 wanted)
        {
            if (NavSurface.Current is not { } ground || !ground.Nearest(wanted, out var from)) return null;
            for (var far = Step; far <= Farthest; far += Step)
                foreach (var way in Ways)
                    if (ground.Nearest(from + way * far, out var place, Step / 2) && ground.IsStraight(from, place) && !IsNear(place, Apart)) return place;
            return null;
        }
    }
}
