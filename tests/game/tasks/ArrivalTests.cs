/*
 * Checks the decision where a player goes after a login or a level, and who will be found there.
 * Each test writes the player's progress into the task and garden services first, then asks
 * GardenArrival or TaskObjectService. The decision is left in gardenEnterHall and
 * CurrentSelectedGardenId, which the assertions read.
 */
using Xunit;
using static GardenService.kGardenEnterHall;

namespace Tests.Gardens;

/// <summary>Where players arrive, and whether its first scene plays.</summary>
public class ArrivalTests : TaskTest
{
    static GardenService Gardens => GardenService.Instance;

    /// <param name="record">The garden of the player; gardens left behind; open tasks; the last one done; the garden still to be seen left behind.</param>
    [Theory]
    [InlineData("0 | | | 0 | 0", PlayFirstTaskCinematic, 1)]
    [InlineData("2 | 1 | 20002 | 20001 | 0", EnterHall, 2)]
    [InlineData("2 | 1 | 20001 | 10004 | 0", PlayFirstTaskCinematic, 2)]
    [InlineData("2 | 1 | | 20002 | 0", EnterHall, 2)]
    [InlineData("2 | 1 | 20001 | 10004 | 1", PlayGardenTransition, 1)]
    [InlineData("2 | 1 | 20001 20002 | 10004 | 1", EnterHall, 2)]
    public void After_the_login_the_story_goes_on(string record, GardenService.kGardenEnterHall expected, int garden)
    {
        // Empty parts are kept here, so the five positions hold even for "0 | | | 0 | 0". Within a
        // part they are dropped, which turns a blank into an empty list instead of a failed parse.
        var parts = record.Split('|', StringSplitOptions.TrimEntries);
        static List<int> Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
        (Progress.garden, Progress.gardens, Progress.tasks) = (int.Parse(parts[0]), Numbers(parts[1]), Numbers(parts[2]));
        (Tasks.ClientData.Data.lastFinishedTask, Tasks.ClientData.Data.playGardenTransition) = (int.Parse(parts[3]), int.Parse(parts[4]));
        EnterGarden();
        GardenArrival.DecideEnterhall("Login");
        Assert.Equal((expected, garden, garden), (Gardens.gardenEnterHall.type, Gardens.gardenEnterHall.gardenId, Gardens.CurrentSelectedGardenId));
    }

    /// <param name="open">The open tasks.</param>
    /// <param name="work">The open task at which somebody works.</param>
    /// <param name="there">Of Ann, who lives in the garden, and those whom tasks bring.</param>
    [Theory]
    [InlineData("", 0, 0, "1 2")]
    [InlineData("10002", 10001, 0, "1 2")]
    [InlineData("10002", 10001, 10002, "1 2 3")]
    [InlineData("10004", 10003, 0, "1 4")]
    public void Who_will_be_in_a_garden_is_known_before_it_is_there(string open, int last, int work, string there)
    {
        // The tasks form a chain, 10001 to 10004. The first brings 2, the second 3, and the third
        // brings 4 and sends 2 and 3 away. An open task counts once somebody works at it: with
        // 10002 open, 3 is expected only if work is 10002. Yet 2 is there from the start, before
        // any task is recorded.
        var (first, second, third) = (Task(10001, ""), Task(10002, "10001"), Task(10003, "10002"));
        (first.task_npc_create, second.task_npc_create, third.task_npc_create, third.task_npc_destroy) = ("2", "3", "4", "2;3");
        Tell(first, second, third, Task(10004, "10003"));
        Progress.tasks = [.. open.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
        Tasks.ClientData.Data.lastFinishedTask = last;
        if (work > 0) Tasks.ClientData.Data.taskStates.SetTimeTask(work, TimeUtil.Now.Ticks);
        Assert.Equal(there, string.Join(' ', Enumerable.Range(1, 4).Where(TaskObjectService.WillBeIn(1))));
    }

    [Fact]
    public void After_a_level_the_player_is_where_he_was()
    {
        EnterGarden();
        Gardens.CurrentSelectedGardenId = 2;
        GardenArrival.DecideEnterhall("Battle");
        // The reward is set between decision and processing, as ProcessEnterhall is what uses it
        // up. If it stayed, the next arrival would find it again.
        Gardens.LevelReward = [3, 9, 9, 40];
        GardenArrival.ProcessEnterhall();
        Assert.Equal((EnterHall, 2), (Gardens.gardenEnterHall.type, Gardens.gardenEnterHall.gardenId));
        Assert.Null(Gardens.LevelReward);
    }
}
