using System.Numerics;
using Engine.Navigation;

/// <summary>Keeps people apart where they appear all at once: after a scene, and when the player arrives.</summary>
static class StandingRoom
{
    const float Touching = 0.6f, Beside = 0.9f, Behind = 2.6f, Step = 0.3f, Farthest = 4;

    static readonly Vector3[] Ways = [.. Enumerable.Range(0, 12).Select(static i => new Vector3(MathF.Cos(i * MathF.Tau / 12), 0, MathF.Sin(i * MathF.Tau / 12)))];

    /// <summary>Whoever stands in somebody else, or hides them from the player, moves to the nearest free place.</summary>
    /// <param name="seen">These keep their places unless they touch; the main character always does.</param>
    public static void Make(HashSet<Transform?> seen)
    {
        var (service, toPlayer) = (AgentService.Instance, AgentDirection.GetDirection(AgentDirectionType.Camera));
        var standing = new List<Vector3>();
        foreach (var agent in service.Agents.OrderBy(agent => agent == service.MainAgent ? 0 : seen.Contains(agent.Transform) ? 1 : 2).ToArray())
        {
            if (!agent.Alive()) continue;
            var place = agent.GetWorldPosition();
            if (seen.Contains(agent.Transform) ? standing.Exists(other => Vector3.Distance(other, place) < Touching) : !IsFree(place)) agent.SetWorldPosition(FindPlace(place) ?? place);
            standing.Add(agent.GetWorldPosition());
        }

        // The player sees who stands beside somebody, and who stands far enough behind them.
        bool IsFree(Vector3 place) => !standing.Exists(other =>
        {
            var (away, depth) = (place - other, Vector3.Dot(place - other, toPlayer));
            return (away - depth * toPlayer).LengthSquared() / (Beside * Beside) + depth * depth / (Behind * Behind) < 1;
        });

        Vector3? FindPlace(Vector3 wanted)
        {
            if (NavSurface.Current is not { } ground || !ground.Nearest(wanted, out var from)) return null;
            for (var far = Step; far <= Farthest; far += Step)
                foreach (var way in Ways)
                    if (ground.Nearest(from + way * far, out var place, Step / 2) && ground.IsStraight(from, place) && IsFree(place)) return place;
            return null;
        }
    }
}
