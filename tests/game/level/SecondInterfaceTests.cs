/*
 * Plays level 3 with interface type 1 and checks its tools, its pause sheet and its counter of
 * moves. The constructor enters the road through LevelTest and switches the type, and Dispose
 * switches it back. What the player sees is read from scene objects by path, and what the game
 * reports is taken from the notebook told.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Pb;
using QmNativeCore;
using Xunit;

namespace Tests.Game.Level;

/// <summary>A level with the second kind of interface around it.</summary>
public class SecondInterfaceTests : LevelTest
{
    public SecondInterfaceTests()
    {
        Enter();
        UIPanelServiceExport.SetUIType(1);
    }

    public override void Dispose()
    {
        // The type is static and would otherwise stay for the tests that follow.
        UIPanelServiceExport.SetUIType(0);
        base.Dispose();
    }

    /// <summary>
    /// Single also makes sure that exactly one counter is on the screen.
    /// </summary>
    static string Moves => Scenes.FindAll<StepCounter>().Single().CurrentStepLable!.Content;

    static string Left(string tool) => Scenes.FindObject(tool + "/Count/Number")!.Get<Text>()!.Content;

    static Image Picture(string path) => Scenes.FindObject(path)!.Get<Image>()!;

    [Fact]
    public void Tools_are_used_and_bought_from_their_buttons()
    {
        Player.AddItemWithResult(100, 2, default);
        Play(3);
        Assert.Null(BattleUIMainPanel.Instance);
        // Kept for the comparison below: the trowel must not cost a move.
        var moves = Moves;
        Person.Click("Prop1/Tile");
        Person.Wait(0.1f);
        Assert.Equal(0.2f, Scenes.FindObject("Prop2")!.Get<CanvasGroup>()!.Alpha);
        Assert.Equal((Color.White, false), (Picture("Prop1/Tile").Color, Picture("SettingButton").Color == Color.White));   // all but the tool is darker
        Assert.Contains("Digs out one piece or hits one obstacle. Takes no move.", Person.Reads());
        Person.Click(Camera.Main!.WorldToScreen(VXMapController.Instance!.GetLayoutPosition(new(3, 4))).AsVector2());
        Person.WaitUntil("the trowel is put away", static () => IsAtRest && QmInputManager.Instance!.Mode == QmInputManager.InputMode.Idle && Left("Prop1") == "1");
        // Lets the other tools fade back from 0.2 to full.
        Person.Wait(0.5f);
        Assert.Equal((moves, "1", 1), (Moves, Left("Prop1"), Scenes.FindObject("Prop2")!.Get<CanvasGroup>()!.Alpha));

        // This tool was not given to the player, so its button opens the shop instead of choosing
        // it.
        Person.Click("Prop2/Tile");
        Person.Wait(0.5f);
        Assert.Contains("Rake", Person.Reads());   // the shop
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_paused_level_goes_on_or_begins_anew()
    {
        Play(3);
        Move();
        Person.Click("SettingButton");
        Person.Wait(0.5f);
        Assert.False(QmInputManager.Instance!.EnableInput);
        Person.Click("Sheet/Close");
        Person.Wait(0.5f);
        Assert.True(QmInputManager.Instance!.EnableInput);
        WaitForMove();

        // Empties the notebook, so that the single end found later comes from the restart.
        told.Take();
        var full = VXMapController.Instance!.Map.MapInfo!.MaxStep;
        Assert.Equal($"{full - 1}", Moves);
        Person.Click("SettingButton");
        Person.Wait(0.5f);
        Person.Click("Sheet/Restart");
        Person.Wait(0.5f);
        Person.Click("Buttons/Confirm");
        Person.Wait(1);
        WaitFor("Battle");
        WaitForMove();
        Assert.Equal($"{full}", Moves);
        // Beginning anew first ends the running try, and counts as one retry.
        Assert.Equal((3, 1), (Assert.Single(told.Take().OfType<GameLevelEndReq>()).LevelId, Player.LevelRetryTimes));

        QmRequest.Win(Core, 0);
        Person.WaitUntil("the level has ended", static () => Levels.CurrentState == QmGameController.RunningState.Invalid, 60);
        // The abandoned try and the win each raise OnBattleEnd once.
        Assert.Equal(2, Ends);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_level_without_end_shows_no_number_of_moves()
    {
        // Must come before Play, since the level is read from the tables when it begins.
        Change(3, static map => map.MaxStep = 999);
        Play(3);
        Assert.DoesNotContain("999", Person.Reads());
    }
}
