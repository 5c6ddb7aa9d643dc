using System.Numerics;
using tbl;

public enum kTaskStatus { Running = 1, Complete, Uncomplete }

/// <summary>Where the clock of a timed task stands.</summary>
public enum kTimeTaskStatus { None = 1, Uncomplete, Running, Confirm, Complete }

[Flags]
public enum kTaskCategory { None = 0, Day = 1, Region = 2, Skin = 1024 }

/// <summary>A character that a task brings into the garden.</summary>
/// <param name="initPos">None leaves the character where it comes.</param>
public sealed record TaskInfoNpcCreate(int prefabId, Vector3? initPos);

/// <summary>A task, what stands before and after it, and how far the player is with it.</summary>
public sealed class TaskInfoBasis
{
    public readonly TableTask table;

    /// <summary>The tasks that must be done before it, and those that wait for it.</summary>
    public readonly List<int> prev, next = [];

    /// <summary>Objects that it shares with other tasks.</summary>
    public TaskInfoSharedPrefab? always;
    public readonly List<TaskInfoSharedPrefab> temps = [];

    public readonly List<TaskInfoNpcCreate> npcCreates = [];
    public readonly List<int> npcDestroys = [];
    public TaskInfoGroup? group;

    public kTaskStatus status;
    public kTimeTaskStatus statusTimeTask;

    /// <summary>Seconds left on the clock, and when it ends.</summary>
    public float remainTime;
    public DateTime endTime;

    public TaskInfoBasis(TableTask row)
    {
        table = row;
        prev = TaskLists.Numbers(row.prev_task);
        Day = TaskProgress.DayOf(row.id);
        Reset();
    }

    public int taskId => table.id;

    /// <summary>The day of the story; 0 outside of all.</summary>
    public int Day { get; }

    public bool IsTimeTask => table.task_time > 0;
    public bool IsComplete => status == kTaskStatus.Complete;

    /// <summary>Somebody works on it, or is done and waits for the player.</summary>
    public bool IsUnderWay => IsTimeTask && statusTimeTask is kTimeTaskStatus.Running or kTimeTaskStatus.Confirm;

    /// <summary>What it adds to the garden.</summary>
    public IEnumerable<int> NewObjects =>
        new[] { table.new_obj_1, table.new_obj_2, table.new_obj_3, table.new_obj_4, table.new_obj_5, table.new_obj_6 }.Where(static id => id > 0);

    /// <summary>Its objects that have looks to choose from.</summary>
    public IEnumerable<int> prefabIdsOfSkin =>
        (always is null ? NewObjects : NewObjects.Prepend(always.prefabId)).Where(TaskService.Instance.taskPrefabs.IsPrefabWithSkin);

    /// <summary>The object whose look is all that the task is about; 0 for other tasks.</summary>
    public int prefabIdOfSkin => Is(kTaskCategory.Skin) ? prefabIdsOfSkin.FirstOrDefault() : 0;

    public bool Is(kTaskCategory category) => ((kTaskCategory)table.task_type & category) != 0;

    /// <summary>The player has not begun.</summary>
    public void Reset()
    {
        status = kTaskStatus.Uncomplete;
        statusTimeTask = IsTimeTask ? kTimeTaskStatus.Uncomplete : kTimeTaskStatus.None;
        SetRemaining(table.task_time);
    }

    public void SetRemaining(float seconds) => (remainTime, endTime) = (seconds, TimeUtil.Now.AddSeconds(seconds));
}

/// <summary>Tasks that follow each other and count as one.</summary>
public sealed class TaskInfoGroup(int id)
{
    public readonly int id = id;
    public int totalCount, currCount;
}

/// <summary>The lists in the columns of the task tables.</summary>
static class TaskLists
{
    /// <summary>The numbers between semicolons. What is none is reported and left out.</summary>
    public static List<int> Numbers(string? text, char separator = ';')
    {
        var numbers = new List<int>();
        foreach (var part in (text ?? "").Split(separator, StringSplitOptions.RemoveEmptyEntries))
        {
            if (int.TryParse(part, out var number)) numbers.Add(number);
            else VXDebug.LogError($"\"{part}\" in \"{text}\" of the task tables is no number.");
        }
        return numbers;
    }
}
