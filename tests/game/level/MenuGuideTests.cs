/*
 * Plays through the garden and the road with real clicks, keys and drags, and checks which guide
 * speaks, what it blocks and when it counts as complete. The player's state is mostly set in a
 * handler of BEFORE_ENTER_HALL, registered before the garden is entered, so that the garden
 * already finds it when it chooses a guide. A guide is recognised on screen by its dialogue from
 * the table, and its completion is read from the stored guide data. Two tests go deeper: one
 * drives the overlay itself, the other asks for the condition of a row directly.
 */
using System.Numerics;
using Engine.Drawing;
using tbl;
using VX.Game.LevelGuide;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What new players are taught outside of levels.</summary>
public class MenuGuideTests : GameTest
{
    /// <summary>
    /// Ids of rows in the table of outside guides. FirstLevel belongs to the road, OfTheGarden to
    /// the garden.
    /// </summary>
    const int FirstLevel = 1, OfTheGarden = 2;

    /// <summary>
    /// The switch is static and would keep guides from being shown. xUnit makes a new instance for
    /// every test case, so it is off before each.
    /// </summary>
    public MenuGuideTests() => OuesideLevelGuideExport.SkipGuide = false;

    static bool IsDone => IsComplete(FirstLevel);
    /// <summary>
    /// A guide without stored data is not complete either: the pattern does not match null.
    /// </summary>
    static bool IsComplete(int guide) => OuesideLevelGuideExport.GetLevelGuideInfo(guide, LevelGuideClientData.Outside) is { is_complete: true };
    static string Sentence => TableOutsideLevelGuideUtility.Instance.Get(FirstLevel)!.dialogue;

