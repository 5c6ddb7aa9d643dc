using System.Collections;
using tbl;

// What happens to all characters at once: a garden comes or goes, a scene begins or ends.
public sealed partial class NPCHolders
{
    public NPCHolders()
    {
        var events = GameEventManager.Instance;
        events.RegisterEvent("OnMainCinematicStart", OnMainCinematicStart);
        events.RegisterEvent("OnMainCinematicStop", OnMainCinematicEnd);
        events.RegisterEvent("OnMainCinematicFinish", OnMainCinematicEnd);
    }

    public IEnumerator Load(GardenService.GardenLoadInfo info)
    {
        var reload = info.npcs == GardenService.kOption.SetActive ? Reload() : Task.CompletedTask;
        yield return null;   // those who live in the scene have only begun to come
        while (!reload.IsCompleted || loading.Count > 0) yield return null;
    }

    public void OnLoaded()
    {
        var main = TableTaskPrefabUtility.Instance.Get(MakeUpService.GetMainNPCId());
        if (AgentService.Instance.MainAgentName != "") AgentService.Instance.OnAgentReloaded();
        else if (main is not null) AgentService.Instance.MainAgentName = GetRealPrefabName(main);
        StandingRoom.Make([], WorldSurroundings.Current.Restored);
        AgentService.Instance.OnGardenLoaded();
        AgentService.Instance.EnableUpdate = true;
    }

    public void Unload(GardenService.GardenUnloadInfo info)
    {
        AgentService.Instance.EnableUpdate = false;
        StandingRoom.Leave();
        Clear(info.npcs == GardenService.kOption.Instance ? kClearNPC.All_LeaveGarenCleanAll : kClearNPC.All_LeaveGarenWithoutCleanAll);
    }

    /// <summary>Takes all characters away. Claims stay only where the garden comes back as it was.</summary>
    public void Clear(kClearNPC reason)
    {
        foreach (var states in loadNPCInfos.Values.ToArray())
        {
            states.target?.DestroyNow();
            if (reason == kClearNPC.All_LeaveGarenWithoutCleanAll) states.WaitingToDelete();
            else states.Clear();
            if (states.empty) loadNPCInfos.Remove(states.customizedPrefabName);
        }
    }

    /// <summary>Makes those anew that are claimed and not there.</summary>
    public async Task Reload()
    {
        foreach (var states in loadNPCInfos.Values.Where(static states => !states.empty && states.target is null).ToArray())
        {
            var (head, name) = (states.head!, states.customizedPrefabName);
            states.mTarget = await Load(states.table, name);
            if (states.target?.Get<Agent>() is not { } agent) continue;
            if (agent.Get<PositionHistory>()?.GetSavedPosition(out var saved) == true) agent.SetWorldPosition(saved);
            else if (states.position is { } place) agent.SetWorldPosition(place);
            if (head.ani != "") agent.SetTrigger(head.ani);
            states.Get(kNPCState.Garden)?.GiveWords(agent.Object);
            Apply(states);
            await Frames.Next;   // dressing one is work enough for a frame
        }
        AgentService.Instance.OnAgentReloaded();
    }

    /// <summary>During a scene of the story characters have no other job.</summary>
    void OnMainCinematicStart(GameEventArgs? args)
    {
        foreach (var states in loadNPCInfos.Values.ToArray())
            if (states.head is { state: not kNPCState.RandomNPC }) OnNPCLoaded(states.mTarget, states.table, kNPCState.Task, states.customizedPrefabName);
    }

    void OnMainCinematicEnd(GameEventArgs? args)
    {
        foreach (var states in loadNPCInfos.Values.ToArray()) Unload(states.customizedPrefabName, kNPCState.Task);
    }

    /// <summary>Only those who are previewed for a job are seen.</summary>
    public void EnterLaborPreview()
    {
        foreach (var states in loadNPCInfos.Values)
        {
            if (states.target is not { } target || states.head!.state == kNPCState.LaborPreview || target.Layer == LayerUtil.Culling) continue;
            states.lastLayer = target.Layer;
            GameObjectUtility.SetLayerRecursively(target, LayerUtil.Culling);
        }
    }

    public void ExitLaborPreview()
    {
        foreach (var states in loadNPCInfos.Values)
            if (states is { target: { } target, lastLayer: >= 0 } && states.head!.state != kNPCState.LaborPreview) GameObjectUtility.SetLayerRecursively(target, states.lastLayer);
    }
}
