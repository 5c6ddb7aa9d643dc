/*
 * Plays one unit on the spot: picks an animation and a direction, then runs a turn and the
 * animation as subgoals, in that order. The pick is made on activation, from the character's
 * rotation at that moment, and isn't made again while the goal is active. Without a usable
 * animation the goal completes during activation and has no subgoals.
 */
using System.Numerics;
using tbl;

/// <summary>Turns to where an animation looks best from here, and plays it.</summary>
public sealed class GoalFinishStaticUnit(Agent owner, AIUnit unit, List<int> directionList) : GoalComposite(GoalType.GoalFinishStaticUnit, owner)
{
    public override void Activate()
    {
        RemoveAllSubgoals();
        var (direction, animationId) = Choose();
        if (animationId == 0 || GetAnimationConfig(animationId, nameof(GoalFinishBehaviour)) is not { } animation)
        {
            State = GoalState.Completed;
            return;
        }
        // The turn goes in first, so the animation is triggered only when the turn is done; None
        // leaves the character facing as it does.
        if (direction != AgentDirectionType.None) AddSubgoal(new GoalRotateToDirection(Owner, AgentDirection.GetDirection(direction)));
        AddSubgoal(animation.loop_type == 1
            ? new GoalLoopAction(Owner, animation.state_name, animation.condition_name, animation.play_times, unit, direction)
            : new GoalSimpleAction(Owner, animation.state_name, animation.condition_name, unit, direction));
        State = GoalState.Active;
    }

    public override GoalState Update()
    {
        ActivateIfInactive();
        if (State == GoalState.Active && UpdateAllSubgoals() == GoalState.Completed) State = GoalState.Completed;
        return State;
    }

    (AgentDirectionType, int Animation) Choose()
    {
        var animations = unit.animation_ids;
        if (animations.Count == 0)
        {
            VXDebug.LogError("[GoalFinishStaticUnit] animation id is empty " + unit.id);
            return default;
        }
        var directions = unit.animation_directions;
        // directionList counts only for a unit without directions of its own; one of its entries
        // is then drawn by chance.
        if (directions.Count == 0)
            return (directionList.Count == 0 ? AgentDirectionType.None : (AgentDirectionType)directionList[Random.Shared.Next(directionList.Count)], animations[0]);
        if (directions.Count != animations.Count) VXDebug.LogError("[GoalFinishStaticUnit] unit direction count and animation id count not match " + unit.id);
        var nearest = 0;
        // Only a smaller angle replaces the choice, so on a tie the earlier direction stays: turns
        // of 80, 30 and 30 degrees choose index 1.
        for (var i = 1; i < directions.Count; i++)
            if (GetDirectionAngleDelta(directions[i]) < GetDirectionAngleDelta(directions[nearest])) nearest = i;
        // A direction without an animation of its own falls back on the first: with 3 directions
        // and 2 animations, nearest 2 gives animations[0], played facing directions[2].
        return ((AgentDirectionType)directions[nearest], animations[nearest < animations.Count ? nearest : 0]);
    }

    /// <summary>How far the character has to turn, in degrees.</summary>
    float GetDirectionAngleDelta(int directionType) =>
        AgentDirection.Angle(Owner.GetRotation(), Turns.Look(AgentDirection.GetDirection((AgentDirectionType)directionType), Vector3.UnitY));

    internal static AIAnimation? GetAnimationConfig(int id, string asker)
    {
        var row = AIAnimationUtility.Instance.Get(id);
        if (row is null) VXDebug.LogError($"[{asker}] animation not found, animation id = {id}");
        return row;
    }
}
