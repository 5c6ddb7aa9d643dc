using System.Numerics;
using Engine.Drawing;
using QmCore.Data;
using tbl;

/// <summary>Knows all characters by name, and which of them the player walks with.</summary>
public sealed class AgentService : Singleton<AgentService>
{
    [RowOf(typeof(AIGroup))] const int FirstGroup = 8001;   // what the main character does when it comes into its first garden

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

    /// <summary>The names of those who have a present for the player, and show it.</summary>
    public HashSet<string> Givers { get; } = [];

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
        if (GardenLoadTimes++ == 0 && AIGroupUtility.Instance.Get(FirstGroup) is not null) TriggerAi(FirstGroup);
    }

    void OnPause() => Each(static agent => agent.Get<PositionHistory>()?.SavePosition());

    void OnLogout(GameEventArgs? args)
    {
        (GardenLoadTimes, EnableUpdate, MainAgentName) = (0, true, "");
        Givers.Clear();
    }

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
    const float FewSteps = 2.4f;

    static AgentService Service => AgentService.Instance;
    static List<Renderer> LeftOut => PerWorld<List<Renderer>>.Current;   // of a picture

    public static void HideAllAgents() => Service.HideAllAgents();
    public static void ShowAllAgents() => Service.ShowAllAgents();
    public static void AgentServiceEnableUpdate(bool enable) => Service.EnableUpdate = enable;

    /// <summary>People wait with what they have to say.</summary>
    public static void SetQuiet(bool isQuiet) => Service.IsQuiet = isQuiet;

    public static void EnableAllAgentsNavMeshAgent() => Service.EnableAllAgentsNavMeshAgent();

    /// <summary>The group's characters leave what they are doing, and the first of them begins it at once.</summary>
    public static void OnClickAI(int aiGroupId)
    {
        if (AIGroupUtility.Instance.Get(aiGroupId) is { npc: [var first, ..] } group && Service.GetAgent(first) is { } agent) Begin(agent, group);
        else VXDebug.LogError($"[AgentExport] nobody can do the group {aiGroupId}");
    }

    /// <summary>The same for a group that suits several: this one begins it. Tells whether they can, as whoever isn't here or is in a scene of the story can't.</summary>
    public static bool Send(string npcName, int aiGroupId) =>
        AIGroupUtility.Instance.Get(aiGroupId) is { } group && Service.GetAgent(npcName) is { } agent && Begin(agent, group);

    /// <summary>Whether somebody is in the garden where the player is.</summary>
    public static bool IsHere(string npcName) => Service.GetAgent(npcName) is not null;

    /// <summary>Puts somebody and the main character where the player sees all of both, with the camera before them: before what they talk about, which a task will change, or else near where the main character was. The player mustn't see that.</summary>
    public static void Meet(string npcName, int taskId)
    {
        if (Service.MainAgent is not { } main) return;
        var (view, site) = (WorldInputManager.Instance?.worldController, WorldSurroundings.Current.SiteOf(taskId));
        if (site is { } thing)
        {
            const float before = 2.6f;   // units: nothing of it hides them, and it is seen behind them
            var place = thing with { Y = 0 } + before * AgentDirection.GetDirection(AgentDirectionType.Camera);
            main.SetWorldPosition(main.navMeshAgent?.EndOfWayTo(place) ?? place);   // not beyond a broken bridge
        }

        view?.StandBeforeFollowed();   // what is seen from where it stood says nothing about the places around the character
        StandingRoom.ShowMain();
        view?.StandBeforeFollowed();
        BringNear(npcName);
    }

    /// <summary>Puts somebody where they can talk to the main character. The player mustn't see it.</summary>
    public static void BringNear(string npcName)
    {
        if (Service.MainAgent is not { } main || Service.GetAgent(npcName) is not { state: Agent.State.Auto } agent) return;
        agent.Brain.RemoveAllSubgoals();
        StandingRoom.Put(agent, StandingRoom.ToTalk(agent, main) ?? main.GetWorldPosition() - new Vector3(FewSteps, 0, 0));
    }

    /// <summary>The camera comes close to somebody and the main character, who talk for so many seconds; 0 lets it step back. The main character alone is taken for a picture, with the garden and its roofs behind them.</summary>
    public static void Watch(string npcName, float seconds)
    {
        const float beside = 0.8f;   // units around them
        if (Service.MainAgent is not { } main || Service.GetAgent(npcName) is not { } other || WorldInputManager.Instance?.worldController is not { } view) return;
        var (tall, before, behind, closest) = main == other ? (4.2f, 1.5f, 6.5f, 0.6f) : (2.2f, 1.2f, 0, 1.2f);   // before two there is room for words
        if (main == other)
        {
            view.GoOn(seconds);
            view.TurnBehind(seconds > 0 ? main.GetWorldPosition() : null);
        }
        foreach (var who in (ReadOnlySpan<Agent>)[main, other]) who.Get<FacePlayer>()?.IsWatched = seconds > 0;
        var (one, two) = (main.GetWorldPosition(), other.GetWorldPosition());
        var both = new Bounds(Vector3.Min(one, two) - new Vector3(beside, 0, before), Vector3.Max(one, two) + new Vector3(beside, tall, behind));
        view.Show(both, seconds, closest);
    }

    /// <summary>The camera stands for a picture of somebody, and nobody is in it whom its edge would cut; without a name all is as before.</summary>
    public static void Frame(string npcName)
    {
        var somebody = npcName == "" ? null : Service.GetAgent(npcName);
        WorldInputManager.Instance?.worldController.Frame(somebody?.GetWorldPosition());
        LeftOut.ForEach(static part => part.OrNone()?.Enabled = true);
        LeftOut.Clear();
        if (somebody is null) return;
        foreach (var agent in Service.Agents)
            if (agent.Alive() && agent != somebody && IsCut(agent.GetWorldPosition())) LeftOut.AddRange(agent.Object.GetAllBelow<Renderer>().Where(static part => part.Enabled));
        LeftOut.ForEach(static part => part.Enabled = false);

        static bool IsCut(Vector3 feet)
        {
            const float tall = 2.2f, broad = 1;   // units: with their hats, and from their middle to each side
            if (Camera.Main is not { } camera || camera.WorldToView(feet) is not { Z: > 0 } low) return false;
            var (high, reach) = (camera.WorldToView(feet + tall * Vector3.UnitY), camera.WorldToView(feet + broad * camera.Transform.Right).X - low.X);
            return MathF.Min(low.X, 1 - low.X) < reach || low.Y < 0 || high.Y > 1;
        }
    }

    /// <summary>These have a present for the player, and nobody else.</summary>
    public static void SetGivers(List<string> npcNames)
    {
        Service.Givers.Clear();
        Service.Givers.UnionWith(npcNames);
    }

    static bool Begin(Agent agent, AIGroup group)
    {
        if (agent.state == Agent.State.Possessed) return false;
        agent.Brain.RemoveAllSubgoals();
        foreach (var other in Service.Agents)
            if (other.IsStaging && agent != Service.MainAgent) other.Brain.RemoveAllSubgoals();   // while the player's character waves, others talk on
        foreach (var name in group.npc) Service.GetAgent(name)?.Brain.RemoveAllSubgoals();
        agent.Brain.AddSubgoalToFront(new GoalFinishGroup(agent, group));
        return true;
    }
}
