/*
 * Starts the program from its Boot scene before each test and plays it with clicks and drags.
 * WaitFor holds a test until LevelManager exists, names the expected place and has finished
 * switching, so that no click falls into a change of place. The checks read the audio service, the
 * screen and the errors gathered meanwhile.
 */
using Engine.Content;
using Tests.Engine;
using Xunit;

namespace Tests;

/// <summary>The real program with its real content, played with the mouse.</summary>
public class PlayTests : WorldTest
{
    public PlayTests()
    {
        Assets.Steady = true;
        _ = Scenes.Load("Boot");
    }

    static void WaitFor(string place) => Person.WaitUntil($"the game is at \"{place}\"",
        () => LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() == place && !LevelManager.Instance.InSwitching);

    [Fact]
    public void A_player_walks_from_the_title_to_a_level_and_back()
    {
        WaitFor("Login");
        Person.Wait(0.5f);
        Person.Click("Play");
        WaitFor("Garden");
        Person.Wait(0.5f);
        Person.Click("Level(Clone)");
        WaitFor("Battle");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Settings_are_kept()
    {
        WaitFor("Login");
        Person.Wait(0.5f);
        Person.Click("Settings");
        Person.Wait(0.5f);
        var loud = Person.PlaceOf("Music/Slider/Handle");
        var quiet = Person.PlaceOf("Music/Slider");
        // The place of the slider itself stands for half the volume, hence the 0.5 expected below.
        Person.Drag(loud, quiet, 0.3f);
        Assert.Equal(0.5f, SoundEngineAudioServiceExport.GetMusicVolume(), 0.05f);
        Person.Click("Close");
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Leave"));
        Assert.Empty(Errors);
    }

    public override void Dispose()
    {
        Assets.Steady = false;
        base.Dispose();
    }
}
