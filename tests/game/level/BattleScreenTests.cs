/*
 * Checks the targets, move counter, items, settings and layout around a board that the base class
 * starts with Play and advances with Step. Some tests raise game events themselves, so the screen
 * reacts to exact numbers without a move being made; others click through Person or point at
 * cells. Results are read from the screen, from the input state in Hand and from the requests that
 * Commands returns. The layout test projects world rectangles to pixels and compares them with the
 * window and the cells.
 */
using System.Numerics;
using coremsg;
using Engine.Drawing;
using QmNativeCore;
using Tests.Game.Board;
using Xunit;
using static GameEventDefine;

namespace Tests.Game.Level;

/// <summary>What stands around a board, and how it follows what happens there.</summary>
public class BattleScreenTests : BoardTest
{
    /// <summary>
    /// A path in the scene, not below the panel, which is why the layout test looks it up
    /// separately.
    /// </summary>
    const string Friend = "UIBattleCharacterStagePanel(Clone)/Stage";
    const int Red = 50001, Yellow = 50002, Blue = 50003;   // the targets of level 6, 50 of each

    static BattleUIMainPanel Panel => BattleUIMainPanel.Instance!;
    /// <summary>
    /// The text on display, which can lag behind the number last told while moves are being added.
    /// </summary>
    static string Moves => Panel.Steps!.CurrentStepLable!.Content;

    static void Raise(string name, GameEventArgs argument) => GameEventManager.Instance.RaiseEvent(name, argument);

    /// <summary>
    /// Delta is what arrives now, not a total, so repeated calls add up.
    /// </summary>
    static void Arrive(int target, int count) => Raise(GAME_COLLECT_REACHED, new CollectReachedArg { CollectID = target, Delta = count });

    static void TellMoves(int left) => Raise(GAME_STEP_CHANGED_EVENT, new StepChangedArg { Step = left });

    /// <summary>
    /// Single throws unless exactly one target has the id, so a missing or doubled target fails the
    /// test here.
    /// </summary>
    static BattleTargetItemController Target(int id) => BattleUIController.Instance!.Targets.Single(target => target.collectID == id);

    [Fact]
    public void A_target_counts_what_arrives_and_tells_once_that_it_is_complete()
    {
        Play(6);
        // The goal is read before anything arrives, because the label shows what is still missing:
        // with a goal of 50, the arrival of 48 leaves "2".
        var (allDone, goal) = (0, int.Parse(Target(Red).CountLabel!.Content));   // it asks for as many of each
        GameEventManager.Instance.RegisterEvent(GAME_COLLECT_DONE, _ => allDone++);
        Arrive(Red, goal - 2);
        Assert.Equal(("2", false), (Target(Red).CountLabel!.Content, Target(Red).CheckRegion!.ActiveSelf));
        // The first 3 overshoot the goal, 48 + 3 = 51, yet count ends at the goal. The later ones
        // must not report the target again, as the list of requests at the end shows.
        for (var i = 0; i < 3; i++) Arrive(Red, 3);   // the last two find it complete already
        Arrive(Yellow, goal);
        Step(3);
        Assert.Equal((goal, true, 0, true), (Target(Red).count, Target(Red).CheckRegion!.ActiveSelf, allDone, Hand.EnableInput));
        // The last open target completes the set: the event fires once and input is shut off.
        Arrive(Blue, goal);
        Step(3);
        Assert.Equal((1, false), (allDone, Hand.EnableInput));
        var told = Commands();
        // Requests of other kinds become 0 and are dropped, which leaves the finished targets in
        // order, each once.
        Assert.Equal([Red, Yellow, Blue], told.Select(static body => body.piece_collect_req?.collect_id ?? 0).Where(static id => id > 0));
        Assert.Single(told, static body => body.collect_all_req is not null);
    }

    [Fact]
    public void More_moves_come_one_by_one_and_the_last_five_warn()
    {
        Play(6);
        TellMoves(5);
        Assert.Equal(("5", true), (Moves, Panel.Steps!.StepEffect!.ActiveSelf));
        // A lower count shows at once, with no step between. The rise to 7 then starts from 3, so
        // the label reads "4", and the warning is already off although 4 is below five.
        TellMoves(3);
        TellMoves(7);
        Assert.Equal(("4", false), (Moves, Panel.Steps!.StepEffect.ActiveSelf));   // the first comes at once
        Step(9);
        Assert.Equal("5", Moves);
        // A new goal during the climb replaces 7, and the label goes on from 5 up to 9.
        TellMoves(9);
        Step(60);
        Assert.Equal("9", Moves);
    }

