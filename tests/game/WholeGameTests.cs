/*
 * Plays longer journeys through the game with clicks, Escape and pieces of Lua, and checks what
 * the player can see or what the services hold. A test brings the game to a place, opens something
 * there, waits for its animation and then looks. Variables that a script leaves without local are
 * Lua globals: a later Run, or C# through the Lua environment, reads them. Dimmings and Order look
 * at the shade behind dialogs and at the order in which panels are drawn.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Sound;
using Engine.Ui;
using Xunit;

namespace Tests;

/// <summary>The real program with its real content, played with the mouse.</summary>
public class WholeGameTests : GameTest
{
    [Fact]
    public void A_player_walks_from_the_title_to_a_level_and_back()
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
        EnterLevel();
        WaitForMove();
        Assert.False(Person.Sees("Road"));
        Person.Wait(0.5f);
        Person.Click("Set1");
        Person.Wait(0.5f);
        Person.Click("Exit");
        WaitFor("Garden");
        Assert.True(Person.Sees("Levels"));
        Person.Click("Back");
        WaitFor("Login");
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_script_that_fails_again_and_again_stops_no_other()
    {
        // Both functions are asked for with an interval of 0, and the failing one comes second. If
        // its error stopped the clock, ticks would stay below 5.
        Run("ticks = 0 local clock = require('clock') clock.every(0, function() ticks = ticks + 1 end) clock.every(0, function() error('broken') end)");
        Person.Wait(1);
        Assert.InRange(LuaService.Instance.LuaEnv!.Environment["ticks"].Read<int>(), 5, 60);
        // Errors are expected here, but only those that the script raises itself.
        Assert.All(Errors, static error => Assert.Contains("broken", error));
    }

    [Fact]
    public void A_panel_that_nobody_has_opened_for_long_leaves_the_memory_and_comes_back_whole()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Run("require('hearts'):open()");
        Person.Wait(1);
        Press(Key.Escape);
        // Moves the clock of the scripts ahead by 600, so that the closed panel counts as long
        // unused without a real wait.
        Run("local clock = require('clock') clock.now = clock.now + 600");
        Person.Click("Back");
        WaitFor("Login");
        // Hidden objects are searched too, so null means that the panel is gone and not merely out
        // of sight.
        Assert.Null(Scenes.FindObject("Canvas/PanelRoot/Hearts(Clone)", inactiveToo: true));

        EnterGarden();
        Run("require('hearts'):open()");
        Person.Wait(1);
        // The money changes while the new panel is open, so the panel has to be listening again
        // and not just show the amount it was opened with.
        PlayerController.Instance.AddMoney(1234, default);
        Person.Wait(0.5f);
        Assert.Contains($"{PlayerController.Instance.Money}", Person.Reads());
        Person.Click("Sheet/Ok");
        Person.Wait(1);
        Assert.False(Person.Sees("Sheet/Ok"));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_title_takes_clicks_after_the_player_has_changed()
    {
        Run("require('login').leave()");
        Person.Wait(3);
        Person.Click("Settings");
        Person.Wait(0.5f);
        Assert.Contains("Leave the game", Person.Reads());
    }

    [Fact]
    public void Escape_goes_the_way_of_the_arrow_and_asks_when_a_level_has_cost_its_heart()
    {
        Person.Click("Play");
        WaitFor("Garden");
        KnowAll();
        EnterLevel();
        WaitForMove();
        // Nothing has been moved yet, so the level is left without a question.
        Press(Key.Escape);
        WaitFor("Garden");
        EnterLevel();
        WaitForMove();
        Move();
        Press(Key.Escape);
        Assert.Contains("You lose a heart, and this level starts again next time.", Person.Reads());
        // A second Escape takes the question back and the level goes on. The third asks again, and
        // only the confirmation leads out.
        Press(Key.Escape);
        Assert.False(Person.Sees("Buttons/Cancel"));
        Assert.Equal("Battle", LevelManager.Instance.currentProcedureName());
        Press(Key.Escape);
        Person.Click("Buttons/Confirm");
        WaitFor("Garden");
        Person.Wait(1);   // the garden minds no Escape that was meant for what came before
        Press(Key.Escape);
        WaitFor("Login");
        Press(Key.Escape);
        Assert.Contains("The garden will wait for you.", Person.Reads());
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_road_opens_level_by_level()
    {
        // Must be set before the garden is entered. With 3 as the current level, levels 1 to 3
        // show no lock and level 4 does, which gives the string below.
        Preferences.SetInt("Level_Current", 3);
        Person.Click("Play");
        WaitFor("Garden");
        OpenRoad();
        Assert.Equal("False False False True", string.Join(' ', Enumerable.Range(1, 4).Select(static number => Person.Sees($"Level{number}/Look/Lock"))));

        // A locked level can be clicked, but it answers with a hint and the player stays in the
        // garden.
        Person.Click("Level4");
        Person.Wait(0.5f);
        Assert.Contains("Win level 3 first!", Person.Reads());
        Assert.Equal("Garden", LevelManager.Instance.currentProcedureName());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Every_panel_opens()
    {
        var folder = Path.Combine(AppContext.BaseDirectory, "../../../content/templates/panels");
        // A file a\b.xml below the folder becomes the name a/b, the form in which panels are
        // loaded on each platform. Templates below items are left out.
        var names = Directory.GetFiles(folder, "*.xml", SearchOption.AllDirectories).Select(file => Path.ChangeExtension(Path.GetRelativePath(folder, file), null).Replace('\\', '/'))
            .Where(static name => !name.StartsWith("items/")).ToList();
        // Without a known name in the list, a wrong or empty folder would let the loop pass with
        // nothing tried.
        Assert.Contains("Settings", names);
        foreach (var name in names)
        {
            var panel = UIPanelServiceExport.LoadPanel("Tried", name, 600);
            UIWindowExport.SetVisible(panel, true);
            UIPlayTweenExport.Play(panel, true);
            Person.Wait(0.5f);
            Assert.True(UIWindowExport.GetVisible(panel), name);
            // The next turn loads its panel under the same name, so this one has to go first.
            UIPanelServiceExport.UnloadPanel("Tried");
        }
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_road_opens_at_the_next_level_wherever_the_player_has_looked()
    {
        Preferences.SetInt("Level_Current", 20);
        Person.Click("Play");
        WaitFor("Garden");
        OpenRoad();
        var road = Scenes.FindAll<ScrollView>().Single(static view => view.Object.Name == "Road");
        // Axis 1 is the vertical one. The position is taken before the road is scrolled away, to
        // be compared after it has been opened again.
        var next = road.PositionOn(1);
        Assert.True(Person.Sees("Level20"));
        // Scrolls until level 20 is out of sight. Otherwise the last check would hold even if
        // opening left the road where it was.
        road.Position = Vector2.Zero;
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Level20"));
        Press(Key.Escape);
        OpenRoad();
        Assert.Equal(next, road.PositionOn(1), 0.001f);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Volumes_are_kept_for_the_next_start()
    {
        Person.Click("Settings");
        Person.Wait(0.5f);
        // Each handle is dragged to the place of its slider, which is the middle of the range.
        foreach (var volume in (string[])["Music", "Sound", "Voice"]) Person.Drag(Person.PlaceOf($"{volume}/Slider/Room/Handle"), Person.PlaceOf($"{volume}/Slider"), 0.3f);
        Person.Click("Close");
        Person.Wait(0.5f);
        Assert.False(Person.Sees("Leave"));
        Assert.Empty(Errors);

        // Begins anew, so the volumes read below can only come from what was stored. The service
        // counts from 0 to 1 and the buses up to 100: 0.5 there is 50 here.
        World.Renew();
        Begin();
        Assert.Equal(0.5f, SoundEngineAudioServiceExport.GetMusicVolume(), 0.05f);
        foreach (var bus in (string[])["Music", "SFX", "vo_fader"]) Assert.Equal(50, SoundEngine.Current.GetParameter(bus), 5f);
    }

    [Fact]
    public void A_player_whose_progress_cannot_be_saved_hears_of_it_once_and_plays_on()
    {
        World.Renew();
        var file = Path.Combine(Folders.Persistent, "file");
        File.WriteAllText(file, "");
        // The folder for the data would have to lie inside a plain file, so it can't be made and
        // saving fails. This has to stand between Renew and Begin, because the message is expected
        // right after the start.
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
        // The second round shows that a cancelled question can be asked again.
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

    /// <summary>The title is no place for presents.</summary>
    static void ComeToGarden()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Person.Wait(1);
    }

    /// <summary>
    /// A shade that has faded to an alpha of 0 is not counted, though its object may still be
    /// there.
    /// </summary>
    static int Dimmings => Scenes.FindAll<CanvasGroup>().Count(static group => group.Object.Name == "Dim(Clone)" && group.Alpha > 0);

    [Fact]
    public void Escape_closes_the_last_opened_dialog_and_at_last_leaves_the_screen()
    {
        ComeToGarden();
        Run("require('letters'):open()");
        Person.Wait(0.5f);
        // A quick pull upwards by 300, begun 400 above the button and so within the list. The
        // second that follows lets the list come to rest.
        Person.Drag(Person.PlaceOf("TakeAll") + new Vector2(0, 400), Person.PlaceOf("TakeAll") + new Vector2(0, 700), 0.1f);
        Person.Wait(1);
        // Rows with an index above 7 are reached by scrolling. The row is renamed so that the
        // click finds this one, and its sender is kept to check that the letter opened belongs to
        // it.
        var row = Scenes.FindAll<ListViewItem>().First(static item => item.Index > 7).Object;
        row.Name = "Far";
        var from = row.Transform.Find("From")!.Get<Text>()!.Content;
        Person.Click("Far");
        Person.Wait(0.5f);
        Assert.Equal((true, 2), (Person.Sees("Take"), Dimmings));
        Assert.Equal(from, Scenes.FindObject("Letter(Clone)/Sheet/Heading/Title")!.Get<Text>()!.Content);

        Run("require('letters'):open()");   // comes to the front of what it opened
        Person.Wait(0.5f);
        Person.Click("TakeAll");
        Assert.False(Scenes.FindObject("TakeAll")!.Get<Button>()!.Interactable);
        Person.Wait(2);   // a present can be left once all of it has been seen
        // The order is from front to back: the present, the list that was opened again, and the
        // letter that was opened from the list before. Each Escape may close only the foremost.
        foreach (var open in new[] { "Thanks", "TakeAll", "Take" })
        {
            Assert.True(Person.Sees(open));
            Press(Key.Escape);
            Assert.False(Person.Sees(open));
        }
        Assert.Equal(0, Dimmings);
        // With no dialog left, the same key leaves the garden.
        Press(Key.Escape);
        WaitFor("Login");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_presses_before_a_chest_has_opened_sees_all_that_was_in_it()
    {
        ComeToGarden();
        Run("require('rewards').show({ { picture = 'coin', count = 250 }, { picture = 'star', count = 3 } }, function() taken = true end, 'A chest', 'chest_wood')");
        Person.Wait(0.4f);
        Person.Click("Thanks");
        // The second click comes while the chest is still at work. Neither click may finish the
        // reward, so taken must still be nil when it is looked at below.
        Person.Click("Thanks");
        Person.Wait(0.6f);
        Run("assert(not taken)");
        // Intersect keeps the order of what is read and drops repeats, so the two amounts must
        // also appear in the order in which they were given.
        Assert.Equal(["250", "3"], Person.Reads().Intersect(["250", "3"]));
        Person.ClickAway("Thanks");
        Run("assert(taken)");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Rewards_are_seen_one_after_another_and_shine_for_nothing()
    {
        ComeToGarden();
        // The cost of the garden alone is the measure: with a reward on the screen, the quietest
        // second may allocate no more than that.
        var before = Allocates();
        Run("taken = 0 for _ = 1, 2 do require('rewards').show({ { picture = 'coin', count = 250 }, { picture = 'star' } }, function() taken = taken + 1 end) end");
        Person.Wait(3);
        Assert.Contains("250", Person.Reads());
        Assert.InRange(Allocates(), 0, before);
        // One turn for each of the two rewards. The wait after a click gives the next one time to
        // appear or the last one time to go.
        foreach (var _ in "12")
        {
            Person.Click("Thanks");
            Person.Wait(2);
        }
        Run("assert(taken == 2)");
        Assert.False(Person.Sees("Thanks"));
        Assert.Equal(0, Dimmings);
        Assert.Empty(Errors);

        static long Allocates() => Enumerable.Range(0, 20).Min(static _ =>   // in the quietest second: code that is still new allocates until it has been compiled once more
        {
            // Counts the bytes of this thread alone.
            var before = GC.GetAllocatedBytesForCurrentThread();
            Person.Wait(1);
            return GC.GetAllocatedBytesForCurrentThread() - before;
        });
    }

    [Fact]
    public void Many_rewards_are_seen_together_and_all_of_them_within_the_window()
    {
        ComeToGarden();
        // The amounts run from 9001 to 9024. No two are alike and all are above 9000, so the
        // search below can tell them from other numbers on the screen.
        Run("local things = {} for i = 1, 24 do things[i] = { picture = 'coin', count = 9000 + i } end require('rewards').show(things, function() taken = true end)");
        Person.Wait(4);
        var places = Scenes.FindAll<Text>().Where(static text => text.IsRunning && int.TryParse(text.Content, out var amount) && amount > 9000).Select(static text => Person.PlaceOf(text.Object)).ToList();
        // 24 different places mean that no amount lies exactly on another.
        Assert.Equal(24, places.Distinct().Count());
        Assert.All(places, static place => Assert.True(place.X > 0 && place.X < Screen.Width && place.Y > 0 && place.Y < Screen.Height));
        Person.ClickAway("Thanks");
        Run("assert(taken)");
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_change_of_place_closes_the_dialogs_of_the_old_one()
    {
        Run("require('letters'):open() require('controls'):open()");
        Person.Wait(0.5f);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Assert.False(Person.Sees("TakeAll") || Person.Sees("Shelf"));
        Person.Click("Back");
        WaitFor("Login");
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dialog_fades_before_what_the_next_one_has_behind_it()
    {
        Run("require('letters'):open()");
        Person.Wait(0.5f);
        // Closing and opening happen in one script, so at the next look the first dialog is still
        // fading while the second is already coming.
        Run("require('letters'):close() require('controls'):open()");
        Person.Wait(0.05f);
        // The shade must still lie below the fading dialog, and one shade serves both.
        Assert.InRange(Order("Dim(Clone)"), 1, Order("Letters(Clone)") - 1);
        Assert.Equal(1, Dimmings);
    }

    [Fact]
    public void A_screen_that_comes_while_one_dialog_follows_another_stays_behind_them()
    {
        // first and second are globals because the next scripts need them.
        Run("local panels = require('panels') first, second = panels.screen { name = 'Looks' }, panels.screen { name = 'Hall' } first:open()");
        Person.Wait(0.5f);
        Run("first:close() require('letters'):open()");   // the screen fades before the dimming
        Person.Wait(0.5f);
        Run("second:open() require('letters'):close() require('controls'):open()");
        Person.Wait(0.5f);
        // From back to front the order must be Hall, shade, Controls. The 1 on either side rules
        // out equal orders.
        Assert.InRange(Order("Dim(Clone)"), Order("Hall(Clone)") + 1, Order("Controls(Clone)") - 1);
    }

    static int Order(string panel) => Scenes.FindObject(panel)!.Get<Canvas>()!.SortingOrder;

    [Fact]
    public void A_dialog_closes_though_a_part_of_it_is_hidden_on_the_way()
    {
        Run("letters = require('letters') letters:open()");
        Person.Wait(0.1f);
        // Hides the sheet while its closing animation runs. The dialog must reach its end all the
        // same, or isSeen would stay true.
        Run("letters:close() letters:show('Sheet', false)");
        Person.Wait(0.5f);
        Run("seen = letters:isSeen()");
        Assert.False(LuaService.Instance.LuaEnv!.Environment["seen"].Read<bool>());
    }

    [Fact]
    public void Questions_wait_for_each_other_and_the_most_important_comes_first()
    {
        var answers = "";
        // a is shown at once because nothing else waits. b and c queue behind it, and c with
        // priority 9 goes before b with 1, so the answers come as acb.
        foreach (var (name, priority) in new[] { ("a", 0), ("b", 1), ("c", 9) })
            _ = CommonPopupText.Alert(new AlertSystemInfo { title = name, messageErrorCode = 7, priority = priority, callback = _ => answers += name });
        for (var i = 0; i < 3; i++)
        {
            Person.Wait(0.5f);
            // The 7 in the text is the messageErrorCode of the question.
            Assert.Contains("Something went wrong (number 7). Please try again.", Person.Reads());
            Person.Click("Buttons/Confirm");
        }
        Person.Wait(0.5f);
        Assert.Equal("acb", answers);
        Assert.False(Person.Sees("Buttons/Confirm"));
        Assert.Empty(Errors);
    }
}
