using Lua;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

/// <summary>Tasks for scripts.</summary>
public static partial class TaskExport
{
    const string NewClothes = "HasNewMakeFree", Chapter = "ChapterChooseInfoID", ChosenInChapter = "ChapterChooseInfoIDSelect";
    const string Seen = "0";

    static TaskService Service => TaskService.Instance;
    static TaskInfoAll Graph => Service.taskInfos;
    static TaskServiceData Record => Service.ClientData.Data;

    static TaskInfoBasis? Find(int taskId) => Graph.tasks.GetValueOrDefault(taskId);

    /// <summary>Names the tasks with a role of their own, before anything else asks for tasks.</summary>
    /// <param name="giftLevel">The place of the level after which the gift for new players comes when no such task is there.</param>
    public static void SetFirstLastAndNewUserGiftTaskId(int first, int last, int newUserGift, int giftLevel)
    {
        var marks = TaskService.Marks;
        marks.First = first;
        marks.Last = last;
        marks.NewUserGift = newUserGift;
        marks.NewUserGiftLevel = giftLevel;
    }

    /// <summary>How far the story is: region, day, progress of the day from 0 to 1, last_progress before the last task, what the latest task is called, and a list of the open ones.</summary>
    public static LuaTable GetTaskProgress()
    {
        var progress = Record.taskProgress;
        var (done, all) = (progress.curDayCompleteTasks.Count, (float)progress.curDayTasks.Count);
        var table = List(progress.tasks);
        table.Set("region", progress.region);
        table.Set("day", progress.day);
        table.Set("progress", done / all);
        table.Set("last_progress", (done - 1) / all);
        table.Set("latest", progress.completedTasks is [.., var latest] ? TableTaskUtility.Instance.Get(latest)?.name ?? "" : "");
        return table;
    }

    /// <summary>Begins with a task. Look first whether the player has its stars: "PlayCinematicWhenTaskOk" follows.</summary>
    /// <returns>0, or 2 when there is no such task.</returns>
    public static int StartTask(int taskId) => Service.StartTask(taskId, true);

    /// <summary>The scene of the task that was begun can't be played: the task is done without it, or its clock starts.</summary>
    public static void FinishWithoutScene() => Service.FinishWithoutScene();

    /// <summary>Pays what ends the clock of a timed task; false when it isn't running or the coins are missing.</summary>
    public static bool AccelerateTimeTask(int taskId) => Service.AccelerateTimeTask(taskId);

    /// <summary>The player takes what was made in a timed task.</summary>
    public static void CompleteTimeTask(int taskId) => Service.ReqCompleteTimeTask(taskId);

    /// <summary>When the clock of a timed task ends, in Unix seconds.</summary>
    public static long GetTimeTaskEndTime(int taskId) => Find(taskId) is { } task ? (long)Math.Round((task.endTime - DateTime.UnixEpoch).TotalSeconds) : 0;

    /// <summary>The day's tasks are done, and the next day begins.</summary>
    public static void UpdateTaskDay(int day) => Service.UpdateTaskDay(day);

    /// <summary>A scene waits while the new day is presented.</summary>
    /// <param name="taskId">Taken for the callers' convenience.</param>
    public static void OnTaskNewDay(int taskId, int sequenceId) => Service.mResumeSequenceID = sequenceId;

    public static void OnTaskNewDayEnd()
    {
        GameCinematicService.Instance.Resume(Service.mResumeSequenceID);
        Service.mResumeSequenceID = GameCinematicService.INVALID_ID;
    }

    /// <summary>The scene of a task is over and the garden is there again: who walks with the player may change, and what they do.</summary>
    public static void OnTaskCinematicFinished(int taskId)
    {
        if (Find(taskId) is { table: var row })
        {
            if (row.main_npc != "") AgentService.Instance.MainAgentName = row.main_npc;
            if (row.finish_ai != 0) AgentService.Instance.TriggerAi(row.finish_ai);
        }
        var marks = TaskService.Marks;
        if (taskId == marks.NewUserGift) DataSyncController.Instance.TryOpenNewUserGiftPanel(Service.IsStoryPlaying, Find(taskId)?.IsComplete, marks.NewUserGiftLevel);
    }

    /// <summary>The open tasks of the garden; empty when all are done.</summary>
    /// <param name="taskId">Asks for the garden of that task; 0 for the one in which the player is.</param>
    public static LuaTable LuaCurrentTasks(int taskId) =>
        LuaIsAllTasksOfGardenCompleted(taskId < 1 ? GardenService.Instance.CurrentSelectedGardenId : Graph.tasks[taskId].table.garden_id) ? new LuaTable() : List(Service.currentTasks);

