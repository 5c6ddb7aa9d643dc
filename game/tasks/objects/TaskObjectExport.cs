/// <summary>What tasks put into the garden, for scripts.</summary>
public static partial class TaskObjectExport
{
    static EventManager Events => TaskService.Instance.EventManager;

    public static void LuaCreateOldTaskObjects(int taskId) => TaskObjectService.Instance?.LuaCreateOldTaskObjects(taskId);

    /// <summary>Takes away what a task has replaced.</summary>
    public static void LuaDestroyOldTaskObjects(int taskId) => TaskObjectService.Instance?.LuaDestroyOldTaskObjects(taskId);

    /// <summary>Brings all that the scene of a task needs. "OnTaskPrefabObjectsComplete" follows with the same values.</summary>
    /// <param name="cinematicPurpose">What the scene is for: 2 a task, 3 the first task of a garden.</param>
    public static async void CreateTaskPrefabObjectsWhenTaskStart(int taskId, int cinematicPurpose, bool replay)
    {
        try
        {
            var isFirst = TaskService.Instance.taskInfos.gardens.GetValueOrDefault(GardenService.Instance.CurrentSelectedGardenId)?.FirstTaskId == taskId;
            MendedPlace.Show(taskId, isMended: true);
            if (!isFirst) await TaskObjectService.LuaCreateNewNpcTaskObjects(taskId);
            TaskObjectService.Instance?.LuaCreateNewTaskObjects(taskId, true);
            TaskObjectService.Instance?.LuaTryCreateTempPrefabs(taskId);
        }
        catch (Exception failure)
        {
            Log.Exception(failure);   // the scene plays without what is missing
        }
        LuaService.Instance.FireEvent("OnTaskPrefabObjectsComplete", taskId, cinematicPurpose, replay);
    }

    /// <summary>The scene of a task is over or given up: what was only there for it goes.</summary>
    public static void OnTaskCancelOrComplete(int taskId, bool completed)
    {
        TaskObjectService.LuaDestroyNewNpcTaskObjects(taskId, completed);
        TaskObjectService.Instance?.LuaTryDestroyTempPrefabs(taskId);
        if (completed) GameEventManager.Instance.RaiseEvent(GameEventDefine.OnTaskCinematicCompleted);
        else
        {
            MendedPlace.Show(taskId, isMended: false);
            TaskObjectService.Instance?.LuaDestroyNewTaskObjects(taskId);
            TaskObjectService.Instance?.KeepChoice(taskId, 0);
            TaskObjectService.PlayAnimation(taskId, isOld: true, PrefabAnimation.PARAMETER_ENTRY);   // the scene may have hidden it
        }
    }

    /// <inheritdoc cref="TaskObjectService.Admire"/>
    public static void Admire(int taskId, float seconds) => TaskObjectService.Instance?.Admire(taskId, seconds);

    /// <inheritdoc cref="TaskObjectService.LookTowards"/>
    public static void LookTowards(int taskId) => TaskObjectService.Instance?.LookTowards(taskId);

    /// <inheritdoc cref="TaskObjectService.RefreshTaskStatus"/>
    public static void RefreshTaskStatus(int taskId) => TaskObjectService.RefreshTaskStatus(taskId);

    /// <summary>The same as when the player holds an object: its looks can be chosen.</summary>
    public static void OfferSkins(int taskId, int prefabId) => TaskObjectService.Instance?.OnSelect(taskId, prefabId);

    /// <summary>The chosen object tries a look on.</summary>
    public static void PreviewTaskSkin(int skinId) => TaskObjectService.Instance?.OnPreviewSkin(skinId);

    /// <summary>The chosen object goes back to the look that it had.</summary>
    public static void CancelTaskSkin() => TaskObjectService.Instance?.OnCancelSkin();

    /// <summary>The player takes a look for an object.</summary>
    public static void SelectSkin(int skinId, int prefabId) => TaskObjectService.Instance?.OnSkinTaskRefresh(prefabId, skinId);

    /// <summary>Nothing is left to confirm: <see cref="SelectSkin"/> has taken the look.</summary>
    public static void ConfirmTaskSkin() { }

    /// <summary>The panel with the looks leaves: no other object can be chosen until it is gone.</summary>
    public static void HideTaskSkinTweenBegin() => TaskObjectService.Instance?.CanSelect = false;

    /// <param name="prefabId">Taken for the callers' convenience.</param>
    /// <inheritdoc cref="TaskObjectService.HideTaskSkinTweenEnd"/>
    public static void HideTaskSkinTweenEnd(int prefabId, int taskId, bool cancel) => TaskObjectService.Instance?.HideTaskSkinTweenEnd(taskId, cancel);

    /// <inheritdoc cref="TaskObjectService.OnSelectWhenCompleteTask"/>
    public static void OnSelectWhenCompleteTask(int taskId, int sequenceId) => TaskObjectService.Instance?.OnSelectWhenCompleteTask(taskId, sequenceId);

    /// <summary>What was made in a timed task was taken: objects that it shares with others look again.</summary>
    public static void LuaOnTimeTaskEnd(int taskId) => Events.RaiseEventOfCommon(TaskEvents.AnimationRefreshStatusOfAll, new EventArgsCommonAnimatonRefreshStatus(taskId));

    /// <summary>Somebody works in the garden for a while.</summary>
    /// <param name="npcId">Taken for the callers' convenience, like the friend.</param>
    /// <param name="preview">Only shows how it would be, until <see cref="ShowAllNoneLaborNPCs"/>.</param>
    public static void LaborNPC(int npcId, int prefabId, int aiGroup, float x, float y, float z, bool preview, string friendId) =>
        TaskObjectService.LaborNPC(prefabId, aiGroup, new(x, y, z), preview);

    /// <inheritdoc cref="LaborNPC"/>
    public static void DestroyLaborNPC(int npcId, int prefabId, bool preview, string friendId) => TaskObjectService.DestroyLaborNPC(prefabId, preview);

    /// <inheritdoc cref="LaborNPC"/>
    public static void LaborNPCReward(int npcId, int prefabId, int aiGroup, float x, float y, float z, string friendId) =>
        TaskObjectService.LaborNPCReward(prefabId, aiGroup, new(x, y, z));

    /// <summary>Whose garden it is, as the operations for workers take it.</summary>
    public static string GetCurrGardenOwnderId() => GardenExport.LuaGetCurrGardenOwerId();

    /// <summary>0 for a text that names nobody.</summary>
    public static ulong ParseFriendId(string friendId) => ulong.TryParse(friendId, out var id) ? id : 0;

    public static void HideAllNoneLaborNPCs() => NPCHolders.Instance.EnterLaborPreview();
    public static void ShowAllNoneLaborNPCs() => NPCHolders.Instance.ExitLaborPreview();

    public static void OnNPCWorkspaceChange() => GameEventManager.Instance.RaiseEvent(GameEventDefine.OnNPCWorkspaceChange, new GameEventDefine.NPCWorkspaceChangeEventArgs());

    /// <summary>Shows an object or a character by itself, for whoever makes it.</summary>
    /// <param name="id">A row of <see cref="tbl.TableTaskPrefab"/>.</param>
    public static void LoadObjectForId(int id)
    {
        if (tbl.TableTaskPrefabUtility.Instance.Get(id) is not { } row) VXDebug.LogError("tableData is null");
        else if (row.canSuit == 1) MakeUpService.Instance.GetMakeUpCharacterSyn(id);
        else if (ResManagerPrefabObject.LoadDynamicProps(row.prefab)?.Copy() is null) VXDebug.LogError("objInst is null");
    }
}
