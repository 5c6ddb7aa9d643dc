using Nrbf;
using Pb;
using Protocol;
using tbl;

/// <summary>How far the player is with the tasks of the gardens.</summary>
[StoredName("VX.Game.Task.TaskProgress")]
public sealed class TaskProgress
{
    public int region = 1, day = 1;
    public List<int> curDayTasks = TasksOfDay(1), curDayCompleteTasks = [], tasks = [], completedTasks = [];
    public Dictionary<int, int> task_Item = [];   // chosen looks: the task, and 1, 2 or 3
    public int garden;
    public List<int> gardens = [];

    public static List<int> TasksOfDay(int day) => [.. TableTaskDayUtility.Instance.Get(day)?.TaskIds ?? []];

    /// <summary>The day of the story to which a task belongs; 0 for none.</summary>
    public static int DayOf(int task) => TableTaskDayUtility.Instance.Data.Values.LastOrDefault(day => day.TaskIds.Contains(task))?.id ?? 0;

    public void TaskSelectItem(int task, int slot) => task_Item[task] = slot;

    /// <summary>The object that the player has chosen in a task; 0 for none.</summary>
    public int getTaskItem(int task) => !task_Item.TryGetValue(task, out var slot) || TableTaskSkinUtility.Instance.Get(task) is not { } looks ? 0
        : slot switch { 2 => looks.skin2, 3 => looks.skin3, _ => looks.skin1 };

    /// <summary>Notes that a task is done. Only those of the same garden, region and day are kept: what leads to them tells the rest.</summary>
    public void CompletTask(int task)
    {
        tasks.Remove(task);
        if (completedTasks.Contains(task) || TableTaskUtility.Instance.Get(task) is not { } row) return;
        var place = PlaceOf(row);
        completedTasks.RemoveAll(done => TableTaskUtility.Instance.Get(done) is not { } other || PlaceOf(other) != place);
        completedTasks.Add(task);
        if (TasksOfDay(day).Contains(task) && !curDayCompleteTasks.Contains(task)) curDayCompleteTasks.Add(task);
    }

    static (int Garden, int Region, int Day) PlaceOf(TableTask row) => (row.garden_id, row.region, DayOf(row.id));
}

/// <summary>What is under way with one task.</summary>
[StoredName("VX.Game.Task.TaskState")]
public sealed class TaskState
{
    public int id;
    public long time = -1;   // when a timed task began, in ticks
    public byte selected, buy;
}

[StoredName("VX.Game.Task.TaskStates")]
public sealed class TaskStates
{
    public List<TaskState> states = [];

    public TaskState? GetTaskState(int id) => states.Find(state => state.id == id);

    /// <summary>Notes when a timed task began.</summary>
    public void SetTimeTask(int id, long time)
    {
        if (GetTaskState(id) is not { } state) states.Add(state = new TaskState { id = id });
        state.time = time;
    }

    public void RemoveTimeTask(int id) => GetTaskState(id)?.time = -1;
}

[StoredName("VX.Game.Task.TaskServiceData")]
public sealed class TaskServiceData
{
    public TaskProgress taskProgress = new();
    public TaskStates taskStates = new();
    public int lastFinishedTask, lastLevelWhenAcceptedTask;
    public int playGardenTransition;   // the garden that the player is still to be shown; 0 = none
}

public sealed class TaskServiceClientData(kDataLogicTag tag) : PulledRecord<TaskServiceData, GameQuestGetAllRsp>(
    tag, MSGID.CsGameQuestGetAllReq, new GameQuestGetAllReq { Uid = 1 }, "[TaskServiceServerData][OnRspAllTasks]")
{
    /// <summary>The task that was finished last. Without one the tasks here can't be right, and the next login takes the server's.</summary>
    public int LastFinishedTask
    {
        get => Data.lastFinishedTask;
        set
        {
            Data.lastFinishedTask = value;
            Save();
            if (value > 0) DataSyncController.Instance.SetForceLoginOnline(false);
            else DataSyncController.Instance.SetNeedUpdateData(true, (int)kUpdateDataReason.LastTask, "最后一个任务id有误 " + value);
        }
    }

    protected override void Take(GameQuestGetAllRsp reply, TaskServiceData old)
    {
        Data.lastFinishedTask = old.lastFinishedTask;
        Data.taskStates.states.AddRange(old.taskStates.states.Where(state => reply.Tasklist.Contains(state.id)));   // clocks that were paid run on
        var progress = Data.taskProgress;
        progress.tasks.AddRange(reply.Tasklist);
        if (reply.Tasklist.Count > 0) FindPlace(progress, reply.Tasklist[0]);
        foreach (var item in reply.Items) AddFinished(progress, item);
        progress.completedTasks = [.. progress.completedTasks.OrderBy(static id => TableTaskUtility.Instance.Get(id)!.garden_id).ThenBy(static id => id)];
    }

    /// <summary>The server takes the last of the finished tasks for the latest.</summary>
    public override void Upload(GamePlayerUploadReq player) => player.Tasks = new()
    {
        Tasklist = { Data.taskProgress.tasks },
        Items =
        {
            from task in Data.taskProgress.completedTasks.Union(Data.taskProgress.task_Item.Keys.Except(Data.taskProgress.tasks))   // choices of earlier days count, too
            orderby task == Data.lastFinishedTask
            select new QuestItem { QuestId = task, State = 1, SelectItem = LookOf(task) },
        },
    };

    int LookOf(int task) => TableTaskSkinUtility.Instance.Get(task) is not { } looks ? 0 : Data.taskProgress.task_Item.GetValueOrDefault(task) switch
    {
        1 => looks.skin1,
        2 => looks.skin2,
        3 => looks.skin3,
        _ => 0,
    };

    /// <summary>The first open task tells the day and the garden.</summary>
    static void FindPlace(TaskProgress progress, int task)
    {
        if (TableTaskDayUtility.Instance.Data.Values.FirstOrDefault(day => day.TaskIds.Contains(task)) is { } day)
            (progress.day, progress.curDayTasks) = (day.id, [.. day.TaskIds]);
        if (TableTaskUtility.Instance.Get(task) is not { } row)
        {
            VXDebug.LogError("taskInfo is null");
            return;
        }
        progress.garden = row.garden_id;
        progress.gardens = [.. Enumerable.Range(1, Math.Max(row.garden_id - 1, 0))];
    }

    static void AddFinished(TaskProgress progress, QuestItem item)
    {
        if (TableTaskUtility.Instance.Get(item.QuestId) is null)
        {
            VXDebug.LogError($"[TaskServiceServerData][OnRspAllTasks]服务端下发的任务，找不到任务配置： {item.QuestId}");
            return;
        }
        progress.completedTasks.Add(item.QuestId);
        if (progress.curDayTasks.Contains(item.QuestId)) progress.curDayCompleteTasks.Add(item.QuestId);
        if (item.SelectItem != 0 && TableTaskSkinUtility.Instance.Get(item.QuestId) is { } looks)
            progress.TaskSelectItem(item.QuestId, 1 + Array.IndexOf([looks.skin1, looks.skin2, looks.skin3], item.SelectItem));
    }
}
