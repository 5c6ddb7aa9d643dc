using Lua;

// For developers. In the players' game none of this does anything.
public static partial class TaskExport
{
    const int GmOpensTask = 7;

    /// <summary>Fills in a list of all tasks: id, name and region.</summary>
    public static void LuaGMGetAllTaskTables(LuaTable table)
    {
        foreach (var task in Graph.tasks.Values)
        {
            var entry = new LuaTable();
            entry.Set("id", task.taskId);
            entry.Set("name", task.table.name);
            entry.Set("region", task.table.region);
            table.Set(table.ArrayLength + 1, entry);
        }
    }

    /// <summary>The player stands before the task; -1 is the first of all.</summary>
    public static void SetTaskProgressForGM(int taskId) => Jump(taskId == -1 ? TaskService.INIT_TASK_ID : taskId, null);

    /// <summary>The same, with the stars for it, and its scene begins.</summary>
    public static void GmStartTask(int taskId)
    {
        if (Jump(taskId, () => Service.StartTask(taskId, true))) PlayerController.Instance.GMAddStar(Graph.tasks[taskId].table.consume_star);
    }

    static bool Jump(int taskId, Action? then)
    {
        if (!Service.JumpTo(taskId, then)) return false;
        TaskGM.Await();
        return PlayerDataService.RequestGm(GmOpensTask, taskId);
    }

    /// <inheritdoc cref="TaskService.GmAllTaskSwitchSkin"/>
    public static void GmAllTaskSwitchSkin(int slot) => Service.GmAllTaskSwitchSkin(Math.Clamp(slot, 1, 3));
}
