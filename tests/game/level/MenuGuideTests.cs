using tbl;
using VX.Game.LevelGuide;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What new players are taught outside of levels.</summary>
public class MenuGuideTests : GameTest
{
    const int FirstLevel = 1;

    static bool IsDone => OuesideLevelGuideExport.GetLevelGuideInfo(FirstLevel, LevelGuideClientData.Outside)!.is_complete;
    static string Sentence => TableOutsideLevelGuideUtility.Instance.Get(FirstLevel)!.dialogue;

    [Fact]
    public void The_road_points_at_the_first_level_until_it_is_pressed()
    {
        Person.Click("Play");
        WaitFor("Garden");
        OpenRoad();
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(Sentence));
        Press(Key.Escape);
        Press(Key.Escape);
        WaitFor("Login");
        Person.Wait(1);
        Assert.Equal((false, false), (IsDone, Person.Reads().Contains(Sentence)));

        Person.Click("Play");
        WaitFor("Garden");
        OpenRoad();
        Person.WaitUntil("the guide speaks again", static () => Person.Reads().Contains(Sentence));
        EnterLevel();
        Assert.True(IsDone);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        OpenRoad();
        Person.Wait(1);
        Assert.DoesNotContain(Sentence, Person.Reads());
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(1, "0", true)]
    [InlineData(1, "1", false)]   // the first level is still to be passed
    [InlineData(5, "1", false)]
    [InlineData(2, "15", true)]
    [InlineData(2, "16", false)]
    [InlineData(3, "15", false)]
    [InlineData(3, "16", true)]
    [InlineData(4, "0 16", true)]
    [InlineData(4, "1 16", false)]
    [InlineData(4, "0 15", false)]
    [InlineData(9, "0", false)]
    public void A_guide_waits_for_its_condition(int type, string ids, bool expected)
    {
        Person.Click("Play");
        WaitFor("Garden");
        GardenSurroundings.Current = new SomeGarden();
        var row = TableOutsideLevelGuideUtility.Instance.Get(FirstLevel)!;
        row.check_type = type;
        row.check_id_list.Clear();
        row.check_id_list.AddRange(ids.Split(' ').Select(int.Parse));
        Assert.Equal(expected, OuesideLevelGuideExport.CheckOutLevelGuide(FirstLevel));
    }

    /// <summary>Task 15 is complete, and 16 runs with its story.</summary>
    sealed class SomeGarden : WorldSurroundings
    {
        public override int MainCinematicTableId => 160;
        public override bool IsTaskComplete(int task) => task == 15;
        public override bool IsTaskRunning(int task) => task == 16;
        public override int GetCurTaskCinematicId(int task) => task * 10;
    }
}
