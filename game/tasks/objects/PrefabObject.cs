/*
 * Ties a placed object to its prefab row and its current task, and turns events into animations.
 * Init prepares the touchable parts, subscribes to events and shows the first state; OnDetach
 * undoes the subscriptions. Prefab events are heard under ID for the object's whole life, whereas
 * the task event is heard under TaskID and moves along in RefreshTaskId. Status picks the
 * animation for the task's progress, and all playing goes through AnimationWrapper.
 */
using tbl;

/// <summary>How an object belongs to its task.</summary>
public enum kPrefabObject { None, Old, New, Always, Temp, TaskNpc, Activity, Night }

/// <summary>An object that a task has put into the garden. It shows how far its task is, and hears of it from <see cref="EventManager"/>.</summary>
public sealed class PrefabObject : Component
{
    readonly List<LogicObject> mLogicObjects = [];
    NodePrefabObjectSkin? mNodeSkin;
    /// <summary>
    /// Null unless the clock belonged here when the task last changed; RefreshTaskId releases the
    /// old one before it makes another.
    /// </summary>
    NodePrefabObjectTime? mNodeTime;

    /// <summary>A row of <see cref="TableTaskPrefab"/>.</summary>
    public int ID { get; private set; } = -1;
    public int TaskID { get; private set; } = -1;
    public kPrefabObject PrefabType { get; private set; }
    public PrefabAnimationWrapper AnimationWrapper { get; private set; } = null!;

    static TaskService Tasks => TaskService.Instance;

    /// <summary>What the object has of one that tasks share.</summary>
    TaskInfoSharedPrefab? Shared => PrefabType switch
    {
        kPrefabObject.Always => Tasks.taskInfos.alwaysPrefabs.GetValueOrDefault(ID),
        kPrefabObject.Temp => Tasks.taskInfos.tempPrefabs.GetValueOrDefault(ID),
        _ => null,
    };

    /// <summary>
    /// The order matters: ID is set first because Listen registers under it, the parts are gathered
    /// before RefreshTaskId hands them their task, and the status is shown once the task is known.
    /// The prefab id must exist in `taskPrefabs.prefabs`, or the lookup throws.
    /// </summary>
    public void Init(int taskId, int prefabId, kPrefabObject prefabObjectType)
    {
        (ID, PrefabType) = (prefabId, prefabObjectType);
        AnimationWrapper = new PrefabAnimationWrapper(Object);
        var info = Tasks.taskPrefabs.prefabs[prefabId];
        var hasSkins = info.isSkinPrefab && PrefabType is not (kPrefabObject.Activity or kPrefabObject.Night);   // these stand apart from tasks
        foreach (var collider in Object.GetAllBelow<PrefabCollider>(inactiveToo: true))
        {
            // A LogicObject that is already on the collider is kept. Otherwise only box colliders
            // of an object with skins get the skin variant.
            var part = collider.Get<LogicObject>() ?? (hasSkins && collider is PrefabBoxCollider ? collider.Object.Add<LogicObjectPrefabSkin>() : collider.Object.Add<LogicObject>());
            part.prefabId = prefabId;
            mLogicObjects.Add(part);
        }
        Listen(true);
        if (hasSkins) mNodeSkin = new NodePrefabObjectSkin(this);
        PrefabEffectClick.Init(Object, prefabId);
        RefreshTaskId(taskId);
        OnRefreshStatus(null);
        // Overrides the state just shown: a temporary object with a clock stays hidden until its
        // task is under way. IsClockHere has already proved that the task exists, so the indexer
        // finds it.
        if (PrefabType == kPrefabObject.Temp && IsClockHere && !Tasks.taskInfos.tasks[TaskID].IsUnderWay) PlayAnimation(PrefabAnimation.PARAMETER_HIDE);
        // Comes last, since this call switches the object off until an ItemSkin event brings it.
        Get<PrefabObjectNewDAN>()?.Init(this);
    }

    /// <summary>Also for one that was never shown, and so never created.</summary>
    protected override void OnDetach()
    {
        // A negative ID means that Init never ran, so there is nothing to unsubscribe.
        if (TaskService.IsQuiting || ID < 0) return;
        Listen(false);
        ListenToTask(false);
        mNodeSkin?.Release();
        mNodeTime?.Release();
    }

    /// <summary>
    /// One table serves both directions, so a handler added here is also removed in OnDetach. The
    /// delegates are made anew on each call, but equal the earlier ones because target and method
    /// are the same.
    /// </summary>
    void Listen(bool isOn)
    {
        var events = Tasks.EventManager;
        (string, Action<EventArgsPrefab?>)[] heard =
        [
            (TaskEvents.Destroy, OnPrefabDestroy), (TaskEvents.TaskUpdate, OnPrefabTaskUpdate),
            (TaskEvents.AnimationWithName, OnPrefabPlayAnimationWithName), (TaskEvents.AnimationWithType, OnPrefabPlayAnimationWithType),
            (TaskEvents.LookAtMe, OnPrefabBoundsLookAtMe),
        ];
        foreach (var (name, handler) in heard)
        {
            if (isOn) events.RegisterEventOfPrefab(name, ID, handler);
            else events.UnregisterEventOfPrefab(name, ID, handler);
        }
        if (isOn) events.RegisterEventOfCommon(TaskEvents.AnimationRefreshStatusOfAll, OnCommonRefreshStatus);
        else events.UnregisterEventOfCommon(TaskEvents.AnimationRefreshStatusOfAll, OnCommonRefreshStatus);
    }

