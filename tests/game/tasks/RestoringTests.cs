using Xunit;

namespace Tests.Gardens;

/// <summary>Tasks change the garden, as a player sees it.</summary>
public class RestoringTests : GameTest
{
    static void EnterGarden()
    {
        Person.Click("Play");
        WaitFor("Garden");
        Person.Wait(0.5f);
    }

    /// <summary>The objects of the tasks that can be seen.</summary>
    static string Standing() => string.Join(' ', TaskObjectService.Instance!.Object.GetAllBelow<PrefabObject>()
        .Where(static placed => placed.Transform.Find("Look")!.Object.ActiveInHierarchy).Select(static placed => placed.Object.Name).Order());

    static void WaitForScene()
    {
        Person.WaitUntil("a scene begins", static () => TaskService.Instance.IsStoryPlaying);
        Person.WaitUntil("the scene is over", static () => !TaskService.Instance.IsStoryPlaying);
        Person.Wait(1);
    }

    [Fact]
    public void A_star_brings_a_part_of_the_garden_back()
    {
        EnterGarden();
        Assert.Equal("Bench_Old Brook_Old Corner_Old Fence_Old LetterBox Weeds_Old", Standing());
        Person.Click("Tasks");
        Person.Wait(0.5f);
        Person.Click("A seat in the sun");
        Assert.Equal(0, TaskService.Instance.currentTaskId);   // there is no star yet

        Person.Wait(3);
        PlayerController.Instance.AddStar(2, PlayerDataOpType.GM);
        Person.Click("A seat in the sun");
        WaitForScene();
        var restored = "Bench Brook_Old Corner_Old Fence_Old LetterBox Weeds_Old";
        Assert.Equal((restored, 1), (Standing(), PlayerController.Instance.Star));

        Person.Wait(0.1f);
        World.Renew();
        Begin();
        EnterGarden();
        Assert.Equal((restored, 1), (Standing(), PlayerController.Instance.Star));
        Assert.Empty(Errors);
    }

    /// <summary>New players come from the first battle, and the garden welcomes them with a scene.</summary>
    [Fact]
    public void The_first_scene_plays_once()
    {
        World.Renew();
        Preferences.SetString(GuideService.First_Guide, "Finish");
        _ = Scenes.Load("Boot");
        WaitFor("Login");
        EnterGarden();
        Assert.True(TaskService.Instance.IsStoryPlaying);
        WaitForScene();
        Assert.Equal([10002, 10003], TaskService.Instance.currentTasks);
        Assert.Contains(" LetterBox ", Standing());
        Assert.True(Person.Sees("Levels"));
        Assert.Empty(Errors);
    }
}
