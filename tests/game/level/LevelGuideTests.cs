/*
 * Checks the lessons within levels: that following the hand gets through them, that other input
 * waits, and that a lesson which can't be carried out never blocks play. Step reads a row of the
 * table by its id, Follow does what the row asks, and next_id leads to the following row until it
 * is 0. Guide finds the running lesson, and IsDone reads what is saved about it. When a lesson is
 * over, Guide is null and the input mode is Idle, which is the sign that the level is free.
 */
using System.Numerics;
using Engine.Drawing;
using QmNativeCore;
using tbl;
using VX.Game.LevelGuide;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What new players are taught within levels, and that nothing can keep them from the level itself.</summary>
public class LevelGuideTests : GameTest
{
    public LevelGuideTests() => Enter();

    static void Enter()
    {
        Person.Click("Play");
        WaitFor("Garden");
    }

    /// <summary>
    /// SingleOrDefault throws if two lessons run at once, so this also guards against overlapping
    /// guides.
    /// </summary>
    static LevelGuideUtil? Guide => Scenes.FindAll<LevelGuideUtil>().SingleOrDefault(static guide => guide.IsRunning);

    static TableLevelGuide Step(int id) => TableLevelGuideUtility.Instance.Get(id)!;

    static bool IsDone(int step) => DataSyncController.Instance.GetLogicData<LevelGuideClientData>().GetLevelGuideInfo(step, LevelGuideClientData.Inside)!.is_complete;

    /// <summary>
    /// The table counts cells from 1 and the board from 0: (5, 4) there is (4, 3) here.
    /// </summary>
    static Vector2 PlaceOf(int x, int y) => PlaceOf(new(x - 1, y - 1));

    /// <summary>Does what a step shows, and nothing else.</summary>
    static void Follow(TableLevelGuide step)
    {
        // Three kinds of step: a tap on the copy of a button, found by the last part of its path,
        // a drag between two cells, or taps on cells. The copy is asked for first, because such a
        // step needs no cells.
        if (step.is_clone_point > 0) Person.Click($"Copies/{step.clone_path.Split('/')[^1]}(Clone)/Tile");
        else if (step.mode == (int)LevelGuideUtil.InputMode.Drag) Person.Drag(PlaceOf(step.start_block[0], step.start_block[1]), PlaceOf(step.end_block[0], step.end_block[1]), 0.2f);
        else
            foreach (var cell in step.start_block.Chunk(2))
            {
                // Cells lie in one flat list, so 3, 4, 5, 4 means a tap on (3, 4) and then one on
                // (5, 4).
                Person.Click(PlaceOf(cell[0], cell[1]));
                Person.Wait(0.2f);
            }
    }

    /// <summary>What players need to see, and can't because a step's words lie over it.</summary>
    static string[] Hidden(TableLevelGuide step)
    {
        // The rectangle is read anew at each call, as the bubble can move when the window changes
        // its shape.
        var bubble = Scenes.FindObject("LevelGuide/Screen/Dialogue")!.Rect;
        return
        [
            .. new[] { "UpPan/Target", "UpPan/Moves" }.Where(name => Scenes.FindObject(name)!.Rect is var thing && Covers(thing.ToWorld(new(thing.Min, 0)), thing.ToWorld(new(thing.Max, 0)))),
            .. step.Blocks.Where(cell => VXMapController.Instance!.GetLayoutPosition(new(cell.x - 1, cell.y - 1)) is var middle && Covers(middle, middle)).Select(static cell => $"the cell {cell.x}, {cell.y}"),
        ];

        // Both corners are brought into the bubble's own space, where the boxes overlap only if
        // they do so in x and in y. The signs are strict, so things that merely touch are not
        // hidden. A cell is tested by its middle alone, with the same point as both corners.
        bool Covers(Vector3 lowest, Vector3 highest)
        {
            var (low, high) = (bubble.ToLocal(lowest), bubble.ToLocal(highest));
            return low.X < bubble.Max.X && high.X > bubble.Min.X && low.Y < bubble.Max.Y && high.Y > bubble.Min.Y;
        }
    }

    static void Give(int items)
    {
        for (var item = 100; item <= 102; item++) PlayerController.Instance.AddItemWithResult(item, items, PlayerDataOpType.GamePlay);
    }

