using Engine.Content;
using Engine.Sound;
using Engine.Ui;
using Tests.Engine;
using Xunit;

namespace Tests;

/// <summary>The real program with its real content, played with the mouse.</summary>
public class WholeGameTests : WorldTest
{
    public WholeGameTests()
    {
        Assets.Steady = true;
        Begin();
    }

    static void Begin()
    {
        _ = Scenes.Load("Boot");
        WaitFor("Login");
    }

    /// <summary>Until the player is there and the cover has gone.</summary>
    static void WaitFor(string place) => Person.WaitUntil($"the game is at \"{place}\"",
        () => LevelManager.IsCreated && LevelManager.Instance.currentProcedureName() == place && !Person.Sees("Cover"));

    static void Press(Key key)
    {
        Input.Post(new InputEvent(InputKind.KeyDown, Key: key));
        Person.Wait(Time.FixedStep);
        Input.Post(new InputEvent(InputKind.KeyUp, Key: key));
        Person.Wait(0.5f);
    }

    [Fact]
    public void A_player_walks_from_the_title_to_a_level_and_back()
    {
        Person.Click("Play");
        WaitFor("Garden");
        Person.Click("Level(Clone)");
        WaitFor("Battle");
        Assert.False(Person.Sees("Road"));
        Person.Click("Back");
        Person.Wait(0.5f);
        Assert.Contains("This level will begin anew next time.", Person.Reads());
        Person.Click("Buttons/Cancel");
        Person.Wait(0.5f);
        Assert.Equal("Battle", LevelManager.Instance.currentProcedureName());
        Person.Click("Back");
        Person.Wait(0.5f);
        Person.Click("Buttons/Confirm");
        WaitFor("Garden");
        Assert.True(Person.Sees("Road"));
        Person.Click("Back");
        WaitFor("Login");
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_road_opens_level_by_level()
    {
        Preferences.SetInt("Level_Current", 3);
        Person.Click("Play");
        WaitFor("Garden");
        var levels = Scenes.FindAll<Button>().Where(static button => button.Object.Name == "Level(Clone)").ToList();
        Assert.Equal(30, levels.Count);
        Assert.Equal("True True True False", string.Join(' ', levels.Take(4).Select(static level => level.Transform.Find("Look/Number")!.Object.ActiveSelf)));

        levels[3].Object.Name = "Locked";
        Person.Click("Locked");
        Person.Wait(0.5f);
        Assert.Contains("Win level 3 first!", Person.Reads());
        Assert.Equal("Garden", LevelManager.Instance.currentProcedureName());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Volumes_are_kept_for_the_next_start()
    {
        Person.Click("Settings");
        Person.Wait(0.5f);
        Person.Drag(Person.PlaceOf("Music/Slider/Room/Handle"), Person.PlaceOf("Music/Slider"), 0.3f);
        Person.Click("Close");
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Leave"));
        Assert.Empty(Errors);

        World.Renew();
        Begin();
        Assert.Equal(0.5f, SoundEngineAudioServiceExport.GetMusicVolume(), 0.05f);
        Assert.Equal(50, SoundEngine.Current.GetParameter("Music"), 5f);
    }

    [Fact]
    public void A_player_whose_progress_cannot_be_saved_hears_of_it_once_and_plays_on()
    {
        World.Renew();
        var file = Path.Combine(Folders.Persistent, "file");
        File.WriteAllText(file, "");
        Folders.Persistent = Path.Combine(file, "data");
        Begin();
        Person.Wait(0.5f);
        Assert.Contains("Not saved", Person.Reads());
        Person.Click("Buttons/Confirm");
        Person.Wait(0.5f);
        Person.Click("Play");
        WaitFor("Garden");
        Assert.DoesNotContain("Not saved", Person.Reads());
    }

    [Fact]
    public void Leaving_is_asked_for_each_time()
    {
        for (var i = 0; i < 2; i++)
        {
            Press(Key.Escape);
            Assert.Contains("The garden will wait for you.", Person.Reads());
            Person.Click("Buttons/Cancel");
            Person.Wait(0.5f);
            Assert.False(Person.Sees("Buttons/Cancel"));
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void Questions_wait_for_each_other_and_the_most_important_comes_first()
    {
        var answers = "";
        foreach (var (name, priority) in new[] { ("a", 0), ("b", 1), ("c", 9) })
            _ = CommonPopupText.Alert(new AlertSystemInfo { title = name, messageErrorCode = 7, priority = priority, callback = _ => answers += name });
        for (var i = 0; i < 3; i++)
        {
            Person.Wait(0.5f);
            Assert.Contains("Something went wrong (number 7). Please try again.", Person.Reads());
            Person.Click("Buttons/Confirm");
        }
        Person.Wait(0.5f);
        Assert.Equal("acb", answers);
        Assert.False(Person.Sees("Buttons/Confirm"));
        Assert.Empty(Errors);
    }

    public override void Dispose()
    {
        Assets.Steady = false;
        base.Dispose();
    }
}
