using Lua;
using tbl;

// The player's way through the tasks. The scripts of content/lua/screens/tasks.lua and this class take turns:
//
//   script  the player can pay                                       calls StartTask
//   here    the neighbours stop what they do                         fires "PlayCinematicWhenTaskOk"
//   script  the task's objects come, its scene plays                 whoever leaves it has lost nothing
//   here    OnCinematicEnd: the stars are taken, the task is done,   fires "ShowAndUpdateTask"
//           others open, the server hears of it
//     or    the stars are taken, a clock starts                      fires "OnOpenTaskTimePanel"
//   script  old things go, the camera is the player's again          when a clock has run: calls CompleteTimeTask
//   here    such a task is done now, and the server hears of it      fires "OnTimeTaskComplete"
public sealed partial class TaskService
{
    /// <summary>The player's data is there, and the hall comes next.</summary>
    void BeforeEnterHallFromLogin(GameEventArgs? args)
    {
        var record = ClientData.Data;
        if (record.lastLevelWhenAcceptedTask < 1) record.lastLevelWhenAcceptedTask = PlayerController.Instance.CurrentLevel;
        ForgetWonLevels();
        if (Progress.garden < 1) FindGardenOfFinished();
        OpenAfterLast();
        if (Progress.garden < 1) Progress.garden = GardenService.FIRST_GRADEN_ID;
        GardenService.Instance.MaxUnlockedGardenId = Progress.garden;
        GardenService.Instance.CurrentSelectedGardenId = 0;
        KeepWornLooks();
    }

    /// <summary>The server names no open task for who has done all: then the finished ones tell where the player is.</summary>
    void FindGardenOfFinished()
    {
        if (Progress.completedTasks is not [.., var last] || taskInfos.tasks.GetValueOrDefault(last) is not { table.garden_id: var garden }) return;
        (Progress.garden, Progress.gardens) = (garden, [.. taskInfos.gardens.Keys.Where(id => id < garden)]);
        if (ClientData.LastFinishedTask == 0) ClientData.LastFinishedTask = taskInfos.gardens[garden].LastTaskId;
    }

    /// <summary>When nothing is open, what the last task leads to is. A new version may have brought it.</summary>
    void OpenAfterLast()
    {
        var last = ClientData.LastFinishedTask;
        if (Progress.tasks.Count > 0 || last <= 0 || last == LAST_TASK_ID) return;
        if (taskInfos.tasks.GetValueOrDefault(last) is { } task)
        {
            foreach (var next in task.next) AddAcceptedTaskId(next);
            return;
        }
        ClientData.LastFinishedTask = 0;
        VXDebug.LogError($"[TaskService][BeforeEnterHallFromLogin]最后一个任务找不到配置： {last}");
    }

    void AddAcceptedTaskId(int taskId)
    {
        if (!Progress.tasks.Contains(taskId)) Progress.tasks.Add(taskId);
    }

    /// <summary>The player begins with a task. Its scene decides what comes of it; until then nobody in the garden has a will of their own.</summary>
    /// <param name="immediatelyPlay">The scripts may play the scene now.</param>
    /// <returns>0, or 2 when there is no such task.</returns>
    public int StartTask(int taskId, bool immediatelyPlay)
    {
        if (!taskInfos.tasks.ContainsKey(taskId))
        {
            VXDebug.LogError($"[TaskService][SetTaskProgressAfterTaskComplete]can't find task config: {taskId}");
            return 2;
        }
        AgentService.Instance.RemoveAllSubGoalsAllAgents();
        AgentService.Instance.EnableUpdate = false;
        BusinessAiSystem.Close();
        currentTaskId = taskId;
        if (immediatelyPlay) LuaService.Instance.FireEvent("PlayCinematicWhenTaskOk", taskId);
        return 0;
    }

    void OnSceneFinished(kCinematic purpose)
    {
        AgentService.Instance.EnableUpdate = true;
        if (purpose is kCinematic.Task or kCinematic.FirstTaskOfGarden) OnCinematicEnd();
    }