    /// <summary>
    /// Works with the present TaskID, so it has to be called with false before that changes and
    /// with true afterwards.
    /// </summary>
    void ListenToTask(bool isOn)
    {
        if (isOn) Tasks.EventManager.RegisterEventOfTask(TaskEvents.AnimationRefreshStatus, TaskID, OnRefreshStatus);
        else Tasks.EventManager.UnregisterEventOfTask(TaskEvents.AnimationRefreshStatus, TaskID, OnRefreshStatus);
    }

    void OnPrefabDestroy(EventArgsPrefab? args) => Object.DestroyNow();

    void OnPrefabBoundsLookAtMe(EventArgsPrefab? args) => TaskObjectService.LookAt(Object);

    void OnPrefabTaskUpdate(EventArgsPrefab? args) => RefreshTaskId(((EventArgsTaskUpdate)args!).taskId);

    /// <summary>The object goes on to another task, with its clock and all that can be touched.</summary>
    void RefreshTaskId(int taskId)
    {
        if (taskId == TaskID) return;
        ListenToTask(false);
        mNodeTime?.Release();
        TaskID = taskId;
        AnimationWrapper.RefreshTaskId(taskId);
        foreach (var part in mLogicObjects) part.taskId = taskId;
        // IsClockHere reads TaskID, which is why this follows the assignment above.
        mNodeTime = IsClockHere ? new NodePrefabObjectTime(Transform, Tasks.taskInfos.tasks[taskId]) : null;
        ListenToTask(true);
    }

    /// <summary>The clock of its task is shown on this object.</summary>
    bool IsClockHere => Tasks.taskInfos.tasks.GetValueOrDefault(TaskID) is { IsTimeTask: true, IsComplete: false } task && task.table.task_time_prefabId == ID;

    void OnCommonRefreshStatus(EventArgsCommon? args)
    {
        // Shared is null for kinds other than Always and Temp, so those ignore this event.
        if (Shared?.IsOf(((EventArgsCommonAnimatonRefreshStatus)args!).taskId) == true) OnRefreshStatus(null);
    }

    void OnRefreshStatus(EventArgsTask? args)
    {
        if (this.Alive() && Status is not "" and var state) PlayAnimation(state);
    }

    /// <summary>The animation that shows how far the task is; empty where that stays as it is.</summary>
    string Status
    {
        get
        {
            // Kinds other than New, Always and Temp end up with an empty text here and keep their
            // animation.
            if (PrefabType != kPrefabObject.New) return Shared?.CurrentState ?? "";
            if (Get<NodePrefabObjectState>() is { } node) return node.Current;
            if (!Tasks.taskInfos.IsTaskComplete(TaskID)) return PrefabAnimation.PARAMETER_HIDE;
            // Example: a completed task offers 501, 502 and 503, and 502 was chosen. Object 502
            // gets the entry animation, while 501 and 503 get an empty text and stay as they are.
            // With no choice stored (0), each of them gets the entry animation.
            var isAnotherChosen = TaskService.isThreeChooseItem(TaskID, ID) && Tasks.getTaskItemConfigSelect(TaskID) is > 0 and var chosen && chosen != ID;
            return isAnotherChosen ? "" : PrefabAnimation.PARAMETER_ENTRY;
        }
    }

    void OnPrefabPlayAnimationWithName(EventArgsPrefab? args)
    {
        if (args is EventArgsPrefabPlayAnimationWithName play) AnimationWrapper.PlayAnimation(play.aniName, play.includeInactive, play.parent, play.checkTransitionIn);
    }

    void OnPrefabPlayAnimationWithType(EventArgsPrefab? args) => PlayAnimation(((EventArgsPrefabPlayAnimationWithType)args!).type);

    public void PlayAnimation(string aniName, Transform? parent = null) => AnimationWrapper.PlayAnimation(aniName, parent: parent);

    /// <summary>Answers a finger; idle is how an object with looks stands there.</summary>
    public void PlayAnimation(kLogicObjectAni type, Transform? parent = null)
    {
        // The name of the enum member is the name of the animation, so renaming a member changes
        // what is played. SkinIdle is the exception: a shared Always object takes its state from
        // the task data, others end their selection, and `parent` is not used.
        if (type != kLogicObjectAni.SkinIdle) PlayAnimation(type.ToString(), parent);
        else if (PrefabType == kPrefabObject.Always) PlayAnimation(Tasks.taskInfos.GetSkinTaskPrefabAnimatorStatus(ID, TaskID));
        else AnimationWrapper.EndSelect();
        foreach (var part in mLogicObjects) part.Ani = type;
    }
}
