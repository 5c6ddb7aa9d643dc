/// <summary>An object that several tasks share, one after the other; each says how it looks before, during and after it.</summary>
/// <remarks>There are two kinds: some stand there always, others come with their first task and go with the last.</remarks>
public sealed class TaskInfoSharedPrefab(int prefabId)
{
    readonly List<(int Task, string Start, string Middle, string End)> stages = [];

    public readonly int prefabId = prefabId;

    /// <summary>The task to which it belongs now; -1 before the garden is entered.</summary>
    public int currId = -1;

    /// <summary>The object in the garden, of one that comes and goes.</summary>
    public SceneObject? prefabObject;

    public IEnumerable<int> taskIds => stages.Select(static stage => stage.Task);

    public int FirstTaskId => stages[0].Task;

    static TaskInfoAll Graph => TaskService.Instance.taskInfos;

    public void Add(int taskId, string start, string middle, string end) => stages.Add((taskId, start, middle, end));

    public bool IsOf(int taskId) => stages.Exists(stage => stage.Task == taskId);

    public void Reset() => (currId, prefabObject) = (-1, null);

    /// <summary>Somebody works on its first task, or has done it.</summary>
    public bool IsFirstTaskStart() => Graph.tasks.GetValueOrDefault(FirstTaskId)?.status is kTaskStatus.Running or kTaskStatus.Complete;

    public bool IsLastTaskComplete() => Graph.IsTaskComplete(stages[^1].Task, nameof(TaskInfoSharedPrefab));

    /// <summary>Goes to the first task that isn't done, or to the last of all.</summary>
    public void FindCurrent() => currId = stages.Find(static stage => !Graph.IsTaskComplete(stage.Task, nameof(FindCurrent))) is { Task: > 0 } open ? open.Task : stages[^1].Task;

    /// <summary>A task is done: the object goes on to the next.</summary>
    public void GoOn(int taskId)
    {
        var at = stages.FindIndex(stage => stage.Task == taskId);
        if (at < 0) return;
        currId = stages[Math.Min(at + 1, stages.Count - 1)].Task;
        TaskService.Instance.EventManager.RaiseEventOfPrefab(TaskEvents.TaskUpdate, prefabId, new EventArgsTaskUpdate(currId));
    }

    /// <summary>The animation that shows how far its task is; empty for none.</summary>
    public string CurrentState
    {
        get
        {
            if (Graph.tasks.GetValueOrDefault(currId) is not { } task || stages.Find(stage => stage.Task == currId) is not { Task: > 0 } stage) return "";
            return task.IsComplete ? stage.End : task.IsUnderWay ? stage.Middle : stage.Start;
        }
    }
}
