/// <summary>The tasks of a garden, those first that others wait for.</summary>
public sealed class TaskInfoGarden
{
    /// <summary>How far the player is with a day's tasks in a part of the garden.</summary>
    public sealed class TaskInfoDay
    {
        /// <summary>
        /// AddDayOfTask fills the totals while the graph is built; OnTaskComplete raises the other
        /// two, and Reset clears only those.
        /// </summary>
        public int totalStars, totalTasks, currStars, currTasks;
    }

    public readonly List<int> taskIds = [];

    /// <summary>Days by their region and number.</summary>
    public readonly SortedDictionary<(int Region, int Day), TaskInfoDay> days = [];

    public TaskInfoBasis? firstTask { get; private set; }

    public IEnumerable<int> regions => days.Keys.Select(static key => key.Region).Distinct();

    public int FirstTaskId
    {
        get
        {
            if (firstTask is not null) return firstTask.taskId;
            VXDebug.LogError($"没有首任务 {taskIds.FirstOrDefault()}");
            return taskIds.FirstOrDefault();
        }
    }

    /// <summary>
    /// It is the end of the longest way only once Sort has succeeded; before that it is the task
    /// added last. An empty garden gives 0.
    /// </summary>
    public int LastTaskId => taskIds.LastOrDefault();

    /// <summary>Takes the task in unless it can't be reached. The one that another garden leads to is the first.</summary>
    public void AddTask(OrderedDictionary<int, TaskInfoBasis> tasks, TaskInfoBasis task)
    {
        // Null refuses the task, false adds it as an ordinary one, and true makes it the first as
        // well.
        if (IsEntrance(tasks, task) is not { } isEntrance) return;
        if (isEntrance)
        {
            if (firstTask is not null)
            {
                CommonPopupText.DebugAlert($"花园多个首任务 {task.table.garden_id} {firstTask.taskId} {task.taskId}");
                return;
            }
            firstTask = task;
        }
        taskIds.Add(task.taskId);
    }

    /// <summary>None when the task can't be reached at all.</summary>
    static bool? IsEntrance(OrderedDictionary<int, TaskInfoBasis> tasks, TaskInfoBasis task)
    {
        switch (task.prev)
        {
            case []:
                if (task.taskId == TaskService.INIT_TASK_ID) return true;
                VXDebug.LogError($"[TaskInfoGarden][IsFirtTaskOfGarden]没有前置任务 {task.taskId}");
                return null;
            case [var only]:
                // A sole prerequisite in another garden makes the task an entrance; a task with
                // several is not treated as one.
                if (tasks.GetValueOrDefault(only) is { } before) return before.table.garden_id != task.table.garden_id;
                VXDebug.LogError($"[TaskInfoGarden][AddTask]Exception {task.taskId} its only prerequisite {only} does not exist");
                return null;
            default:
                return false;
        }
    }

    /// <summary>Orders the tasks by the longest way that leads to them. Those equally far keep their order.</summary>
    public void Sort(OrderedDictionary<int, TaskInfoBasis> tasks)
    {
        // Holds for each task reached its depth so far and how many prerequisites are still to
        // arrive. With A before B and C, and B before C, A gets depth 1 and B gets 2; C arrives
        // from A with depth 2 and one outstanding, then from B with depth 3 and none.
        var depths = new Dictionary<int, (int Depth, int NotVisited)>();
        var queue = new Queue<(int Task, int Before)>([(FirstTaskId, 0)]);
        while (queue.TryDequeue(out var at))
        {
            var task = tasks[at.Task];
            var (depth, notVisited) = depths.GetValueOrDefault(at.Task, (1, task == firstTask ? 0 : task.prev.Count));
            // For the start, depths is still empty, so it keeps depth 1 and isn't counted down.
            if (depths.TryGetValue(at.Before, out var before)) (depth, notVisited) = (Math.Max(depth, before.Depth + 1), notVisited - 1);
            depths[at.Task] = (depth, notVisited);
            if (notVisited < 0)
            {
                VXDebug.LogError("任务排序失败!");
                return;
            }
            // Followers are queued only after the last prerequisite has arrived, since the depth
            // can still grow until then.
            if (notVisited > 0) continue;
            foreach (var next in task.next)
                if (tasks[next].table.garden_id == task.table.garden_id) queue.Enqueue((next, at.Task));
        }
        // Tasks not reached from the first one have no depth to sort by, so on a mismatch the list
        // keeps its old order.
        if (depths.Count != taskIds.Count)
        {
            VXDebug.LogError("任务排序结果数量和初始数量不一致!");
            return;
        }
        // ToList has to run before Clear, because the query reads taskIds lazily.
        var sorted = taskIds.OrderBy(id => depths[id].Depth).ToList();
        taskIds.Clear();
        taskIds.AddRange(sorted);
    }

    public void AddDayOfTask(TaskInfoBasis task)
    {
        var key = (task.table.region, task.Day);
        if (!days.TryGetValue(key, out var day)) days[key] = day = new();
        day.totalStars += task.table.consume_star;
        day.totalTasks++;
    }

    public void OnTaskComplete(TaskInfoBasis task)
    {
        // Nothing here remembers which tasks were counted, so a second call for the same task adds
        // its stars again.
        if (!days.TryGetValue((task.table.region, task.Day), out var day)) return;
        day.currStars += task.table.consume_star;
        day.currTasks++;
    }

    public void Reset()
    {
        foreach (var day in days.Values) day.currStars = day.currTasks = 0;
    }
}
