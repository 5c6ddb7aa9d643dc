using Engine;
using tbl;

/// <summary>A player who stands before any task of the story, reads its scene and answers.</summary>
static class StoryReader
{
    /// <summary>The scene that follows the last task, in the first garden.</summary>
    public const string Ending = "cinematics/Homecoming";

    /// <summary>What players see who come to the coffee house for the first time.</summary>
    public const string Arrival = "cinematics/CoffeeHouse";
    public const int CoffeeHouse = 101;

    static readonly string[] Answers = ["Thanks", "Answer", "Pass", "Cooking(Clone)/Sheet/Close", "Ok", "Sheet/Take", "Sheet/Done", "Sheet/Go", "Touch"];

    public static FSequence? Scene => GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId);

    /// <summary>Taps what the scene waits for.</summary>
    public static void Answer()
    {
        if (Array.Find(Answers, Person.Reaches) is { } answer) Person.Click(answer);
    }

    /// <summary>The hidden thing that a scene is about; null for other scenes.</summary>
    public static TableEasterEggs? EggOf(string path)
    {
        var scene = TableCinematicInfoUtility.Instance.Data.Values.FirstOrDefault(row => row.sequence_name == path)?.id;
        return TableEasterEggsUtility.Instance.Data.Values.FirstOrDefault(egg => egg.pre_plot == scene || egg.last_plot == scene);
    }

    /// <summary>The task that has taken its time when a scene begins; null for other scenes.</summary>
    public static TableTask? MadeBefore(string path) =>
        TableTaskUtility.Instance.Data.Values.FirstOrDefault(row => TableCinematicInfoUtility.Instance.Get(row.finish_cinematic)?.sequence_name == path);

    /// <summary>Does all that comes before a task, in every garden; 0 for the whole story.</summary>
    /// <returns>The last of these tasks.</returns>
    public static int FinishAllBefore(int task)
    {
        var (tasks, last) = (TaskService.Instance, 0);
        foreach (var earlier in tasks.taskInfos.gardens.Values.SelectMany(static garden => garden.taskIds).TakeWhile(id => id != task).ToArray())
        {
            if (!tasks.taskInfos.tasks[earlier].IsComplete) tasks.SetTaskDataComplete(earlier, true);
            last = earlier;
        }
        if (last > 0) tasks.ClientData.LastFinishedTask = last;   // it says which camera a garden has
        return last;
    }

    /// <summary>Goes to a garden as if by the map.</summary>
    public static void Go(int garden)
    {
        if (garden == GardenService.Instance.CurrentSelectedGardenId) return;
        PlayerNotesExport.Set(Arrival, "seen");   // it would begin by itself
        GardenService.Instance.MapPointGarden = garden;
        LevelManager.Instance.LoadLevel(LevelManager.GardenScene);
        Person.WaitUntil("the other garden is there", () => !LevelManager.Instance.InSwitching && GardenService.Instance.CurrentSelectedGardenId == garden && !Person.Sees("Cover"));
        Person.Wait(1);   // its people arrive
    }

    /// <summary>All is told, and the player comes back to the first garden.</summary>
    public static void ComeHome()
    {
        FinishAllBefore(0);
        Go(2);
        Go(1);
    }

    /// <summary>All is told, and the player visits the coffee house.</summary>
    public static void VisitCoffeeHouse()
    {
        FinishAllBefore(0);
        Go(CoffeeHouse);
    }

    /// <summary>The garden shows what the tasks have made of it, and whom they have brought.</summary>
    public static void Rebuild()
    {
        var objects = TaskObjectService.Instance!;
        var reload = objects.StartRoutine(objects.Reload());
        Person.WaitUntil("the garden stands as the tasks have left it", () => reload.IsDone);
        var people = TaskObjectService.ReloadTaskNpcsPrefabs();
        Person.WaitUntil("its people are there", () => people.IsCompleted);
    }

    /// <summary>Everybody is there whom the tasks of the garden will ever bring: scenes that belong to none of them may need anybody.</summary>
    /// <param name="path">The scene for which they come. What was made before it stands there.</param>
    public static void Gather(string path)
    {
        var people = Task.WhenAll(TaskService.Instance.taskInfos.gardens[GardenService.Instance.CurrentSelectedGardenId].taskIds.Select(TaskObjectService.LuaCreateNewNpcTaskObjects));
        Person.WaitUntil("everybody is there", () => people.IsCompleted);
        if (MadeBefore(path) is { } task) TaskObjectService.Instance?.GetTableTaskPrefabById(task.always_obj)?.Get<PrefabObject>()?.PlayAnimation(task.always_obj_end_status);
    }
}