    /// <summary>Tells all about a task: id (-1 for one that doesn't exist), name, chapter, icon, status, timetask_status, consume_star, task_time, remain_time and more.</summary>
    /// <param name="caller">Who asks, for the log.</param>
    public static void LuaGetTaskInfoTable(string caller, int taskId, LuaTable table)
    {
        var task = Find(taskId);
        if (task is null) VXDebug.LogError($"LuaGetTaskTable 找不到任务task: {caller} {taskId} {Graph.tasks.Count}");
        var row = task?.table;
        table.Set("id", task?.taskId ?? -1);
        table.Set("serialnumber", row?.task_serialnumber ?? 0);
        table.Set("name", row?.name ?? "");
        table.Set("chapter", row?.chapter ?? "");
        table.Set("icon", row?.icon ?? "");
        table.Set("status", (int)(task?.status ?? kTaskStatus.Uncomplete));
        table.Set("timetask_status", (int)(task?.statusTimeTask ?? kTimeTaskStatus.None));
        table.Set("consume_star", row?.consume_star ?? 0);
        table.Set("cinematic", row?.cinematic ?? 0);
        table.Set("sequence", TableCinematicInfoUtility.Instance.Get(row?.cinematic ?? 0)?.sequence_name ?? "");
        table.Set("finish_cinematic", row?.finish_cinematic ?? 0);   // after a timed task was taken
        table.Set("finish_sequence", TableCinematicInfoUtility.Instance.Get(row?.finish_cinematic ?? 0)?.sequence_name ?? "");
        table.Set("task_time", row?.task_time ?? 0);
        table.Set("total_time", row?.task_time ?? 0);
        table.Set("remain_time", task?.remainTime ?? 0);
        table.Set("made_object", row?.task_time_prefabId ?? 0);   // what the time is needed for
        table.Set("acc_jinbi", row?.acc_jinbi ?? 0);
        table.Set("group_id", task?.group?.id ?? 0);
        table.Set("group_count", task?.group?.totalCount ?? 1);
        table.Set("group_index", task?.group?.currCount ?? 1);
        table.Set("region", row?.region ?? 1);
        table.Set("day", task?.Day ?? 1);
        table.Set("task_tips", row?.tips ?? "");
        table.Set("next", List(task?.next ?? []));   // those that wait for it, and perhaps for others
        table.Set("skin_object", task?.prefabIdOfSkin ?? 0);   // what the player chooses a look for at the end of its scene
    }

    public static int GetTaskStatus(int taskId) => TaskService.GetTaskStatus(taskId);

    /// <summary>The group of a task: id, and progress from 0 to 1. Nil for a task without one.</summary>
    public static LuaTable? LuaGetTaskGroupInfo(int taskId)
    {
        if (Find(taskId)?.group is not { } group) return null;
        var table = new LuaTable();
        table.Set("id", group.id);
        table.Set("progress", (float)group.currCount / group.totalCount);
        return table;
    }

    /// <param name="caller">Who asks, for the log.</param>
    public static bool LuaIsTaskComplete(string caller, int taskId) => Graph.IsTaskComplete(taskId, caller);

    /// <summary>The player has begun with the story.</summary>
    public static bool LuaIsFirstTaskCompleted()
    {
        if (Find(TaskService.INIT_TASK_ID) is { } task) return task.IsComplete;
        VXDebug.LogError($"LuaIsFirstTaskCompleted 找不到任务task配置: {TaskService.INIT_TASK_ID}");
        return true;
    }

    public static bool IsLastTaskOfCurrGarden(int taskId) => Graph.gardens.GetValueOrDefault(GardenService.Instance.CurrentSelectedGardenId)?.LastTaskId == taskId;

    /// <summary>1 for a task that tells of a day, 2 for one that opens a place, else 0.</summary>
    public static int IsTaskOfRegionOrDay(int taskId) => Graph.ContainsCategory(taskId, kTaskCategory.Day) ? 1 : Graph.ContainsCategory(taskId, kTaskCategory.Region) ? 2 : 0;

    public static bool LuaIsDayOrRegionTask(int taskId) => Graph.IsIgnoredByDayProgress(taskId);

    /// <summary>The group of rewards that a task gives; 0 for none.</summary>
    public static int GetTaskRewards(int taskId) => int.TryParse(Graph.tasks[taskId].table.rewards, out var group) ? Math.Max(group, 0) : 0;

    public static string LuaGetTaskChapter(int taskId) => Find(taskId)?.table.chapter ?? "";

    /// <summary>0 when this version of the game has the task, else 1.</summary>
    public static int LuaIsTaskSupportedOfThisApk(int taskId) => Find(taskId) is null ? 1 : 0;

    public static bool LuaIsGardenUnlocked(int gardenId) => TaskService.Instance.IsGardenUnlocked(gardenId);
    public static int LuaGetCurMaxGarden() => Record.taskProgress.garden;
    public static bool LuaHasGardenTable(int gardenId) => Graph.gardens.ContainsKey(gardenId);
    public static bool LuaIsGardenAllTaskComplete(int gardenId) => Graph.IsTaskComplete(Graph.gardens[gardenId].LastTaskId);

