using Xunit;

namespace Tests.Gardens;

/// <summary>Between two scenes of the story neighbours come to the player.</summary>
public class NewsTests : GameTest
{
    const string First = "The fountain has had one of my hats.", Then = "The brook has the rest.";

    [Fact]
    public void A_neighbour_comes_with_news_once_and_a_tap_ends_it()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        foreach (var task in TaskService.Instance.taskInfos.gardens[1].taskIds.TakeWhile(static id => id != 10009).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        Come();
        Person.Wait(3);
        Assert.DoesNotContain(First, Person.Reads());   // there is no star yet

        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        Come();
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(First), 40);
        var player = AgentService.Instance.MainAgent!;
        player.MoveInClickFloor(player.GetWorldPosition() + new System.Numerics.Vector3(1, 0, 0), "Walk");
        Person.Wait(0.5f);
        Assert.DoesNotContain(First, Person.Reads());

        Come();
        Person.Wait(15);
        Assert.DoesNotContain(Person.Reads(), static text => text is First or Then);
        Assert.Empty(Errors);
    }

    static void Come() => Run("require('news').come()");
}
