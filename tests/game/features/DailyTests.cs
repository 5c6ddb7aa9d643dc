/*
 * Plays whole days in the garden, with a clock that tests move forward by hand. Come closes the
 * program, moves the clock and starts again with the same player; Take takes the calendar's gift,
 * and TellServer waits until nothing is left to send. Whether a test calls TellServer before the
 * next Come decides if the server knew of the last step. Gifts and Purse give the state as short
 * texts, so a gift that is handed out twice or lost shows up. Much of the rest is about order:
 * what opens by itself, and what waits for something else to close.
 */
using Tests.Login;
using VX.Game.LoginReward;
using Xunit;

namespace Tests.Features;

/// <summary>What a day brings: the calendar's gifts, the basket at the door, and parcels.</summary>
public class DailyTests : LoginTest
{
    /// <summary>
    /// The first is an item in the bag, the second the level at which tests about fans and the
    /// party let the player begin.
    /// </summary>
    const int SilverChest = 602, WithFame = 20;

    /// <summary>
    /// One clock for the whole test, so the days that have passed stay passed over each restart.
    /// </summary>
    readonly Calendar clock = new();
    int level = 5;   // that the player has come to

    /// <summary>
    /// Looked up anew each time, because a restart may replace the data.
    /// </summary>
    static LoginRewardInfo Days => DataSyncController.Instance.GetLogicData<LoginRewardClientData>().Data.loginRewardInfo;

    /// <summary>
    /// Days taken stand before the bar and days waiting after it: "1 2|3 4" means that two are
    /// taken and two can be.
    /// </summary>
    static string Gifts => $"{string.Join(' ', Days.signedDay)}|{string.Join(' ', Days.waitedDay)}";

    /// <summary>
    /// Three balances in one text, so that one comparison shows whether anything was given in
    /// between.
    /// </summary>
    static string Purse => $"{Player.Money} {Player.Avion} {Player.SpotRemove}";

    /// <summary>The player comes to the garden, and the program has been closed since.</summary>
    /// <param name="first">A script that runs before he is in the garden.</param>
    void Come(int days = 0, bool hasServer = true, string first = "")
    {
        // The old program ends before the clock moves, so it never sees the new day.
        End();
        clock.Days += days;
        TimeUtil.DeviceClock = clock;
        OwnServer.IsWanted = hasServer;
        // The level is set on the way into the garden, when the player's data is there but the
        // garden isn't yet.
        GameEventManager.Instance.RegisterEvent(GameEventDefine.BEFORE_ENTER_HALL, _ =>
        {
            // On later visits the level is already right, and the tasks are left as the player has
            // them.
            if (Player.CurrentLevel == level) return;
            Player.CurrentLevel = level;
            DataSyncController.Instance.GetLogicData<TaskServiceClientData>().LastFinishedTask = TaskService.INIT_TASK_ID;
        });
        if (hasServer) BeginAndLogIn();
        else Begin();
        Run(first);
        Play();
    }

    static void Take()
    {
        // It only waits and doesn't open the calendar, so it also proves that the calendar came by
        // itself, unless Look was called before.
        Until("the calendar is there", static () => Person.Reads().Contains("Take it!"));
        Pass(0.5f);
        Person.Click("Sheet/Take");
        Pass(1.5f);   // it gets its tick
        Person.ClickAway("Thanks");
    }

    /// <summary>The player taps on the calendar's button.</summary>
    static void Look() => Run("""
        local activities = require "activities"
        for _, side in ipairs { activities.all() } do
            for _, one in ipairs(side) do
                if one.ActivityType == activities.SIGN_IN then one.screen.open(one) end
            end
        end
        """);

    /// <summary>
    /// Tests that leave this out on purpose end the program with requests still waiting.
    /// </summary>
    static void TellServer() => Until("the server knows", static () => !DataSyncController.Instance.AnyValidationData());

