using tbl;
using static GameEventDefine;

/// <summary>Why a character is in the garden. Several may want the same one.</summary>
public enum kNPCState { None, Garden, Task, Labor, LaborPreview, LaborReward, Cinematic, MoveInCinematic, RandomNPC, Activity }

/// <summary>One claim on a character. The newest decides what it does.</summary>
public sealed class LoadNPCState(kNPCState kind, string npcName)
{
    readonly GameEventHandler ended = args => OnEnded(kind, npcName, args);

    public kNPCState state => kind;

    /// <summary>What the character does for it; 0 leaves that to the character.</summary>
    public int aiGroup;

    /// <summary>What the character shows and where it stands when it comes again.</summary>
    public string ani = "";
    public System.Numerics.Vector3? position;

    /// <summary>The rows of <see cref="AIGroup"/> and <see cref="AIUnit"/> with which it answers a tap then, also while it is busy. 0 for what all say.</summary>
    public int answers, busy;

    /// <summary>It goes with the next claim: the character only has to finish something.</summary>
    public bool waitForDelete => kind is kNPCState.LaborReward or kNPCState.MoveInCinematic;

    /// <summary>The events that end it.</summary>
    string[] Ends => kind switch
    {
        kNPCState.LaborReward => [OnAIGroupCompleted],
        kNPCState.MoveInCinematic => [OnNpcLeaveInCinematicCompleted],
        kNPCState.RandomNPC => [OnAIGroupCompleted, LEAVE_GARDEN],
        _ => [],
    };

    public void GiveWords(SceneObject character)
    {
        if (character.Get<InteractWithTouch>() is not { } touch) return;
        if (answers != 0) touch.aiGroupForInterrupt = answers;
        if (busy != 0) touch.aiUnitForBusy = busy;
    }

    public void Enter()
    {
        Exit();
        foreach (var end in Ends) GameEventManager.Instance.RegisterEvent(end, ended);
    }

    public void Exit()
    {
        foreach (var end in Ends) GameEventManager.Instance.UnregisterEvent(end, ended);
    }

    static void OnEnded(kNPCState state, string npcName, GameEventArgs? args)
    {
        var isOver = args switch
        {
            LeaveGardenArg => true,
            NpcLeaveInCinematicCompletedEventArgs gone => gone.npcName == npcName,
            AIGroupCompletedEventArgs done => done.npcName == npcName && done.aiGroupId == GroupOf(state, npcName),
            _ => false,
        };
        if (isOver) NPCHolders.Instance.Unload(npcName, state);
    }

    static int? GroupOf(kNPCState state, string npcName) => state == kNPCState.RandomNPC
        ? AgentService.Instance.GetAgent(npcName)?.LastAIGroup
        : NPCHolders.Instance.GetStates(npcName)?.Get(state)?.aiGroup;
}
