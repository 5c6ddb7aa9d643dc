using tbl;

/// <summary>Lets those who live in a garden do certain things at certain times: the table ScheduledAI.</summary>
public sealed class ScheduledAIService : Singleton<ScheduledAIService>
{
    int currentGardenId;

    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ENTER_GARDEN, OnEnterGarden);

    void OnEnterGarden(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.EnterGardenArg entered) return;
        currentGardenId = entered.gardenId;
        foreach (var row in ScheduledAIUtility.Instance.Data.Values)
            if (IsInGarden(row)) CronService.Instance.AddJob(row.trigger_condition, TriggerScheduledAI, row.id);
    }

    bool IsInGarden(ScheduledAI row) => row.garden == 0 || row.garden == currentGardenId;

    /// <summary>The character begins when it has finished what it does. During a scene of the story nothing happens.</summary>
    public void TriggerScheduledAI(int scheduledAIId)
    {
        VXDebug.Log("[ScheduledAIService][OnCronJobTriggered] " + scheduledAIId);
        if (ScheduledAIUtility.Instance.Get(scheduledAIId) is not { } row || !IsInGarden(row) || AgentService.Instance.IsStoryPlaying) return;
        AgentService.Instance.GetAgent(row.npc)?.AddPriorityAIGroup(row.ai_group);
    }
}
