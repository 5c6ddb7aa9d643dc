/*
 * Turns one behaviour row into at most one subgoal and is over when that is. On activation the
 * unit's animation type decides between a standing animation, a walk and a wait; for a walk a
 * target is looked for among the row's points or around the character. A group parameter, where
 * given, replaces the row's points and directions. Where a row is missing or no target is found,
 * nothing is added and the behaviour completes in that same update.
 */
using System.Numerics;
using Engine.Navigation;
using tbl;

/// <summary>One step of a group: plays animations in place, walks somewhere, or idles.</summary>
public sealed class GoalFinishBehaviour(Agent owner, AIBehaviour behaviour, AIGroupParameter? groupParameter) : GoalComposite(GoalType.GoalFinishBehaviour, owner)
{
    const int TargetFromPoints = 1, TargetAnywhere = 2;
    /// <summary>
    /// SamePlace is compared with a squared distance, so it reaches about 0.32 units, the root of
    /// 0.1.
    /// </summary>
    const float Near = 5, SamePlace = 0.1f;

    public override void Activate()
    {
        State = GoalState.Active;
        RemoveAllSubgoals();
        AddUnit();
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (UpdateAllSubgoals() == GoalState.Completed) State = GoalState.Completed;
        return State;
    }

    void AddUnit()
    {
        if (behaviour.unit == 0) VXDebug.LogError("[GoalFinishBehaviour] empty unit list, behaviour id = " + behaviour.id);
        else if (AIUnitUtility.Instance.Get(behaviour.unit) is not { } unit) VXDebug.LogError($"[GoalFinishBehaviour] unit not found, behaviour id = {behaviour.id}, unit id = {behaviour.unit}");
        else if (unit.animation_type == 0) AddSubgoal(new GoalFinishStaticUnit(Owner, unit, groupParameter is null ? behaviour.directions : [(int)groupParameter.GetNextDirection()]));
        else if (unit.animation_ids is [var first, ..] && GoalFinishStaticUnit.GetAnimationConfig(first, nameof(GoalFinishBehaviour)) is { } animation)
        {
            if (unit.animation_type == 1) AddMovementUnit(unit, animation);
            else if (unit.animation_type == 2) AddSubgoal(new GoalIdleAction(Owner, animation.play_length, unit));
        }
    }

    void AddMovementUnit(AIUnit unit, AIAnimation animation)
    {
        if (behaviour.random_point == 0)
            VXDebug.LogWarningFormat("[GoalFinishBehaviour] movement unit should set random point true, behaviour id = {0}, unit id = {1}", behaviour.id, unit.id);
        else if (GetTargetPosition() is { } target) AddSubgoal(new GoalMoveToPosition(Owner, target, unit, animation.condition_name));
    }

    Vector3? GetTargetPosition() => groupParameter is not null ? groupParameter.GetNextPosition() : behaviour.random_point switch
    {
        TargetFromPoints => GetPositionFromBehaviourConfig(),
        TargetAnywhere => GetRandomPositionInWorld(),
        _ => Vector3.Zero,
    };

    /// <summary>One of the points, not where the character stands already, where it is seen.</summary>
    Vector3? GetPositionFromBehaviourConfig()
    {
        var points = behaviour.points;
        if (points.Count == 0) return null;
        var chosen = Place(points[Random.Shared.Next(points.Count)]);
        var free = 0;
        // Picks evenly among the free points in one pass: the nth free one replaces the choice
        // with a chance of 1 in n. With three, the second is taken at 1/2 and kept at 2/3, which
        // makes 1/3.
        foreach (var point in points)
            if (Place(point) is var place && !IsHere(place) && StandingRoom.IsFree(place, Owner) && Random.Shared.Next(++free) == 0) chosen = place;
        return free > 0 || points.Count == 1 ? chosen : StandingRoom.Near(chosen, Owner);   // a single point is where the character is expected
    }

    bool IsHere(Vector3 place) => Vector3.DistanceSquared(place, Owner.GetWorldPosition()) < SamePlace;

    static Vector3 Place(Point point) => new(point.x, point.y, point.z);

    Vector3? GetRandomPositionInWorld()
    {
        // The root spreads places evenly over the disc instead of crowding its middle: a draw of
        // 0.25 gives 2.5 units, and a quarter of the area lies within that.
        var (turn, far) = (Random.Shared.NextSingle() * MathF.Tau, MathF.Sqrt(Random.Shared.NextSingle()) * Near);
        var way = new Vector3(MathF.Cos(turn), 0, MathF.Sin(turn)) * far;
        var place = Owner.GetWorldPosition() + way;
        // Null, and so no walk, when there is no surface, when none is found close by, or when the
        // spot that Near gives isn't free.
        return NavSurface.Current?.Nearest(place, out place, Near, 1) == true && StandingRoom.Near(place, Owner) is var free && StandingRoom.IsFree(free, Owner) ? free : null;
    }
}
