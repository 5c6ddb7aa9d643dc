/*
 * Plays visits to the garden in which a neighbour comes to the player with news, a remark about
 * clothes or a present, and checks when the words appear, return or stay away. A test brings
 * progress, stars or clothes into a known state, often in a BEFORE_ENTER_HALL handler registered
 * before EnterGarden. Then it calls Come to send somebody, or has set isAwaited so that somebody
 * comes with the visit itself. Results are read from the words on the screen, from the player's
 * notes such as Wanted, Dressed and Brought, and from asserts inside the Lua snippets.
 */
using Engine.Drawing;
using Lua;
using System.Numerics;
using tbl;
using Xunit;

namespace Tests.Gardens;

/// <summary>Between two scenes of the story neighbours come to the player.</summary>
public class NewsTests : GameTest
{
    const int Kennel = 10010;

    /// <summary>
    /// Compared whole with what the player reads, so a line changed in the game's texts has to be
    /// changed here too.
    /// </summary>
    const string First = "The fountain has had one of my hats.", Then = "The brook has the rest.", Tulip = "That tulip won't stop glowing.", Mistake = "I told it there must be a mistake.";

    [Fact]
    public void A_neighbour_comes_with_news_until_the_player_has_heard_all_of_it()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // Completes the tasks in the order of the list and stops before 10009, which is then the
        // next one. The ids are copied to an array before the loop changes any task.
        foreach (var task in TaskService.Instance.taskInfos.gardens[1].taskIds.TakeWhile(static id => id != 10009).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        Come();
        Person.Wait(3);
        Assert.DoesNotContain(First, Person.Reads());   // there is no star yet

        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        Come();
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(First), 40);
        var player = AgentService.Instance.MainAgent!;
        // One step aside is enough to break off the talk, and the line has to vanish within half a
        // second.
        player.MoveInClickFloor(player.GetWorldPosition() + new Vector3(1, 0, 0), "Walk");
        Person.Wait(0.5f);
        Assert.DoesNotContain(First, Person.Reads());

