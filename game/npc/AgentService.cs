using QmCore.Data;
using tbl;

/// <summary>Knows all characters by name, and which of them the player walks with.</summary>
public sealed class AgentService : Singleton<AgentService>
{
    [RowOf(typeof(AIGroup))] const int ArrivalGroup = 8001;

    readonly OrderedDictionary<string, Agent> agentMap = [];
    IAiSequence? _multiNpcWalkingAi;
    int _multiNpcWalkingAiCount;

    /// <summary>Another character is the main one.</summary>
    public event Action<Agent>? onMainAgentChangedEvent;

    /// <summary>Brings a staged scene for characters; the story's player sets it.</summary>
    public Func<string, IAiSequence?>? SequenceLoader { get; set; }

    /// <summary>A scene of the story runs; its player sets it.</summary>
    public bool IsStoryPlaying { get; set; }

    /// <summary>Since the start or the last logout.</summary>
    public int GardenLoadTimes { get; private set; }

    /// <summary>Whether characters do anything at all.</summary>
    public bool EnableUpdate
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (var agent in agentMap.Values) agent.EnableUpdate = value;
        }
    } = true;

    /// <summary>An empty name leaves the main character as it was.</summary>
    public string MainAgentName
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (value == "") return;
            MainAgent = GetAgent(value);
            if (MainAgent is null) VXDebug.LogError("[AgentService.SetMainAgentName] agent not found for name " + value);
        }
    } = "";

    public Agent? MainAgent
    {
        get => field.OrNone();
        set
        {
            if (field == value) return;
            field = value;
            if (value is not null) onMainAgentChangedEvent?.Invoke(value);
        }
    }

    protected override void OnInit()
    {
        LifeCycleService.Instance.onGamePauseEvent += OnPause;
        PopChatTextController.FindFaces = PopupChat.FindFaces;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.ON_LOGOUT, OnLogout);
    }

    public void AddAgent(Agent agent)
    {
        if (agent.npcName == "") VXDebug.LogError("[AgentService] agent name is empty");
        else if (!agentMap.TryAdd(agent.npcName, agent) && agentMap[agent.npcName] != agent) VXDebug.LogError($"[AgentService] agent {agent.npcName} already exist!");
        else agent.EnableUpdate = EnableUpdate;
    }

    /// <summary>Another one of the same name stays.</summary>
    public void RemoveAgent(Agent agent)
    {
        if (agentMap.GetValueOrDefault(agent.npcName) == agent) agentMap.Remove(agent.npcName);
    }

    /// <summary>Nobody talks, as the player has something else before them. Whoever is interrupted says the line again afterwards, and goes on.</summary>
    public bool IsQuiet { get; set; }

    public OrderedDictionary<string, Agent>.ValueCollection Agents => agentMap.Values;

    public Agent? GetAgent(string npcName) => agentMap.GetValueOrDefault(npcName).OrNone();

    public List<Agent> GetAgentsOfType(string type) => [.. agentMap.Values.Where(agent => agent.npcType == type)];

    /// <summary>The characters were made anew.</summary>
    public void OnAgentReloaded()
    {
        if (MainAgentName == "") return;
        MainAgent = GetAgent(MainAgentName);
        if (MainAgent is null) VXDebug.LogError("[AgentService.OnAgentReloaded] agent not found for name " + MainAgentName);
    }

    /// <summary>A scene of the story takes everybody.</summary>
    public void TakePossessionAllAgents() => Each(static agent => agent.TakePossession());
    public void ExorciseAllAgents() => Each(static agent => agent.Exorcise());
    public void RemoveAllSubGoalsAllAgents() => Each(static agent => agent.Brain.RemoveAllSubgoals());
    public void HideAllAgents() => Each(static agent => agent.Object.ActiveSelf = false);
    public void ShowAllAgents() => Each(static agent => agent.Object.ActiveSelf = true);
    public void EnableAllAgentsNavMeshAgent() => Each(static agent => agent.TurnToObstacle(false));

    void Each(Action<Agent> act)
    {
        foreach (var agent in agentMap.Values.ToArray())
            if (agent.Alive()) act(agent);
    }

    /// <summary>The main character does this next.</summary>
    public void TriggerAi(int aiGroupId) => MainAgent?.AddPriorityAIGroup(aiGroupId);

    public void OnGardenLoaded()
    {
        if (GardenLoadTimes++ == 0 && AIGroupUtility.Instance.Get(ArrivalGroup) is not null) TriggerAi(ArrivalGroup);
    }

    void OnPause() => Each(static agent => agent.Get<PositionHistory>()?.SavePosition());

    void OnLogout(GameEventArgs? args) => (GardenLoadTimes, EnableUpdate, MainAgentName) = (0, true, "");

    /// <param name="ended">Called when it is over, which may be at once.</param>
    public IAiSequence? PlayAiSequence(string sequencePath, Agent lead, Action ended)
    {
        if (SequenceLoader?.Invoke(sequencePath) is not { } sequence) return null;
        sequence.Lead = lead.Transform;
        sequence.Ended += ended;
        sequence.Play();
        return sequence;
    }

    /// <summary>The scene waits until so many characters have walked to their places.</summary>
    public void MoveInAiSequenceStart(int count, IAiSequence sequence) => (_multiNpcWalkingAiCount, _multiNpcWalkingAi) = (count, sequence);

    public void MoveInAiSequenceEnd()
    {
        if (_multiNpcWalkingAi is null || --_multiNpcWalkingAiCount > 0) return;
        _multiNpcWalkingAi.Resume();
        _multiNpcWalkingAi = null;
    }
}

/// <summary>Characters for scripts.</summary>
public static class AgentExport
{
    static AgentService Service => AgentService.Instance;

    public static void HideAllAgents() => Service.HideAllAgents();
    public static void ShowAllAgents() => Service.ShowAllAgents();
    public static void AgentServiceEnableUpdate(bool enable) => Service.EnableUpdate = enable;

    /// <summary>People wait with what they have to say.</summary>
    public static void SetQuiet(bool isQuiet) => Service.IsQuiet = isQuiet;

    public static void EnableAllAgentsNavMeshAgent() => Service.EnableAllAgentsNavMeshAgent();

    /// <summary>The group's characters leave what they are doing, and the first of them begins it at once. Nobody else goes on with a scene of the day.</summary>
    public static void OnClickAI(int aiGroupId)
    {
        if (AIGroupUtility.Instance.Get(aiGroupId) is not { npc: [var first, ..] } group || Service.GetAgent(first) is not { } agent)
        {
            VXDebug.LogError($"[AgentExport] nobody can do the group {aiGroupId}");
            return;
        }
        if (agent.state == Agent.State.Possessed) return;
        foreach (var other in Service.Agents)
            if (other.IsStaging || group.npc.Contains(other.npcName)) other.Brain.RemoveAllSubgoals();
        agent.Brain.AddSubgoalToFront(new GoalFinishGroup(agent, group));
    }
}
