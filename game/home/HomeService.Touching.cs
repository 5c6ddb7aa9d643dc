using System.Collections;
using System.Numerics;
using Engine.Physics;

// What the player touches in a home.
public sealed partial class HomeService
{
    Routine? trying;

    /// <summary>A piece answers the player's finger, and their character goes there and uses it.</summary>
    public void Touch(FurnitureInfo piece)
    {
        if (HomeScene.Instance is not { } home || piece.Obj.Get<Furniture>() is not { } thing || AgentService.Instance.MainAgent is not { } walker) return;
        thing.OnTapped();
        trying?.Stop();
        if (thing.Use == "") return;
        walker.MoveInClickFloor(home.FreeSpot(piece.Obj.Transform.Position), "Walk");
        trying = home.StartRoutine(Try(walker, thing));
    }

    /// <summary>The player may send them elsewhere meanwhile, or furniture may close the way.</summary>
    static IEnumerator Try(Agent walker, Furniture thing)
    {
        const float near = 3;   // units
        do yield return null; while (walker.Alive() && walker.Brain.GetFirstGoal() is GoalMoveToPosition);
        if (!walker.Alive() || !thing.Alive() || Vector3.Distance(walker.GetWorldPosition(), thing.Transform.Position with { Y = 0 }) > near) yield break;
        walker.Brain.RemoveAllSubgoals();
        walker.Brain.AddSubgoal(new GoalUse(walker, thing));
        if (thing.Seat != default) thing.Halt();
        thing.Move();
    }

    /// <summary>Who is visited has another word for whoever taps on them.</summary>
    /// <returns>False when the tap has met somebody or something else.</returns>
    public bool AnswerTap(in Ray ray)
    {
        if (visitNpcGo.OrNone() is not { } host || !Rays.Cast(ray, out var met, 1 << LayerUtil.NPC) || met.Collider.Object != host) return false;
        Greet();
        return true;
    }
}
