using Pb;
using Protocol;
using tbl;
using static GameEventDefine;

// Looks of objects, and tasks in which the player chooses one of three.
public sealed partial class TaskService
{
    bool mNeedChangeSkins;

    /// <summary>Something has changed that looks may wait for: they are looked at once, at the end of the frame.</summary>
    public void SetNeedChangeSkins(GameEventArgs? args = null) => mNeedChangeSkins = true;

    void OnSkinsChange()
    {
        if (skins.OnConditionChange()) LuaService.Instance.FireEvent("OnBagSkinsReddotChange");
        LuaService.Instance.FireEvent("OnBagSkinsReddotRefresh");
    }

    /// <summary>Some looks were free before they had to be earned. Whoever wears one keeps it.</summary>
    void KeepWornLooks()
    {
        foreach (var worn in SkinClientData.Data.prefabSkins.ToArray())
            if (skins.skinsInBag.TryGetValue(worn.selectedSkinId, out var item) && SkinClientData.UnlockSkin(worn.selectedSkinId) && !TaskInfoSkinExAll.HasItem(item))
                PlayerController.Instance.AddItemWithResult(item, 1, PlayerDataOpType.Task);
    }

    /// <summary>The player has chosen a look for an object; 0 is the one that it has from the start, unless another was chosen.</summary>
    public void OnSkinTaskRefresh(int prefabId, int skinId)
    {
        if (skinId == 0 && SkinClientData.GetSelectedSkinId(prefabId) != 0) return;
        if (skinId == 0) skinId = taskPrefabSkins.GetDefaultSelectedSkinId(prefabId);
        if (skins.skinsInBag.ContainsKey(skinId) && SkinClientData.SkinReddoted(skinId)) LuaService.Instance.FireEvent("OnBagSkinsReddotChange");
        SkinClientData.OnSkinSelected(prefabId, skinId);
    }

    /// <summary>The look that the object has now.</summary>
    public int SkinOf(int prefabId) => SkinClientData.GetSelectedSkinId(prefabId) is > 0 and var chosen ? chosen : taskPrefabSkins.GetDefaultSelectedSkinId(prefabId);

    /// <summary>A task that is only about a look needs no scene: choosing is doing it.</summary>
    public bool StartSkinTask(int taskId)
    {
        var task = taskInfos.tasks[taskId];
        PlayerController.Instance.UIStar = PlayerController.Instance.Star - task.table.consume_star;
        if (task.IsTimeTask) PlayerController.Instance.AddStar(-task.table.consume_star, PlayerDataOpType.Task);
        else
        {
            ClientData.LastFinishedTask = taskId;
            SetTaskDataComplete(taskId, true);
            TaskServiceServerData.ReqTaskCompleteOffline(task, currentTasks);
            mNeedChangeSkins = true;
        }
        GameEventManager.Instance.RaiseEvent(SKINTASK_SERVEROK, new SkinTaskServerOkEventArgs());
        return true;
    }

    /// <summary>The objects between which the player chooses in a task; none for other tasks.</summary>
    public static int[] ChoicesOf(int taskId) => TableTaskSkinUtility.Instance.Get(taskId) is { } row ? [row.skin1, row.skin2, row.skin3] : [];

    public static bool isThreeChooseItem(int taskId, int prefabId) => ChoicesOf(taskId).Contains(prefabId);

    /// <summary>The object that was chosen; 0 for none.</summary>
    public int getTaskItemConfigSelect(int taskId) => Progress.getTaskItem(taskId);

    /// <summary>The place of the chosen one, 1 to 3; the first as long as nothing is chosen.</summary>
    public int getTaskItemSelect(int taskId)
    {
        if (ChoicesOf(taskId) is { Length: > 0 } choices) return Math.Max(Array.IndexOf(choices, getTaskItemConfigSelect(taskId)), 0) + 1;
        VXDebug.LogError($"皮肤表没有配！！！！{taskId}");
        return 0;
    }

    /// <param name="slot">The place of the chosen one, 1 to 3.</param>
    public void saveTaskSelectItem(int taskId, int slot)
    {
        if (slot <= 0) return;
        NetworkTalker.Instance.SendOffline((int)MSGID.CsGameQuestChangeItemReq, new GameQuestChangeItemReq { QuestId = taskId, SelectItem = slot });
        Progress.TaskSelectItem(taskId, slot);
        ClientData.Save();
    }
}
