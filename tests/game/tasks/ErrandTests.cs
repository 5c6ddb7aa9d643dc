using Engine.Drawing;
using Xunit;

namespace Tests.Gardens;

/// <summary>Scenes of the story ask the player to do something, and go on when it is done.</summary>
public class ErrandTests : GameTest
{
    static bool Reads(string text) => Person.Reads().Contains(text);

    static bool Plays => GameCinematicService.Instance.IsPlayingMainSequence();

    public ErrandTests()
    {
        Person.Click("Play");
        WaitFor("Garden");
        Person.Wait(0.5f);
        AgentService.Instance.EnableUpdate = false;   // as in the scene of a task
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
        var mark = Camera.Main!.WorldToScreen(new(0.2f, 0, -0.6f));
        Person.Click(new System.Numerics.Vector2(mark.X, mark.Y));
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

    [Fact]
    public void Nobody_has_to_help()
    {
        Person.WaitUntil("there is a thing", static () => Reads("Tap it!"));
        for (var i = 0; i < 2; i++)
        {
            Person.WaitUntil("it can be passed over", static () => Person.Sees("Pass"));
            Person.Click("Pass");
            Person.Wait(1);
        }
        Person.WaitUntil("the pot is there", static () => Reads("Pumpkin"));
    }
}
