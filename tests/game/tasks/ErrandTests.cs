/*
 * Plays the sample scene Errands in the garden and acts as the player whose help it waits for.
 * xUnit builds the class anew for each test case, so the constructor starts a fresh scene before
 * the test's own steps. These follow the scene by the text on the screen: first a thing to tap or
 * flick away, then a mark to walk to, then a pot with food.
 */
using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Gardens;

/// <summary>Scenes of the story ask the player to do something, and go on when it is done.</summary>
public class ErrandTests : GameTest
{
    static bool Reads(string text) => Person.Reads().Contains(text);

    /// <summary>
    /// The result holds only for the present camera and screen size, so it has to be asked for
    /// again after a resize.
    /// </summary>
    static Vector2 Seen(Vector3 place) => Camera.Main!.WorldToScreen(place).AsVector2();

    static bool Plays => GameCinematicService.Instance.IsPlayingMainSequence();

    public ErrandTests()
    {
        EnterGarden();
        AgentService.Instance.EnableUpdate = false;   // as in the scene of a task
        // With -1 no scene would be playing, and the waits of the tests would be in vain.
        Assert.NotEqual(-1, GameCinematicExport.PlayMainCinematic(0, "cinematics/samples/Errands", 4, false));
    }

    [Fact]
    public void The_player_helps_and_the_scene_goes_on()
    {
        Person.WaitUntil("there is a thing", static () => Reads("Tap it!"));
        Person.Wait(0.5f);
        Person.Click("Tap");
        Person.WaitUntil("there is a mark", static () => Reads("Tap where to walk"));
        Person.Wait(0.5f);
        var mark = Vector2.Zero;
        // The last size stays, so the mark that is tapped further down belongs to 540 by 960.
        foreach (var (width, height) in new[] { (1280, 720), (540, 960) })
        {
            Screen.Resize(width, height);
            Person.Wait(0.2f);
            mark = Seen(new(0.2f, 0, -0.6f));
            // The hand is seen by the camera of the panels and the mark by the main one, so the
            // two can only be compared as points on the screen.
            var fingertip = PanelService.GetUICamera()!.WorldToScreen(Scenes.FindObject("Errand(Clone)/Hand")!.Transform.Position).AsVector2();
            Assert.InRange(Vector2.Distance(fingertip, mark), 0, 2);
        }
        // This is 1.4 away from the mark along x, so she walks but the errand stays open.
        Person.Click(Seen(new(-1.2f, 0, -0.5f)));
        Person.Wait(2);
        Assert.True(Reads("Tap where to walk"));   // she has gone elsewhere
        Person.Click(mark + new Vector2(0, 45));   // still within the ring, though far behind it on the ground
        Person.WaitUntil("the pot is there", static () => Reads("Pumpkin"));
        Person.Wait(0.5f);
        foreach (var food in (string[])["Pumpkin", "Honey", "Mint", "Serve"])
        {
            Person.Click(food);
            Person.Wait(0.1f);
        }
        Person.WaitUntil("the scene is over", static () => !Plays);
        Person.Wait(0.5f);
        Assert.Equal(2, TaskExport.Food_Recipe_Id);
        Assert.True(Person.Sees("Levels"));
        Assert.Empty(Errors);
    }

    /// <summary>Whoever skips the scene instead has the garden to himself as before, and nothing lies in it.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Some_things_have_to_be_flicked_away(bool isFlicked)
    {
        var thing = Scenes.FindAll<FTaskInteractableObject>().Single();
        // Left as it is, the thing asks for a tap, as the other tests show. This has to change
        // before its text is awaited.
        thing.IsClick = false;
        Person.WaitUntil("there is a thing", static () => Reads("Flick it away!"));
        Person.Wait(0.5f);
        var from = Person.PlaceOf("Flick");
        if (isFlicked) Person.Drag(from, from - new Vector2(150, 0), 0.1f);
        else Press(Key.Escape);
        Person.Wait(1.5f);
        Assert.Null(Scenes.FindObject("props/Pot"));
        Assert.False(Reads("Flick it away!"));
        // A flick does the errand and the scene goes on to the mark, while Escape ends the scene
        // as a whole.
        if (isFlicked) Person.WaitUntil("there is a mark", static () => Reads("Tap where to walk"));
        else Person.WaitUntil("the scene is over", static () => !Plays);
        Person.Wait(1);
        var walker = AgentService.Instance.MainAgent!;
        var before = walker.GetWorldPosition();
        Person.Click(Seen(new(0.2f, 0, -0.6f)));
        Person.WaitUntil("she walks where the player taps", () => walker.GetWorldPosition() != before);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_has_to_help()
    {
        Person.WaitUntil("there is a thing", static () => Reads("Tap it!"));
        // The thing and the mark come before the pot, so passing over two errands leads to it.
        for (var i = 0; i < 2; i++)
        {
            Person.WaitUntil("it can be passed over", static () => Person.Sees("Pass"));
            Person.Click("Pass");
            Person.Wait(1);
        }
        Person.WaitUntil("the pot is there", static () => Reads("Pumpkin"));
    }
}
