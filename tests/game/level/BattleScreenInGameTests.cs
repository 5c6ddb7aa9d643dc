/*
 * Reaches the level screen as a player does, by way of the garden, and checks its item slots, the
 * question on leaving, the move warnings and the passage to the next level. xUnit builds a new
 * instance for each test, so the constructor has led to the garden before a test body starts. A
 * test then sets player data or tables if it needs them, calls Enter, and alternates simulated
 * input and waits with assertions on Panel. Two tests ask the core for a win instead of playing
 * the level out.
 */
using System.Numerics;
using Engine.Drawing;
using QmNativeCore;
using Xunit;

namespace Tests.Game.Level;

/// <summary>The screen of levels that the player has reached and pays for.</summary>
public class BattleScreenInGameTests : GameTest
{
    /// <summary>
    /// Compared with whole entries of what is on screen, so it has to match the shown text to the
    /// letter.
    /// </summary>
    const string Question = "You lose a heart, and this level starts again next time.";

    /// <summary>
    /// Looked up at each use, so a test that moves on to another level reads the instance that is
    /// current then.
    /// </summary>
    static BattleUIMainPanel Panel => BattleUIMainPanel.Instance!;

    /// <summary>
    /// Player data and tables that a level should open with are set before this call; the wait lets
    /// the screen settle before it is read.
    /// </summary>
    static void Enter(int number)
    {
        Play(number);
        Person.Wait(0.6f);
    }

