/// <summary>Shows the clock of a timed task on an object: at the child "Time", from the start of the task until the player takes what was made.</summary>
public sealed class NodePrefabObjectTime
{
    const string Template = "Panels/Items/UI_Task_Time_Check_Panel";

    readonly Transform root;
    readonly TaskInfoBasis task;
    TimeTaskCollider? clock;

    static EventManager Events => TaskService.Instance.EventManager;

    public NodePrefabObjectTime(Transform root, TaskInfoBasis task)
    {
        (this.root, this.task) = (root, task);
        Events.RegisterEventOfTask(TaskEvents.TimeTaskStart, task.taskId, Show);
        Events.RegisterEventOfTask(TaskEvents.TimeTaskConfirm, task.taskId, Show);
        Events.RegisterEventOfTask(TaskEvents.TimeTaskComplete, task.taskId, Remove);
        // A task that has already left Uncomplete may not raise its start again, so the clock is
        // shown at once.
        if (task.status != kTaskStatus.Uncomplete) Show(null);
    }

    /// <summary>
    /// Takes the clock away too, not just the listeners, so nothing is left below the root.
    /// </summary>
    public void Release()
    {
        Events.UnregisterEventOfTask(TaskEvents.TimeTaskStart, task.taskId, Show);
        Events.UnregisterEventOfTask(TaskEvents.TimeTaskConfirm, task.taskId, Show);
        Events.UnregisterEventOfTask(TaskEvents.TimeTaskComplete, task.taskId, Remove);
        Remove(null);
    }

    /// <summary>
    /// Runs at construction, start and confirm, and keeps a clock that is still there instead of
    /// making a second. With a remainTime of 0 the clock is shown but not running.
    /// </summary>
    void Show(EventArgsTask? args)
    {
        clock = clock.OrNone() ?? Make();
        clock?.SetIsTimeRunning(task.remainTime > 0);
    }

    /// <summary>
    /// The field keeps its reference after this, which is why it is read through OrNone here and in
    /// Show.
    /// </summary>
    void Remove(EventArgsTask? args) => clock.OrNone()?.Object.DestroyNow();

    /// <summary>
    /// Null means no place, template or collider was found; Show then does nothing and tries again
    /// at its next event. The task is handed over here, before Show sets the clock running.
    /// </summary>
    TimeTaskCollider? Make()
    {
        if (root.Find("Time") is not { } place)
        {
            VXDebug.LogError($"[NodePrefabObjectTime]taskprefab {root.Object.Name} can't find time node {task.taskId}");
            return null;
        }
        if (ResourceService.Instance.GetResourceLoader(ResourceType.Panel)?.Load<SceneObject>(Template) is not { } template) return null;
        var made = template.Copy(place);
        made.Name = task.taskId + "_timetask_ui";
        var collider = made.Get<TimeTaskCollider>();
        collider?.task = task;
        return collider;
    }
}
