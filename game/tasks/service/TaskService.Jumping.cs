using Core;

// For developers: the player stands before any task, as if all that leads there had been done.
public sealed partial class TaskService
{
    /// <summary>Opens a task, and what opens together with it. The garden changes before the player's eyes.</summary>
    /// <param name="then">Happens when it stands.</param>
    /// <returns>False for a task that doesn't exist, and for players.</returns>
    public bool JumpTo(int taskId, Action? then = null)
    {
        if (!GameConfig.Instance.IsDevelopment || taskInfos.tasks.GetValueOrDefault(taskId) is not { } task) return false;
        var done = Before(task);
        var others = task.prev is [var leader, ..] ? taskInfos.tasks[leader].next.FindAll(next => next != taskId && taskInfos.tasks[next].prev.TrueForAll(done.Contains)) : [];
        Reset([taskId, .. others], done, task);
        LuaService.Instance.FireEvent("OnGMResetTasks");
        if (TaskObjectService.Instance is { } garden) garden.StartRoutine(Rebuild(garden, then));
        return true;
    }

    /// <summary>All tasks that lead to one.</summary>
    HashSet<int> Before(TaskInfoBasis task)
    {
        var found = new HashSet<int>();
        var open = new Queue<int>(task.prev);
        while (open.TryDequeue(out var id))
            if (taskInfos.tasks.GetValueOrDefault(id) is { } before && found.Add(id)) before.prev.ForEach(open.Enqueue);
        return found;
    }

    void Reset(List<int> accepted, HashSet<int> done, TaskInfoBasis task)
    {
        var (garden, day) = (task.table.garden_id, Math.Max(task.Day, 1));
        var record = ClientData.Data;
        record.taskStates = new TaskStates();
        record.taskProgress = new TaskProgress
        {
            region = task.table.region,
            day = day,
            curDayTasks = TaskProgress.TasksOfDay(day),
            curDayCompleteTasks = TaskProgress.TasksOfDay(day).FindAll(done.Contains),
            tasks = accepted,
            completedTasks = [.. done.Where(id => taskInfos.tasks[id].table.garden_id == garden)],
            garden = garden,
            gardens = [.. taskInfos.gardens.Keys.Where(id => id < garden)],
        };
        record.lastFinishedTask = task.prev.LastOrDefault();
        ClientData.Save();
        GardenService.Instance.SetGardenInfo(0, garden, garden);
        mNeedChangeSkins = true;
    }

    System.Collections.IEnumerator Rebuild(TaskObjectService garden, Action? then)
    {
        ReCalculateTaskStatus();
        yield return garden.Reload();
        foreach (var task in taskInfos.gardens[Progress.garden].taskIds) TaskObjectService.LuaDestroyNewNpcTaskObjects(task, complete: false);
        var people = TaskObjectService.ReloadTaskNpcsPrefabs();
        while (!people.IsCompleted) yield return null;
        then?.Invoke();
    }

    /// <summary>Chooses the same place in every task so far in which one of three objects could be chosen.</summary>
    /// <param name="slot">1 to 3.</param>
    public void GmAllTaskSwitchSkin(int slot)
    {
        if (!GameConfig.Instance.IsDevelopment || taskInfos.gardens.GetValueOrDefault(Progress.garden) is not { } garden) return;
        foreach (var task in garden.taskIds.Where(task => taskInfos.tasks[task].IsComplete && ChoicesOf(task).Length > 0))
        {
            TaskObjectService.Instance?.createChooseItem(task);
            saveTaskSelectItem(task, slot);
            TaskObjectService.Instance?.ShowChoice(task, slot);
        }
    }
}