    /// <summary>Levels, and the moves that their tutorials take. Items take none.</summary>
    [Theory]
    [InlineData("1 2, 2 1, 3 2, 4 2, 5 2, 6 1, 7 1")]
    [InlineData("11 1, 15 1, 19 1, 23 1, 24 1, 27 1")]
    [InlineData("31 1, 33 1, 35 1, 36 1, 38 1, 39 1")]
    [InlineData("63 1, 65 1, 67 1, 69 1")]
    [InlineData("71 1, 72 1, 74 1, 76 1")]
    [InlineData("12 0, 17 0, 22 0")]
    public void Who_does_only_what_the_hand_shows_gets_through(string levels)
    {
        // One of each item is enough, and without it the lessons of levels 12, 17 and 22 would not
        // start.
        Give(1);
        GameControllerManager.Instance.RandomSeed = 7;   // one time in 250 the first move of level 2 wins it, which ends the lesson
        foreach (var (level, moves) in levels.Split(", ").Select(static text => (int.Parse(text.Split(' ')[0]), int.Parse(text.Split(' ')[1]))))
        {
            PlayerController.Instance.CurrentLevel = level;
            PlayerHeartService.Instance.SetHeart(5);
            Play(level);
            var map = VXMapController.Instance!.Map.MapInfo!;
            // The chain of steps is walked through the table, while the game walks it by itself;
            // the two must stay in step. A level without a lesson would skip the loop.
            for (var id = map.LevelGuideId; id > 0; id = Step(id).next_id)
            {
                Person.Wait(0.2f);
                Assert.Contains(Step(id).dialogue, Person.Reads());
                Assert.True(Person.Sees("LevelGuide/Hint"));
                // The last size is the one in which the step is carried out, so 540 x 960 has to
                // stay at the end.
                foreach (var (width, height) in new[] { (400, 860), (1280, 720), (540, 960) })
                {
                    Screen.Resize(width, height);
                    Person.Wait(0.1f);
                    Assert.True(Hidden(Step(id)) is [], $"At {width} x {height} the words of step {id} hide {string.Join(" and ", Hidden(Step(id)))}.");
                }
                Follow(Step(id));
                // The words vanish when the step is done. The half second afterwards gives the
                // next step time to appear, and the board must rest before it is followed.
                Person.WaitUntil($"step {id} of level {level} is over", () => !Person.Reads().Contains(Step(id).dialogue), 5);
                Person.Wait(0.5f);
                WaitForMove();
            }
            Person.WaitUntil("the level goes on", static () => Guide is null);
            // The whole lesson is saved under the id of its first step.
            Assert.Equal((QmInputManager.InputMode.Idle, true), (QmInputManager.Instance!.Mode, IsDone(map.LevelGuideId)));
            // Level 1 begins with 20 moves and its lesson takes 2, so 18 must be left.
            Assert.Equal($"{map.MaxStep - moves}", BattleUIMainPanel.Instance!.Steps!.CurrentStepLable!.Content);
            Run("require('loading').go('Garden')");
            WaitFor("Garden");
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Other_moves_wait_until_the_lesson_is_over()
    {
        Play(1);
        var steps = BattleUIMainPanel.Instance!.Steps!.CurrentStepLable!;
        Person.Drag(PlaceOf(5, 4), PlaceOf(5, 5), 0.1f);   // another cell
        Person.Drag(PlaceOf(4, 3), PlaceOf(5, 3), 0.1f);   // the right one, but aside
        Person.Click("Set1");
        Person.Wait(1);
        // Neither drag was counted, and the settings stayed shut, as the lesson holds back buttons
        // too.
        Assert.Equal(("20", false, QmInputManager.InputMode.LevelGuide), (steps.Content, Person.Sees("SetClose"), QmInputManager.Instance!.Mode));
        Person.Drag(PlaceOf(4, 4), PlaceOf(4, 3), 0.2f);   // the same exchange, from its other side
        Person.Wait(0.5f);
        Assert.Equal("19", steps.Content);
    }

    /// <summary>Else the hand would show something that can't be done, and nothing else may be.</summary>
    [Fact]
    public void A_lesson_on_an_item_waits_for_a_player_who_has_one()
    {
        PlayerController.Instance.CurrentLevel = 12;
        Play(12);
        // No item, no lesson, and it isn't marked as done either; that is why it can start on the
        // second visit.
        Assert.Equal((null, QmInputManager.InputMode.Idle, false), (Guide, QmInputManager.Instance!.Mode, IsDone(1201)));
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Give(1);
        Play(12);
        Assert.NotNull(Guide);
    }

    [Fact]
    public void Of_two_pieces_that_are_to_change_places_either_can_be_tapped_first()
    {
        const int take = 2201, swap = 2202;
        PlayerController.Instance.CurrentLevel = 22;
        Give(1);
        Play(22);
        Person.Wait(0.2f);
        Follow(Step(take));
        Person.WaitUntil("two pieces are lit", static () => Person.Reads().Contains(Step(swap).dialogue));
        Person.Wait(0.5f);
        // The two cells are tapped in the opposite order to the table's, and the lesson must still
        // end.
        foreach (var cell in Step(swap).start_block.Chunk(2).Reverse())
        {
            Person.Click(PlaceOf(cell[0], cell[1]));
            Person.Wait(0.2f);
        }
        Person.WaitUntil("the level goes on", static () => Guide is null, 5);
        Assert.True(IsDone(take));
    }

    [Fact]
    public void A_lesson_cut_short_begins_anew_and_one_that_is_over_never_does()
    {
        Play(1);
        Follow(Step(101));
        Person.Wait(0.2f);
        // Only the first of two steps is done here, so nothing may be saved as finished.
        World.Renew();
        Begin();
        Enter();
        // The move had begun the level, so the player is first told of its loss, and this window
        // must be closed before playing.
        Person.WaitUntil("the player hears what became of the level", static () => Person.Sees("Buttons/Confirm"));
        Person.Click("Buttons/Confirm");
        Play(1);
        foreach (var id in new[] { 101, 102 })
        {
            Assert.Contains(Step(id).dialogue, Person.Reads());
            Follow(Step(id));
            Person.Wait(1);
            WaitForMove();
            Person.Wait(0.5f);
        }
        Assert.True(IsDone(101) && IsDone(102));
        World.Renew();
        Begin();
        Enter();
        Play(1);
        // After a second restart the finished lesson must not come back, which shows that it was
        // saved and not just remembered.
        Assert.Equal((null, QmInputManager.InputMode.Idle), (Guide, QmInputManager.Instance!.Mode));
        Assert.Empty(Errors);
    }

    /// <summary>What may be wrong with the first step, and what the log says of it.</summary>
    public static TheoryData<string, Action<TableLevelGuide>, string> Mistakes => new()
    {
        { "a mode that nobody knows", static step => step.mode = 4, "asks for nothing" },
        { "a swipe without an end", static step => step.end_block.Clear(), "必须配置end_block" },
        { "a tap on no cell", static step => { step.mode = 2; step.start_block.Clear(); }, "asks for nothing" },
        { "a button that is not there", static step => { (step.mode, step.clone_path, step.is_clone_point) = (2, "Nowhere", 1); step.start_block.Clear(); }, "Nowhere" },
        { "a next step that is not there", static step => (step.mode, step.next_id) = (4, 999), "not have :999" },
        { "a next step that is itself", static step => (step.mode, step.next_id) = (4, 101), "asks for nothing" },
    };

    [Theory]
    [MemberData(nameof(Mistakes))]
    public void A_mistake_in_the_table_costs_a_lesson_and_no_level(string what, Action<TableLevelGuide> change, string expected)
    {
        // The link to the second step is cut first, so that only the mistake decides what happens;
        // the last two mistakes set a link of their own. One points to a row that is missing, the
        // other back to 101, which must not lead into an endless round.
        Step(101).next_id = 0;
        change(Step(101));
        Play(1);
        Person.Wait(0.5f);
        // Two things must hold together: the level takes free input, and the log names the mistake
        // for whoever keeps the table.
        Assert.True(Guide is null && QmInputManager.Instance is { Mode: QmInputManager.InputMode.Idle, EnableInput: true }, $"Because of {what} nobody can play.");
        Assert.Contains(Errors, error => error.Contains(expected));
    }

    [Fact]
    public void A_lesson_ends_with_the_level()
    {
        Play(1);
        QmRequest.Win(NativeCoreImport.Context, 0);
        Person.Wait(0.5f);
        Assert.Null(Guide);
    }

    [Fact]
    public void A_swipe_that_is_no_move_ends_its_step_all_the_same()
    {
        var step = Step(101);
        (step.next_id, step.start_block[0], step.start_block[1], step.end_block[0], step.end_block[1]) = (0, 1, 4, 2, 4);   // two of a colour
        Play(1);
        Follow(step);
        Person.WaitUntil("the level goes on", static () => Guide is null, 4);
        Assert.Equal((true, "20"), (IsDone(101), BattleUIMainPanel.Instance!.Steps!.CurrentStepLable!.Content));
    }

    /// <summary>As at the beginning of every other level with acorns, once the board rests.</summary>
    [Fact]
    public void The_way_of_acorns_is_shown_after_their_lesson()
    {
        PlayerController.Instance.CurrentLevel = 19;
        Play(19);
        Person.Wait(0.5f);
        // This is the lesson's own move, made by hand; the way may be shown only after it and once
        // the board rests.
        Person.Drag(PlaceOf(5, 3), PlaceOf(5, 2), 0.2f);
        Person.Wait(0.2f);
        WaitForMove();
        var from = Time.Now;
        Person.WaitUntil("the way is shown", static () => QmInputManager.Instance!.DisableNewbie, 10);
        // The wait allows ten seconds so that a late showing fails here, with its time in the
        // message, and not as a mere timeout.
        Assert.InRange(Time.Now - from, 0, 1);
    }
}
