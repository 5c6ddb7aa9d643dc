/*
 * Builds the whole graph from the task table in one run of the constructor. Each row becomes a
 * node, Link joins nodes to their prerequisites and forms groups, AddToGarden sorts them into
 * gardens and days, and AddObjects attaches objects and characters. The passes run in this order
 * because each needs what an earlier one filled in: followers for the gardens, the sorted list for
 * the objects.
 */
using System.Numerics;
using System.Text.Json;
using tbl;

// From the tables to the graph. A mistake in a row is told and costs only what depends on it.
public sealed partial class TaskInfoAll
{
    public TaskInfoAll()
    {
        foreach (var row in TableTaskUtility.Instance.Data.Values)
        {
            tasks[row.id] = new TaskInfoBasis(row);
            if (row.id == TaskService.LAST_TASK_ID) break;   // what stands behind it is not told yet
        }
        // A prerequisite may stand further down in the table, so linking waits until all nodes
        // exist. AddToGarden in turn reads next, which is complete only after the last Link.
        foreach (var task in tasks.Values) Link(task);
        foreach (var task in tasks.Values) AddToGarden(task);
        // AddToGarden makes a garden even when AddTask refuses the task, and an empty one has no
        // task from which Sort could start.
        foreach (var garden in gardens.Values.Where(static garden => garden.taskIds.Count > 0))
        {
            garden.Sort(tasks);
            // Goes by the sorted list, so objects shared by several tasks receive them in that
            // order.
            foreach (var id in garden.taskIds) AddObjects(tasks[id]);
        }
    }

    void Link(TaskInfoBasis task)
    {
        if (task.prev is [var only] && only == task.taskId)
        {
            VXDebug.LogError($"[TaskInfoAll]任务表配置错误！前置任务id不能为当前任务id！任务ID: {task.taskId}");
            return;
        }
        foreach (var id in task.prev)
        {
            if (tasks.GetValueOrDefault(id) is { } before) before.next.Add(task.taskId);
            else VXDebug.LogError($"[TaskInfoAll]任务表配置错误！不存在前置任务 {task.taskId} {task.table.prev_task}");
        }
        if (task.prev is [var leader] && tasks.GetValueOrDefault(leader) is { } first && first.table.group_id == task.table.group_id) Group(first, task);
    }

    /// <summary>A chain of tasks with one group's number forms it.</summary>
    void Group(TaskInfoBasis first, TaskInfoBasis task)
    {
        var id = task.table.group_id;
        if (!groups.TryGetValue(id, out var group))
        {
            // The first task is counted here, where the group is made, and the follower below.
            // Linked in the order 11, 12, 13, the pair 11 and 12 gives 2, then 12 with 13 gives 3.
            groups[id] = first.group = group = new TaskInfoGroup(id);
            group.totalCount++;
        }
        task.group = group;
        group.totalCount++;
    }

    void AddToGarden(TaskInfoBasis task)
    {
        if (!gardens.TryGetValue(task.table.garden_id, out var garden)) gardens[task.table.garden_id] = garden = new TaskInfoGarden();
        garden.AddTask(tasks, task);
        if (!task.Is(kTaskCategory.Day | kTaskCategory.Region)) garden.AddDayOfTask(task);
        // A task with no follower on its own day ends that day, and one with no followers at all
        // passes too. Where several qualify, the one later in the table wins.
        if (task.next.TrueForAll(next => tasks[next].Day != task.Day)) dayOfLastTaskIds[task.Day] = task.taskId;
    }

    void AddObjects(TaskInfoBasis task)
    {
        var row = task.table;
        if (row.always_obj > 0)
        {
            task.always = Shared(alwaysPrefabs, row.always_obj);
            task.always.Add(task.taskId, row.always_obj_start_status, row.always_obj_middle_status, row.always_obj_end_status);
        }
        if (row.temp_obj != "") AddTemps(task);
        foreach (var entry in row.task_npc_create.Split(';', StringSplitOptions.RemoveEmptyEntries)) AddNpc(task, entry.Split(':', StringSplitOptions.RemoveEmptyEntries));
        task.npcDestroys.AddRange(TaskLists.Numbers(row.task_npc_destroy).Where(static id => id > 0));
    }

    static TaskInfoSharedPrefab Shared(OrderedDictionary<int, TaskInfoSharedPrefab> all, int prefabId)
    {
        if (!all.TryGetValue(prefabId, out var shared)) all[prefabId] = shared = new TaskInfoSharedPrefab(prefabId);
        return shared;
    }

    void AddTemps(TaskInfoBasis task)
    {
        try
        {
            foreach (var entry in JsonDocument.Parse(task.table.temp_obj).RootElement.EnumerateArray())
            {
                // Reading the id as text accepts both 7 and "7". If an entry fails, those before
                // it stay attached and the rest of the list is dropped.
                var temp = Shared(tempPrefabs, int.Parse(entry.GetProperty("id").ToString()));
                temp.Add(task.taskId, State("start"), State("middle"), State("end"));
                task.temps.Add(temp);

                string State(string when) => entry.TryGetProperty(when, out var state) ? state.ToString() : "";
            }
        }
        catch (Exception failure) when (failure is JsonException or InvalidOperationException or KeyNotFoundException or FormatException or OverflowException)
        {
            VXDebug.LogError($"临时物件 {task.taskId} json格式有误 {task.table.temp_obj} {failure}");
        }
    }

    /// <param name="entry">The character, then perhaps a place: "x,y,z", or "x,y" for 0 as the last.</param>
    static void AddNpc(TaskInfoBasis task, string[] entry)
    {
        if (entry is not [var id, .. var place] || TaskLists.Numbers(id) is not [>= 1 and var character]) return;
        var at = place is [var text, ..] ? text.Split(',', StringSplitOptions.RemoveEmptyEntries) : [];
        // NaN marks a part that can't be read. The character is still added, only without a place:
        // "12:3,4" puts character 12 at (3, 4, 0), while "12:3,b" logs an error and gives null.
        var numbers = at.Select(static part => float.TryParse(part, out var number) ? number : float.NaN).ToArray();
        if (numbers.Any(float.IsNaN)) VXDebug.LogError($"The place \"{place[0]}\" of the character {character} in the task {task.taskId} needs three numbers.");
        task.npcCreates.Add(new(character, numbers switch
        {
            _ when numbers.Any(float.IsNaN) => null,
            [var x, var y] => new Vector3(x, y, 0),
            [var x, var y, var z] => new Vector3(x, y, z),
            _ => null,
        }));
    }
}
