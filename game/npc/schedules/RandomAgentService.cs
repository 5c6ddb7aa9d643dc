/*
 * Each time a garden is entered, one job per RandomNPC row that fits it goes to CronService, which
 * drops its jobs on leaving, so they must be added anew. When a row's minute comes, its id travels
 * through the quality check to TriggerRandomNpc, which draws a visitor from the pool.
 * LoadRandomNpc then brings that visitor at once or after the row's delay.
 */
using System.Numerics;
using tbl;

/// <summary>Brings visitors into gardens at certain times, one of several each time: the table RandomNPC. They go when they have done what they came for.</summary>
public sealed class RandomAgentService : Singleton<RandomAgentService>
{
    protected override void OnInit() => GameEventManager.Instance.RegisterEvent(GameEventDefine.ENTER_GARDEN, OnEnterGarden);

    void OnEnterGarden(GameEventArgs? arg)
    {
        if (arg is not GameEventDefine.EnterGardenArg { gardenId: var garden }) return;
        // A row with garden 0 belongs to all gardens.
        foreach (var row in RandomNPCUtility.Instance.Data.Values)
            if (row.garden == 0 || row.garden == garden) CronService.Instance.AddJob(row.trigger_condition, OnCronJobTriggered, row.id);
    }

    /// <summary>Weak devices have no visitors.</summary>
    void OnCronJobTriggered(int randomNpcId)
    {
        if (GameQualityLevel.Instance.GetQualityLevel() != 0) TriggerRandomNpc(randomNpcId);
    }

    public void TriggerRandomNpc(int randomNpcId)
    {
        // An empty pool has to stop here, because drawing from it would index a list without
        // entries.
        if (RandomNPCUtility.Instance.Get(randomNpcId) is not { npc_pool.Count: > 0 } row || !StoryTime.IsNow(row.task_conditions)) return;
        var visitor = row.npc_pool[Random.Shared.Next(row.npc_pool.Count)];
        var garden = GardenService.Instance.CurrentSelectedGardenId;
        if (row.trigger_delay < 1) _ = LoadRandomNpc(visitor);
        else Engine.Motion.Tween.Sequence().Wait(row.trigger_delay).Of(this).WhenDone(() =>
        {
            // Only the ids are compared, so a player who left and came back to the same garden
            // within the delay still gets the visitor.
            if (GardenService.Instance.CurrentSelectedGardenId == garden) _ = LoadRandomNpc(visitor);   // else nobody is at home
        });
    }

    /// <summary>A visitor who is there already only gets something new to do.</summary>
    public static async Task LoadRandomNpc(RandomNPCItem visitor)
    {
        if (TableTaskPrefabUtility.Instance.Get(visitor.npc_id) is not { } row)
        {
            VXDebug.LogError("[RandomAgentService][LoadRandomNpc] 找不到物件配置 " + visitor.npc_id);
            return;
        }
        // Checked before loading, so a visitor with nothing to do is never brought in.
        if (visitor.ai_group == 0) return;
        var place = new Vector3(visitor.init_point.x, visitor.init_point.y, visitor.init_point.z);
        var person = NPCHolders.Instance.GetTarget(visitor.npc_name);
        if (person is null)
        {
            // A battle only keeps out newcomers; somebody already present still gets the new group
            // below.
            if (LevelManager.Instance.IsInBattle()) return;
            person = await NPCHolders.Instance.Load(row, visitor.npc_name);
            if (person is null) return;
            if (person.Get<Agent>() is { } arrived)
            {
                arrived.SetWorldPosition(place);
                arrived.SetDirectionType((AgentDirectionType)visitor.init_direction);
            }
            else person.Transform.Position = place;
        }
        // Runs for newcomers and for those already there alike.
        NPCHolders.Instance.OnNPCLoaded(person, row, kNPCState.RandomNPC, visitor.npc_name).position = place;
        if (person.Get<Agent>() is not { } agent) return;
        agent.AddPriorityAIGroup(visitor.ai_group);
        (agent.LastAIGroup, agent.IgnoreTakePossessionByCinematic) = (visitor.ai_group, true);
    }
}
