using System.Numerics;
using QmCore.Data;
using tbl;

/// <summary>Chooses what a character does next: its job, else what was asked of it, else something that suits the place and the story.</summary>
/// <remarks>After so many choices it moves on to a neighbouring region. A pause comes before each, as the character's idle group tells.</remarks>
public sealed class GoalEvaluatorSimpleAction(float characterBias) : GoalEvaluator(characterBias)
{
    const int IdleType = -1, SceneType = -3;
    [RowOf(typeof(AIGroup))] const int GroupBetween = 4;   // follows each choice by chance
    const int LeastActions = 10, MostActions = 14;

    readonly List<AIGroup> _selectableGroups = [];
    readonly List<int> unlockedNeighbourRegions = [];
    AIUnit? _idleUnit;
    int currentRegionId, leftActionCount = -1;
    bool previousAIGroupIsLabor;

    public override float CalculateDesirability(Agent agent) => 1;

    public override void SetGoal(Agent agent)
    {
        var group = GetNextGroup(agent);
        if (_idleUnit is not null) agent.Brain.AddGoalIdleAction(_idleUnit);
        if (group is not null) agent.Brain.AddGoalFinishGroup(group);
    }

    public override void Reset(Agent agent)
    {
        if (!previousAIGroupIsLabor) (currentRegionId, leftActionCount) = (0, -1);
    }

    AIGroup? GetNextGroup(Agent agent)
    {
        if (agent.LaborAIGroup != 0)
        {
            previousAIGroupIsLabor = true;
            return AIGroupUtility.Instance.Get(agent.LaborAIGroup);
        }
        var hadJob = previousAIGroupIsLabor;
        previousAIGroupIsLabor = false;
        if (agent.priorityAIGroups.Count > 0)
        {
            var next = agent.priorityAIGroups[0];
            agent.priorityAIGroups.RemoveAt(0);
            return AIGroupUtility.Instance.Get(next);
        }
        if (!hadJob) RefreshRegion(agent);
        RefreshSelectableGroups(agent);
        if (_selectableGroups.Count == 0) return null;
        leftActionCount--;
        if (AIGroupUtility.Instance.Get(GroupBetween) is not null) agent.AddPriorityAIGroup(GroupBetween);
        var chosen = RandomUtil.GetRandomItem(_selectableGroups, static group => group.weight);
        if (chosen is { type: SceneType }) PerWorld<Played>.Current.Add(chosen);
        return chosen;
    }

    void RefreshRegion(Agent agent)
    {
        var gardens = GardenService.Instance;
        var region = gardens.GetRegionIdContainsPosition(agent.GetWorldPosition());
        if (region == 0) return;
        if (region == currentRegionId)
        {
            if (leftActionCount != 0) return;
            gardens.GetUnlockedNeighbourRegions(region, unlockedNeighbourRegions);
            if (unlockedNeighbourRegions.Count == 0) return;
            region = unlockedNeighbourRegions[Random.Shared.Next(unlockedNeighbourRegions.Count)];
        }
        (currentRegionId, leftActionCount) = (region, Random.Shared.Next(LeastActions, MostActions + 1));
    }

    void RefreshSelectableGroups(Agent agent)
    {
        _selectableGroups.Clear();
        var isSceneWelcome = IsSceneWelcome;
        var region = GardenService.Instance.GetShortRegionIdFromRegionId(currentRegionId);
        foreach (var group in AIGroupUtility.Instance.Data.Values)
        {
            if (!group.npc.Contains(agent.npcName)) continue;
            if (group.type == IdleType) _idleUnit = IdleUnitOf(group) ?? _idleUnit;
            if (!IsInGarden(group) || group.region != 0 && group.region != region) continue;
            var suits = group.type == SceneType ? isSceneWelcome && CanBegin(group, agent) : group.type >= 0 && HasRoom(group, agent);
            if (suits && IsMeetTaskConditions(group)) _selectableGroups.Add(group);
        }
    }

    static bool IsInGarden(AIGroup group) => group.garden == 0 || group.garden == GardenService.Instance.CurrentSelectedGardenId;

    /// <summary>Neighbours meet in gardens, one scene at a time, while the player has nothing else before them.</summary>
    static bool IsSceneWelcome
    {
        get
        {
            if (AgentService.Instance is { IsQuiet: true } or { IsStoryPlaying: true } || WorldSurroundings.Current.View.IsHome) return false;
            foreach (var agent in AgentService.Instance.Agents)
                if (agent.IsStaging) return false;
            return true;
        }
    }

    /// <summary>The first one of a scene visits the others, who have to be there.</summary>
    static bool CanBegin(AIGroup scene, Agent agent)
    {
        if (scene.npc[0] != agent.npcName || PerWorld<Played>.Current.Has(scene)) return false;
        foreach (var name in scene.npc)
            if (AgentService.Instance.GetAgent(name) is not { state: Agent.State.Auto }) return false;
        return true;
    }

    /// <summary>None of a garden's scenes comes again until all others that the story allows have had their turn.</summary>
    sealed class Played
    {
        readonly HashSet<int> scenes = [];

        public bool Has(AIGroup scene) => scenes.Contains(scene.id);

        public void Add(AIGroup scene)
        {
            scenes.Add(scene.id);
            if (AIGroupUtility.Instance.Data.Values.Any(other => other.type == SceneType && IsInGarden(other) && IsMeetTaskConditions(other) && !Has(other))) return;
            scenes.Clear();
            scenes.Add(scene.id);
        }
    }

    /// <summary>Whether one of the places to which the group leads first is free: what people do shall be seen.</summary>
    static bool HasRoom(AIGroup group, Agent agent)
    {
        if (!GoalFinishGroup.TryReadBehaviours(group, out var first, out _) || AIBehaviourUtility.Instance.Get(first) is not { points: [_, ..] points }) return true;
        foreach (var point in points)
            if (new Vector3(point.x, point.y, point.z) is var place && StandingRoom.IsFree(place, agent)) return true;
        return false;
    }

    static AIUnit? IdleUnitOf(AIGroup group) =>
        GoalFinishGroup.TryReadBehaviours(group, out var id, out _) && AIBehaviourUtility.Instance.Get(id) is { } behaviour ? AIUnitUtility.Instance.Get(behaviour.unit) : null;

    public static bool IsMeetTaskConditions(AIGroup group) => StoryTime.IsNow(group.task_conditions);
}