    [Fact]
    public void Each_day_brings_one_gift_whatever_happens_on_the_way()
    {
        Come();
        Take();
        // The first day's coins are kept as a measure for the first day of the next round.
        var (purse, coins) = (Purse, Player.Money);
        Assert.Equal("1|", Gifts);
        Assert.False(Person.Sees("SignIn(Clone)"));

        Come();   // it ended before the server knew
        TellServer();
        // Asking once more must neither give the gift again nor open the calendar.
        LuaRewardExport.ReqLoginData();
        Pass(1);
        Assert.Equal(("1|", purse), (Gifts, Purse));
        Assert.False(Person.Sees("SignIn(Clone)"));

        Come(days: 3);
        // Days that were missed aren't lost: three days later the second, third and fourth gifts
        // wait together.
        Until("three wait", static () => Gifts == "1|2 3 4");
        Take();
        Assert.Equal(("1 2|3 4", 1), (Gifts, Player.BagData.GetItemCountWithId(SilverChest)));   // it waits behind its button
        Person.Click("Sheet/Close");
        // Without a server the waiting gifts must still be there and can be taken.
        Come(hasServer: false);
        Pass(2);
        Assert.False(Person.Sees("SignIn(Clone)"));   // it opens by itself once a day
        // Opened by hand this time, and then both gifts that wait are taken one after the other.
        Look();
        Take();
        Take();
        Assert.Equal("1 2 3 4|", Gifts);

        Come(days: 1);
        Until("the last one waits", static () => Gifts == "1 2 3 4|5");
        Take();
        Assert.Equal("1 2 3 4 5|", Gifts);

        Come(days: 1);
        // After the fifth gift the row is cleared and the first one waits again.
        Until("they begin anew", static () => Gifts == "|1");
        var before = Player.Money;
        Take();
        // The new round's first gift brings the same coins as the very first did.
        Assert.Equal((coins, "1|"), (Player.Money - before, Gifts));
    }

    [Fact]
    public void The_gift_waits_for_the_cover_to_go_and_fans_and_what_they_bring_wait_for_the_gift()
    {
        var landed = 0;
        // Set before Come, since the handler there reads it on the way into the garden.
        level = WithFame;
        Come();
        UI_LabelUI.PopularityArrived += () => landed++;
        // Fans are on their way while the calendar is coming. They may land only when it has
        // closed.
        Run("require('events').raise('HallUpAniFansCollect', 10)");
        Until("the calendar is there", static () => Person.Reads().Contains("Take it!"));
        Run("require('events').raise('OnShowPopuItemLevelTips', { level = 2, items = { { itemid = 9134, num = 1 } } })");   // what fans have brought
        Pass(2.5f);
        // Long enough for the fans to have landed if the calendar didn't hold them back.
        Assert.Equal(0, landed);
        Assert.DoesNotContain("Lovely!", Person.Reads());
        // Closed without taking the gift: closing alone must let the others go on.
        Person.Click("Sheet/Close");
        Until("the present for fame is there", static () => Person.Reads().Contains("Lovely!"));
        Pass(2.5f);
        Assert.Equal(1, landed);
        Person.Click("Lovely!");
        Pass(2);

        clock.Days++;
        // The calendar's open is wrapped for one call. It notes that the cover is there, and
        // whenGone takes the note back, so isCovered is still true at the check if the calendar
        // opened too early. Setting self.open to nil removes the wrapper before the real open is
        // called.
        Run("""
            local gift, loading = require('signin'), require('loading')
            function gift:open(...)
                isCovered = true
                loading.whenGone(function() isCovered = false end)
                self.open = nil
                self:open(...)
            end
            loading.go('Garden')
            """);
        Until("it is there again", static () => Person.Reads().Contains("Take it!"));
        Assert.False(LuaService.Instance.LuaEnv!.Environment["isCovered"].Read<bool>());
    }

    [Fact]
    public void Only_one_thing_opens_by_itself_each_time_that_the_player_comes()
    {
        level = WithFame;
        Come();
        (CollectService.Now.dqCollectId, CollectService.Now.dqCollectProcess) = (16, 99);     // the party has a gift, too
        Take();
        Person.ClickAway("SignIn(Clone)/Sheet/Close");
        // Time enough for the party to open by itself, which it mustn't, as the calendar already
        // did on this visit.
        Pass(6);
        Assert.False(Person.Sees("Collect(Clone)"));
        // Entering the garden again counts as coming again. The calendar has nothing left to give,
        // so the party gets its turn.
        Run("require('loading').go('Garden')");
        Until("it is its turn", static () => Person.Sees("Collect(Clone)"));
    }

