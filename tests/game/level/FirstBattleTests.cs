/*
 * Plays a new player's first battle in the scene Guide, up to the garden and the first real level.
 * Tests call Enter for a fresh world, and those that move pieces use Slide, which waits for board
 * and lesson before it drags. The lesson asks for 16 to 15 and then 25 to 26, and an unfinished
 * one starts again from the first move.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Xunit;

namespace Tests.Game.Level;

/// <summary>The battle that every player begins with.</summary>
public class FirstBattleTests : GameTest
{
    static GuideMapController Stage => GuideMapController.Instance!;
    static bool TakesMoves => QmInputManager.Instance is { EnableInput: true } && IsAtRest;

    static void Enter()
    {
        World.Renew();
        // The record must go before Begin, so that Play leads to the guide and not to the garden.
        Preferences.Delete(GuideService.First_Guide);
        Begin(isNew: true);
        GameStaticManager.Instance.LastGameStatics.Init([]);   // as a level leaves it that ends with a logout
        Person.Click("Play");
        WaitFor("Guide");
    }

    static void Slide(int from, int to)
    {
        // A drag made too early would be lost, so input, a resting board and the lesson must all
        // be ready.
        Person.WaitUntil("a move may be made", static () => TakesMoves && UITempGuide.Instance!.IsGuide());
        Person.Wait(0.1f);
        Person.Drag(PlaceOf(from), PlaceOf(to), 0.2f);

        // Cells are numbered row by row, six to a row: 16 is column 4, row 2, and 25 is column 1,
        // row 4.
        static Vector2 PlaceOf(int cell) => Camera.Main!.WorldToScreen(Stage.GetLayoutPosition(new(cell % 6, cell / 6))).AsVector2();
    }

    /// <summary>
    /// The pose on show is the one that stands at zero; the result is -1 while none does.
    /// </summary>
    static int Shown => Stage.mPlayerStates.FindIndex(static pose => pose.Transform.LocalPosition == Vector3.Zero);

    [Fact]
    public void Two_moves_are_shown_then_the_player_wins_and_never_comes_back()
    {
        Enter();
        Slide(15, 14);   // nothing but the shown move counts
        Person.Wait(1);
        Assert.Equal((0, true), (Shown, Person.Sees("Mask0")));
        Screen.Resize(1280, 720);
        Person.Wait(0.1f);
        // Column 4, row 2 is cell 16, where the awaited move begins.
        Assert.Equal(Stage.GetLayoutPosition(new(4, 2)).Y, UITempGuide.Instance!.finger!.Transform.Position.Y, 0.01f);   // it still points at the cells
        Screen.Resize(540, 960);
        Slide(16, 15);
        Person.WaitUntil("the red ones burst", static () => Shown == 1, 1);
        Assert.NotNull(Stage.mPlayerStates[1].Get<RawImage>()!.Texture);   // nobody is gone between two poses
        Person.WaitUntil("the second move is shown", static () => Person.Sees("Mask1"), 5);
        Slide(25, 26);
        Person.WaitUntil("play is free", static () => QmInputManager.Instance!.Mode == QmInputManager.InputMode.Idle, 10);
        using (var bot = new BoardPlayer(Stage))
            Person.WaitUntil("it is won", () =>
            {
                // The bot gets one chance to act per poll, until the value falls below 0.9.
                bot.Act();
                return Stage.UILevelRoot!.value < 0.9f;
            }, 120);
        WaitFor("Garden");
        Assert.False(GameControllerManager.Instance.GetController(0) is CommonGameController { IsStartOfflineSend: true });   // it cost nothing
        Assert.Equal(("Finish", false), (GuideService.GetData(GuideService.First_Guide), GuideService.IsCreated));
        EnterLevel();
        WaitForMove();
        Assert.Equal(1, VXMapController.Instance!.Map.MapInfo!.Id);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_read_the_letter_need_not_wait()
    {
        Enter();
        Person.Wait(1);
        Person.Click("Letter");
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Letter"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_in_the_middle_begins_anew()
    {
        Enter();
        Slide(16, 15);
        // One of two moves is done here, so the first must be asked for again.
        World.Renew();
        Begin(isNew: true);
        Person.Click("Play");
        WaitFor("Guide");
        Slide(15, 16);   // whichever of the two is pulled
        Person.WaitUntil("the second move is shown", static () => Person.Sees("Mask1"), 5);
        Assert.Empty(Errors);
    }
}