    public BattleScreenInGameTests()
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
    }

    [Fact]
    public void Items_open_with_their_levels_and_are_free_where_the_table_says_so()
    {
        PlayerController.Instance.CurrentLevel = 17;
        GameHelper.GetMapSequence(17)!.buff_list.Add(7);
        Enter(17);
        Assert.Equal([InsideItemShow.WaitAdd, InsideItemShow.Infinite, InsideItemShow.UnLock, InsideItemShow.UnLock], Panel.insideItemStructs.Select(static item => item.InsideItem));
        Assert.Equal(["Level 22", "Coming soon"], Panel.insideItemStructs.Skip(2).Select(static item => item.LockText.Content));

        // Stock turns the first slot from WaitAdd to Idle with a count. Of these 2, one is spent
        // on the centre cell below, which leaves "1".
        PlayerController.Instance.AddItemWithResult(100, 2, PlayerDataOpType.GamePlay);
        Assert.Equal((InsideItemShow.Idle, "2"), (Panel.insideItemStructs[0].InsideItem, Panel.insideItemStructs[0].Num.Content));
        Person.Click("PropGrid/Prop1");
        var board = VXMapController.Instance!;
        Person.Click(Camera.Main!.WorldToScreen(board.Map.Grid.GetCenter()).AsVector2());
        Person.Wait(2);
        WaitForMove();   // what falls may match again and again
        Assert.Equal((InsideItemShow.Idle, "1"), (Panel.insideItemStructs[0].InsideItem, Panel.insideItemStructs[0].Num.Content));

        // With pieces moving, a tap on a stocked item is held back: the slot stays Idle and
        // InsideItem stays 0 until the board rests, and only then is item 100 selected.
        Move();
        Person.Click("PropGrid/Prop1");
        Assert.Equal((InsideItemShow.Idle, 0), (Panel.insideItemStructs[0].InsideItem, QmInputManager.Instance!.InsideItem));
        WaitForMove();   // it is chosen as soon as the pieces rest
        Person.Wait(0.1f);
        Assert.Equal((InsideItemShow.Select, 100), (Panel.insideItemStructs[0].InsideItem, QmInputManager.Instance.InsideItem));

        // Escape acts on the chosen item first. The count is still "1" afterwards, so choosing
        // alone spends nothing.
        Press(Key.Escape);   // puts it back, and the level goes on
        Person.Wait(1);
        Assert.Equal((InsideItemShow.Idle, "1", 0), (Panel.insideItemStructs[0].InsideItem, Panel.insideItemStructs[0].Num.Content, QmInputManager.Instance.InsideItem));
        Assert.Equal("Battle", SceneManagerExport.GetProcedureName());
        Press(Key.Escape);   // leads out of it
        Person.Wait(0.5f);
        Person.Click("Buttons/Confirm");
        WaitFor("Garden");
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_that_has_cost_its_heart_asks_before_it_is_left()
    {
        Enter(1);
        // The bot acts once per step until the move label differs from its first text, which means
        // that one move has been counted. Leaving before that would not test a level that has cost
        // something.
        using (var bot = new BoardPlayer(VXMapController.Instance!))
            for (var moves = Panel.Steps!.CurrentStepLable!.Content; Panel.Steps.CurrentStepLable.Content == moves; Step()) bot.Act();
        WaitForMove();
        // Cancel has to come first, because Confirm leaves the level and there would be nothing
        // left to ask about.
        foreach (var (answer, place) in new[] { ("Buttons/Cancel", "Battle"), ("Buttons/Confirm", "Garden") })
        {
            Person.Click("Set1");
            Person.Wait(0.5f);
            Person.Click("Exit");
            Person.Wait(0.5f);
            Assert.Contains(Question, Person.Reads());
            Person.Click(answer);
            Person.Wait(0.5f);
            WaitFor(place);
            Assert.True(place == "Garden" || QmInputManager.Instance!.EnableInput);
        }
        Assert.Empty(Errors);
    }

    /// <summary>Moves that are bought are no warning.</summary>
    [Fact]
    public void Few_moves_that_are_left_are_called_out_and_so_are_those_to_spare()
    {
        Enter(12);
        // Order matters here. The fall to 5 and then 1 is announced, 0 is silent, and the rise
        // from 0 to 5 stays silent, as does the 3 after it. That last 3 is also the number in the
        // win text below.
        foreach (var (moves, words) in new[] { (6, ""), (5, "5 moves left!"), (1, "Last move!"), (0, ""), (5, ""), (3, "") })
        {
            GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_STEP_CHANGED_EVENT, new GameEventDefine.StepChangedArg { Step = moves });
            Person.Wait(0.3f);
            Assert.Equal(words, Person.Reads().Find(static text => text.EndsWith("left!") || text == "Last move!") ?? "");
            // Lets the words vanish, or the next case that expects none would still find them.
            Person.Wait(1.2f);
        }
        QmRequest.Win(NativeCoreImport.Context, 0);
        Person.WaitUntil("the win is celebrated", static () => Person.Reads().Contains("3 moves to spare!"), 5);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Scenery_closes_over_a_won_level_and_opens_for_the_next()
    {
        Enter(1);
        QmRequest.Win(NativeCoreImport.Context, 0);
        Person.WaitUntil("the bonus can be passed over", static () => Person.Sees("Jump"));
        var place = Person.PlaceOf("Jump");
        // Starts on the button but ends 60 pixels away, so it must not count as a click; Jump is
        // still there to be pressed afterwards.
        Person.Drag(place, place + new Vector2(60, 0), 0.1f);   // a swipe for the next move
        Assert.True(Person.Sees("Jump"));
        Person.Click("Jump");
        Person.Wait(3);
        var curtain = Camera.Main!.Get<FadeByMask>()!;
        // Percent 1 is the closed curtain, and the level panel is inactive behind it. Both are
        // reversed once level 2 has opened.
        Assert.Equal((1, true, false), (curtain.Percent, curtain.Enabled, Panel.Object.ActiveSelf));
        Person.Click("Ways/Next");
        Person.Wait(0.5f);
        Person.Click("Sheet/Play");
        Person.Wait(0.5f);
        WaitFor("Battle");
        WaitForMove();
        Assert.Equal((false, true, "Level 2"), (curtain.Enabled, Panel.Object.ActiveSelf, Panel.LevelName!.Content));
        Assert.Empty(Errors);
    }

    /// <summary>Pressed by mistake while pieces fall, it would keep a special from going off.</summary>
    [Fact]
    public void An_item_that_is_out_of_stock_takes_no_taps()
    {
        KnowAll();
        PlayerController.Instance.CurrentLevel = 30;
        Enter(25);
        Assert.Equal(InsideItemShow.WaitAdd, Panel.insideItemStructs[0].InsideItem);
        // The tap falls while pieces move, when a stocked item would be remembered for later. With
        // nothing in stock, no item may be awaited.
        Move();
        Person.Click("PropGrid/Prop1");
        Assert.False(QmInputManager.Instance!.AwaitsItem);
    }
}
