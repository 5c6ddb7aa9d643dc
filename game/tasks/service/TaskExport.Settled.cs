using Lua;

// What scripts may ask for although it is settled: each has one answer, whatever the player has done.
public static partial class TaskExport
{
    /// <summary>Tasks need no connection.</summary>
    public static bool IsTaskOffline() => true;

    /// <summary>See <see cref="LuaIsFirstTaskCompleted"/>, which looks.</summary>
    public static bool IsFirstTaskCompleted() => false;

    /// <summary>Nothing waits for the end of a task's scene: npc and new are 0.</summary>
    public static LuaTable GetProcessEventWhenTaskCinematicFinish(int taskId) => new() { ["npc"] = 0, ["new"] = 0 };

    /// <summary>See <see cref="GetTaskRewards"/>, which names the group.</summary>
    public static LuaTable GetTaskMixedRewards(int taskId) => new();

    public static bool HasRelatedWorkspaces(int taskId) => false;
    public static void GetRelatedWorkspaces(int taskId, LuaTable table) { }
}
