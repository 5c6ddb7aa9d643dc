// How far each task is. It isn't stored: what is open and what was done last tell all the rest.
public sealed partial class TaskService
{
    /// <summary>Finds out anew how far each task is.</summary>
    public void ReCalculateTaskStatus()
    {
        ResetTaskInfos();
        foreach (var id in Progress.tasks)
        {
            if (taskInfos.tasks.GetValueOrDefault(id) is not { } task)
            {
                VXDebug.LogError($"[ReCalculateTaskStatus]can't find task config: {id}");
                continue;
            }
            currentTasks.Add(id);
            task.status = kTaskStatus.Uncomplete;
            task.prev.ForEach(ReCalculateCompletedTaskStatus);
            if (task.IsTimeTask) RestoreClock(task);
        }
        Progress.completedTasks.ForEach(ReCalculateCompletedTaskStatus);
        if (ClientData.LastFinishedTask > 0) ReCalculateCompletedTaskStatus(ClientData.LastFinishedTask);
        OnCurrentTasksChange(kTaskChangeReason.Reload, 0);
        LuaService.Instance.FireEvent("TaskStatusRecalculated");
    }

    /// <summary>What the record knows as done, with all that led there, and changes nothing.</summary>
    public HashSet<int> FindDone()
    {
        var done = new HashSet<int>();
        foreach (var open in Progress.tasks) taskInfos.tasks.GetValueOrDefault(open)?.prev.ForEach(Add);
        Progress.completedTasks.ForEach(Add);
        Add(ClientData.LastFinishedTask);
        return done;

        void Add(int id)
        {
            if (taskInfos.tasks.GetValueOrDefault(id) is { } task && done.Add(id)) task.prev.ForEach(Add);
        }
    }

    /// <summary>The task is done, and so is all that led to it.</summary>
    void ReCalculateCompletedTaskStatus(int taskId)
    {
        if (taskInfos.tasks.GetValueOrDefault(taskId) is not { } task)
        {
            VXDebug.LogError($"[ReCalculateCompletedTaskStatus]can't find task config: {taskId}");
            return;
        }
        if (task.IsComplete) return;
        RefreshTaskStatusWhenComplete(task);
        task.prev.ForEach(ReCalculateCompletedTaskStatus);
    }

    void RefreshTaskStatusWhenComplete(TaskInfoBasis task)
    {
        task.status = kTaskStatus.Complete;
        if (!task.Is(kTaskCategory.Day | kTaskCategory.Region)) taskInfos.GetTaskInfoGarden(task.table.garden_id)?.OnTaskComplete(task);
        if (task.group is { } group) group.currCount++;
    }
}
