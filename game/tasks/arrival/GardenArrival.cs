using static GardenService;

/// <summary>Where the player arrives, and what happens there first. The tasks decide it.</summary>
public static class GardenArrival
{
    const int FansItem = 9;

    static GardenService Gardens => GardenService.Instance;

    static TaskInfoAll Story => TaskService.Instance.taskInfos;

    /// <summary>Chooses the garden and what happens there, by the procedure that the player comes from.</summary>
    public static void DecideEnterhall(string lastProcedureName)
    {
        switch (lastProcedureName)
        {
            case LevelManager.LoginScene or LevelManager.GuideScene:
                DecideAfterLogin(TaskService.Instance.ClientData.Data);
                return;
            case LevelManager.GardenScene:
                if (Gardens.MapPointGarden != -1) Arrive(kGardenEnterHall.PlayGardenTransition, Gardens.MapPointGarden);
                else Arrive(HasBegun(Gardens.MaxUnlockedGardenId) ? kGardenEnterHall.EnterHall : kGardenEnterHall.PlayFirstTaskCinematic, Gardens.MaxUnlockedGardenId);
                Gardens.MapPointGarden = -1;
                break;
            case LevelManager.HomeScene:
                Arrive(kGardenEnterHall.EnterHall, Gardens.CurrentSelectedGardenId);
                break;
            default:
                Gardens.SetGardenEnterHall(kGardenEnterHall.EnterHall, Gardens.CurrentSelectedGardenId);
                TaskService.Instance.OnEnterGardenFromLevel();
                return;
        }
        LevelManager.Instance.ResetBattleFirest();
    }

    /// <summary>The garden's first task is done, or there is none.</summary>
    static bool HasBegun(int gardenId) => Story.gardens.GetValueOrDefault(gardenId) is not { taskIds.Count: > 0 } garden || Story.IsTaskComplete(garden.FirstTaskId);

    static void Arrive(kGardenEnterHall type, int gardenId)
    {
        Gardens.Select(gardenId);
        Gardens.SetGardenEnterHall(type, gardenId);
    }

    /// <summary>Who has never been in a garden that is open sees its first scene; all others find it as it was.</summary>
    static void DecideAfterLogin(TaskServiceData record)
    {
        var (left, open) = (record.playGardenTransition, record.taskProgress.tasks);
        if (left != 0 && (open is [] || open is [var only] && Story.tasks.GetValueOrDefault(only)?.table.garden_id > left)) Arrive(kGardenEnterHall.PlayGardenTransition, left);
        else if (left == 0 && TaskService.Instance.ClientData.loaded && FindNewGarden(record) is { } garden)
        {
            Gardens.MaxUnlockedGardenId = garden;
            Arrive(kGardenEnterHall.PlayFirstTaskCinematic, garden);
        }
        else Arrive(kGardenEnterHall.EnterHall, Gardens.MaxUnlockedGardenId);
    }

    /// <summary>The garden whose first task is to come; none for players in the middle of one, and after the last.</summary>
    static int? FindNewGarden(TaskServiceData record)
    {
        var progress = record.taskProgress;
        var id = Story.gardens.Keys.FirstOrDefault(garden => !progress.gardens.Contains(garden));
        if (id < 1 || Story.gardens[id].taskIds.Count == 0) return null;
        if (id != progress.garden || progress.tasks.Contains(Story.gardens[id].FirstTaskId)) return id;

        var last = record.lastFinishedTask;
        if (last == TaskService.LAST_TASK_ID) return null;
        var isFromElsewhere = Story.tasks.GetValueOrDefault(last) is { } task && task.table.garden_id != id;
        return isFromElsewhere || progress.tasks.Count == 0 && last == 0 ? id : null;
    }

    /// <summary>The player sees the garden: what was decided happens.</summary>
    public static void ProcessEnterhall()
    {
        switch (Gardens.gardenEnterHall.type)
        {
            case kGardenEnterHall.PlayFirstTaskCinematic:
                const int purposeFirstTask = 3;
                if (Story.GetTaskInfoGarden(Gardens.gardenEnterHall.gardenId) is { } garden) LuaService.Instance.FireEvent("PlayCinematicWithPurpose", garden.FirstTaskId, purposeFirstTask);
                break;
            case kGardenEnterHall.PlayGardenTransition:
                var left = TaskService.Instance.ClientData.Data.playGardenTransition;
                LuaService.Instance.FireEvent("StartGardenTransition", left);
                if (left == 0) EasterEggsService.Instance.CheckEggCinematic();   // who comes by the map sees no journey
                break;
            default:
                EasterEggsService.Instance.CheckEggCinematic();
                ShowLevelReward();
                break;
        }
    }

    /// <summary>Fans that levels have won since the last time arrive.</summary>
    static void ShowLevelReward()
    {
        var fans = Gardens.LevelReward?.Chunk(2).Where(static gift => gift is [FansItem, _]).Sum(static gift => gift[1]) ?? 0;
        if (fans == 0) return;
        Gardens.LevelReward = null;
        LuaService.Instance.FireEvent("HallUpAniFansCollect", fans);
    }
}