    public void FinishWithoutScene() => OnSceneFinished(kCinematic.Task);

    /// <summary>The scene goes on for a moment, but has told all: who quits now doesn't see it again. The last one of a garden ends first, as the way on leads out of it.</summary>
    public void OnStoryTold(FSequence scene)
    {
        if (scene.ID == GameCinematicService.Instance.MainCinematicId && !taskInfos.IsLastTaskOfGarden(currentTaskId)) OnCinematicEnd();
    }

    /// <summary>The scene of the current task has ended: the task is done, or its clock starts.</summary>
    public void OnCinematicEnd()
    {
        if (taskInfos.tasks.GetValueOrDefault(currentTaskId) is not { taskId: var id } task) return;
        if (task.IsTimeTask)
        {
            if (task.status == kTaskStatus.Uncomplete) StartClock(task);
        }
        else if (!task.IsComplete && !Finish(task)) return;
        LuaService.Instance.FireEvent("OnTaskComplete", id);
        if (currentTaskId == id) currentTaskId = 0;   // the scripts may have started the next one
    }

    /// <returns>False when the player is on the way to another garden.</returns>
    bool Finish(TaskInfoBasis task)
    {
        var id = task.taskId;
        ClientData.LastFinishedTask = id;
        PlayerController.Instance.UIStar = PlayerController.Instance.Star - task.table.consume_star;
        var opened = SetTaskDataComplete(id, true);
        TaskServiceServerData.ReqTaskCompleteOffline(task, opened);
        mNeedChangeSkins = true;
        if (LeaveFinishedGarden(task)) return false;
        var next = new LuaTable();
        for (var i = 0; i < task.next.Count; i++) next.Set(i + 1, task.next[i]);
        if (id != OuesideLevelGuideExport.GetEasterEggTask()) LuaService.Instance.FireEvent("ShowAndUpdateTask", id, next);   // a guide shows it
        if (taskInfos.gardens.GetValueOrDefault(GardenService.Instance.gardenEnterHall.gardenId)?.FirstTaskId == id) return false;
        TaskObjectService.Instance?.LuaTryDestroyTempPrefabs(id);
        return true;
    }

    /// <summary>The last task of a garden leads into the next one.</summary>
    bool LeaveFinishedGarden(TaskInfoBasis task)
    {
        var isLeft = Progress.garden > 0 && Progress.garden != task.table.garden_id;
        if (isLeft) LuaService.Instance.FireEvent("OnSwitchGarden");
        return isLeft;
    }

    /// <summary>Books a task as done, and opens what waited for it.</summary>
    /// <returns>The tasks that it has opened.</returns>
    public List<int> SetTaskDataComplete(int taskId, bool refresh)
    {
        if (taskInfos.tasks.GetValueOrDefault(taskId) is not { } task)
        {
            VXDebug.LogError($"[SetTaskDataComplete]can't find task config: {taskId}");
            return [];
        }
        RefreshTaskStatusWhenComplete(task);
        if (taskId == Marks.Role) LoginModule.ReportRole(taskId);
        ReportPlace(taskId);
        var opened = refresh ? OpenNext(task) : [];
        ClientData.Save();
        return opened;
    }

    List<int> OpenNext(TaskInfoBasis task)
    {
        currentTasks.Remove(task.taskId);
        Progress.CompletTask(task.taskId);
        var opened = task.next.FindAll(IsReady);
        opened.ForEach(AddAcceptedTaskId);
        currentTasks.AddRange(opened);
        ClientData.Save();
        OnCurrentTasksChange(taskInfos.IsLastTaskOfGarden(task.taskId) ? kTaskChangeReason.Reload : kTaskChangeReason.OfflineRefresh, task.taskId);
        if (currentTasks is [.., var last]) UpdateTaskRegion(last);
        taskInfos.RefreshAlwaysCurrTaskIdWhenTaskCompete(task.taskId);
        taskInfos.RefreshTempCurrTaskIdWhenTaskComplete(task.taskId);
        LuaService.Instance.FireEvent("LuaOnTaskComplete", task.taskId);
        return opened;
    }

