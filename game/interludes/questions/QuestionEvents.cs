using QmCore.Data;
using tbl;

// The player is asked something.

/// <summary>Which way does the story take? Three chapters lie on the table.</summary>
public sealed class FTaskObjectChooseChapter : Interlude
{
    [Authored(Required = true), RowOf(typeof(TableChapterChoose))] public int ChapterId { get; set; }

    protected override bool Ask()
    {
        Scripts.FireEvent("OpenChooseChapterPanel", ChapterId);
        return true;
    }
}

/// <summary>Which pieces would the player like to have on the board?</summary>
public sealed class FTaskObjectPieceTypeSelect : Interlude
{
    protected override bool Ask()
    {
        Scripts.FireEvent("OpenPieceTypeSelectPanel");
        return true;
    }
}

/// <summary>Some questions about the player's taste.</summary>
public sealed class FTaskObjectQuestionnaire : Interlude
{
    protected override bool Ask()
    {
        Scripts.FireEvent("OpenQuestionnairePanel");
        return true;
    }
}

/// <summary>One of three objects stands in the garden from now on.</summary>
public sealed class FTaskObjectSelectSkin : Interlude
{
    [Authored(Required = true), RowOf(typeof(TableTaskSkin))] public int taskID;

    /// <summary>Seconds that the old place is still seen.</summary>
    [Authored] public float waitTime;

    protected override bool Ask()
    {
        var item = TaskService.Instance.getTaskItemSelect(taskID);
        if (TableTaskSkinUtility.Instance.Get(taskID) is null || TaskObjectService.Instance is not { } garden) return false;
        TaskService.Instance.saveTaskSelectItem(taskID, item);
        Scripts.FireEvent("OnOpen3Choose1Panel", taskID, item, false, (int)(waitTime * 1000));
        var choices = garden.getTaskPrefabByTaskId(taskID);
        for (var i = 0; i < choices.Count; i++) choices[i].Get<PrefabAnimation>()?.Play(i == item - 1 ? PrefabAnimation.PARAMETER_SELECT : PrefabAnimation.PARAMETER_HIDE, 1);
        foreach (var old in garden.getTaskOldPrefabByTaskId(taskID)) old.Object.ActiveSelf = false;
        return true;
    }
}
