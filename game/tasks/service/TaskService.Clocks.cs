// Tasks that take their time: after the scene a clock runs, coins end it, and the player takes what was made.
public sealed partial class TaskService
{
    /// <summary>The garden is entered while the clock may run: what has passed on this computer counts.</summary>
    void RestoreClock(TaskInfoBasis task)
    {
        if (ClientData.Data.taskStates.GetTaskState(task.taskId) is not { time: > 0 and var start }) return;
        var left = task.table.task_time - (int)(TimeUtil.Now - new DateTime(start, DateTimeKind.Utc)).TotalSeconds;
        task.status = kTaskStatus.Running;
        task.statusTimeTask = left < 1 ? kTimeTaskStatus.Confirm : kTimeTaskStatus.Running;
        task.SetRemaining(Math.Max(left, 0));
        runningTimeTasks.Add(task.taskId);
    }

    /// <summary>The stars are paid now, and the clock starts.</summary>
    void StartClock(TaskInfoBasis task)
    {
        PlayerController.Instance.AddStar(-task.table.consume_star, PlayerDataOpType.Task);
        RefreshTimeTask(task.taskId, 0);
        (task.status, task.statusTimeTask) = (kTaskStatus.Running, kTimeTaskStatus.Running);
        task.SetRemaining(task.table.task_time);
        runningTimeTasks.Add(task.taskId);
        EventManager.RaiseEventOfTask(TaskEvents.TimeTaskStart, task.taskId);
        LuaService.Instance.FireEvent("OnOpenTaskTimePanel", task.taskId);
    }

    /// <summary>Notes that the clock has run for so many seconds. It is written with what was paid.</summary>
    void RefreshTimeTask(int taskId, long duration)
    {
        ClientData.Data.taskStates.SetTimeTask(taskId, TimeUtil.Now.AddSeconds(-duration).Ticks);
        ClientData.Save();
    }

    void UpdateClocks()
    {
        for (var i = 0; i < runningTimeTasks.Count; i++)
        {
            var task = taskInfos.tasks[runningTimeTasks[i]];
            var left = (float)Math.Round((task.endTime - TimeUtil.Now).TotalSeconds);
            if (left > task.table.task_time)   // the computer's clock was ahead when it began, and nobody waits longer than it takes
            {
                task.SetRemaining(left = task.table.task_time);
                RefreshTimeTask(task.taskId, 0);
            }
            task.remainTime = Math.Max(left, 0);
            if (left <= 0 && task.statusTimeTask == kTimeTaskStatus.Running) OnTimeTaskRunOver(task);
            if (task.statusTimeTask == kTimeTaskStatus.Running) LuaService.Instance.FireEvent("UpdateTimeTaskView", task.taskId);
        }
    }

    void OnTimeTaskRunOver(TaskInfoBasis task)
    {
        task.statusTimeTask = kTimeTaskStatus.Confirm;
        task.SetRemaining(0);
        RefreshTimeTask(task.taskId, task.table.task_time);
        EventManager.RaiseEventOfTask(TaskEvents.TimeTaskConfirm, task.taskId);
        LuaService.Instance.FireEvent("OnTimeTaskRunOver", task.taskId);
    }

    /// <summary>The player pays, and the clock has run.</summary>
    public bool AccelerateTimeTask(int taskId)
    {
        if (taskInfos.tasks.GetValueOrDefault(taskId) is not { statusTimeTask: kTimeTaskStatus.Running } task) return false;
        if (PlayerController.Instance.Money < task.table.acc_jinbi)
        {
            PlayerController.Instance.DoWhenMoneyIsNotEnough();
            return false;
        }
        PlayerController.Instance.AddMoney(-task.table.acc_jinbi, PlayerDataOpType.AccTask);
        OnTimeTaskRunOver(task);
        return true;
    }

    /// <summary>The player takes what was made: only now is the task done. A task that nobody works on stays as it is.</summary>
    public void ReqCompleteTimeTask(int taskId)
    {
        if (taskInfos.tasks.GetValueOrDefault(taskId) is not { IsUnderWay: true } task) return;
        ClientData.LastFinishedTask = taskId;
        task.statusTimeTask = kTimeTaskStatus.Complete;
        SetTaskDataComplete(taskId, true);
        TaskServiceServerData.ReqTaskCompleteOffline(task, currentTasks);
        mNeedChangeSkins = true;

        ClientData.Data.taskStates.RemoveTimeTask(taskId);
        ClientData.Save();
        runningTimeTasks.Remove(taskId);
        EventManager.RaiseEventOfTask(TaskEvents.TimeTaskComplete, taskId);
        LuaService.Instance.FireEvent("OnTimeTaskComplete", taskId);
        LeaveFinishedGarden(task);
    }
}
