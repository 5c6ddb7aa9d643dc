using Engine.Navigation;
using Engine.Sound;
using Xunit;

namespace Tests.Gardens;

/// <summary>The story leads from the first garden to the lake, and the map leads back and forth.</summary>
public class GardenChangeTests : GameTest
{
    const int LastOfFirst = 10018, FirstOfLake = 20001;

    static string Garden => GardenService.Instance.CurrentGardenName;

    /// <summary>Only the last task of the first garden is left, and the player does it, but sees little of its scene.</summary>
    static void FinishFirstGarden()
    {
        var tasks = TaskService.Instance;
        foreach (var task in tasks.taskInfos.gardens[1].taskIds.ToArray())
            if (task != LastOfFirst && !tasks.taskInfos.tasks[task].IsComplete) tasks.SetTaskDataComplete(task, true);
        Pay(LastOfFirst);
        SkipScene();
    }

    /// <summary>The player has as many stars as the task costs, and begins with it.</summary>
    static void Pay(int task)
    {
        PlayerController.Instance.AddStar(TaskService.Instance.taskInfos.tasks[task].table.consume_star, PlayerDataOpType.GM);
        TaskService.Instance.StartTask(task, true);
    }

    static void SkipScene(Action? answer = null)
    {
        Person.WaitUntil("a scene plays", static () => Person.Sees("Skip"));
        Person.Wait(2);
        Person.Click("Skip");   // Escape would only put away what the scene waits for
        answer?.Invoke();
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
    }

    /// <summary>The player has no time for the scene, but chooses what stays on the shore.</summary>
    static void ArriveAtLake()
    {
        Person.WaitUntil("the lake is there", static () => Garden == "Lake" && !LevelManager.Instance.InSwitching);
        SkipScene(static () =>
        {
            Person.WaitUntil("there is a choice", static () => Person.Reads().Contains("Flowers"));
            Person.Wait(0.5f);
            Assert.False(Person.Sees("Skip"));   // it would leave the choice below the garden's buttons
            Person.Click("Flowers");
            Person.Click("Sheet/Take");
        });
        Person.Wait(1);
        Assert.Equal(["Shore_Barrow"], TaskObjectService.Instance!.getTaskPrefabByTaskId(FirstOfLake).ConvertAll(static shown => shown.Object.Name));
        Assert.Equal(2, TaskService.Instance.getTaskItemSelect(FirstOfLake));
        Assert.Equal((true, 2, 0), (TaskService.Instance.taskInfos.IsTaskComplete(FirstOfLake), Progress.garden, PlayerController.Instance.Star));
        Assert.True(Person.Sees("Levels"));
    }

    static TaskProgress Progress => TaskService.Instance.ClientData.Data.taskProgress;

    static void Travel(string place, string garden)
    {
        Person.Click("Gardens");
        Person.Wait(1);
        Person.Click(place);
        Person.Wait(0.8f);   // the map glides there
        Person.Click("Go");
        Person.WaitUntil("the other garden is there", () => Garden == garden && !LevelManager.Instance.InSwitching && !Person.Sees("Cover"));
        Person.Wait(0.5f);
    }

