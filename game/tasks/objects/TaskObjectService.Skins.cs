using System.Collections;
using System.Numerics;

// How the player chooses a look for an object: it tries looks on until one is taken or the choice is given up.
public sealed partial class TaskObjectService
{
    const int None = -1;

    int mSelectedTaskId = None, mSelectedPrefabId = None, mSelectedSkinId = None;
    int mResumeSequenceID = None;   // a scene that waits for the choice
    bool mPreSelect;

    /// <summary>Another object can be chosen; not while the panel with the looks is leaving.</summary>
    public bool CanSelect { private get; set; } = true;

    public bool IsInSelect() => mSelectedSkinId > 0;

    /// <summary>A finger rests on an object: a hint shows that holding on does something.</summary>
    public void OnPreSelectBegin(Vector3 worldPos)
    {
        var place = ConvertWorldPosFromIsoToUI(worldPos);
        mPreSelect = true;
        LuaService.Instance.FireEvent("PreSelectPrefabObjectBegin", place.X, place.Y, 0);
        TimerManager.Instance.TimerStart(OnPreSelectBeginOverTime, null, due: 1, period: 0);
    }

    void OnPreSelectBeginOverTime(object? state) => OnPreSelectEnd();

    public void OnPreSelectEnd()
    {
        if (!mPreSelect) return;
        mPreSelect = false;
        LuaService.Instance.FireEvent("PreSelectPrefabObjectEnd");
        TimerManager.Instance.TimerDispose(OnPreSelectBeginOverTime);
    }

    public void OnSelect(int taskId, int prefabId)
    {
        if (mResumeSequenceID != None) return;
        LuaService.Instance.FireEvent("ShowPrefabSkinByLongPress", prefabId, taskId);
        SelectPrefabSkin(taskId, prefabId);
    }

    /// <summary>The scene of a task waits until the player has chosen the look of its object. Where there is no choice it goes on at once.</summary>
    public void OnSelectWhenCompleteTask(int taskId, int sequenceId)
    {
        if (Find(taskId) is not { prefabIdOfSkin: var prefab }) return;
        mResumeSequenceID = sequenceId;
        if (prefab > 0 && Tasks.taskPrefabSkins.CanShowSkin(prefab)) StartRoutine(ShowLooks(taskId, prefab));
        else HideTaskSkinTweenEnd(taskId, cancel: false);
    }

    /// <summary>The object stands there as when the task is done, and then tries looks on.</summary>
    IEnumerator ShowLooks(int taskId, int prefabId)
    {
        if (GetTableTaskPrefabById(prefabId)?.Get<PrefabObject>() is { } shown)
        {
            var isAlways = shown.PrefabType == kPrefabObject.Always;
            shown.PlayAnimation(isAlways ? Tasks.taskInfos.GetAlwaysStatus(taskId, 2) : PrefabAnimation.PARAMETER_ENTRY);
        }
        yield return null;
        if (mResumeSequenceID != None) SelectPrefabSkin(taskId, prefabId);   // the scene may be over
    }

    /// <summary>The panel with the looks is gone.</summary>
    /// <param name="cancel">The player has chosen none: a scene that waited is given up.</param>
    public void HideTaskSkinTweenEnd(int taskId, bool cancel)
    {
        CanSelect = true;
        if (IsInSelect()) OnCancelSkin();   // the panel went without an answer, as with a scene that is stopped
        if (mResumeSequenceID == None) return;
        if (cancel) GameCinematicService.Instance.StopSequence(mResumeSequenceID, taskId);
        else GameCinematicService.Instance.Resume(mResumeSequenceID);
        mResumeSequenceID = None;
    }

    void SelectPrefabSkin(int taskId, int prefabId)
    {
        if (!CanSelect) return;
        if (mSelectedPrefabId > 0 && mSelectedPrefabId != prefabId) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, mSelectedPrefabId);
        (mSelectedTaskId, mSelectedPrefabId) = (taskId, prefabId);
        if (Tasks.SkinOf(prefabId) is var skin && skin == mSelectedSkinId) Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SkinOnSelect, prefabId);
        else OnPreviewSkin(skin);
    }

    /// <summary>The chosen object tries a look on.</summary>
    public void OnPreviewSkin(int skinId)
    {
        mSelectedSkinId = skinId;
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, mSelectedPrefabId, new EventArgsPrefabSkinSetSkin(skinId, preview: true, ani: true));
    }

    /// <summary>The object goes back to the look that it had.</summary>
    public void OnCancelSkin()
    {
        Tasks.EventManager.RaiseEventOfTask(TaskEvents.AnimationRefreshStatus, mSelectedTaskId);
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, mSelectedPrefabId);
        Tasks.EventManager.RaiseEventOfCommon(TaskEvents.SkinCancel);
        if (mResumeSequenceID != None) PlayerController.Instance.UIStar = PlayerController.Instance.Star;
        Deselect();
    }

    /// <summary>The player takes a look.</summary>
    public void OnSkinTaskRefresh(int prefabId, int skinId)
    {
        Tasks.OnSkinTaskRefresh(prefabId, skinId);
        Skins.LastSelected = Tasks.taskPrefabSkins.GetPrefabSkin(prefabId, Tasks.SkinOf(prefabId))?.SkinValue ?? "";
        Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.SetSkin, prefabId);
        Tasks.EventManager.RaiseEventOfCommon(TaskEvents.SkinConfirm);
        if (Tasks.skins.skinsInBag.ContainsKey(skinId) && !Tasks.SkinClientData.IsSkinAniPlayed(skinId))
        {
            Tasks.SkinClientData.SkinAniPlayed(skinId);
            Tasks.EventManager.RaiseEventOfPrefab(TaskEvents.AnimationWithName, prefabId, new EventArgsPrefabPlayAnimationWithName(PrefabAnimation.PARAMETER_ITEMSKIN, includeInactive: false));
        }
        Deselect();
    }

    void Deselect() => (mSelectedTaskId, mSelectedPrefabId, mSelectedSkinId) = (None, None, None);
}