    [Fact]
    public void The_garden_points_at_the_first_level_and_what_lies_in_the_dark_does_not_answer()
    {
        EnterGarden();
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(TableOutsideLevelGuideUtility.Instance.Get(OfTheGarden)!.dialogue));
        foreach (var dark in (string[])["Wish", "Ways/Signpost", "Settings"]) Person.Click(dark);
        // Gives a sheet time to open, as otherwise its absence would prove nothing.
        Person.Wait(1);
        Assert.False(Person.Sees("Sheet"));
        Person.Click("Levels");
        Person.WaitUntil("the level can be played", static () => Person.Sees("Sheet/Play"));
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(2, 3, true)]    // which shows where tasks are
    [InlineData(6, 4, false)]   // which shows something else, and waits
    public void Whoever_comes_for_a_task_begins_it_before_any_guide_speaks(int level, int guide, bool isDone)
    {
        // Takes the garden's first guide out of the way, so that only the guide under test could
        // speak.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => OuesideLevelGuideExport.AddLevelGuide(OfTheGarden, LevelGuideClientData.Outside, complete: true));
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // The first visit only lets the opening scene pass. Level, star and awaited task are set
        // outside the garden, and the second visit begins with them.
        Run("require('loading').go('Login')");
        WaitFor("Login");
        Person.Wait(1);
        PlayerController.Instance.CurrentLevel = level;
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        Run("require('tasks').isAwaited = true");
        EnterGarden();
        // The star is spent without any click by the person, so the task has begun by itself.
        Person.WaitUntil("the star is paid", static () => PlayerController.Instance.Star == 0, 6);
        Assert.Equal(isDone, IsComplete(guide));
        // Holds in both cases: guide 3 becomes complete without having spoken, and guide 4 stays
        // open for later.
        Assert.DoesNotContain(TableOutsideLevelGuideUtility.Instance.Get(guide)!.dialogue, Person.Reads());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_come_far_without_guides_is_shown_only_the_newest_button()
    {
        const int ofDressing = 4, ofHome = 5, ofStall = 7;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => PlayerController.Instance.CurrentLevel = 15);
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(TableOutsideLevelGuideUtility.Instance.Get(ofStall)!.dialogue));
        // The older guides are closed without being shown, or they would queue up before the
        // newest.
        Assert.All([ofDressing, ofHome], static guide => Assert.True(IsComplete(guide)));
        Person.Click("Right/Activity");
        Person.WaitUntil("the stall is open", static () => Person.Sees("Sheet/Packs"));
        Assert.Empty(Errors);
    }

    /// <summary>To a garden in which the player has followed all guides up to this one.</summary>
    static void ComeAfter(int guide, int level)
    {
        // Has to be registered before EnterGarden, which raises the event on its way.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, _ =>
        {
            PlayerController.Instance.CurrentLevel = level;
            // Starts at the garden's guide; the one for the first level on the road is left as it
            // is.
            for (var id = OfTheGarden; id <= guide; id++) OuesideLevelGuideExport.AddLevelGuide(id, LevelGuideClientData.Outside, complete: true);
        });
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
    }

    [Fact]
    public void After_the_second_level_there_is_only_the_bench()
    {
        const int ofTasks = 3;
        ComeAfter(ofTasks, level: 3);
        // Two tasks are done and 10003 is open. The status is derived from this data, so it must
        // be calculated again after the exchange.
        TaskService.Instance.ClientData.Data.taskProgress = new() { tasks = [10003], completedTasks = [10001, 10002], curDayCompleteTasks = [10001, 10002], garden = 1 };
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(1, default);
        // The garden is loaded anew to build its buttons from the changed tasks and the star.
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Person.Wait(6);     // later nothing opens by itself
        Assert.Contains("Build a bench", Person.Reads());
        Assert.DoesNotContain(true, new[] { "OutsideGuide(Clone)", "Sheet", "Left/Home", "Left/Dress", "Left/Activity", "Right/Activity", "Right/Gardens" }.Select(Person.Sees));
        Person.Click("Ways/Wish");
        Person.WaitUntil("it is built", static () => GameCinematicExport.IsPlaying(), 5);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_guide_whose_button_is_not_there_waits_and_locks_nothing()
    {
        const int ofBasket = 11;    // which comes with fame
        ComeAfter(ofBasket - 1, level: 30);
        Person.Wait(2);
        // Not shown, but not complete either: the guide stays due until its button exists.
        Assert.Equal((false, false), (Person.Sees("OutsideGuide(Clone)"), IsComplete(ofBasket)));
        // A waiting guide must leave no darkness behind; while one speaks, this same button does
        // not answer.
        Person.Click("Settings");
        Person.WaitUntil("the settings are open", static () => Person.Sees("Sheet/Close"), 5);
        Assert.Empty(Errors);
    }

    /// <summary>The garden has nothing left to teach.</summary>
    static void ComeToRoad()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => OuesideLevelGuideExport.AddLevelGuide(OfTheGarden, LevelGuideClientData.Outside, complete: true));
        // Does not wait for the garden's scene as ComeAfter does, but goes on to the road as soon
        // as the garden is loaded.
        Person.Click("Play");
        WaitFor("Garden");
        OpenRoad();
    }

    [Fact]
    public void The_road_points_at_the_first_level_until_it_is_pressed()
    {
        ComeToRoad();
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(Sentence));
        Press(Key.Escape);
        Press(Key.Escape);
        WaitFor("Login");
        Person.Wait(1);
        // Leaving without pressing the level hides the guide and does not complete it.
        Assert.Equal((false, false), (IsDone, Person.Reads().Contains(Sentence)));

        ComeToRoad();
        Person.WaitUntil("the guide speaks again", static () => Person.Reads().Contains(Sentence));
        EnterLevel();
        // Entering the level is what completes the guide, and it stays silent on the next visit.
        Assert.True(IsDone);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        OpenRoad();
        Person.Wait(1);
        Assert.DoesNotContain(Sentence, Person.Reads());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_guide_of_the_road_leaves_with_its_level_and_comes_back_to_it()
    {
        ComeToRoad();
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(Sentence));
        // Moves the first level out of sight; the sentence must go with it.
        Scroll(-1);
        Assert.DoesNotContain(Sentence, Person.Reads());

        // Back to the level, then out of the road and in again: the guide was only hidden, so it
        // returns.
        Scroll(1);
        Press(Key.Escape);
        Person.Wait(1);
        OpenRoad();
        Person.WaitUntil("the guide speaks again", static () => Person.Reads().Contains(Sentence));
        EnterLevel();
        Assert.Empty(Errors);

        static void Scroll(int way)
        {
            var middle = Screen.Size / 2;
            // Three drags of 0.4 of the height move the road by more than a whole screen. The
            // second after them lets it come to rest.
            for (var i = 0; i < 3; i++) Person.Drag(middle, middle + new Vector2(0, way * Screen.Height * 0.4f), 0.2f);
            Person.Wait(1);
        }
    }

    [Fact]
    public void The_next_guide_takes_the_place_of_one_that_is_about_to_end_or_has_ended()
    {
        ComeToRoad();
        Person.WaitUntil("the guide speaks", static () => Person.Reads().Contains(Sentence));
        // Long enough that SwitchComplete leaves an ending under way while the next guide begins.
        TableOutsideLevelGuideUtility.Instance.Get(FirstLevel)!.delay_time = 0.5f;
        var overlay = Scenes.FindAll<OutsideLevelGuideUtil>().Single();
        Begin();
        overlay.SwitchComplete();
        Begin();
        // Longer than the delay of 0.5, so an ending left over from the first guide would have
        // closed the second by now.
        Person.Wait(1);
        Assert.Contains(Sentence, Person.Reads());
        // Ends the guide at once, without the delay, and a new one can still begin after it.
        overlay.SkipComplete();
        Assert.DoesNotContain(Sentence, Person.Reads());
        Begin();
        Assert.Contains(Sentence, Person.Reads());

        void Begin() => overlay.SetLevelGuide(FirstLevel, is_showhole: false, hole: null);
    }

    /// <summary>
    /// Type 1 asks for a passed level, 2 for a complete task, 3 for a running one, and 4 for a
    /// level and a running task together. An unknown type such as 9 is never met.
    /// </summary>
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
        // The row's own ids must go first, or they would be checked along with the new ones.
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
        /// <summary>
        /// Gives 160 for task 16, the same as MainCinematicTableId, so that the running task and
        /// its story fit together.
        /// </summary>
        public override int GetCurTaskCinematicId(int task) => task * 10;
    }
}
