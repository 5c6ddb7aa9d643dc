/*
 * Plays the game around a level through its panels: the road, the start sheet, the sheets for a
 * won or lost level, hearts, boosters and items to buy. A test usually calls Enter, sets up Player
 * or changes a map, then starts a level with PlayIt from an open start sheet or with Play
 * directly, and ends it with Win or with moves. Set-up has to come before the panel or level that
 * reads it. Player lasts through a test, so later checks build on what earlier wins have paid.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Ui;
using Lua;
using QmNativeCore;
using Xunit;

namespace Tests.Game.Level;

/// <summary>What stands around a level, as a player meets it: what it asks for, more moves, the way on, hearts, and items to buy.</summary>
public class AroundLevelTests : LevelTest
{
    static string Shown(string counter) => Scenes.FindObject(counter)!.Get<Text>()!.Content;

    static void Open(string level)
    {
        OpenRoad();
        // The click needs a name that belongs to one object, so the text with this number is
        // renamed first. The parent Look keeps out other texts with the same digits, and First
        // throws if the road doesn't show the number.
        Scenes.FindAll<Text>().First(text => text.Object.Transform.Parent?.Object.Name == "Look" && text.Content == level).Object.Name = "This one";
        Person.Click("This one");
        Person.Wait(0.6f);
    }

    static void PlayIt()
    {
        // Needs an open start sheet, whether it came from the road, from the next level or from
        // another try, and returns when the board can take a move.
        Person.Click("Sheet/Play");
        WaitFor("Battle");
        WaitForMove();
    }

    static void Win()
    {
        // Decides the level at once, without play. The button to the next level comes only after
        // the win has been paid out, hence the long limit of the wait.
        QmRequest.Win(Core, 0);
        Person.WaitUntil("the player is praised", static () => Person.Sees("Ways/Next"), 60);
        Person.Wait(0.4f);
    }

    [Fact]
    public void The_way_to_the_dressing_room_tells_of_won_clothes()
    {
        const int level = 7;    // brings clothes
        Enter();
        Player.CurrentLevel = level;
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Assert.Equal((true, false), (Person.Sees("Left/Dress"), Person.Sees("Left/Dress/New")));
        Play(level);
        Win();
        Person.Click("LevelWon(Clone)/Sheet/Close");
        WaitFor("Garden");
        Person.Wait(0.5f);
        Assert.True(Person.Sees("Left/Dress/New"));
    }

    [Fact]
    public void A_player_goes_from_level_to_level_and_sees_what_they_give()
    {
        Enter();
        Open("1");
        Assert.Contains("Level 1", Person.Reads());
        PlayIt();
        Move();
        Win();
        Assert.Equal(("0", "0"), (Shown("LevelWon(Clone)/Purse/Coins/Amount"), Shown("LevelWon(Clone)/Purse/Stars/Amount")));   // they are still to fly
        Person.Wait(4);
        Assert.Equal((Player.Money.ToString(), "1"), (Shown("LevelWon(Clone)/Purse/Coins/Amount"), Shown("LevelWon(Clone)/Purse/Stars/Amount")));

        Person.Click("Ways/Next");
        Person.Wait(0.6f);
        Assert.Contains("Level 2", Person.Reads());
        PlayIt();
        Assert.Equal(2, VXMapController.Instance!.Map.MapInfo!.Id);
        Win();
        // The sum is credited already while the counter still climbs, so the hall has to show this
        // same sum although the player leaves early.
        var coins = Player.Money.ToString();
        Press(Key.Escape);   // long before the last coin has come
        WaitFor("Garden");
        Person.Wait(0.5f);
        Assert.Equal((coins, "2"), (Shown("Hall(Clone)/Purse/Coins/Amount"), Shown("Hall(Clone)/Purse/Stars/Amount")));
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_road_is_laid_out_where_the_player_is_before_he_comes()
    {
        Enter();
        // CurrentLevel holds the id of a level, whereas the road counts by index, hence the
        // conversion.
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(40);
        Person.WaitUntil("the garden's scene is over", HasSeenStory);
        // Wraps fillBend so that each call adds one to laid and then does its work as before. The
        // counter is a global of Lua because Laid reads it from the environment. It has to be in
        // place before the road is laid out ahead of the player; opening the road must then leave
        // it unchanged.
        Run("laid = 0 local map = require('map') local fill = map.fillBend map.fillBend = function(...) laid = laid + 1 fill(...) end");
        Person.Wait(4);
        Assert.NotNull(Scenes.FindObject("Level40", inactiveToo: true));
        var ahead = Laid();
        OpenRoad();
        Assert.True(Person.Sees("Level40"));
        Assert.Equal(ahead, Laid());
        Assert.Empty(Errors);

        static int Laid() => LuaService.Instance.LuaEnv!.Environment["laid"].Read<int>();
    }

    /// <summary>Each ground of the road has its own places, and nobody looks at one for long.</summary>
    [Fact]
    public void Behind_levels_lie_places_of_their_ground_on_the_road_and_each_soon_makes_room_for_the_next()
    {
        // Brooks divide the road by height: with brooks at 100 and 200, a level at 150 lies on
        // ground 2. The first level with a place binds that place to its ground, and later levels
        // with it must lie on the same one. The variable since counts levels in a row with the
        // same place, so two pass and a third raises an error.
        Run("""
            local scenery, grounds, since, before = require("scenery"), {}, 0
            local last = GameLevelExport.GetLastLevelIndex()
            local brooks = scenery.brooks(last)
            for number = 1, last do
                local _, height = scenery.road(number)
                local ground = 1
                while brooks[ground] and brooks[ground] < height do ground = ground + 1 end
                local place = GameLevelExport.GetMapBgNameById(GameLevelExport.GetIDByIndex(number))
                since = place == before and since + 1 or 1
                before, grounds[place] = place, grounds[place] or ground
                if grounds[place] ~= ground or since > 2 then error("Level " .. number .. " lies on ground " .. ground .. ", and behind it " .. place .. " for the " .. since .. ". time") end
            end
            """);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(20, 21, true)]
    [InlineData(20, 5, false)]   // another player
    public void The_bee_on_the_road_flies_ahead_to_the_next_level(int before, int now, bool flies)
    {
        Enter();
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(before);
        // The first visit shows the bee at the old level. The level then changes while the road is
        // closed, so the second visit is the one that can make it fly.
        OpenRoad();
        Press(Key.Escape);
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(now);
        OpenRoad();
        var bee = Scenes.FindObject("Road/Land/Bee")!.Transform;
        var start = bee.LocalPosition;
        Person.Wait(2);
        Assert.Equal(flies, bee.LocalPosition.Y > start.Y + 10);
        // The two checks leave no middle: the bee rises by more than 10, or it hasn't moved at
        // all.
        Assert.Equal(!flies, bee.LocalPosition == start);
    }

    [Fact]
    public void Who_has_won_the_last_level_can_play_any_again()
    {
        Enter();
        var last = GameLevelExport.GetLastLevelIndex();
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(last);
        Play(last);
        Win();
        Assert.Contains("Every level won!", Person.Reads());
        Assert.False(Person.Sees("LevelWon(Clone)/Ways/Wish") || Person.Sees("LevelWon(Clone)/Ways/Garden"));   // there is one way on
        Person.Click("To the garden");
        WaitFor("Garden");
        Person.Wait(0.5f);
        Person.Click("All levels");
        Run($"assert(not require('level').play({GameLevelExport.GetReachedIndex()}))");   // there is none
        Person.Wait(0.5f);
        Person.Click($"Level{last - 1}");
        Person.Wait(0.6f);
        PlayIt();
        Assert.Equal(GameLevelExport.GetIDByIndex(last - 1), VXMapController.Instance!.Map.MapInfo!.Id);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_road_shows_the_levels_where_the_player_looks()
    {
        Enter();
        Player.CurrentLevel = 40;
        OpenRoad();
        Assert.Equal((true, false), (Person.Reads().Contains("41"), Person.Reads().Contains("3")));
        Person.Click("Level41/Gift");
        Person.Wait(0.3f);
        Assert.Contains("Butterfly wings", Person.Reads());
        Run("UIScrollViewExport.SetPosition(require('map'):find('Road'), 0, 0)");
        Person.Wait(0.2f);
        Assert.DoesNotContain("41", Person.Reads());
        Person.Click("3");
        Person.Wait(0.6f);
        Assert.Contains("Level 3", Person.Reads());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Levels_give_their_gift_to_who_wins_them_first()
    {
        Enter();
        Player.CurrentLevel = 5;
        var planes = Player.Avion;
        // Both rounds compare with the count from before the first win: that win pays one plane,
        // and the second win of the same level pays none.
        for (var i = 0; i < 2; i++)
        {
            Play(5);
            Win();
            Assert.Equal(planes + 1, Player.Avion);
            Person.Click("LevelWon(Clone)/Sheet/Close");
            WaitFor("Garden");
        }
        Assert.Empty(Errors);
    }

    /// <summary>The sheet grows with what stands on it, and lies clear of the ways on.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    [InlineData(6, true)]
    public void Whatever_a_won_level_brings_lies_within_the_window(int gifts, bool canPay)
    {
        Enter();
        if (canPay) Player.AddStar(9, default);
        Player.CurrentLevel = 21;
        // The sheet is opened with an invented win, so no level has to be played. Doubled braces
        // insert C# values, single ones are Lua tables. The replaced showWon does nothing but
        // return true, so it puts nothing else on the screen.
        Run($$"""
            local gifts = {}
            for i = 1, {{gifts}} do gifts[i] = { item_id = 9110 + i, count = 1 } end
            require("collect").showWon = function() return true end
            require("won"):open { number = 20, isFirst = true, Coins = 1234, Stars = 1, Fans = 100, gifts = gifts }
            """);
        foreach (var (width, height) in new[] { (1600, 900), (700, 700), (540, 960) })
        {
            Screen.Resize(width, height);
            Person.Wait(2.5f);
            var way = canPay ? "Ways/Garden" : "Ways/Wish";
            var parts = new[] { "Sheet/Heading", "Sheet/Close", "Sheet/Gains/Praise", "Sheet/Collected", "Ways/Next", way }.Select(static name => Scenes.FindObject("LevelWon(Clone)/" + name)!).ToList();
            var presents = Scenes.FindObject("LevelWon(Clone)/Sheet/Gifts/All", inactiveToo: true)!.Transform.Children.ToArray().Select(static child => child.Object).Where(static thing => thing.ActiveSelf).ToList();
            if (gifts > 0) Assert.Equal(gifts, presents.Count);
            foreach (var part in parts.Concat(gifts > 0 ? presents : []))
            {
                var (window, (low, high)) = (Scenes.FindObject("LevelWon(Clone)")!.Rect, Edges(part));
                Assert.True(low.X >= window.Min.X && low.Y >= window.Min.Y && high.X <= window.Max.X && high.Y <= window.Max.Y, $"At {width} x {height} {part.Name} reaches from {low} to {high}.");
            }
            // Y grows upwards, so the lower edge of the sheet's part must not lie below the upper
            // edge of the way on.
            var (sheet, below) = (Edges(Scenes.FindObject("LevelWon(Clone)/Sheet/Collected")!).Low.Y, Edges(Scenes.FindObject("LevelWon(Clone)/" + way)!).High.Y);
            Assert.True(sheet >= below, $"At {width} x {height} the sheet reaches down to {sheet}, and the ways on up to {below}.");
        }
        Assert.Empty(Errors);

        // Gives two opposite corners of a part in the coordinates of the LevelWon window, by way
        // of the world, so that parts with different parents and scales can be compared.
        static (Vector3 Low, Vector3 High) Edges(SceneObject part)
        {
            var window = Scenes.FindObject("LevelWon(Clone)")!.Rect;
            return (window.ToLocal(part.Rect.ToWorld(new(part.Rect.Min, 0))), window.ToLocal(part.Rect.ToWorld(new(part.Rect.Max, 0))));
        }
    }

    [Fact]
    public void A_lost_level_is_offered_more_moves_and_then_another_try()
    {
        Enter();
        Change(1, static map => (map.MaxStep, map.Target[0].Count) = (2, 500));
        Play(1);
        Move(2);
        Person.WaitUntil("the game offers more moves", static () => Person.Sees("Sheet/Buy"));
        Person.Wait(0.5f);
        Assert.Contains(Person.Reads(), static text => text.EndsWith(" to go."));
        Assert.Contains("Full", Person.Reads());   // the heart isn't lost yet
        Person.Click("Sheet/Buy");
        Person.Wait(0.5f);
        Assert.Contains("You need 90 more coins for this.", Person.Reads());

        // The player was 90 short, so 100 more pay for the moves and leave the 10 that are checked
        // below.
        Player.AddMoney(100, default);
        Person.Click("Sheet/Buy");
        Person.WaitUntil("there are more moves", static () => Player.RemainSteps == 5 && IsAtRest);
        Assert.Equal(10, Player.Money);
        Press(Key.Escape);   // a level that goes on isn't left by mistake
        Assert.Contains("You lose a heart, and this level starts again next time.", Person.Reads());
        Press(Key.Escape);

        Move(5);
        Person.WaitUntil("the game offers more moves", static () => Person.Sees("Sheet/Buy"));
        Person.Wait(0.5f);
        Press(Key.Escape);
        Assert.Contains("Again", Person.Reads());
        Assert.DoesNotContain("Full", Person.Reads());
        PlayIt();
        // The new try has the map's 2 moves again and nothing of what was bought, and the refused
        // offer has cost one heart of five.
        Assert.Equal(("2", 4), (Shown("Flower/Number"), PlayerHeartService.Instance.Heart));
        Assert.Empty(Errors);
    }

    /// <summary>
    /// What counts is the share, not the number: 10 of 40 missing means that three quarters are
    /// done, 18 of 40 only a little over half, and 4 of 4 nothing at all, though 4 is the smallest
    /// number.
    /// </summary>
    [Theory]
    [InlineData(40, 10, "Only 10 to go!")]
    [InlineData(40, 18, "Still 18 to go.")]
    [InlineData(4, 4, "Still 4 to go.")]
    public void Only_who_has_done_most_of_a_level_hears_that_little_is_missing(int asked, int missing, string said)
    {
        Enter();
        var id = 0;
        Change(1, map => (map.Target[0].Count, id) = (asked, map.Target[0].Id));
        Play(1);
        // Count is what has been collected: with 40 asked and 10 missing, 30. The target is
        // entered under 1, where Lua lists begin, and the event is fired by hand, so no level has
        // to be lost.
        var target = new LuaTable { ["ID"] = id, ["Count"] = asked - missing, ["MaxCount"] = asked };
        LuaService.Instance.FireEvent("OnNotifyGameResult", new LuaTable { ["Result"] = false, ["Target"] = new LuaTable { [1] = target } });
        Person.Wait(0.5f);
        Assert.Contains(said, Person.Reads());
    }

    [Fact]
    public void A_lost_level_tells_what_the_party_would_miss()
    {
        Enter();
        Player.CurrentLevel = 20;   // people collect strawberries by then
        Play(20);
        while (LuaGamePlayExport.GetDqCollectpiece() == 0) Move();
        // By now at least one piece has been collected, so there is something to miss. How many
        // depends on the moves, and the pattern below takes one as well as several.
        Run("require('events').raise('OnNotifyGameResult', { Result = false, Target = {} })");
        Person.Wait(0.5f);
        Assert.Matches(@"You would lose a heart and (1 strawberry|\d+ strawberries) for the party\.", string.Join('\n', Person.Reads()));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_is_sold_moves_for_a_board_without_pieces()
    {
        Enter();
        Change(1, static map =>
        {
            (map.MaxStep, map.Target[0].Count) = (60, 500);
            // The list gets one entry for each cell, but with nothing in it, so no new piece
            // follows those that are removed. The 60 moves and the target of 500 keep the level
            // from ending in another way first.
            map.Drops.Clear();
            for (var cell = 0; cell < map.Row * map.Column; cell++) map.Drops.Add(new());   // nothing is born
        });
        Play(1);
        using var bot = new BoardPlayer(VXMapController.Instance!);
        Person.WaitUntil("nothing is left to move", () =>
        {
            bot.Act();
            return bot.IsOver;
        }, 200);
        Person.Wait(0.6f);
        Assert.Equal((false, true), (Person.Sees("Sheet/Buy"), Person.Reads().Contains("Again")));
        PlayIt();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Nobody_plays_without_a_heart_but_coins_bring_all_of_them()
    {
        Enter();
        PlayerHeartService.Instance.SetHeart(0);
        Open("1");
        Person.Click("Sheet/Play");
        Person.Wait(0.6f);
        Assert.Equal("Garden", LevelManager.Instance.currentProcedureName());
        Assert.Contains(Person.Reads(), static text => text.StartsWith("The next one grows in 2"));
        Player.AddMoney(200, default);
        Person.Click("Offer/Buy");
        Person.Wait(0.1f);
        Assert.Equal((5, 50), (PlayerHeartService.Instance.Heart, Player.Money));
        // The start sheet still lies beneath the offer, so PlayIt can go on from there.
        Person.Click("Sheet/Ok");
        Person.Wait(0.5f);
        PlayIt();
        Assert.Empty(Errors);
    }

    [Fact]
    public void Boosters_are_chosen_before_a_level_and_paid_with_its_first_move()
    {
        Enter();
        Player.CurrentLevel = 6;
        // The difference brings the count to exactly 2, whatever the player had.
        Player.AddAvion(2 - Player.Avion, default);
        Run("require('start'):open(6)");
        Person.Wait(0.6f);
        Person.Click("Booster/Tile");
        Assert.Contains("Begin with two paper planes", Person.Reads());
        PlayIt();
        // The booster is still unpaid when the level has begun; the first move takes the count
        // from 2 to 1.
        Assert.Equal(2, Player.Avion);
        Move();
        Assert.Equal(1, Player.Avion);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Items_that_are_used_up_can_be_bought_on_the_spot()
    {
        Enter();
        Player.CurrentLevel = 13;
        // Taking away as many as there are leaves none, so a click on the prop opens the offer.
        // After the purchase the same click switches to InsideItem instead.
        Player.AddItemWithResult(100, -Player.SpotRemove, default);
        Player.AddMoney(130, default);
        Play(13);
        for (var i = 0; i < 2; i++)
        {
            Person.Click("Prop1/Tile");
            Person.Wait(0.6f);
            Assert.True(Person.Sees("Sheet/Buy"));
            if (i == 0) Press(Key.Escape);
        }
        Person.Click("Sheet/Buy");
        Person.Wait(0.5f);
        Assert.Equal((3, 10), (Player.SpotRemove, Player.Money));
        Person.Click("Prop1/Tile");
        Assert.Equal(QmInputManager.InputMode.InsideItem, QmInputManager.Instance!.Mode);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Who_leaves_while_a_won_level_still_pays_is_praised_in_the_garden()
    {
        Enter();
        Play(1);
        QmRequest.Win(Core, 0);
        Person.Wait(2);
        // Makes sure that the win is still being paid out when the player leaves; otherwise the
        // sheet would have come in the level already.
        Assert.False(Person.Sees("Ways/Next"));
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Person.Wait(0.5f);
        Assert.True(Person.Sees("Ways/Next"));
        Person.Click("LevelWon(Clone)/Ways/Garden");   // the star pays for something there
        Person.WaitUntil("the wish begins", static () => GameCinematicExport.IsPlaying(), 5);
        Assert.Equal(("Garden", 2), (LevelManager.Instance.currentProcedureName(), Player.CurrentLevel));
        Assert.Empty(Errors);
    }

    [Fact]
    public void Levels_go_on_when_the_server_is_lost()
    {
        Enter(hasServer: true);
        Play(1);
        Move();
        OwnServer.Instance.Object.DestroyNow();
        Person.Wait(5);
        Win();
        Person.Click("Ways/Next");
        Person.Wait(0.6f);
        PlayIt();
        Press(Key.Escape);
        WaitFor("Garden");
        Assert.Equal(2, Player.CurrentLevel);
    }

    [Fact]
    public void Whoever_hurries_from_a_won_level_to_the_title_finds_no_win_lying_over_it()
    {
        Enter();
        Play(1);
        QmRequest.Win(Core, 0);
        // Waits for the end of the level, not for the praise, so that the player leaves before the
        // sheet has come. The 3 seconds at the title give a late one time to show itself.
        Person.WaitUntil("the level has ended", static () => Ends == 1);
        Run("require('loading').go('Login')");
        WaitFor("Login");
        Person.Wait(3);
        Assert.DoesNotContain("Next level", Person.Reads());
        Enter();
        Assert.Equal(2, GameLevelExport.GetReachedIndex());
    }

    /// <summary>Clicks on anything, Escape, and levels that are decided, all at any moment. The way into the next level is always found.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void An_impatient_player_is_never_stuck(int seed)
    {
        Enter();
        Player.AddMoney(1000, default);
        var random = new Random(seed);
        for (var i = 0; i < 200; i++)
        {
            // Of 20 numbers, 0 to 2 press Escape, 3 and 4 win the level and 5 lets a bot play; the
            // other 14 click. Winning and playing need a board at rest, and turn into a click
            // without one.
            var chance = random.Next(20);
            // This question is dealt with before chance has a say, as ClickAnything likes to press
            // Buttons/Confirm and could end the game with it.
            if (Person.Reads().Contains("The garden will wait for you.")) Press(Key.Escape);
            else if (LevelManager.Instance.currentProcedureName() == "Login") Enter();
            else if (chance < 3) Press(Key.Escape);
            else if (chance < 5 && IsAtRest) QmRequest.Win(Core, 0);
            else if (chance == 5 && IsAtRest) PlayOn();
            else ClickAnything(random);
            Person.Wait(random.Next(2) * random.NextSingle());
        }
        Person.WaitUntil("the player is back at the title", static () =>
        {
            if (Person.Reads().Exists(static text => text.EndsWith(" again next time."))) Person.Click("Buttons/Confirm");   // there may be a row of wins to lose, too
            else Press(Key.Escape);
            return LevelManager.Instance.currentProcedureName() == "Login";
        });
        Errors.RemoveAll(static error => error.StartsWith("No message 40018") || error.StartsWith("No message 40020"));   // nobody is there who knows his clothes and furniture
        Assert.Empty(Errors);
    }

    /// <summary>For two seconds, whatever comes of it.</summary>
    static void PlayOn()
    {
        using var bot = new BoardPlayer(VXMapController.Instance!);
        for (var frame = 0; frame < 120; frame++)
        {
            bot.Act();
            Step();
        }
    }

    /// <summary>Mostly what leads on. What leads out of the game is left alone.</summary>
    static void ClickAnything(Random random)
    {
        // Two times in three a button that leads on is tried, in this order of preference; if none
        // is in sight, the choice below is made instead.
        if (random.Next(3) > 0 && Array.Find(["Buttons/Confirm", "Sheet/Play", "Ways/Next", "Sheet/Buy", "Sheet/Ok"], Person.Sees) is { } on)
        {
            Person.Click(on);
            return;
        }
        var buttons = Scenes.FindAll<Button>().Where(static button => button is { IsRunning: true, Interactable: true } && button.Object.Name is not ("Leave" or "Back")).ToArray();
        random.Shuffle(buttons);
        // The sort is stable, so buttons with the sprite node_now come first and the rest keep
        // their shuffled order.
        foreach (var button in buttons.OrderByDescending(static button => button.Object.Transform.Find("Look")?.Get<Image>()?.Sprite?.Name == "node_now"))
        {
            var name = button.Object.Name;
            // Buttons may share a name, so this one gets its own while it is looked for. The old
            // name returns before the click, so that whatever the click sets off finds it
            // unchanged.
            button.Object.Name = "Chosen";
            var place = Person.Sees("Chosen") ? Person.PlaceOf("Chosen") : default(Vector2?);
            button.Object.Name = name;
            if (place is null) continue;
            Person.Click(place.Value);
            return;
        }
    }
}
