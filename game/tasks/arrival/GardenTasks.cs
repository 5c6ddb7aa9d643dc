using System.Collections;

/// <summary>Brings what the tasks have made of a garden when the player arrives there.</summary>
public sealed class GardenTasks : IGardenPart
{
    /// <remarks>Behind a level the garden stands as it was. The way through the first battle leads into one that nobody has built yet.</remarks>
    public IEnumerator Load(GardenService.GardenLoadInfo info)
    {
        if (info.taskPrefabs == GardenService.kOption.Keep || TaskObjectService.Instance is { IsBuilt: true }) yield break;
        TaskService.Instance.ReCalculateTaskStatus();
        TaskService.Instance.FindOpenRegion();
        if (TaskObjectService.Instance is not { } objects) yield break;
        yield return objects.Reload();
        var people = TaskObjectService.ReloadTaskNpcsPrefabs();
        while (!people.IsCompleted) yield return null;
    }

    public void OnLoaded()
    {
        if (TaskObjectService.MainNpc is not "" and var name) AgentService.Instance.MainAgentName = name;
    }

    /// <summary>A scene that the player leaves is given up.</summary>
    public void Unload(GardenService.GardenUnloadInfo info) => GameCinematicService.Instance.StopAllSequence();
}