    [Fact]
    public void Midnight_brings_the_next_gift_to_who_is_in_the_garden()
    {
        Come();
        Take();
        TellServer();
        // From ten in the morning, 0.6 days are 14.4 hours, which leads to 24 minutes past
        // midnight.
        clock.Days += 0.6;
        // Scripts keep a clock of their own, so it is moved by the same 51840 seconds. With only
        // one of them moved, the two would disagree about the day.
        Run("require('clock').advance(0.6 * 86400)");
        Until("it waits", static () => Gifts == "1|2");
        Pass(0.5f);
        Assert.False(Person.Sees("SignIn(Clone)"));   // the player is busy
        Assert.True(Person.Sees("Left/Activity"));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_comforts_after_a_defeat_is_offered_until_a_level_is_won_or_the_day_is_over(bool wins)
    {
        Come();
        Take();
        // The offer needs the shop's data, so without this wait it could be missing for the wrong
        // reason.
        Until("the stall has opened", static () => Heard().Contains("StoreData"));
        // Asked three times: before the defeat there is no offer, after it there is one, and after
        // a win or the next day it is gone.
        Run(ShopTests.AtTheSide + "assert(not screen)");
        Run("require('start'):open(1, 7)");   // seven were missing
        Run(ShopTests.AtTheSide + "assert(screen)");
        if (wins) Run("require('events').raise('OnNotifyGameResult', { Result = true })");
        else clock.Days++;
        Run(ShopTests.AtTheSide + "assert(not screen)");
    }

    [Fact]
    public void A_new_tool_comes_with_a_present_before_its_first_level_and_only_then()
    {
        Come();
        Take();
        Player.CurrentLevel = 12;
        // Level 12 is where the tool appears. Opening its start screen shows it and gives five.
        Run("require('start'):open(12)");
        Until("it is shown", static () => Person.Reads().Contains("New for you!"));
        Assert.Equal(5, Player.SpotRemove);
        Pass(0.5f);
        Person.Click("Sheet/Thanks");
        Pass(0.5f);
        Run("require('start'):close()");
        Pass(0.5f);
        // The same screen again: the count must stay at 5 and nothing may be shown.
        Run("require('start'):open(12)");
        Pass(1);
        Assert.Equal((5, false), (Player.SpotRemove, Person.Sees("NewTool(Clone)")));
    }

    [Fact]
    public void However_quickly_the_player_taps_they_see_the_best_thing_of_a_present()
    {
        Come();
        Take();
        Pass(2);
        Run("require('rewards').show({ { picture = 'coin', count = 200 }, { picture = 'star', name = 'The best' } }, function() end, nil, 'chest_gold')");
        Pass(0.5f);
        // Measured from the first tap. The player taps without a pause until the window is gone.
        var since = Time.Now;
        while (Person.Sees("Rewards(Clone)/Thanks")) Person.Click("Thanks");
        // Below 0.8 seconds the last thing could hardly have been seen, and above 3 the tapping
        // wouldn't have hurried anything.
        Assert.InRange(Time.Now - since, 0.8, 3);
    }

    [Fact]
    public void The_calendar_opens_after_a_present_that_came_first()
    {
        // The parcel is announced before the garden is there, so its window is ahead of the
        // calendar.
        Come(first: "require('events').raise('OnParcelsArrived', { { item_id = 9134, count = 1 } })");
        Until("the present is there", static () => Person.Reads().Contains("This came for you"));
        // The calendar must neither cover the present nor give up waiting, however long that
        // takes.
        Pass(8);   // the player looks at it for long
        Assert.False(Person.Sees("SignIn(Clone)"));
        Person.Click("Thanks");
        Take();
        Assert.Equal("1|", Gifts);
    }

    [Fact]
    public void The_calendar_opens_after_what_came_while_it_was_read()
    {
        // loadThen is replaced for one call. It opens a question just as the calendar begins to
        // load and then goes on as usual, so the calendar finds something in front of it when it
        // is ready.
        Come(first: """
            local gift = require "signin"
            function gift:loadThen(open)
                self.loadThen = nil
                require("popups").ask("", "Something else")
                self:loadThen(open)
            end
            """);
        Until("something else is there", static () => Person.Reads().Contains("Something else"));
        Pass(8);   // the player looks at it for long
        Assert.False(Person.Sees("SignIn(Clone)"));
        Person.Click("Buttons/Confirm");
        Take();
        Assert.Equal("1|", Gifts);
    }

    [Fact]
    public void The_calendar_opens_also_when_the_server_takes_its_time()
    {
        Come();
        Take();
        TellServer();
        Run("require('loading').go('Garden')");
        // The player has been in the garden for a while when the answer with the new gift comes.
        // The calendar must open all the same, since it hasn't on this visit.
        Pass(12);
        clock.Days += 0.6;
        LuaRewardExport.ReqLoginData();
        Take();
        Assert.Equal("1 2|", Gifts);
    }

    [Fact]
    public void The_calendar_opens_after_what_fame_has_brought_if_that_came_first()
    {
        level = WithFame;
        Come();
        Take();
        TellServer();
        Run("require('loading').go('Garden')");
        Pass(3);
        // The present for fame is up before midnight passes, so the new gift arrives while
        // something else is open.
        Run("require('events').raise('OnShowPopuItemLevelTips', { level = 2, items = { { itemid = 9134, num = 1 } } })");
        Until("the present for fame is there", static () => Person.Reads().Contains("Lovely!"));
        clock.Days += 0.6;
        Run("require('clock').advance(0.6 * 86400)");
        // The gift is already known to be waiting, so the calendar stays closed only because of
        // the present.
        Until("the next gift waits", static () => Gifts == "1|2");
        Pass(8);   // the player looks at it for long
        Assert.False(Person.Sees("SignIn(Clone)"));
        Person.Click("Lovely!");
        Take();
        Assert.Equal("1 2|", Gifts);
    }

    [Fact]
    public void The_basket_is_emptied_once_also_by_who_is_gone_before_it_is_handed_over()
    {
        Come();
        Take();
        // Set and told to the server before the basket is asked for, so that both reckon with the
        // same level.
        DataSyncController.Instance.GetLogicData<PopularityChapterItemClientData>().Data.curLevel = 7;
        TellServer();
        HangUpExport.RequestHangUpData();
        Pass(0.5f);
        Run("require('activities').update()");
        const string lookIntoBasket = "require('basket'):open()";   // while it is empty, its button is behind another one
        Run(lookIntoBasket);
        // Only the beginning is compared, because the time that follows keeps changing.
        Until("it is empty", static () => Person.Reads().Exists(static text => text.StartsWith("Neighbours who like your home leave presents here. Look again in ")));
        Pass(0.5f);
        Person.Click("Sheet/Take");
        Pass(0.5f);

        // A quarter of a day, six hours, fills the basket.
        clock.Days += 0.25;
        Run(lookIntoBasket);
        Until("it is full", static () => Person.Reads().Contains("Take it in"));
        Pass(0.5f);
        Person.Click("Sheet/Take");
        // Asked for a second time right after the tap. The six coins must come once: 106, where
        // twice would be 112.
        HangUpExport.ReceiveRewards();
        Until("it is taken in", static () => Person.Reads().Contains("How kind!"));
        Assert.Equal(106, Player.Money);
        TellServer();

        clock.Days += 0.25;
        HangUpExport.RequestHangUpData();
        HangUpExport.ReceiveRewards();
        // One step lets the requests go out. Then real time passes while the game stands still, so
        // the server answers a game that never hears it.
        Step();
        Thread.Sleep(500);   // the server has given it, and the game ends
        Come();
        // What the server gave but the player never received comes as a parcel at the next start:
        // 106 + 6 = 112.
        Until("it has come", static () => Person.Reads().Contains("This came for you"));
        Assert.Equal(112, Player.Money);
        TellServer();
        // Another start must not bring the parcel again.
        Come();
        Pass(1);
        Assert.Equal(112, Player.Money);
    }

    /// <summary>The time runs on from ten in the morning, on a day that tests choose.</summary>
    sealed class Calendar : TimeProvider
    {
        /// <summary>
        /// The real time at which the test began. Only what has passed since is used, so the hour
        /// at which tests run doesn't matter.
        /// </summary>
        readonly DateTimeOffset begin = System.GetUtcNow();

        /// <summary>
        /// Whole days or parts of them, added at each reading, so a change works at once in a
        /// running game.
        /// </summary>
        public double Days;

        /// <summary>
        /// A fixed zone keeps midnight at the same distance from the start on every computer.
        /// </summary>
        public override TimeZoneInfo LocalTimeZone => TimeZoneInfo.Utc;
        /// <summary>
        /// The fixed morning plus Days plus the real time since: with Days = 0.25 it is four in the
        /// afternoon.
        /// </summary>
        public override DateTimeOffset GetUtcNow() => new DateTimeOffset(2026, 6, 1, 10, 0, 0, TimeSpan.Zero).AddDays(Days) + (System.GetUtcNow() - begin);
    }
}