    [Fact]
    public void The_brook_leads_to_the_lake_and_the_map_leads_back()
    {
        EnterGarden();
        Assert.False(Person.Sees("Gardens"));
        List<string> tunes = [];
        SoundEngine.Current.Asked += (sound, _, _) => tunes.AddRange(sound.StartsWith("Music_") ? [sound] : []);
        FinishFirstGarden();
        Person.WaitUntil("the journey begins", static () => Person.Sees("Boat"));
        Person.Wait(0.5f);
        Assert.All(tunes, static tune => Assert.Equal("Music_Lanterns", tune));   // that of the scene goes on
        ArriveAtLake();
        AllStandOnLand("Tansy", "Finn", "Clover");   // and not where the boat was

        Travel("The old garden", "Meadow");
        Assert.False(TaskService.Instance.IsStoryPlaying);
        Travel("The lake", "Lake");
        Assert.False(TaskService.Instance.IsStoryPlaying);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_on_the_journey_sees_it_again()
    {
        EnterGarden();
        FinishFirstGarden();
        Person.WaitUntil("the journey begins", static () => Person.Sees("Boat"));
        Person.Wait(1);
        World.Renew();
        Begin();
        EnterGarden();
        Person.WaitUntil("the journey begins again", static () => Person.Sees("Boat"));
        Person.Click("Skip");
        ArriveAtLake();

        World.Renew();
        Begin();
        EnterGarden();
        Assert.Equal(("Lake", false), (Garden, TaskService.Instance.IsStoryPlaying));
        Assert.Empty(Errors);
    }

    /// <summary>Looks, photographs and letters come also to who skips, and after some the talk goes on.</summary>
    void SkipOn()
    {
        if (Array.Find(["Take", "Speech", "Sheet/Paragraph", "Sheet/Caption"], Person.Sees) is not { } seen) return;
        Person.Wait(0.5f);   // it may only just arrive
        if (!Person.Sees(seen)) return;
        if (seen == "Take") Person.Click(seen);
        else Press(Key.Escape);
    }

    /// <summary>Each scene is skipped after another while, also before it has brought anybody.</summary>
    [Fact]
    public void The_lake_can_be_restored_by_who_skips_all_its_scenes()
    {
        EnterGarden();
        FinishFirstGarden();
        ArriveAtLake();
        foreach (var (task, seconds) in (ReadOnlySpan<(int, float)>)[(20002, 0.5f), (20003, 7), (20004, 3), (20006, 1), (20005, 0.2f)])
        {
            Pay(task);
            Person.WaitUntil("a scene plays", static () => Person.Sees("Skip"));
            Person.Wait(seconds);
            Press(Key.Escape);
            Person.WaitUntil($"the scene of {task} is over", () =>
            {
                SkipOn();
                return TaskService.Instance.taskInfos.IsTaskComplete(task);
            });
            if (task != 20005) Person.Wait(1);
        }
        Assert.Equal((0, 0), (PlayerController.Instance.Star, Progress.tasks.Count));

        // The story ends where it began, also for who leaves the game on the way.
        Person.WaitUntil("everybody is at home", static () => Garden == "Meadow" && TaskService.Instance.IsStoryPlaying);
        World.Renew();
        Begin();
        EnterGarden();
        Person.WaitUntil("everybody goes home again", static () => Garden == "Meadow" && Person.Sees("Skip"));
        Press(Key.Escape);
        Person.WaitUntil("there is a present", () =>
        {
            SkipOn();
            return Person.Reads().Contains("From Marigold") && Person.Sees("Thanks");
        });
        Person.Wait(2);
        Person.Click("Thanks");
        Person.Wait(1);
        AllStandOnLand("Tansy", "Marigold", "Basil", "Clover");

        World.Renew();
        Begin();
        EnterGarden();
        Assert.Equal(("Meadow", false), (Garden, TaskService.Instance.IsStoryPlaying));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_the_game_in_the_moment_in_which_the_last_task_is_done_still_sees_the_end()
    {
        const int last = 20005;
        EnterGarden();
        var tasks = TaskService.Instance;
        foreach (var task in tasks.taskInfos.tasks.Keys.Where(static task => task != last).Order().ToArray())
            if (!tasks.taskInfos.tasks[task].IsComplete) tasks.SetTaskDataComplete(task, true);
        tasks.StartTask(last, immediatelyPlay: false);
        tasks.FinishWithoutScene();
        World.Renew();
        Begin();
        EnterGarden();
        Person.WaitUntil("everybody is at home", static () => Garden == "Meadow" && Person.Sees("Skip"));
    }

    /// <summary>A scene shows how the character gets the new look; also whoever has no time for that has chosen it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_was_chosen_in_a_scene_is_worn_after_it(bool isImpatient)
    {
        const int tansy = 2004, dressing = 20006, scarf = 25403;
        EnterGarden();
        FinishFirstGarden();
        ArriveAtLake();
        foreach (var task in (ReadOnlySpan<int>)[20002, 20003, 20004]) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.StartTask(dressing, true);
        Read("things are offered", static () => Person.Reads().Contains("Yellow scarf"));
        Person.Wait(0.6f);
        Person.Click("Yellow scarf");
        Person.Wait(0.2f);
        Person.Click("Sheet/Done");
        Person.Wait(0.3f);
        Assert.NotEqual(scarf, MakeUpService.Instance.GetMakeUpData(tansy).backpack);
        if (isImpatient) Person.Click("Skip");
        Read("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(0.5f);
        Assert.Equal((scarf, false), (MakeUpService.Instance.GetMakeUpData(tansy).backpack, MakeUpService.Instance.MakeupBase.Alive()));
        Assert.Empty(Errors);
    }

    /// <summary>The player reads on whenever the scene waits.</summary>
    static void Read(string until, Func<bool> isOver) => Person.WaitUntil(until, () =>
    {
        if (isOver()) return true;
        if (GameCinematicService.Instance.Find(GameCinematicService.Instance.MainCinematicId) is { IsPaused: true }) Person.Click("Touch");
        return false;
    }, 60);

    static void AllStandOnLand(params ReadOnlySpan<string> people)
    {
        foreach (var who in people) Assert.True(NavSurface.Current!.Nearest(Scenes.FindObject("NPC/" + who)!.Transform.Position, out _, 0.2f), who);
    }
}
