using System.Text.RegularExpressions;
using Engine.Ui;
using Lua;
using Pb;
using Protocol;
using QmCore.Data;
using QmNativeCore;
using tbl;
using Tests.Game.Level;
using VX.Game.RepeatWinReward;
using Xunit;

namespace Tests.Game.Features;

/// <summary>What levels bring besides coins and stars: pieces for the party basket, and gifts for winning in a row.</summary>
public class WinningTests : LevelTest
{
    const int Strawberry = 50001, Flower = 50002;

    static RepeatWinRewardInfo Streak => DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>().Data.repeatWinRewardInfo;

    [Fact]
    public void Won_levels_fill_the_basket_and_each_stage_pays_once()
    {
        Begin(12);
        Break(Strawberry, 30);
        Leave();
        Assert.Equal((1, 0), Basket);   // what a lost level would have brought stays there

        Play(12);
        Break(Strawberry, 25);
        Break(Flower, 99);
        Break(Strawberry, 20);
        WinLevel();
        var told = Assert.Single(this.told.Take().OfType<GameCollectRateUploadReq>());
        Assert.Equal((1, 45, 12), (told.ActivityID, told.Rate, told.Level));
        Assert.Equal((1, 45), Basket);
        Assert.True(LuaGamePlayExport.BdSuccessTask());
        Assert.False(LuaGamePlayExport.BdSuccessTask());   // it is told once

        const int chest = 601;
        var chests = Player.BagData.GetItemCountWithId(chest);
        LuaGamePlayExport.GetCollectAward();
        LuaGamePlayExport.GetCollectAward();
        Assert.Equal((1, (2, 0)), (Player.BagData.GetItemCountWithId(chest) - chests, Basket));
        Assert.Equal(1, Assert.Single(this.told.Take().OfType<GameCollectReceiveAwardReq>()).ActivityID);
    }

    [Fact]
    public void What_fills_a_stage_is_paid_where_the_level_is_won()
    {
        const int chair = 9107;
        Begin(12);
        Run("require('tasks').isCalling = function() return false end");   // a wish that can begin would come first
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (3, 40);   // of 48
        var chairs = Player.BagData.GetItemCountWithId(chair);
        Break(Flower, 25);
        WinLevel();
        Person.WaitUntil("it is told", static () => Person.Reads().Contains("To the party!"), 60);
        Assert.Equal((1, (4, 0)), (Player.BagData.GetItemCountWithId(chair) - chairs, Basket));
        Person.Wait(2);
        Assert.Contains("Royal chair", Person.Reads());
        Person.Click("To the party!");
        Person.WaitUntil("the flowers stand there, and somebody has the next wish", static () => Person.Reads().Contains("Now a heart for everyone!"), 10);
        Person.Click("Collect(Clone)/Sheet/Close");
        WaitFor("Garden");
        Assert.Equal((4, 0), Basket);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData("leaves")]
    [InlineData("dies")]
    public void Who_does_not_wait_for_the_end_of_the_celebration_has_what_the_level_brought(string how)
    {
        Begin(12);
        Move();
        Break(Strawberry, 25);
        QmRequest.Win(Core, 0);
        Person.WaitUntil("it is celebrated", static () => Player.CelebratedLevel != 0, 60);
        Person.Wait(0.1f);
        if (how == "leaves") Leave();
        else
        {
            Kill();
            Begin();
            Enter();
        }
        Assert.InRange(Basket.Count, 25, 80);
    }

    [Fact]
    public void Coins_for_the_party_are_counted_when_the_player_has_seen_them()
    {
        static string Counted() => Scenes.FindObject("Collect(Clone)/Purse/Coins/Amount")!.Get<Text>()!.Content;

        Enter();
        var coins = Player.Money;
        Player.CurrentLevel = 20;
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (16, 80);
        Run("local _, right = require('activities').all() for _, one in ipairs(right) do if one.ActivityType == 2 then one.screen.open() end end");
        Person.Wait(0.5f);
        Person.Click("Sheet/Take");
        Person.Wait(2);
        Assert.Equal((800, coins.ToString()), (Player.Money - coins, Counted()));
        Person.Click("Thanks");
        Person.Wait(1.2f);   // what has flown out of a chest is seen for a moment
        Assert.Equal(Player.Money.ToString(), Counted());
        Assert.Empty(Errors);
    }