    [Fact]
    public void A_chosen_item_waits_for_its_cell_and_a_press_beside_the_board_takes_it_back()
    {
        Play(6);
        Step(60);
        Person.Click("Prop1");
        Person.Wait(0.3f);
        Assert.True(Person.Sees("UpTips"));
        Assert.Equal(InsideItemShow.Select, Panel.insideItemStructs[0].InsideItem);
        // The second slot stays Idle while the first is chosen.
        Person.Click("Prop2");   // one at a time
        Assert.Equal(InsideItemShow.Idle, Panel.insideItemStructs[1].InsideItem);

        // A point beside the cells cancels the choice without a request to the core, so the item
        // is not used up.
        Person.Click(new Vector2(Screen.Width / 2f, Screen.Height * 0.78f));
        Person.Wait(0.5f);
        Assert.Equal((false, InsideItemShow.Idle, QmInputManager.InputMode.Idle), (Person.Sees("UpTips"), Panel.insideItemStructs[0].InsideItem, Hand.Mode));
        Assert.DoesNotContain(Commands(), static body => body.inside_item_req is not null);

        Person.Click("Prop1");
        // Press and release are a step apart, so that they are not handled in the same one. On a
        // cell, this sends exactly one request with the item's type.
        Point(InputKind.PointerDown, 4, 4);
        Step();
        Point(InputKind.PointerUp, 4, 4);
        Person.Wait(2);
        Assert.Equal((false, InsideItemShow.Idle, QmInputManager.InputMode.Idle), (Person.Sees("UpTips"), Panel.insideItemStructs[0].InsideItem, Hand.Mode));
        Assert.Single(Commands(), static body => body.inside_item_req is { item_type: QmEnumInsideItemType.ItemType_Spot_Remove });
        Assert.Empty(Errors);
    }

    [Fact]
    public void Open_settings_keep_the_board_still_and_silence_the_game()
    {
        Play(6);
        Step(60);
        Person.Click("Set1");
        Person.Wait(0.4f);
        Assert.Equal(QmInputManager.InputMode.SetOpen, Hand.Mode);
        Person.Click("Sound");
        Assert.Equal((0, true), (SoundEngineAudioService.Instance.GetSoundVolume(), Panel.SoundClose!.ActiveSelf));
        Person.Click("Sound");
        Assert.Equal(1, SoundEngineAudioService.Instance.GetSoundVolume());
        Person.Click("SetClose");
        Person.Wait(0.4f);
        Assert.Equal((true, false, QmInputManager.InputMode.Idle), (Person.Sees("Set1"), Person.Sees("Exit"), Hand.Mode));

        Person.Click("Set1");
        Person.Wait(0.4f);
        // The gap between two buttons belongs to the open settings, so a click there must not
        // close them as one on the board does.
        Person.Click((Person.PlaceOf("Sound") + Person.PlaceOf("Music")) / 2);
        Person.Wait(0.4f);
        Assert.Equal((true, QmInputManager.InputMode.SetOpen), (Person.Sees("Exit"), Hand.Mode));
        Person.Click(new Vector2(Screen.Width / 2f, Screen.Height / 2f));   // whoever wants to play on
        Person.Wait(0.4f);
        Assert.Equal((false, QmInputManager.InputMode.Idle), (Person.Sees("Exit"), Hand.Mode));
    }

    [Fact]
    public void A_gear_that_opens_nothing_yet_keeps_its_size()
    {
        Screen.Resize(1600, 900);
        Play(6);
        Step(60);
        // Taken before the click and compared exactly, so even a press effect that fails to return
        // to full size would show.
        var size = Panel.Set1!.Transform.WorldScale.X;
        Hand.EnableInput = false;
        Person.Click("Set1");
        Person.Wait(0.5f);
        Assert.Equal((false, size), (Person.Sees("SetClose"), Panel.Set1.Transform.WorldScale.X));
    }