        Person.Wait(2);   // the walk
        Come();
        Person.WaitUntil("Basil tells it again", static () => Person.Reads().Contains(First), 40);
        Person.WaitUntil("he goes on", static () => Person.Reads().Contains(Then), 6);
        Person.Wait(5);
        // Both lines have been read by now, so the news is used up. The wait after this call gives
        // a neighbour time to arrive and speak, should one come wrongly.
        Come();
        Person.Wait(15);
        Assert.DoesNotContain(Person.Reads(), static text => text is First or Then);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_walks_away_from_news_hears_them_once_more_and_no_panel_promises_them_again()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        // There must be something unheard at first, or the negative asserts below would prove
        // nothing.
        Run("assert(require('news').unheard())");
        var player = AgentService.Instance.MainAgent!;
        // The player walks off during the first line both times. Panels stop promising the news
        // after the first time, as unheard gives nothing any more, yet the neighbour still comes
        // for a second try.
        for (var time = 0; time < 2; time++)
        {
            Come();
            Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(Tulip), 40);
            player.MoveInClickFloor(player.GetWorldPosition() + new Vector3(1, 0, 0), "Walk");
            Person.Wait(2.5f);
            Run("assert(not require('news').unheard())");
        }
        // After two broken talks the garden gives the news up as well.
        Run("assert(not require('news').next())");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("settings")]
    [InlineData("map")]
    public void Who_is_interrupted_by_a_panel_says_the_line_again_and_who_left_hears_all_again(string panel)
    {
        static void Hear(string line) => Person.WaitUntil("Basil says: " + line, () => Person.Reads().Contains(line), 20);
        // Registered before EnterGarden, because progress, star and isAwaited have to be in place
        // when the hall is entered. With isAwaited set, somebody comes although the test never
        // calls Come.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
            Run("require('news').isAwaited = true");
        });
        EnterGarden();
        Hear(Tulip);
        // The player leaves after the first line only, so the loop below has to hear that same
        // line again before the second one.
        ComeAnew();
        foreach (var line in (string[])[Tulip, Mistake])
        {
            Hear(line);
            Person.Wait(2);
            // The panel hides the speech but must not use it up: after a wait of 60 the line is
            // gone from the screen, and closing the panel brings back this line and not the next.
            Run($"require('{panel}'):open()");
            Person.Wait(60);   // more than anybody waits for somebody's words
            Assert.DoesNotContain(line, Person.Reads());
            Run($"require('{panel}'):close()");
            Hear(line);
            Person.Wait(2);
            Assert.Contains(line, Person.Reads());   // there is time to read all of it
        }
        ComeAnew();
        Run("assert(not require('news').next() and not require('news').isUnderWay())");   // he has said all of it
        Assert.Empty(Errors);

        static void ComeAnew()
        {
            Run("require('loading').go('Garden')");
            WaitFor("Garden");
        }
    }

    [Fact]
    public void Somebody_has_a_word_about_new_clothes_once()
    {
        const string royal = "Good day, Your Majesty.";
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // Dress raises the Dressed event with the names as one text and with a table of all that
        // is worn. Without a second argument both hold the same pieces, here the crown and the
        // suit.
        Dress("A_crown_for_a_day Suit");
        Come();
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(royal), 40);
        Person.Wait(12);
        Come();
        Person.Wait(12);
        Assert.DoesNotContain(royal, Person.Reads());
        // The note keeps the clothes that still wait for a remark; it has to be empty once the
        // remark is made, and the second Come above brought nothing.
        Assert.Equal("", PlayerNotesExport.Get("Dressed", ""));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// In both cases somebody is already on the way when the clothes change again, so the words
    /// must fit what is worn on arrival and not what was worn when they set out.
    /// </summary>
    [Theory]
    [InlineData("", "Oh! You've taken it off.")]
    [InlineData("A_crown_for_a_day Suit", "Good day, Your Majesty.")]   // only something else has changed
    public void Nobody_praises_what_was_taken_off_before_they_came(string worn, string words)
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Dress("A_crown_for_a_day Suit");
        Come();
        Person.Wait(1.2f);
        // The empty first argument says that nothing new was put on; worn alone tells what is
        // left. With nothing left the Dressed note is emptied and Basil speaks of the taking off;
        // with both pieces left the note and the praise stay.
        Dress("", worn);
        Assert.Equal(worn, PlayerNotesExport.Get("Dressed", ""));
        Person.WaitUntil("Basil says: " + words, () => Person.Reads().Contains(words), 40);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_sees_what_they_wanted_to_see_has_a_present_once()
    {
        const string ask = "require('admirers').ask { A_crown_for_a_day = false, Cardigan = true }";   // Basil has a word about both; one is worn already
        static string Wanted() => PlayerNotesExport.Get("Wanted", "");
        const int umbrella = 8042;   // the first present is something to wear
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Run(ask);
        // Only the piece marked false becomes a wish. The cardigan is marked true, as worn
        // already, and is left out.
        Assert.Equal("A_crown_for_a_day", Wanted());
        Dress("Cat_ears A_crown_for_a_day Hats Suit");
        Come();
        Person.WaitUntil("the player sees the present", static () => Person.Reads().Contains("A present from Basil"), 40);
        Assert.Equal(1, LuaGamePlayExport.GetItemsCountWithID(umbrella));
        // Asking for the same piece again after the present must not renew the wish, or the player
        // could collect a present each time.
        Run(ask);
        Assert.Equal("", Wanted());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_has_a_present_gives_it_at_the_first_tap()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Gather();
        Run("require('admirers').ask { Polka_dots = false }");
        MakeUpExport.Wear(new LuaTable { [1] = 22107 });
        Come();
        var clover = AgentService.Instance.GetAgent("Clover")!;
        // The sign has to be up before the tap, since it is what shows the player that she has
        // something to give. The tap then brings the present within 2, with no talk before it.
        Person.WaitUntil("she shows it", () => clover.Object.GetBelow<PresentMark>() is { Sign.ActiveSelf: true }, 5);
        clover.OnTapped();
        Person.WaitUntil("the player sees the present", static () => Person.Reads().Contains("A present from Clover"), 2);
        Assert.Equal("", PlayerNotesExport.Get("Wanted", ""));
        // The wish is already cleared here; the mark gets a moment more to disappear from her.
        Person.Wait(0.1f);
        Assert.Null(clover.Object.GetBelow<PresentMark>());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_comes_about_something_else_brings_their_present_along()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Gather();
        Run("require('admirers').ask { Polka_dots = false }");
        MakeUpExport.Wear(new LuaTable { [1] = 22107 });
        // The cat ears give Clover a reason of her own to speak. Her remark comes first and the
        // present follows in the same visit, with no second Come.
        Dress("Cat_ears");
        Come();
        Person.WaitUntil("Clover speaks", static () => Person.Reads().Contains("Mallow says you're not a cat."), 40);
        Person.WaitUntil("the player sees the present", static () => Person.Reads().Contains("A present from Clover"), 40);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_present_that_a_scene_or_another_place_hides_comes_again_until_the_player_has_answered()
    {
        // The Later button stands for the whole panel: while it can be seen, the present is before
        // the player and still unanswered.
        static void See() => Person.WaitUntil("the player sees the present", static () => Person.Sees("Finery(Clone)/Sheet/Later"), 20);
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Run("require('admirers').ask { A_crown_for_a_day = false }");
        Dress("A_crown_for_a_day");
        Come();
        See();
        // A scene that starts over the open panel hides it. Nobody has answered yet, so the
        // present must return by itself when the scene is over.
        GameCinematicExport.PlayMainCinematic(0, "cinematics/LanternTulip", 0, false);
        Person.Wait(0.5f);
        Person.WaitUntil("the scene is over", HasSeenStory);
        See();
        Play(4);
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        See();
        Person.Wait(1);
        // Later is an answer too. Until this click the present came back after the scene and after
        // the garden was loaded anew; afterwards the Brought note is empty and nothing is left to
        // show.
        Person.Click("Finery(Clone)/Sheet/Later");
        Person.Wait(1);
        Assert.Equal("", PlayerNotesExport.Get("Brought", ""));
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_present_waits_for_who_left_and_then_all_others_come_who_want_to_see_something()
    {
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        Gather();
        // Two wishes at once: the crown leads to Basil's present and the dots to Clover's, so one
        // has to wait for the other.
        Run("require('admirers').ask { A_crown_for_a_day = false, Polka_dots = false }");
        MakeUpExport.Wear(new LuaTable { [1] = 22107 });   // the dots stay on
        Dress("A_crown_for_a_day Polka_dots");
        Come();
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains("Good day, Your Majesty."), 40);
        World.Renew();   // the program ends before he has given it, and scripts forget
        LuaService.Instance.ReloadLua();
        Begin();
        EnterGarden();
        Gather();
        Person.WaitUntil("the player sees Basil's present", static () => Person.Sees("Finery(Clone)/Sheet/Wear"), 5);   // he needn't come again
        Person.Wait(1);
        // Putting the present on is itself a change of clothes. It draws a remark from somebody,
        // and Clover's present follows without another Come.
        Person.Click("Finery(Clone)/Sheet/Wear");
        Person.WaitUntil("somebody has a word about it", static () => Person.Reads().Contains("Basil gave you his umbrella, dear?"), 20);
        Person.WaitUntil("the player sees Clover's present", static () => Person.Reads().Contains("A present from Clover"), 40);
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_waits_for_the_player_opens_before_the_news_come()
    {
        const int brook = 10004;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            PlayerController.Instance.CurrentLevel = 20;
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            // One star short of the price: enough for news about the task, but the task itself
            // can't begin and get in the way.
            PlayerController.Instance.AddStar(TableTaskUtility.Instance.Get(brook)!.consume_star - 1, PlayerDataOpType.GM);
            CollectService.Now.dqCollectProcess = 40;   // the party pays
        });
        EnterGarden();
        Person.WaitUntil("the party has opened", static () => Person.Sees("Collect(Clone)/Sheet/Stage/Take"), 5);
        // The open party keeps the news back for as long as it stays open; only the click on Close
        // below lets Basil come.
        Person.Wait(5);
        Assert.DoesNotContain(Tulip, Person.Reads());
        Person.Click("Collect(Clone)/Sheet/Close");
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(Tulip), 40);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_a_scene_of_the_story_nothing_opens_by_itself_until_the_player_comes_again()
    {
        static bool IsPartyOpen() => Person.Sees("Collect(Clone)/Sheet/Stage/Take");
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ => PlayerController.Instance.CurrentLevel = 20);
        EnterGarden();
        GameCinematicExport.PlayMainCinematic(0, "cinematics/LanternTulip", 0, false);
        // Set only after the scene has been started. Had the party been ready on entering, it
        // could have opened before the scene.
        CollectService.Now.dqCollectProcess = 40;   // the party pays
        Person.Wait(0.5f);
        Person.WaitUntil("the scene is over", HasSeenStory);
        Person.Wait(3);
        Assert.False(IsPartyOpen());
        Run("require('loading').go('Garden')");   // the story leads into another one
        WaitFor("Garden");
        Person.Wait(3);
        Assert.False(IsPartyOpen());
        // The load right after the scene still belongs to the story, so the party stayed shut.
        // This second one counts as a visit by the player, and now it has to open.
        Run("require('loading').go('Garden')");
        Person.WaitUntil("the party has opened", IsPartyOpen, 10);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_the_player_comes_for_speaks_soon()
    {
        const int brook = 10004;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            PlayerController.Instance.CurrentLevel = 6;
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            PlayerController.Instance.AddStar(TableTaskUtility.Instance.Get(brook)!.consume_star - 1, PlayerDataOpType.GM);
            Run("require('news').isAwaited = true");
        });
        EnterGarden();
        // The short limit is the point of the test: somebody who is awaited has to speak within 4,
        // where a neighbour sent by Come is often given 40.
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(Tulip), 4);
        Assert.Equal(0, TaskObjectExport.CountMended(brook));   // what the star mends waits for him
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_a_panel_has_promised_waits_to_be_read_line_by_line()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
            Run("require('news').isAwaited = true");
        });
        EnterGarden();
        foreach (var line in (string[])[Tulip, "Have you asked it to?", Mistake])
        {
            Person.WaitUntil("somebody says: " + line, () => Person.Reads().Contains(line), 10);
            // A promised line stays until the player touches the screen. The wait of 30 is far
            // longer than the 6 within which the next line follows by itself in the first test.
            Person.Wait(30);
            Assert.Contains(line, Person.Reads());
            Person.Click("Story(Clone)/Touch");
        }
        Person.Wait(2);
        Assert.DoesNotContain(Mistake, Person.Reads());
        Run("assert(not require('news').next())");
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whoever_comes_for_a_wish_sees_it_begin_whatever_others_have_to_tell()
    {
        const int brook = 10004;
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            PlayerController.Instance.CurrentLevel = 6;
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            // The full price this time, so the task can begin. The script below both promises news
            // and awaits the wish, and the wish has to win.
            PlayerController.Instance.AddStar(TableTaskUtility.Instance.Get(brook)!.consume_star, PlayerDataOpType.GM);
            Run("local news = require('news') news.promise(news.unheard()) require('tasks').isAwaited = true");
        });
        EnterGarden();
        Person.WaitUntil("the wish begins", static () => GameCinematicExport.IsPlaying(), 5);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Panels_promise_what_is_new_then_in_turns_what_nobody_has_heard_and_the_garden_tells_the_oldest_first()
    {
        EnterGarden();
        foreach (var task in TaskService.Instance.taskInfos.gardens[1].taskIds.TakeWhile(static id => id != 10007).ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        // Each pair holds the stars to add and the number of the news then expected. The first
        // three rounds add a star each and get the newest news, 1, 2 and 3; the last three add
        // none, and the unheard ones come round again as 1, 2 and 3.
        foreach (var (star, promised) in new[] { (1, 1), (1, 2), (1, 3), (0, 1), (0, 2), (0, 3) })
        {
            if (star > 0) PlayerController.Instance.AddStar(star, PlayerDataOpType.GM);
            // The news is promised right after it is asked for, so that the next round can tell
            // what has had its turn. The key is passed to assert as its message and shows in a
            // failure which news came instead.
            Run($"local news = require('news') local one = news.unheard() assert(one.key == 'News_10007_{promised}', one.key) news.promise(one)");
        }
        // The garden goes by age and not by turns: none of the three has been heard, so the first
        // one comes.
        Run("assert(require('news').next().key == 'News_10007_1')");
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(3, 10, Kennel)]      // behind the house
    [InlineData(-9, 9.5f, Kennel)]   // among trees
    [InlineData(9, 4, Kennel)]       // at the edge of the picture
    [InlineData(3, 10, 10007)]       // the bridge is broken, and nobody gets to its other end
    public void Wherever_the_player_has_left_their_character_it_is_seen_with_whoever_has_news(float x, float z, int task)
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, _ =>
        {
            PlayerController.Instance.CurrentLevel = 21;
            foreach (var earlier in TaskService.Instance.taskInfos.gardens[1].taskIds.Where(id => id < task).ToArray()) TaskService.Instance.SetTaskDataComplete(earlier, true);
        });
        EnterGarden();
        Gather();
        Run("require('level').play(21, {})");
        WaitFor("Battle");
        Run("require('loading').go('Garden')");   // from now on everybody comes back to where they were
        WaitFor("Garden");
        Person.Wait(1);
        // Where the character stands after an ordinary return from a level. The last check uses it
        // as a place that must still be within reach.
        var home = AgentService.Instance.MainAgent!.GetWorldPosition();
        AgentService.Instance.MainAgent.SetWorldPosition(new(x, 0, z));
        // The second trip starts from the awkward place, so the coming return would lead back to
        // it if nothing moved the character.
        Run("require('level').play(21, {})");
        WaitFor("Battle");
        PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
        Run("require('news').isAwaited = true require('loading').go('Garden')");
        Person.WaitUntil("Bruno speaks", static () => Person.Sees("Story(Clone)/Speech"), 8);
        Person.Wait(2);   // the camera comes near
        foreach (var who in (Agent[])[AgentService.Instance.MainAgent!, AgentService.Instance.GetAgent("Bruno")!])
        {
            // View coordinates run from 0 to 1 across the picture. Both people have to stand well
            // inside it, with a wider margin above and below than at the sides.
            var seen = Camera.Main!.WorldToView(who.GetWorldPosition());
            Assert.True(seen is { X: > 0.1f and < 0.9f, Y: > 0.3f and < 0.7f }, $"{who.npcName} is at {seen}");
            Assert.False(CameraOcclusionDetection.IsHidden(who.GetWorldPosition(), isFromHere: true), $"something hides {who.npcName}");
        }
        // The way home may end at most 1 from it. A character put on the far side of the broken
        // bridge would be in the picture but cut off, and would fail here.
        Assert.InRange(Vector3.Distance(AgentService.Instance.MainAgent!.navMeshAgent!.EndOfWayTo(home), home), 0, 1);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_passes_before_the_player_and_who_has_news()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, static _ =>
        {
            foreach (var earlier in (int[])[10002, 10003]) TaskService.Instance.SetTaskDataComplete(earlier, true);
            PlayerController.Instance.AddStar(1, PlayerDataOpType.GM);
            Run("require('news').isAwaited = true");
        });
        EnterGarden();
        Person.WaitUntil("Basil speaks", static () => Person.Reads().Contains(Tulip), 20);
        var (people, toPlayer) = (AgentService.Instance, AgentDirection.GetDirection(AgentDirectionType.Camera));
        var (willow, before) = (people.GetAgent("Willow")!, people.MainAgent!.GetWorldPosition() + 1.2f * toPlayer);
        // Willow starts 2.5 to one side of the point before the player and is sent 3.5 to the
        // other side, so her straight way of 6 would lead right through it.
        willow.SetWorldPosition(before + 2.5f * Vector3.UnitX);
        // Her own plans are removed first, so that the walk is the only goal she has.
        willow.Brain.RemoveAllSubgoals();
        willow.Brain.AddSubgoal(new GoalMoveToPosition(willow, before - 3.5f * Vector3.UnitX, null, "Walk"));
        var nearest = float.MaxValue;
        for (var i = 0; i < 30; i++)
        {
            // Looks every 0.1 for 30 rounds and keeps the smallest distance, as a check at the end
            // alone would miss her passing.
            Person.Wait(0.1f);
            nearest = MathF.Min(nearest, Vector3.Distance(willow.GetWorldPosition(), before));
        }
        Assert.InRange(nearest, 1, 3);
        Assert.Empty(Errors);
    }

    [Fact]
    public void After_the_end_somebody_has_a_word_each_day()
    {
        EnterGarden();
        foreach (var task in TaskService.Instance.taskInfos.tasks.Keys.ToArray()) TaskService.Instance.SetTaskDataComplete(task, true);
        TaskService.Instance.ReCalculateTaskStatus();
        PlayerController.Instance.CurrentLevel = -1;   // there is none after the last
        // The note under a news key holds the day on which it was told. With today's date there is
        // nothing more to hear; with a date in the past the next one, News_End_2, has its turn.
        Run("""
            local news = require "news"
            PlayerNotesExport.Set("Homecoming", "told")
            assert(news.next().key == "News_End_1")
            PlayerNotesExport.Set("News_End_1", os.date("%Y-%m-%d"))
            assert(not news.next())
            PlayerNotesExport.Set("News_End_1", "2020-02-20")
            assert(news.next().key == "News_End_2")
            """);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_message_that_nobody_has_asked_for_waits_until_the_garden_is_quiet()
    {
        const string message = "The bees are back.", outdated = "There is honey left.";
        EnterGarden();
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // The settings are opened first, so both messages have to queue. The first carries a
        // condition that gives false, and by the time the garden is quiet it must be dropped.
        Run($"require('settings'):open() require('popups').tell('{outdated}', function() return false end) require('popups').tell('{message}')");
        Person.Wait(4);
        Assert.DoesNotContain(message, Person.Reads());
        Run("require('settings'):close()");
        // Waits for either message, so that an outdated one told by mistake ends the wait and is
        // caught by the next assert.
        Person.WaitUntil("it is told", static () => Person.Reads().Contains(message) || Person.Reads().Contains(outdated), 10);
        Assert.DoesNotContain(outdated, Person.Reads());

        Person.Wait(4);
        // Hushed right after it was queued, the message must not appear, although nothing is open
        // that would hold it back.
        Run($"require('popups').tell('{message}') require('popups').hush()");
        Person.Wait(3);
        Assert.DoesNotContain(message, Person.Reads());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Sends somebody with whatever waits to be told. It may be called when there is nothing to
    /// tell: then nobody speaks and no error is noted.
    /// </summary>
    static void Come() => Run("require('news').come()");

    /// <param name="worn">All that the player wears now; null for only what is new.</param>
    static void Dress(string names, string? worn = null) =>
        Run($"local worn = {{}} for name in ('{worn ?? names}'):gmatch('%S+') do worn[name] = true end require('events').raise('Dressed', '{names}', worn)");
}
