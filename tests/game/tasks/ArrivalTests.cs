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
        var parts = record.Split('|', StringSplitOptions.TrimEntries);
        static List<int> Numbers(string text) => [.. text.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)];
        (Progress.garden, Progress.gardens, Progress.tasks) = (int.Parse(parts[0]), Numbers(parts[1]), Numbers(parts[2]));
        (Tasks.ClientData.Data.lastFinishedTask, Tasks.ClientData.Data.playGardenTransition) = (int.Parse(parts[3]), int.Parse(parts[4]));
        EnterGarden();
        GardenArrival.DecideEnterhall("Login");
        Assert.Equal((expected, garden, garden), (Gardens.gardenEnterHall.type, Gardens.gardenEnterHall.gardenId, Gardens.CurrentSelectedGardenId));
    }

    [Fact]
    public void After_a_level_the_player_is_where_he_was()
    {
        EnterGarden();
        Gardens.CurrentSelectedGardenId = 2;
        GardenArrival.DecideEnterhall("Battle");
        Gardens.LevelReward = [3, 9, 9, 40];
        GardenArrival.ProcessEnterhall();
        Assert.Equal((EnterHall, 2), (Gardens.gardenEnterHall.type, Gardens.gardenEnterHall.gardenId));
        Assert.Null(Gardens.LevelReward);
    }
}