    [Fact]
    public void Whatever_the_party_has_a_neighbour_says_something_new_about_it()
    {
        Enter();
        Player.CurrentLevel = 20;
        HashSet<string> said = [];
        foreach (var stage in TableCollectTasksRewardUtility.Instance.Data.Values)
        {
            foreach (var count in new SortedSet<int> { 0, stage.tool_Number / 2 })
            {
                (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (stage.ID, count);
                Run($"PlayerNotesExport.Set('Party_Seen', '{stage.ID - 1}') require('collect').come()");   // nobody asks for a dance
                var words = Scenes.FindObject("Collect(Clone)/Sheet/Party/Bubble/Words")!.Get<Text>()!.Content;
                Assert.True(words != "" && said.Add(words), $"stage {stage.ID} with {count}: \"{words}\"");
                Person.Wait(0.5f);   // whoever it is comes
                Person.Click("Collect(Clone)/Sheet/Close");
            }
        }
        Assert.Empty(Errors);
    }

    static (int Stage, int Count) Basket => (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess);

    /// <summary>Or the party would wait for ever.</summary>
    [Fact]
    public void Levels_have_what_the_party_wants()
    {
        int[] boosters = [50101, 50103, 50104, 50106, 50107];   // made of the others
        Enter();
        QmMapInfo[] levels = [.. MapTableUtility.Instance.Data.Values.Where(static level => level.LevelModel == 1)];
        foreach (var stage in TableCollectTasksRewardUtility.Instance.Data.Values.Where(static stage => stage.tool_Number > 0))
            Assert.All(stage.tool_ID.Except(boosters), piece => Assert.InRange(levels.Count(level => level.ItemsPool.Exists(kind => kind.Id == piece)), levels.Length * 4 / 5, levels.Length));
    }

    [Fact]
    public void After_the_big_night_the_party_goes_on_for_ever()
    {
        const int fireworks = 20;
        const float newcomer = 6;   // seconds in which the garden itself may invite to a dance
        Enter();
        Person.Wait(newcomer);
        Player.CurrentLevel = 20;
        var stages = new LuaTable();
        LuaGamePlayExport.GetAllCollectDate(stages);
        var last = (int)stages["allCollectTaskNumber"].Read<double>();
        Assert.Equal(TableCollectTasksRewardUtility.Instance.Data.Count, last);
        CollectService.Now.dqCollectId = fireworks;
        Run($"PlayerNotesExport.Set('Party_Seen', '{fireworks - 1}')");
        for (var round = 0; round < 2; round++)
            for (var stage = CollectService.Now.dqCollectId; stage <= last; stage++)
            {
                Assert.Equal(stage, CollectService.Now.dqCollectId);
                CollectService.Now.dqCollectProcess = 10_000;
                Run("require('collect').take() require('collect').come()");
                if (stage is fireworks or fireworks + 3 or fireworks + 5)
                {
                    Person.WaitUntil("the party asks for a dance", static () => Person.Reads().Contains("Yes"));
                    Person.Wait(0.5f);
                    Person.Click("Yes");
                }
                Person.WaitUntil($"what stage {stage} brings is there, and somebody says thank you", () =>
                {
                    if (Person.Sees("CollectDance(Clone)/Leave")) Person.Click("CollectDance(Clone)/Leave");
                    return Person.Reads().Contains(Texts.Of($"Party_Thanks_{stage}").Split(": ", 2)[1]);
                }, 20);
                Person.Click("Collect(Clone)/Sheet/Close");
                Person.Wait(0.5f);
            }
        Assert.Equal((fireworks + 1, 0), Basket);
        Assert.Empty(Errors);
    }

    [Fact]
    public void The_next_dance_is_the_one_that_was_promised_its_wins_never_grow_and_who_leaves_it_finds_it_at_the_party()
    {
        const int balloons = 23;
        static string At(string path) => Texts.Of(Scenes.FindObject($"Collect(Clone)/Sheet/{path}")!.Get<Text>()!.Content);
        static void Leave()
        {
            Person.Click("Collect(Clone)/Sheet/Close");
            Person.Wait(0.5f);
        }
        static void LeaveDance()
        {
            Person.WaitUntil("all dance", static () => Person.Sees("CollectDance(Clone)/Leave"), 20);
            Person.Wait(1);
            Person.Click("CollectDance(Clone)/Leave");
            Person.WaitUntil("the dance is over", static () => !Person.Sees("CollectDance(Clone)/Scene"), 20);
        }
        Enter();
        Player.CurrentLevel = 60;
        CollectService.Now.dqCollectId = balloons - 1;
        Run($"PlayerNotesExport.Set('Party_Seen', '{balloons - 2}') PlayerNotesExport.Set('Party_Promised', '{balloons} 1') require('collect').come()");
        Assert.Equal(("The balloon dance", "with one good win!"), (At("Later/Feast"), At("Later/Soon")));
        Person.Wait(1);
        Leave();

        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (balloons - 2, 0);   // after the last of all, before the player comes again
        foreach (var dance in (string[])["The balloon dance", "The fireworks dance"])
        {
            Run("require('collect').come()");
            Assert.Equal((dance, "waits for you!"), (At("Later/Feast"), At("Later/Soon")));
            Person.WaitUntil("the party asks for a dance", static () => Person.Reads().Contains("Yes"));
            Person.Wait(0.5f);
            Person.Click("Yes");
            LeaveDance();
            Assert.Equal(dance, At("Later/Feast"));
            Person.Click("Collect(Clone)/Sheet/Dance");   // what they have just left waits for them
            Person.WaitUntil("it is the same", () => Person.Reads().Contains(dance), 20);
            LeaveDance();
            Leave();
        }
        const int hat = 9229, rocket = 9146;
        foreach (var keepsake in (int[])[hat, rocket]) Player.AddItemWithResult(keepsake, 1, default);   // merged, or found elsewhere
        Run("require('collect').come()");
        Assert.Equal(("The fireworks dance", "waits for you!", "Dance!"), (At("Later/Feast"), At("Later/Soon"), At("Dance/Label")));
        Assert.Equal("Songbird nest", At("Later/Crown/Name"));   // something new to the player
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_great_present_is_among_those_of_the_level_and_who_goes_to_the_garden_misses_no_dance()
    {
        const int fountain = 9213;
        Begin(12);
        Run("require('tasks').isCalling = function() return false end");   // a wish that can begin would come first
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (5, 59);   // of 60
        Break(50004, 25);
        WinLevel();
        Person.WaitUntil("it is told", static () => Person.Reads().Contains("To the party!"), 60);
        Person.Wait(2);
        Assert.Contains("Bruno's fountain", Person.Reads());
        Assert.Equal(1, Player.BagData.GetItemCountWithId(fountain));
        Person.Click("LevelWon(Clone)/Sheet/Close");
        WaitFor("Garden");
        Person.WaitUntil("the player is asked", static () => Person.Reads().Contains("The clover dance") && Person.Reads().Contains("Yes"), 20);
        Person.Wait(0.5f);
        Person.Click("Yes");
        Person.WaitUntil("all dance", static () => Person.Sees("CollectDance(Clone)/Scene"), 20);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_great_dance_has_a_trick_and_a_rule_for_each_row_and_a_keepsake()
    {
        const int keepsake = 9109, rows = 3;
        Enter();
        Player.CurrentLevel = 20;
        CollectService.Now.dqCollectId = 9;
        Run("PlayerNotesExport.Set('Party_Seen', '7') PlayerNotesExport.Set('Party_Treated', require('clock').today()) require('collect').come()");
        Person.WaitUntil("the party asks for a dance", static () => Person.Reads().Contains("Yes"), 20);
        Person.Wait(0.5f);
        Person.Click("Yes");
        Person.WaitUntil("it is light", static () => Person.Reads().Contains("1/3: Berry tower"), 20);
        Assert.DoesNotContain("Hop", Person.Reads());
        Assert.Equal(0, Player.BagData.GetItemCountWithId(keepsake));
        Person.WaitUntil("a button helps who touches nothing", static () => Person.Reads().Contains("Tap the strawberries!") && Person.Reads().Contains("Toss"), 10);
        for (var toy = 0; toy < 5; toy++) Person.Click("Toss");   // one after the other
        Person.WaitUntil("all are tossed", static () => LitStep == null, 5);
        for (var length = 2; length <= rows; length++)
        {
            var rule = length == 2 ? "Now backwards!" : "Now you! And the first once more!";   // each row has another one
            var row = Watch(rule);
            Assert.Equal(length < rows ? length : 4, row.Count);
            Assert.Single(row, "Toss");
            Person.Click("CollectDance(Clone)/Said/Row/Again");
            Assert.Equal(row, Watch(rule));
            foreach (var step in length == 2 ? Enumerable.Reverse(row) : row.Append(row[0])) Person.Click(step);
        }
        Person.WaitUntil("all applaud", static () => Person.Reads().Contains("Not one wrong step!"), 10);
        Assert.Equal(1, Player.BagData.GetItemCountWithId(keepsake));
        Person.WaitUntil("the player may make up a dance", static () => Person.Reads().Contains("Your own dance! Any 3 steps!"), 10);
        foreach (var step in (string[])["Toss", "Hop", "Hop"]) Person.Click(step);
        Person.WaitUntil("the player's own dance has a name", static () => Person.Reads().Contains("Toss-Hop-Hop!"), 5);
        Person.WaitUntil("all have danced it and bowed", static () => Person.Sees("CollectDance(Clone)/End"), 15);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_dance_can_leave_out_its_trick_wherever_that_stands()
    {
        Enter();
        Player.CurrentLevel = 60;
        CollectService.Now.dqCollectId = 24;
        Run("PlayerNotesExport.Set('Party_Seen', '23') require('collect').come()");
        Person.Wait(2);
        for (var night = 0; night < 6; night++)
        {
            Person.Click("Collect(Clone)/Sheet/Dance");
            Person.WaitUntil("it is light", static () => Person.Reads().Contains("1/3: Balloon puff"), 20);
            for (var touch = 0; touch < 10; touch++) Person.Click("CollectDance(Clone)/Scene/Toys/3/Touch");   // balloons are blown up first, and whoever taps on has the next one
            var row = Watch("Now you, without the pop!");
            foreach (var step in row.Where(static step => step != "Pop")) Person.Click(Person.PlaceOf(Scenes.FindAll<Text>().Find(text => Texts.Of(text.Content) == step && text.Transform.Parent?.Parent?.Object.Name == "Steps")!.Object));   // the purse has a star, too
            Person.WaitUntil("they go on", static () => Person.Reads().Contains("Round 3 of 3"), 20);
            Person.Click("CollectDance(Clone)/Leave");
            Person.WaitUntil("the dance is over", static () => !Person.Sees("CollectDance(Clone)/Scene"), 20);
        }
        Assert.Empty(Errors);
    }

    /// <summary>The steps that somebody shows until they say one of these words.</summary>
    static List<string> Watch(params string[] turns)
    {
        var row = new List<string>();
        Person.WaitUntil("somebody has shown a row", () =>
        {
            if (LitStep is { } step && step != row.LastOrDefault()) row.Add(step);
            return Person.Reads().Intersect(turns).Any();
        }, 20);
        return row;
    }

    [Fact]
    public void Who_dances_all_that_the_guests_ask_for_has_a_treat_once_a_day()
    {
        const int treat = 100, rows = 3;
        Enter();
        Player.CurrentLevel = 20;
        CollectService.Now.dqCollectId = 6;   // with five of the party's things they know two steps
        Run("PlayerNotesExport.Set('Party_Seen', '5') PlayerNotesExport.Set('Party_Danced', '5') require('collect').come()");
        Person.Wait(2);
        var coins = Player.Money;
        for (var dance = 0; dance < 2; dance++)
        {
            Person.Click("Collect(Clone)/Sheet/Dance");
            for (var length = 1; length <= rows; length++)
            {
                var row = Watch("Now you!", "Now backwards!", "Quick! Now you!", "Now you! And the first once more!", "The buttons moved! Now you!", "Quick, and backwards!");
                var (isBackwards, isQuick) = (Person.Reads().Intersect(["Now backwards!", "Quick, and backwards!"]).Any(), Person.Reads().Exists(static words => words.StartsWith("Quick")));   // each dance has rules of its own
                Assert.Equal(length < rows ? length : isBackwards || isQuick ? 4 : 5, row.Count);
                if (isBackwards) row.Reverse();
                if (Person.Reads().Contains("Now you! And the first once more!")) row.Add(row[0]);
                if (dance > 0)
                {
                    Person.Click(row[0] == "Hop" ? "Sway" : "Hop");
                    Assert.Contains(Person.Reads(), words => words.EndsWith($" First the {row[0].ToLowerInvariant()}!"));
                    Assert.Equal(row[0], LitStep);
                }
                foreach (var step in row) Person.Click(step);
            }
            Person.WaitUntil("all applaud", () => Person.Reads().Contains(dance == 0 ? "Not one wrong step!" : "Together we did it!"), 10);
            Assert.Equal(coins + treat, Player.Money);   // whoever leaves now has them
            Person.WaitUntil("all have bowed, and the way back is open", static () => Person.Sees("CollectDance(Clone)/End"), 60);
            Assert.False(Person.Sees("CollectDance(Clone)/Scene/Treat/Gift"));   // nobody seems to give it twice
            Person.Wait(0.5f);
            Person.Click("CollectDance(Clone)/End/On");
            Person.WaitUntil("the dance is over", static () => !Person.Sees("CollectDance(Clone)/Scene"), 20);
            Person.Wait(4);
            Assert.Equal(coins + treat, Player.Money);
        }
        Assert.Empty(Errors);
    }

    static string? LitStep => Scenes.FindAll<UIGlint>().Where(static light => light.IsRunning && light.Transform.Parent?.Object.Name == "Steps").Select(static light => Texts.Of(light.Object.GetBelow<Text>()!.Content)).SingleOrDefault();

    [Fact]
    public void Whoever_has_come_farther_in_a_newer_version_finds_all_but_the_party()
    {
        Enter();
        Player.CurrentLevel = 20;
        CollectService.Now.dqCollectId = 99;
        Run("""
            local activities = require "activities"
            local _, right = activities.all()
            assert(#right > 0)
            for _, one in ipairs(right) do assert(one.ActivityType ~= activities.COLLECTING) end
            assert(not require("collect").aim())
            """);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Each_win_in_a_row_counts_until_a_level_is_lost_or_never_ended()
    {
        Begin(12);
        WinLevel();
        Assert.Equal((1, 0), (LuaGamePlayExport.GetRepeatWinNum(), LuaGamePlayExport.GetLastWinNum()));
        Play(13);
        Assert.Equal("item_Reward_1", LuaGamePlayExport.GetRepeatWinStr());
        WinLevel();
        Assert.Equal(2, Streak.RepeatWinNum);

        Play(14);
        Leave();
        Assert.Equal(2, Streak.RepeatWinNum);   // nothing has been lost before the first move
        Play(3);
        Move();
        Leave();
        Assert.Equal((2, true), (Streak.RepeatWinNum, LuaGamePlayExport.IsRepeatWinOpen()));   // neither wins nor defeats count in the first levels

        Play(14);
        Move();
        PlayerFiles.Current.Save();
        World.Renew();
        Begin();
        Enter();
        Assert.Equal(0, Streak.RepeatWinNum);

        Streak.RepeatWinNum = 2;
        Play(14);
        Move();
        Leave();
        Assert.Equal(0, Streak.RepeatWinNum);
    }

    [Fact]
    public void A_win_counts_once_also_if_the_program_is_killed_while_it_is_celebrated()
    {
        Begin(12);
        Move();
        QmRequest.Win(Core, 0);
        Person.WaitUntil("it is celebrated", static () => Player.CelebratedLevel != 0, 60);
        Person.Wait(0.1f);
        Kill();
        Begin();
        Enter();
        Assert.Equal((1, 13), (Streak.RepeatWinNum, GameLevelExport.GetReachedIndex()));
    }

    [Fact]
    public void Every_fifth_win_in_a_row_has_a_prize_which_is_furniture_as_long_as_there_is_something_new()
    {
        const int ducks = 9173, flag = 9172;
        Enter();
        foreach (var (wins, prize) in ((int, int)[])
        [
            (0, 0), (1, 0), (4, 0), (5, 37011), (5, 0),   // a bonus level doesn't count
            (6, 0), (10, 37012), (11, 0), (1, 0), (5, 37013), (10, 37014), (15, 37015), (21, 37016), (25, 37021), (40, 37022), (1, 0), (5, 37023), (10, 37024),
            (15, 37017), (20, 37018), (25, 37019), (30, 37020), (35, 37025), (40, 37026), (45, 37027), (50, 37028),
            (55, 37017), (60, 37018), (65, 37019), (70, 37020), (75, 37001), (80, 37001),   // all have come, and of some a second one, which becomes something new
        ])
        {
            Streak.RepeatWinNum = wins;
            Run("prize = require('streak').takePrize() or 0");
            Assert.Equal((wins, prize), (wins, LuaService.Instance.LuaEnv!.Environment["prize"].Read<int>()));
            Run($"local aim = require('streak').aim() assert(not aim or aim.now == {wins % 5} and aim.needs == 5 and aim.before <= aim.now)");   // as the flags show it
            if (prize > 37010) Run($"LuaRewardExport.ReqLevelReward({prize}, {{}}, true)");
        }
        Assert.Equal((1, 1), (Player.BagData.GetItemCountWithId(ducks), Player.BagData.GetItemCountWithId(flag)));
    }

    [Fact]
    public void The_prize_of_a_row_can_be_taken_home_from_the_won_level()
    {
        Enter(hasServer: true);
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(12);
        Streak.RepeatWinNum = 4;
        Run("require('tasks').isCalling = function() return false end");   // a wish that can begin would come first
        Play(12);
        WinLevel();
        Person.WaitUntil("the prize is there", static () => Person.Reads().Contains("5 wins in a row!"), 20);
        Person.Wait(3);
        Person.Click("FiveFlags(Clone)/Stage/Thanks");
        Person.Wait(3);
        Assert.True(Person.Reads().Exists(static text => text.StartsWith("Place ")));
        Person.Click("LevelWon(Clone)/Sheet/Others/Home");
        Person.WaitUntil("the player is at home", static () =>
        {
            Thread.Sleep(5);   // the server answers in its own time
            return LevelManager.Instance.currentProcedureName() == "Home";
        }, 60);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 5)]
    [InlineData(7, 10)]
    public void A_row_of_wins_brings_more_fans_and_says_so(int before, int more)
    {
        const int level = 21, own = 50;
        Enter();
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(level);
        Streak.RepeatWinNum = before;
        Run("require('aims').nearest = function() end");   // something that is near would come first
        Play(level);
        WinLevel();
        Person.WaitUntil("all is counted", static () => Person.Reads().Exists(static text => Regex.IsMatch(text, @"^\d+ fans$")), 20);
        var told = string.Join("\n", Person.Reads());
        Assert.Equal(more > 0, told.Contains($"{before + 1} wins in a row: +{more} fans"));
        var extra = Regex.Matches(told, @"\+(\d+) fans").Sum(static match => int.Parse(match.Groups[1].Value));
        Assert.Contains($"\n{own + extra} fans", told);
    }

    [Fact]
    public void The_prize_that_a_lost_row_was_near_waits_at_the_end_of_the_next()
    {
        Begin(14);
        Run("LuaRewardExport.ReqLevelReward(37011, {}, true)");
        Streak.RepeatWinNum = 7;
        Move();
        Leave();
        Assert.Equal(0, Streak.RepeatWinNum);
        foreach (var (wins, prize) in ((int, int)[])[(4, 0), (5, 37012), (10, 37012)])
        {
            Streak.RepeatWinNum = wins;
            Run("prize = require('streak').takePrize() or 0");
            Assert.Equal((wins, prize), (wins, LuaService.Instance.LuaEnv!.Environment["prize"].Read<int>()));
        }
    }

    [Fact]
    public void A_hidden_level_that_is_cut_short_ends_no_row_and_brings_no_prize_again()
    {
        const int hidden = 90001;
        Enter();
        RewardService.Instance.RepeatWinNum = 10;
        Run("assert(require('streak').takePrize())");
        Play(hidden);
        Move();
        Kill();
        Begin();
        Enter();
        Assert.Equal(10, Streak.RepeatWinNum);
        Run("assert(not require('streak').takePrize())");
    }

    /// <summary>Each level gives them once, and those of several fly together.</summary>
    [Fact]
    public void Fans_of_won_levels_are_there_at_once_and_fly_to_the_fame_in_the_garden()
    {
        Begin(18);
        WinLevel();
        Assert.Equal(50, Player.FansCount);
        Play(19);
        WinLevel();
        Play(19);
        WinLevel();
        Assert.Equal(100, Player.FansCount);
        Assert.Equal([10018, 10019], told.Take().OfType<GameFetchRewardReq>().Select(static asked => asked.RewardId));
        Leave();
        Person.WaitUntil("twenty hearts fly", static () => Scenes.FindAll<UIPopuItem>().Count == 20);
        Person.WaitUntil("they have arrived", static () => Scenes.FindAll<UIPopuItem>().Count == 0, 3);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_present_for_fame_is_one_piece_in_all_books()
    {
        const int level = 2, present = 9135;
        Enter();
        NetworkTalker.Instance.OnNetRecv(new((int)MSGID.ScGameFetchPopularityRewardRsp, 0, new GameFetchPopularityRewardRsp { GradeId = level }));
        Assert.Equal((1, 1), (Player.BagData.GetItemCountWithId(present), Player.PlayerDataService.OnlineBag.GetItemByID(present)?.count));
    }

    [Fact]
    public void How_much_a_gift_holds_may_be_drawn()
    {
        const int nest = 34001;   // 90-120 coins, and two kinds of other things
        Enter();
        Player.PlayerDataService.SetRandomNum([0, 2, 3], 0);
        foreach (var drawn in (int[])[90, 110, 120])
        {
            var (before, counts) = (Player.Money, new LuaTable());
            LuaRewardExport.ReqLevelReward(nest, counts, needSend: false);
            Assert.Equal((drawn, drawn, 2), (Player.Money - before, counts[1].Read<int>(), counts[2].Read<int>()));
        }
        var shown = new LuaTable();
        LuaRewardExport.GetRewardGroupInfo(nest, shown);
        Assert.Equal(90, shown[1].Read<LuaTable>()["count"].Read<int>());
    }

    void Begin(int level)
    {
        Enter();
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(level);
        Play(level);
        told.Take();
    }

    static void Break(int piece, uint count) => GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_ADD_CRASH_INFO,
        new GameEventDefine.AddCrashInfoArg { piece_id_list = { (uint)piece }, piece_number_list = { count } });

    static void WinLevel()
    {
        var before = Ends;
        QmRequest.Win(Core, 0);
        Person.WaitUntil("the win is booked", () => Ends > before, 60);
    }

    static void Leave()
    {
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
    }

    [Fact]
    public void Presents_for_fame_wait_until_it_has_begun_and_come_one_after_the_other()
    {
        Enter();
        NetworkTalker.Instance.OnNetRecv(new((int)MSGID.ScGamePullItemChapterPopularityRsp, 0, new GamePullItemChapterPopularityRsp { Data = new PopularityData { CurrentGrade = 9, NeedFetchIds = { 7, 8 } } }));
        PopularityExport.ShowLevelTips();
        Person.Wait(2);
        Assert.DoesNotContain("Lovely!", Person.Reads());
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(20);
        Leave();
        Person.WaitUntil("the first is there", static () => Person.Reads().Contains("Cushion tower"), 10);
        Person.Click("Tip/Thanks");   // the player was about to tap something else
        Person.Wait(1);
        Assert.Contains("Cushion tower", Person.Reads());
        Person.Click("Tip/Thanks");
        Person.WaitUntil("the next one follows", static () => Person.Reads().Contains("Wet painting"), 10);
        Person.Wait(1);
        Person.Click("Tip/Thanks");
        Person.WaitUntil("that was all", static () => !Person.Sees("FameTip(Clone)"), 10);
        Assert.Empty(Errors);
    }

    [Theory]
    [InlineData(3, 10, 10)]
    [InlineData(3, -50, 0)]   // the level was reached when it took less
    [InlineData(30, 0, null)]
    public void Fame_says_how_many_fans_are_missing(int level, int more, int? done)
    {
        static int End(int level) => PopularityLevelUtility.Instance.Get(level)!.needExp;

        Enter();
        NetworkTalker.Instance.OnNetRecv(new((int)MSGID.ScGamePullItemChapterPopularityRsp, 0, new GamePullItemChapterPopularityRsp { Data = new PopularityData { AllPopularity = End(level - 1) + more, CurrentGrade = level } }));
        Run("require('fame'):open()");
        Person.Wait(0.5f);
        var left = End(level) - End(level - 1) - more;
        string[] expected = done is null ? ["Nobody is more famous. Sit down, the tea is hot."] : [$"{left} fans to go!", $"{done}/{done + left}"];
        Assert.Subset(Person.Reads().ToHashSet(), expected.ToHashSet());
        Assert.Empty(Errors);
    }
}
