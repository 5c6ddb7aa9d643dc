using static GameEventDefine;

/// <summary>Why the tasks on offer may have changed.</summary>
public enum kTaskChangeReason { ResetTasks = 1, LoginToHall, Reload, OfflineRefresh, OnlineRefresh, PacketLoss }

/// <summary>What there is to do in the gardens: which tasks are open, what becomes of them, and what the player has done.</summary>
/// <remarks>Whoever starts a task has looked whether the player can pay for it.</remarks>
public sealed partial class TaskService : Singleton<TaskService>
{
    /// <summary>Tasks with a role of their own. Scripts may name others before the service is there.</summary>
    public sealed class Landmarks
    {
        public int First = 10001, Last = 300068, NewUserGift = 200001, NewUserGiftLevel = 1;

        /// <summary>The first that somebody does on his own: with it he becomes a player, as the publisher counts them.</summary>
        public int Role = 10002;
    }

    bool isInited;

    public static Landmarks Marks => PerWorld<Landmarks>.Current;

    /// <summary>The first task of all, the only one that nothing leads to.</summary>
    public static int INIT_TASK_ID => Marks.First;

    /// <summary>The last task that the story has.</summary>
    public static int LAST_TASK_ID => Marks.Last;

    public TaskInfoAll taskInfos { get; private set; } = null!;
    public TaskInfoPrefabAll taskPrefabs { get; private set; } = null!;
    public TaskInfoSkinExAll skins { get; private set; } = null!;
    public TaskInfoPrefabSkinsAll taskPrefabSkins { get; private set; } = null!;
    public EventManager EventManager { get; } = new();

    public TaskServiceClientData ClientData { get; private set; } = null!;
    public PrefabSkinClientData SkinClientData { get; private set; } = null!;

    /// <summary>The open tasks of the garden, in the order in which they opened.</summary>
    public List<int> currentTasks { get; private set; } = [];

    /// <summary>Timed tasks whose clock runs or that wait for the player.</summary>
    public List<int> runningTimeTasks { get; } = [];

    /// <summary>The task whose scene plays; 0 for none.</summary>
    public int currentTaskId { get; set; }

    /// <summary>A scene of the story plays.</summary>
    public bool IsStoryPlaying => GameCinematicService.Instance.IsPlayingMainSequence();

    /// <summary>The scene that waits while a new day is presented.</summary>
    public int mResumeSequenceID { get; set; } = GameCinematicService.INVALID_ID;

    TaskProgress Progress => ClientData.Data.taskProgress;

    protected override void OnInit()
    {
        ClientData = DataSyncController.Instance.GetLogicData<TaskServiceClientData>();
        SkinClientData = DataSyncController.Instance.GetLogicData<PrefabSkinClientData>();
        taskPrefabs = new TaskInfoPrefabAll();
        taskInfos = new TaskInfoAll();
        skins = new TaskInfoSkinExAll();
        taskPrefabSkins = new TaskInfoPrefabSkinsAll();
        Listen(true);
        GameCinematicService.Instance.SceneFinished += OnSceneFinished;
        isInited = true;
    }

    protected override void OnRelease()
    {
        Listen(false);
        EventManager.Release();
    }

    void Listen(bool isOn)
    {
        TaskSystemAnimationEvent.Listen(isOn);
        var events = GameEventManager.Instance;
        events.Listen(isOn, BEFORE_ENTER_HALL, BeforeEnterHallFromLogin);
        events.Listen(isOn, ON_LOGOUT, OnLogout);
        foreach (var change in (string[])[GAME_NOTIFY_BAG_CHANGED, GAME_NOTIFY_BAGITEM_COUNT_CHANGED, OnProperityAwardStepUpdate, OnMainLevelModeLevelUpdate])
            events.Listen(isOn, change, SetNeedChangeSkins);
    }

    protected override void OnUpdate() => UpdateClocks();

    protected override void OnLateUpdate()
    {
        if (!mNeedChangeSkins) return;
        mNeedChangeSkins = false;
        OnSkinsChange();
    }

    void OnLogout(GameEventArgs? args)
    {
        currentTaskId = lastLevelContinueSucc = 0;
        ResetTaskInfos();
    }

    void ResetTaskInfos()
    {
        taskInfos.Reset();
        currentTasks.Clear();
        runningTimeTasks.Clear();
    }

    /// <summary>A <see cref="kTaskStatus"/>; what isn't known isn't done.</summary>
    public static int GetTaskStatus(int taskId) =>
        (int)(IsCreated && Instance.isInited && Instance.taskInfos.tasks.GetValueOrDefault(taskId) is { } task ? task.status : kTaskStatus.Uncomplete);

    public bool IsCurrentTask(int taskId) => currentTasks.Contains(taskId);

    /// <summary>The task belongs to the garden in which the player is.</summary>
    public bool IsCurrGardenOfTask(int taskId)
    {
        if (taskInfos.tasks.GetValueOrDefault(taskId) is { } task) return task.table.garden_id == GardenService.Instance.CurrentSelectedGardenId;
        VXDebug.LogError($"[TaskService][IsCurrGardenOfTask]找不到任务配置: {taskId}");
        return false;
    }

    static void OnCurrentTasksChange(kTaskChangeReason reason, int taskId) => LuaService.Instance.FireEvent("OnTaskChange", (int)reason, taskId);
}
