/*
 * Checks that the current task is a dressing task with a known clothing row, opens the dressing
 * room for that row's character, then hands the scripts a table describing what is on offer. Both
 * checks come before anything opens, so a refused task leaves no room behind.
 */
using Lua;
using tbl;

/// <summary>In a task of the story the player dresses somebody; the scene waits.</summary>
public sealed class FTaskObjectSelectMakeUp : Interlude
{
    const int Dressing = 3;   // among the kinds of tasks

    /// <summary>The character talks about it meanwhile: a row of <see cref="DialogueGroup"/>.</summary>
    [Authored] public bool isRole;
    [Authored] public int DialogueGourpId;

    protected override bool IsGuarded => true;

    protected override bool Ask()
    {
        if (CurrentTask is not { task_type: Dressing, clothingTaskId: not 0 } task)
        {
            VXDebug.LogError($"task_type or clothingTaskId error {CurrentTask?.task_type} {CurrentTask?.clothingTaskId}");
            return false;
        }
        if (ClothingTaskUtility.Instance.Get(task.clothingTaskId) is not { } row)
        {
            VXDebug.LogError("clothingTaskConfig is null id:" + task.clothingTaskId);
            return false;
        }
        // Pieces chosen later are then viewed through their cameraType, not cameraTypeFree.
        MakeUpService.Instance.IsFree = false;
        // The row's taskId names the character to dress, while the task's clothingTaskId names the
        // row. The room is loaded before the event, so script handlers can already reach it.
        MakeUpService.Instance.LoadMakeUpBaseObjForCharacterId(row.taskId, row.idle, true);
        Scripts.FireEvent(isRole ? "OnOpenMakeUpRoleSystem" : "OnOpenMakeUpSystem", Describe(row, task.clothingTaskId));
        return true;
    }

    LuaTable Describe(ClothingTask row, int id)
    {
        var place = new LuaTable();
        // Lua arrays count from 1: the values 5 and 7 become place[1] = 5 and place[2] = 7.
        foreach (var number in row.effectPos) place[place.ArrayLength + 1] = number;
        // Here "id" is the character and "taskId" the clothing row. An unknown clothing type gives
        // bigType 0.
        return new LuaTable
        {
            ["id"] = row.taskId, ["data"] = MakeUpService.GetClothingConfigsForType(row.type, row.clothingIds) ?? LuaValue.Nil, ["isMakeUp"] = row.isMakeUp,
            ["camearaAnimation"] = row.camearaAnimation, ["bgAnimation"] = row.camearaBg, ["bgAnimationStar"] = row.cameraBgStar, ["characterAnimation"] = row.characterAnimation,
            ["otherThings"] = row.otherThings, ["otherThingsTime"] = row.otherThingsTime, ["taskId"] = id, ["otherThingsEffect"] = row.otherThingsEffect, ["effectPos"] = place,
            ["bigType"] = ClothingTypeUtility.Instance.Get(row.type)?.bigType ?? 0, ["profle"] = MakeUpService.Instance.GetProfleInfoNames(row.taskId),
            ["isRole"] = isRole ? 1 : 0, ["groupID"] = DialogueGourpId,
        };
    }

    protected override void OnFinish()
    {
        Scripts.FireEvent("OnLevelUI");
        base.OnFinish();
    }
}