    [Theory]
    [InlineData(540, 960)]
    [InlineData(540, 1260)]
    [InlineData(1080, 1440)]
    [InlineData(700, 700)]
    [InlineData(1280, 960)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void In_any_window_all_is_seen_and_nothing_lies_over_the_cells(int width, int height)
    {
        Screen.Resize(width, height);
        Play(23);   // no board has more rows or columns
        Step(60);
        // Board is a flat list of cells, so its length divided by the columns gives the rows.
        var (columns, rows) = (Board.Map.MapInfo!.Column, Board.Map.MapInfo.Board.Count / Board.Map.MapInfo.Column);
        var (first, last) = (Board.GetLayoutPosition(new(0, 0)), Board.GetLayoutPosition(new(columns - 1, rows - 1)));
        var half = new Vector3(Board.Map.Grid.Step / 2);
        // Moves both corners from the cell centres to the outer edges. With a half step of 0.5,
        // the first goes by (-0.5, +0.5) and the last by (+0.5, -0.5), which relies on rows
        // running downwards in world space.
        var cells = Seen(first - half with { Y = -half.Y }, last + half with { Y = -half.Y });
        Assert.True(IsInside(cells), $"The cells lie at {cells}.");
        foreach (var name in new[] { "UpPan/Target", "UpPan/Moves", "UpPan/Level", "Set1", "PropGrid/Prop1", "PropGrid/Prop2", "PropGrid/Prop3", "PropGrid/Prop4", Friend })
        {
            // Friend comes from the scene and the other names from below Root; when nothing is
            // found there, the gear's own rect is used.
            var rect = name == Friend ? Scenes.FindObject(Friend)!.Rect : Panel.Transform.Find("Root/" + name)?.Object.Rect ?? Panel.Set1!.Object.Rect;
            var place = Seen(rect.ToWorld(new Vector3(rect.Min, 0)), rect.ToWorld(new Vector3(rect.Max, 0)));
            Assert.True(IsInside(place), $"{name} lies at {place}.");
            // Two rectangles overlap only if they do so on both axes. The comparisons are strict,
            // so edges that just touch are allowed.
            Assert.False(place.X < cells.Z && cells.X < place.Z && place.Y < cells.W && cells.Y < place.W, $"{name} at {place} covers the cells at {cells}.");
        }

        // One pixel of tolerance absorbs rounding: in a window 540 wide, a right edge at 541 still
        // passes.
        bool IsInside(Vector4 place) => place.X >= -1 && place.Y >= -1 && place.Z <= width + 1 && place.W <= height + 1;

        // Returns the smaller x and y, then the larger ones, so it does not matter which corners
        // come in or whether projection flips an axis.
        static Vector4 Seen(Vector3 one, Vector3 other)
        {
            var (a, b) = (Camera.Main!.WorldToScreen(one), Camera.Main.WorldToScreen(other));
            return new(Math.Min(a.X, b.X), Math.Min(a.Y, b.Y), Math.Max(a.X, b.X), Math.Max(a.Y, b.Y));
        }
    }

    [Fact]
    public void The_coins_of_a_won_level_fly_into_its_header()
    {
        Play(1);
        Context core = Board.Context;
        QmRequest.Win(core, 0);
        Person.WaitUntil("the bonus pays", static () => Board.Context.State == (uint)QmEnumLevelStateType.EN_ELST_RESULT_STEPS, 60);
        var slot = Scenes.FindObject("GoldTargets")!.GetBelow<BattleTargetItemController>()!;
        // At least 21 proves that bonus coins have landed on top of the 20. The core's total is
        // the upper limit, since some may still be on their way.
        Assert.InRange(slot.count, 21, core.GetResultData()!.coin);   // 20 are for the win itself
        Assert.Equal(slot.count.ToString(), slot.CountLabel!.Content);
        Assert.Equal(("Reward", true), (Panel.TargetName!.Content, Person.Sees("Jump")));
        Person.WaitUntil("it is over", static () => Board.Context.State == (uint)QmEnumLevelStateType.EN_ELST_RESULT_WIN);
        Step(2);
        Assert.False(Person.Sees("Jump"));
    }
}
