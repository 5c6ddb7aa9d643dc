/*
 * Checks what winning levels brings beyond them: the basket of the party, gifts for a row of wins,
 * fans and presents for fame. Begin(level) enters the game and starts a level, Break reports
 * broken pieces without playing them, and WinLevel or Leave ends it. The outcome is read from
 * Basket, Streak, the player's items and told, which holds the messages to the server. Several
 * tests kill the program and start it again with Begin and Enter, to show that what was earned is
 * neither lost nor paid twice.
 */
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

    /// <summary>
    /// Looked up at every use, so it shows the data of the game that runs now, also after a
    /// restart.
    /// </summary>
    static RepeatWinRewardInfo Streak => DataSyncController.Instance.GetLogicData<RepeatWinRewardClientData>().Data.repeatWinRewardInfo;

    /// <summary>
    /// Stage 1 wants strawberries only: 25 and 20 make 45, and the 99 flowers do not count. The 30
    /// of the level that was left are gone.
    /// </summary>
    [Fact]
    public void Won_levels_fill_the_basket_and_each_stage_pays_once()
    {
        Begin(21);
        Break(Strawberry, 30);
        Leave();
        Assert.Equal((1, 0), Basket);   // what a lost level would have brought stays there

        Play(21);
        Break(Strawberry, 25);
        Break(Flower, 99);
        Break(Strawberry, 20);
        WinLevel();
        // Taking the messages also removes them, so the check for the award further down sees only
        // what was sent after this.
        var told = Assert.Single(this.told.Take().OfType<GameCollectRateUploadReq>());
        Assert.Equal((1, 45, 21), (told.ActivityID, told.Rate, told.Level));
        Assert.Equal((1, 45), Basket);
        Assert.True(LuaGamePlayExport.BdSuccessTask());
        Assert.False(LuaGamePlayExport.BdSuccessTask());   // it is told once

        const int chest = 601;
        var chests = Player.BagData.GetItemCountWithId(chest);
        LuaGamePlayExport.GetCollectAward();
        LuaGamePlayExport.GetCollectAward();
        // Two calls bring one chest: the first moves the basket to stage 2 with nothing in it, and
        // the second finds no full stage to pay.
        Assert.Equal((1, (2, 0)), (Player.BagData.GetItemCountWithId(chest) - chests, Basket));
        Assert.Equal(1, Assert.Single(this.told.Take().OfType<GameCollectReceiveAwardReq>()).ActivityID);
    }

    [Fact]
    public void The_party_opens_by_itself_to_pay_a_stage_that_a_level_has_filled()
    {
        const int plane = 50104, pays = 800;
        // Reads the label in the purse and not the player's money, because the two differ on
        // purpose until the reward has been seen.
        static string Counted() => Scenes.FindObject("Collect(Clone)/Purse/Coins/Amount")!.Get<Text>()!.Content;

        Begin(21);
        Run("require('tasks').isCalling = function() return false end");   // a wish that can begin would come first
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (16, 4);   // of 6
        // Far more than the two that are missing. The card shows 6/6, so the count on it stops at
        // what the stage wants.
        Break(plane, 40);
        WinLevel();
        Person.WaitUntil("it is told", static () => Person.Reads().Contains("6/6"), 60);
        Person.Wait(2);
        Person.Click("LevelWon(Clone)/Sheet/Close");
        WaitFor("Garden");
        Person.WaitUntil("the party has opened", static () => Person.Reads().Contains("Take it!"), 20);
        Person.Wait(1);
        var coins = Player.Money;
        Person.Click("Take it!");
        Person.Wait(2);
        Assert.Equal((pays, coins.ToString(), (17, 0)), (Player.Money - coins, Counted(), Basket));   // it is theirs, and counted when they have seen it
        Person.Click("Thanks");
        Person.Wait(1.2f);
        Assert.Equal(Player.Money.ToString(), Counted());
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The basket is set to the last stage with more than it wants. The program dies right after
    /// the click, and the next start must find both chests there and the party over.
    /// </summary>
    [Fact]
    public void The_party_ends_after_its_last_stage_which_pays_once_also_who_leaves_in_the_middle()
    {
        const int last = 25, chest = 603;
        Enter();
        Player.CurrentLevel = 60;
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (last, 7);   // of 2, maybe not for the first time
        var chests = Player.BagData.GetItemCountWithId(chest);
        // The second result of all() is the list of one side of the garden, and the party is found
        // in it by its type.
        Run("for _, one in ipairs(select(2, require('activities').all())) do if one.ActivityType == 2 then one.screen.open() end end");
        Person.Wait(0.5f);
        Assert.Contains("2/2", Person.Reads());
        Person.Click("Take it!");
        Kill();
        Begin();
        Enter();
        // Stage 26 does not exist for the player: it is how the game remembers that the last one
        // was paid.
        Assert.Equal((2, (last + 1, 0)), (Player.BagData.GetItemCountWithId(chest) - chests, Basket));
        Run("assert(not require('activities').isThere(2))");
        // A win after the end must not fill anything, so the basket stays as it was and no card is
        // shown for it.
        Play(59);
        WinLevel();
        Assert.Equal((last + 1, 0), Basket);
        Run("assert(not require('collect').showWon())");
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The basket has to be filled when the level is won and not when the celebration is over, or
    /// leaving or dying in between would lose it.
    /// </summary>
    [Theory]
    [InlineData("leaves")]
    [InlineData("dies")]
    public void Who_does_not_wait_for_the_end_of_the_celebration_has_what_the_level_brought(string how)
    {
        Begin(21);
        Move();
        Break(Strawberry, 25);
        // WinLevel would wait until the level has ended, and this test has to step in before that.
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
        // No exact number, because the move and the celebration may break pieces of their own. The
        // 25 reported above are the least there can be.
        Assert.InRange(Basket.Count, 25, 80);
    }

    static (int Stage, int Count) Basket => (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess);

    /// <summary>Or the party would wait for ever.</summary>
    [Fact]
    public void Levels_have_what_the_party_wants()
    {
        int[] boosters = [50101, 50103, 50104, 50106, 50107];   // made of the others
        Enter();
        QmMapInfo[] levels = [.. MapTableUtility.Instance.Data.Values.Where(static level => level.LevelModel == 1)];
        // Stages that want nothing are left out. Any other piece has to occur in at least four
        // fifths of the levels, rounded down: of 7 levels, 7 * 4 / 5 gives 5.
        foreach (var stage in TableCollectTasksRewardUtility.Instance.Data.Values.Where(static stage => stage.tool_Number > 0))
            Assert.All(stage.tool_ID.Except(boosters), piece => Assert.InRange(levels.Count(level => level.ItemsPool.Exists(kind => kind.Id == piece)), levels.Length * 4 / 5, levels.Length));
    }

    [Fact]
    public void Whoever_has_come_farther_in_a_newer_version_finds_all_but_the_party()
    {
        Enter();
        Player.CurrentLevel = 20;
        // A stage beyond the last one, which is 25. Only the party may vanish from the garden, so
        // the Lua below also checks that its side is not empty.
        CollectService.Now.dqCollectId = 99;
        CollectService.Instance.RunPass = true;
        Run("""
            local activities = require "activities"
            local _, right = activities.all()
            assert(#right > 0)
            for _, one in ipairs(right) do assert(one.ActivityType ~= activities.COLLECTING) end
            assert(not require("collect").showWon())
            """);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// Goes through the ways to leave a level: before a move and in the first levels the row stays
    /// at 2, but after a move in level 14 it falls to 0, whether the program stops or the player
    /// leaves.
    /// </summary>
    [Fact]
    public void Each_win_in_a_row_counts_until_a_level_is_lost_or_never_ended()
    {
        Begin(12);
        WinLevel();
        Assert.Equal((1, 0), (LuaGamePlayExport.GetRepeatWinNum(), LuaGamePlayExport.GetLastWinNum()));
        Play(13);
        // Asked while the second level is played: the gift comes from the one win before it.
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
        // Saved in the middle of the level and then begun anew, so the next start finds a level
        // that was moved in but never ended.
        PlayerFiles.Current.Save();
        World.Renew();
        Begin();
        Enter();
        Assert.Equal(0, Streak.RepeatWinNum);

        // The stop above has already ended the row, so it is set by hand to test leaving on its
        // own.
        Streak.RepeatWinNum = 2;
        Play(14);
        Move();
        Leave();
        Assert.Equal(0, Streak.RepeatWinNum);
    }

    /// <summary>
    /// The win must be booked before the celebration ends, and the restart must not book it again:
    /// one win, and level 13 reached after 12.
    /// </summary>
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

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_hidden_level_that_is_cut_short_ends_no_row(bool dies)
    {
        const int hidden = 90001;
        Enter();
        Player.CurrentLevel = 25;
        // Written through the service and read back through Streak below, which has the same
        // number. A move follows, because without one even an ordinary level would end no row.
        RewardService.Instance.RepeatWinNum = 10;
        Play(hidden);
        Move();
        if (dies)
        {
            Kill();
            Begin();
            Enter();
        }
        else Leave();
        Assert.Equal(10, Streak.RepeatWinNum);
    }

    /// <summary>
    /// A row of 1, 2 or 7 wins ticks 2, 3 or 4 gifts, and the card names them in words. Without a
    /// win that part of the card is missing, so there is nothing more to compare.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "")]
    [InlineData(1, 2, "You've won! The next level begins with gifts.")]
    [InlineData(2, 3, "Two wins in a row: an area bomb comes, too!")]
    [InlineData(7, 4, "7 wins in a row! All four come with you.")]
    public void The_card_before_a_level_says_what_a_row_of_wins_brings_into_it(int wins, int gifts, string words)
    {
        Enter();
        Player.CurrentLevel = 14;
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
        Streak.RepeatWinNum = wins;
        Run("require('start'):open(14)");
        Person.Wait(0.6f);
        Assert.Equal(wins > 0, Person.Sees("Sheet/Streak"));
        if (wins == 0) return;
        Assert.Contains(words, Person.Reads());
        // The gifts are found whether they are won or not, so the ticked ones are counted and not
        // the children.
        Assert.Equal(gifts, Scenes.FindObject("Sheet/Streak/Gifts")!.Transform.Children.ToArray().Count(static gift => gift.Find("Check")!.Object.ActiveSelf));
    }

    [Fact]
    public void A_lost_level_ends_the_row_before_the_next_try()
    {
        Enter();
        // One move for 500 pieces: the level is certain to run out of moves after the first.
        Change(11, static map => (map.MaxStep, map.Target[0].Count) = (1, 500));
        Player.CurrentLevel = 11;
        Streak.RepeatWinNum = 3;
        Play(11);
        Move();
        Person.WaitUntil("the game offers more moves", static () => Person.Sees("Sheet/Buy"));
        Person.Wait(0.5f);
        Assert.Equal(3, Streak.RepeatWinNum);   // it can still be won
        // Declines the moves on offer. Only this makes the loss final, so the row is checked both
        // before and after it.
        Press(Key.Escape);
        Assert.Contains("Your row of 3 wins is over. The next win begins a new one!", Person.Reads());
        Person.Click("Sheet/Play");
        WaitFor("Battle");
        WaitForMove();
        Assert.Equal((0, ""), (Streak.RepeatWinNum, LuaGamePlayExport.GetRepeatWinStr()));
        Assert.Empty(Errors);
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
        // Level 19 is won a second time and must bring no more fans: the sum is 50 and 50, not
        // 150, and its reward is asked for once.
        Play(19);
        WinLevel();
        Assert.Equal(100, Player.FansCount);
        Assert.Equal([10018, 10019], told.Take().OfType<GameFetchRewardReq>().Select(static asked => asked.RewardId));
        Leave();
        // The hearts for both levels come in one flight, which starts only when the player is back
        // in the garden.
        Person.WaitUntil("twenty hearts fly", static () => Scenes.FindAll<UIPopuItem>().Count == 20);
        Person.WaitUntil("they have arrived", static () => Scenes.FindAll<UIPopuItem>().Count == 0, 3);
        Assert.Empty(Errors);
    }

    /// <summary>
    /// One message from the server must add the piece once to the bag and once to the online bag.
    /// Booked twice, either would show 2.
    /// </summary>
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
        // Fixes the draws: 0, 2 and 3 are steps of 10 above 90, which gives 90, 110 and 120.
        Player.PlayerDataService.SetRandomNum([0, 2, 3], 0);
        foreach (var drawn in (int[])[90, 110, 120])
        {
            // A new table for each draw, so the counts read below cannot be left over from the one
            // before.
            var (before, counts) = (Player.Money, new LuaTable());
            LuaRewardExport.ReqLevelReward(nest, counts, needSend: false);
            Assert.Equal((drawn, drawn, 2), (Player.Money - before, counts[1].Read<int>(), counts[2].Read<int>()));
        }
        var shown = new LuaTable();
        LuaRewardExport.GetRewardGroupInfo(nest, shown);
        Assert.Equal(90, shown[1].Read<LuaTable>()["count"].Read<int>());
    }

    /// <summary>
    /// Not to be confused with Begin(), which starts the program. The number is an index and is
    /// turned into the id that CurrentLevel holds. What was told on the way in is thrown away, so a
    /// test sees only messages from its own level.
    /// </summary>
    void Begin(int level)
    {
        Enter();
        Player.CurrentLevel = GameLevelExport.GetIDByIndex(level);
        Play(level);
        told.Take();
    }

    /// <summary>
    /// The two lists belong together by position: a piece and how many of it were broken. Here both
    /// have one entry.
    /// </summary>
    static void Break(int piece, uint count) => GameEventManager.Instance.RaiseEvent(GameEventDefine.GAME_ADD_CRASH_INFO,
        new GameEventDefine.AddCrashInfoArg { piece_id_list = { (uint)piece }, piece_number_list = { count } });

    static void WinLevel()
    {
        // Ends is remembered before the win is asked for, so an earlier level in the same test
        // cannot satisfy the wait.
        var before = Ends;
        QmRequest.Win(Core, 0);
        Person.WaitUntil("the win is booked", () => Ends > before, 60);
    }

    static void Leave()
    {
        Run("require('loading').go('Garden')");
        WaitFor("Garden");
    }

    /// <summary>
    /// Two presents are waiting from the start, but nothing shows until level 20 is reached. Then
    /// they come singly, and the second only after the first is dismissed.
    /// </summary>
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
        // This click comes as soon as the card appears and must be ignored, so the same card is
        // still there a second later. Only the next click closes it.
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

    /// <summary>
    /// The fans are given relative to where the level begins. With 10 more the card says 10 of the
    /// whole span. With 50 fewer it says 0, and the missing 50 are added to what is left.
    /// </summary>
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
        // For the highest level there is no next goal, so null stands for the other sentence and
        // no numbers are expected.
        string[] expected = done is null ? ["Nobody is more famous. Sit down, the tea is hot."] : [$"{left} fans to go!", $"{done}/{done + left}"];
        // The first set is the larger one: the card may say other things as well, but the expected
        // words must be among them.
        Assert.Subset(Person.Reads().ToHashSet(), expected.ToHashSet());
        Assert.Empty(Errors);
    }
}
