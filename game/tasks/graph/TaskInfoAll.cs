/// <summary>All tasks of the gardens: which follow which, where they belong, and what they put there.</summary>
/// <remarks>It is built once, from the tables. After that only how far the player is changes.</remarks>
public sealed partial class TaskInfoAll
{
    public readonly OrderedDictionary<int, TaskInfoBasis> tasks = [];
    public readonly SortedDictionary<int, TaskInfoGarden> gardens = [];
    public readonly Dictionary<int, TaskInfoGroup> groups = [];

    /// <summary>Objects that several tasks share: those that always stand there, and those that come and go.</summary>
    public readonly OrderedDictionary<int, TaskInfoSharedPrefab> alwaysPrefabs = [], tempPrefabs = [];

    /// <summary>The last task of each day; under 0 that of the tasks outside of all days.</summary>
    public readonly SortedDictionary<int, int> dayOfLastTaskIds = [];

    /// <summary>The player has not begun anywhere.</summary>
    public void Reset()
    {
        foreach (var task in tasks.Values) task.Reset();
        foreach (var garden in gardens.Values) garden.Reset();
        foreach (var group in groups.Values) group.currCount = 0;
        foreach (var shared in alwaysPrefabs.Values.Concat(tempPrefabs.Values)) shared.Reset();
    }

    public bool IsTimeTask(int taskId) => Find(taskId, nameof(IsTimeTask))?.IsTimeTask ?? false;

    public bool ContainsCategory(int taskId, kTaskCategory category) => Find(taskId, nameof(ContainsCategory))?.Is(category) ?? false;

    /// <summary>It tells of a day or a place, and counts for neither.</summary>
    public bool IsIgnoredByDayProgress(int taskId) => ContainsCategory(taskId, kTaskCategory.Region | kTaskCategory.Day);

    /// <summary>The stars that it takes to have done a task, with all that must be done before.</summary>
    public int StarsUntil(int taskId)
    {
        var needed = new HashSet<int>();
        Need(taskId);
        return needed.Sum(id => tasks[id].table.consume_star);

        void Need(int id)
        {
            if (tasks.TryGetValue(id, out var task) && needed.Add(id)) task.prev.ForEach(Need);
        }
    }

    /// <param name="from">Who asks, for the log.</param>
    public bool IsTaskComplete(int taskId, string from = "")
    {
        if (tasks.GetValueOrDefault(taskId) is { } task) return task.IsComplete;
        if (App.IsDevelopment) VXDebug.LogError($"[TaskInfoAll][IsTaskComplete]can't find task config: {(from == "" ? "" : from + " ")}{taskId}");
        return false;
    }

    /// <summary>The last task of the latest day before that one; 0 for none.</summary>
    public int GetLastTaskIfForUpperDay(int day) => dayOfLastTaskIds.GetValueOrDefault(dayOfLastTaskIds.Keys.LastOrDefault(key => key > 0 && key < day));

    public bool IsLastTaskOfGarden(int taskId) => tasks.GetValueOrDefault(taskId) is { } task && GetTaskInfoGarden(task.table.garden_id)?.LastTaskId == taskId;

    public TaskInfoGarden? GetTaskInfoGarden(int gardenId)
    {
        if (gardens.GetValueOrDefault(gardenId) is { } garden) return garden;
        VXDebug.LogError($"[TaskInfoAll][GetTaskInfoGarden]找不到花园信息 {gardenId}");
        return null;
    }

    /// <summary>How the object that always stands there looks before (0), during (1) or after (2) the task.</summary>
    public string GetAlwaysStatus(int taskId, int index)
    {
        const string none = "Idle";
        if (Find(taskId, nameof(GetAlwaysStatus)) is not { table: var row }) return none;
        if (index is >= 0 and <= 2) return index switch { 0 => row.always_obj_start_status, 1 => row.always_obj_middle_status, _ => row.always_obj_end_status };
        VXDebug.LogError($"[TaskInfoAll][GetAlwaysStatus]invalid index: {index}");
        return none;
    }

    /// <summary>The task to which the object belongs now that always stands there.</summary>
    public int GetAlwaysPrafabCurrTaskId(int taskId)
    {
        if (Find(taskId, "GetCurrSkinTaskId") is not { } task) return 0;
        if (task.always is { } always) return always.currId;
        VXDebug.LogError($"[TaskInfoAll][GetCurrSkinTaskId]can't find task always config: {taskId}");
        return 0;
    }

    /// <summary>The animation in which an object with looks stands there.</summary>
    public string GetSkinTaskPrefabAnimatorStatus(int prefabId, int taskId)
    {
        var skins = TaskService.Instance.taskPrefabSkins;
        if (!skins.HasPrefabSkin(prefabId)) VXDebug.LogError($"[TaskInfoAll][GetSkinTaskPrefabAnimatorStatus]物件没有皮肤 {prefabId}");
        else if (skins.IsSkinTaskCompelte(prefabId))
        {
            var skinTask = skins.GetCompletedSkinTaskId(prefabId);
            if (tasks.GetValueOrDefault(taskId)?.always is not { } always || always.IsOf(skinTask)) return GetAlwaysStatus(skinTask, 2);
        }
        var current = GetAlwaysPrafabCurrTaskId(taskId);
        return GetAlwaysStatus(current, IsTaskComplete(current) ? 2 : 0);
    }

    public void RefreshAlwaysCurrTaskIdWhenTaskCompete(int taskId) => Find(taskId, nameof(RefreshAlwaysCurrTaskIdWhenTaskCompete))?.always?.GoOn(taskId);

    public void RefreshTempCurrTaskIdWhenTaskComplete(int taskId)
    {
        foreach (var temp in Find(taskId, nameof(RefreshTempCurrTaskIdWhenTaskComplete))?.temps ?? []) temp.GoOn(taskId);
    }

    TaskInfoBasis? Find(int taskId, string caller)
    {
        if (tasks.GetValueOrDefault(taskId) is { } task) return task;
        VXDebug.LogError($"[TaskInfoAll][{caller}]can't find task config: {taskId}");
        return null;
    }
}
