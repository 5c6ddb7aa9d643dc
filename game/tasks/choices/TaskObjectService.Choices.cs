using System.Collections;
using tbl;

// Tasks in which the player chooses one of three objects.
public sealed partial class TaskObjectService
{
    /// <summary>The objects to choose from that stand in the garden.</summary>
    public List<Transform> getTaskPrefabByTaskId(int taskId) => Placed(TaskService.ChoicesOf(taskId));

    /// <summary>What the task takes away, as far as it still stands there.</summary>
    public List<Transform> getTaskOldPrefabByTaskId(int taskId) => Placed(Find(taskId)?.table.old_obj_list);

    /// <summary>The object of a row that stands in the garden.</summary>
    public Transform? GetTableTaskPrefabById(int id)
    {
        if (TableTaskPrefabUtility.Instance.Get(id) is { } row) return GetPrefab(row);
        VXDebug.LogError("物件表没有配！！！！" + id);
        return null;
    }

    List<Transform> Placed(IEnumerable<int>? prefabIds) => [.. Known(prefabIds).Select(prefab => GetPrefab(prefab.table)).OfType<Transform>()];

    /// <summary>Brings the objects to choose from; those that come now are hidden until the player looks at them.</summary>
    public void createChooseItem(int taskId)
    {
        if (Find(taskId) is not { } task) return;
        foreach (var prefab in Known(TaskService.ChoicesOf(taskId)))
        {
            if (GetPrefab(prefab.table) is not null) continue;
            loader.Load(task, prefab, kPrefabObject.New, immediate: true);
            GetPrefab(prefab.table)?.Get<PrefabObject>()?.PlayAnimation(PrefabAnimation.PARAMETER_HIDE);
        }
    }

    /// <summary>Takes away those that were not chosen.</summary>
    /// <param name="slot">The chosen one, 1 to 3; 0 for none.</param>
    public void KeepChoice(int taskId, int slot)
    {
        var choices = TaskService.ChoicesOf(taskId);
        for (var i = 0; i < choices.Length; i++)
            if (i != slot - 1) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.Destroy, choices[i]);
        OnChanged();
    }

    /// <summary>The chosen one comes up where the old things were.</summary>
    public IEnumerator Reveal(int taskId, int slot, float seconds)
    {
        if (seconds > 0)
        {
            ShowChoice(taskId, 0);
            yield return Wait.Seconds(seconds);
        }
        KeepChoice(taskId, slot);
        LuaDestroyOldTaskObjects(taskId);
        if (TaskService.ChoicesOf(taskId) is { Length: > 0 } choices && GetTableTaskPrefabById(choices[slot - 1]) is { } chosen) Appear(chosen, choices[slot - 1], PrefabAnimationEngine.ComesUp);
    }

    /// <summary>An object comes up, with the effect that its row names.</summary>
    public static void Appear(Transform placed, int prefabId, string animation, float speed = 1, bool hasEffect = true)
    {
        placed.Object.ActiveSelf = true;
        placed.Get<PrefabAnimation>()?.Play(animation, speed);
        if (!hasEffect || TableTaskPrefabUtility.Instance.Get(prefabId) is not { born_effect: >= 1 and var effect }) return;
        placed.Object.GetOrAdd<UIEffectController>().PlayEffect(effect);
    }

    /// <summary>Shows one of the three as if it were chosen.</summary>
    /// <param name="slot">Its place, 1 to 3; 0 hides all.</param>
    /// <param name="animation">What it does there.</param>
    public void ShowChoice(int taskId, int slot, string animation = PrefabAnimation.PARAMETER_ENTRY)
    {
        var choices = TaskService.ChoicesOf(taskId);
        for (var i = 0; i < choices.Length; i++)
            if (TableTaskPrefabUtility.Instance.Get(choices[i]) is { } row) GetPrefab(row)?.Get<PrefabObject>()?.PlayAnimation(i == slot - 1 ? animation : PrefabAnimation.PARAMETER_HIDE);
    }
}