    public static bool LuaIsAllTasksOfGardenCompleted(int gardenId) =>
        gardenId == Record.taskProgress.garden ? Record.taskProgress.tasks.Count == 0 : LuaIsGardenUnlocked(gardenId);

    public static bool LuaIsAllTasksOfCurrSelectedGardenCompleted() => LuaIsAllTasksOfGardenCompleted(GardenService.Instance.CurrentSelectedGardenId);

    /// <summary>The garden's first task if it is the first of all and open; else 0.</summary>
    public static int LuaIsFirstTaskAccepted(int gardenId) =>
        Graph.gardens.GetValueOrDefault(gardenId)?.FirstTaskId is { } first && first == TaskService.INIT_TASK_ID && Record.taskProgress.tasks.Contains(first) ? first : 0;

    /// <summary>How many levels have to be won, each for a star, until a task and all before it can be done.</summary>
    public static int GetStarsUntil(int taskId) => Graph.StarsUntil(taskId);

    /// <summary>Whether the open tasks are in that garden.</summary>
    public static bool LuaIsTaskinGarden(int gardenId) => Record.taskProgress.tasks is [var first, ..] && Graph.gardens[gardenId].taskIds.Contains(first);

    /// <summary>The player has won levels since the last task, and may afford the next.</summary>
    public static bool NeedShowRedDot() =>
        Math.Abs(GameHelper.GetMapIndexByID(PlayerController.Instance.CurrentLevel) - GameHelper.GetMapIndexByID(Record.lastLevelWhenAcceptedTask)) > 1;

    /// <summary>The player was reminded of the tasks after some levels in a row.</summary>
    public static void LuaRemoveTaskHintOfContinueSucc() => Service.ForgetWonLevels();

    /// <summary>The player has seen how a garden was left: the next one is entered with its first task.</summary>
    public static void OnGardenTransitionFinished(int gardenId)
    {
        Service.SetPlayGardenTransition(0);
        if (Graph.gardens.Keys.FirstOrDefault(id => id > gardenId) is not (> 0 and var next))
        {
            CommonPopupText.DebugAlert($"OnGardenTransitionFinished can't go to new garden {gardenId}");
            return;
        }
        GardenService.Instance.SetGardenInfo(0, next, next);
        GardenService.Instance.SetGardenEnterHall(GardenService.kGardenEnterHall.PlayFirstTaskCinematic, next);
    }

    /// <summary>Whether the player was given something to wear and has not looked at it yet.</summary>
    public static bool HasNewMakeFree() => PlayerNotesExport.Get(NewClothes, "") is not ("" or Seen);

    /// <summary>Notes that a group of rewards has brought something to wear.</summary>
    /// <param name="force">Takes all notes back: the player has looked.</param>
    public static void SetHasNewMakeFree(int groupId, bool force)
    {
        if (force) PlayerNotesExport.Set(NewClothes, Seen);
        else if (TableRewardGroupUtility.Instance.Get(groupId)?.ItemIds.FindAll(IsClothing) is { Count: > 0 } items)
            PlayerNotesExport.Set(NewClothes, string.Join(' ', NewPresents.Union(items)));
    }

    static bool IsClothing(int item) => ItemBaseUtility.Instance.Get(item)?.item_type == (int)ItemTableHelper.ItemType.Clothing;

    /// <summary>Whether a present that the player has not looked at yet has brought a thing.</summary>
    public static bool IsNewClothing(int clothing) => NewPresents.Any(item => ItemBaseUtility.Instance.Get(item)?.item_extents.Contains(clothing) == true);

    static IEnumerable<int> NewPresents => HasNewMakeFree() ? PlayerNotesExport.Get(NewClothes, "").Split(' ').Select(int.Parse) : [];

    /// <summary>Keeps what the player has chosen of a chapter.</summary>
    /// <param name="chooseId">A row of <see cref="TableChapterChoose"/>.</param>
    public static void SaveChapterChooseInfo(int chooseId, int select)
    {
        PlayerNotesExport.Set(Chapter, chooseId.ToString());
        PlayerNotesExport.Set(ChosenInChapter, select.ToString());
    }

    /// <summary>Fills in Choose and Select, as they were kept.</summary>
    public static void GetChapterChooseInfo(LuaTable table)
    {
        table.Set("Choose", int.Parse(PlayerNotesExport.Get(Chapter, "10001")));
        table.Set("Select", int.Parse(PlayerNotesExport.Get(ChosenInChapter, "1")));
    }

    static LuaTable List(IReadOnlyList<int> numbers)
    {
        var table = new LuaTable();
        for (var i = 0; i < numbers.Count; i++) table.Set(i + 1, numbers[i]);
        return table;
    }
}