    /// <summary>All that stands before the task is done.</summary>
    bool IsReady(int taskId) => taskInfos.tasks[taskId].prev.TrueForAll(before =>
    {
        if (taskInfos.tasks.GetValueOrDefault(before) is { } task) return task.IsComplete;
        VXDebug.LogError($"[TaskService][LuaSetTaskDataComplete]任务 {taskId} 的上一个任务 {before} 找不到配置！");
        return true;
    });

    /// <summary>Players who reach a place of the city map are counted.</summary>
    static void ReportPlace(int taskId)
    {
        string[] places = ["map_open_home", "map_open_cafe", "map_open_corner", "map_open_furniture", "map_open_studio", "map_open_park"];
        var at = Array.FindIndex([.. Enumerable.Range(1, places.Length)], row => TableCityMapUtility.Instance.Get(row)?.taskId == taskId.ToString());
        if (at >= 0) ReportExport.ReportAFGoogle(places[at]);
    }

    /// <summary>The player goes on to where that task lies. Tasks of gardens left behind are no longer on offer.</summary>
    public void UpdateTaskRegion(int acceptedTaskId)
    {
        var row = taskInfos.tasks[acceptedTaskId].table;
        Progress.region = GardenService.Instance.currentRegion = row.region;
        if (Progress.garden > 0 && Progress.garden != row.garden_id)
        {
            if (!Progress.gardens.Contains(Progress.garden)) Progress.gardens.Add(Progress.garden);
            GardenService.Instance.MaxUnlockedGardenId = row.garden_id;
        }
        Progress.garden = row.garden_id;
        currentTasks = currentTasks.FindAll(id => taskInfos.tasks[id].table.garden_id == row.garden_id);
    }

    /// <summary>Finds out how much of the garden is open in which the player arrives: all of it, where the story has moved on.</summary>
    public void FindOpenRegion()
    {
        var gardens = GardenService.Instance;
        var isHere = gardens.CurrentSelectedGardenId == Progress.garden && currentTasks.Count > 0;
        gardens.currentRegion = isHere ? Math.Max(Progress.region, 1) : gardens.GetCurrentGardenConfig()?.regionCount ?? 1;
    }

    /// <summary>The player is in the garden, or has left it behind with all its tasks done. One beside the story is open as soon as the task is done that the city map names.</summary>
    public bool IsGardenUnlocked(int gardenId)
    {
        if (gardenId < 1) return false;
        if (gardenId == Progress.garden || Progress.gardens.Contains(gardenId)) return true;
        return IsBesideStory(gardenId) && FindOpeningTask(gardenId) is > 0 and var opening && taskInfos.IsTaskComplete(opening);
    }

    /// <summary>There is nothing to do in the garden but to be there.</summary>
    public bool IsBesideStory(int gardenId) => !taskInfos.gardens.ContainsKey(gardenId);

    /// <summary>The task that the city map names for a garden; 0 for none.</summary>
    public static int FindOpeningTask(int gardenId)
    {
        foreach (var point in TableCityMapUtility.Instance.Data.Values)
            if (int.TryParse(point.scene, out var garden) && garden == gardenId && int.TryParse(point.taskId, out var task)) return task;
        return 0;
    }

    /// <summary>Notes the garden that the player has still to see left behind; 0 for none.</summary>
    public void SetPlayGardenTransition(int gardenId)
    {
        ClientData.Data.playGardenTransition = gardenId;
        ClientData.Save();
    }

    /// <summary>A day of the story is over. After the last one it stays that day until the story goes on.</summary>
    public void UpdateTaskDay(int day)
    {
        if (TableTaskDayUtility.Instance.Get(day + 1) is null) return;
        Progress.day = day + 1;
        Progress.curDayTasks = TaskProgress.TasksOfDay(day + 1);
        Progress.curDayCompleteTasks = Progress.curDayTasks.FindAll(id => taskInfos.IsTaskComplete(id, nameof(UpdateTaskDay)));
        ClientData.Save();
    }
}
