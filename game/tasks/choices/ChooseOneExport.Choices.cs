using Lua;
using tbl;

// Tasks in which the player chooses one of three objects: in the middle of the scene, and later by holding the chosen one.
public static partial class ChooseOneExport
{
    sealed class Choice
    {
        public int Index = 1;
    }

    /// <summary>What the player has tried on last in the garden, 1 to 3.</summary>
    public static int ChooseIndex => PerWorld<Choice>.Current.Index;

    static TaskService Tasks => TaskService.Instance;

    /// <summary>Fills in a list of the three: name, icon, index, and "object", a row of <see cref="TableTaskPrefab"/>.</summary>
    public static void LuaGetTaskSkin(int taskID, LuaTable newTable)
    {
        if (TableTaskSkinUtility.Instance.Get(taskID) is not { } row)
        {
            VXDebug.LogError("LuaGetTaskSkin 任务id不存在");
            return;
        }
        foreach (var (name, icon, thing) in new[] { (row.name1, row.icon1, row.skin1), (row.name2, row.icon2, row.skin2), (row.name3, row.icon3, row.skin3) })
        {
            var entry = new LuaTable();
            entry.Set("name", name);
            entry.Set("icon", icon);
            entry.Set("object", thing);
            entry.Set("index", newTable.ArrayLength + 1);
            newTable.Set(newTable.ArrayLength + 1, entry);
        }
    }

    /// <inheritdoc cref="TaskObjectService.createChooseItem"/>
    public static void LuaChooseOneCreateNewPrefab(int taskID) => TaskObjectService.Instance?.createChooseItem(taskID);

    /// <summary>Tries one of the three on, 1 to 3.</summary>
    public static void LuaSetChooseIndexInCinematic(int taskId, int curIndex) => TaskObjectService.Instance?.ShowChoice(taskId, curIndex, PrefabAnimation.PARAMETER_SELECT);

    /// <summary>The same in the garden, where <see cref="LuaExitChooseOneInScene"/> ends it.</summary>
    public static void LuaSetChooseIndexInScene(int taskId, int curIndex)
    {
        PerWorld<Choice>.Current.Index = curIndex;
        LuaSetChooseIndexInCinematic(taskId, curIndex);
    }

    /// <summary>The player has chosen in the scene of a task, which goes on; or has chosen none, and the scene is given up.</summary>
    /// <param name="millisecondsDelay">How long the old place is still seen.</param>
    public static void LuaExitChooseOneInCinematic(bool isSave, int curIndex, int millisecondsDelay)
    {
        var (task, story) = (Tasks.currentTaskId, GameCinematicService.Instance);
        if (!isSave)
        {
            story.StopSequence(story.MainCinematicId, task);
            TaskObjectService.Instance?.KeepChoice(task, 0);
            TaskObjectService.PlayAnimation(task, isOld: true, PrefabAnimation.PARAMETER_ENTRY);
            return;
        }
        Tasks.saveTaskSelectItem(task, curIndex);
        story.Resume(story.MainCinematicId);
        if (TaskObjectService.Instance is { } garden) garden.StartRoutine(garden.Reveal(task, curIndex, millisecondsDelay / 1000f));
    }

    /// <summary>The player has looked at the three in the garden. The others go.</summary>
    /// <param name="isSave">He has taken the one that he tried on last.</param>
    public static void LuaExitChooseOneInScene(bool isSave, int taskId)
    {
        var before = Tasks.getTaskItemSelect(taskId);
        if (isSave && ChooseIndex != before) Tasks.saveTaskSelectItem(taskId, ChooseIndex);
        var kept = isSave ? ChooseIndex : Math.Max(before, 1);
        TaskObjectService.Instance?.ShowChoice(taskId, kept);
        TaskObjectService.Instance?.KeepChoice(taskId, kept);
    }
}
