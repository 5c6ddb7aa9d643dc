/*
 * Plays the game as somebody at the screen would, against a server that answers, to check what the
 * stall sells, how chests open and what the player is offered. A test logs in through
 * ComeToTheGarden, sets up its case in Lua with Run or straight on Player, clicks through Person,
 * and lets Until or Pass move the game on before it compares. What the game heard, the coins and
 * the items kept are the evidence. Two tests call End and log in again, to see that nothing is
 * paid or delivered a second time.
 */
using Engine.Drawing;
using Pb;
using Protocol;
using tbl;
using Tests.Login;
using Xunit;

namespace Tests.Features;

public class ShopTests : LoginTest
{
    const int SilverChest = 602, Price = 150, Clock = 200;   // what it costs, and an owl clock

    /// <summary>Looks for the offer among the buttons of the garden.</summary>
    internal const string AtTheSide = """
        local activities, screen = require "activities"
        for _, side in ipairs { activities.all() } do
            for _, activity in ipairs(side) do
                if activity.ActivityType == activities.DEFEAT then screen = activity.screen end
            end
        end

        """;

    /// <summary>
    /// Can be called again after End in the same test. It returns only when StoreData has been
    /// heard, so the packs are there for whatever comes next.
    /// </summary>
    void ComeToTheGarden()
    {
        BeginAndLogIn();
        Play();
        Until("the garden is the player's", GameTest.HasSeenStory);
        Until("the stall has opened", static () => Heard().Contains("StoreData"));
    }

    /// <summary>
    /// Compares the whole first word of a line, so a longer name that merely begins alike is not
    /// counted. The count begins anew with a login: after one OnParcelsArrived, the next session
    /// expects 0.
    /// </summary>
    static int HowOften(string heard) => Heard().Count(line => line.Split(' ')[0] == heard);

    /// <summary>
    /// Counted afresh at every read, so a test must keep the number from before a purchase in a
    /// local to compare with it later.
    /// </summary>
    static int Furniture => ItemBaseUtility.Instance.Data.Values.Where(static item => item.item_type == 7).Sum(static item => Player.BagData.GetItemCountWithId(item.id));

    static int Chests => Player.GetItemCountByUUID(SilverChest);

    /// <summary>The server keeps it, and the game's own books say the same.</summary>
    static void CompareFurniture()
    {
        // Result is read only after IsCompleted, so the test goes on through Until and does not
        // block on the answer.
        var asked = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameBaseBagReq, new GameBaseBagReq(), (int)MSGID.ScGameBaseBagRsp);
        Until("the server tells what it keeps", () => asked.IsCompleted);
        // The pattern also drops items that the table does not know, for which Get gives null.
        var kept = ((GameBaseBagRsp)asked.Result.MsgData!).Data.Where(static item => ItemBaseUtility.Instance.Get(item.ItemId) is { item_type: 7 }).ToList();
        // Assert.All passes on an empty list, so without this line a server that keeps nothing
        // would look like agreement.
        Assert.NotEmpty(kept);
        // The id stands on both sides only so that a failure names the item whose number differs.
        Assert.All(kept, static item => Assert.Equal((item.ItemId, item.ItemNum), (item.ItemId, Player.BagData.GetItemCountWithId(item.ItemId))));
    }

    /// <summary>The player has seen what is theirs now.</summary>
    static void Accept()
    {
        // Must follow whatever brings a reward: the wait ends only when the rewards can be
        // dismissed, and a click before that would find nothing.
        Until("all of it is seen", static () => Person.Sees("Rewards(Clone)/Thanks"));
        Pass(4);
        Person.Click("Lovely!");
        Pass(0.5f);
    }

    /// <summary>The player gets chests of which the server knows.</summary>
    static void BringChests(int count)
    {
        for (var i = 0; i < count; i++) Run("LuaRewardExport.ReqLevelReward(18031, {}, true)");
        // A chest can be opened only if the server has it too, so the tests must not go on while
        // something is still waiting to be confirmed.
        Until("the server knows of them", static () => DataSyncController.Instance.GetValidationCount() == 0);
    }

    /// <summary>What lies at the stall, by its name.</summary>
    static string[] Stall()
    {
        // Run hands nothing back, so Lua leaves the names in a player's note and C# reads them
        // there. A pack goes by the first of its goods, and the order is that of packs.all().
        Run("""
            local names, packs, rewards = {}, require "packs", require "rewards"
            for i, pack in ipairs(packs.all()) do names[i] = rewards.name(packs.goods(pack.AwardId)[1].GoodsId, 1) end
            PlayerNotesExport.Set("Stall", table.concat(names, ", "))
            """);
        return PlayerNotesExport.Get("Stall", "").Split(", ");
    }

    static void Open(string panel)
    {
        Run($"require('{panel}'):open()");
        Pass(0.8f);
    }

    /// <summary>
    /// Two clicks on a pack for 200 with 400 coins must leave 200 coins and bring one piece of
    /// furniture. The second session then shows that the purchase was closed and does not come
    /// again as a parcel.
    /// </summary>
    [Fact]
    public void A_pack_is_paid_once_however_often_it_is_clicked()
    {
        ComeToTheGarden();
        // Enough for two, so a second sale would not fail for want of money but would show as 0
        // coins left.
        Player.AddMoney(2 * Clock, default);
        var furniture = Furniture;
        Open("shop");
        // The place is looked up once, so the second click lands on the same spot whatever the
        // first one has changed there.
        var buy = Person.PlaceOf($"{Clock}");
        Person.Click(buy);
        Person.Click(buy);
        Until("it is sold", static () => Person.Sees("Thanks"));
        Pass(1);
        Assert.Equal((1, Clock, furniture + 1), (HowOften("BuyResult"), Player.Money, Furniture));
        CompareFurniture();

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, Clock, furniture + 1), (HowOften("OnParcelsArrived"), Player.Money, Furniture));
    }

    /// <summary>
    /// Three sessions: the first pays and ends before the answer, the second receives the chest and
    /// opens it, and the third must find nothing new.
    /// </summary>
    [Fact]
    public void What_was_bought_when_the_program_died_arrives_once_and_a_chest_opens_once()
    {
        ComeToTheGarden();
        for (var i = 0; i < 2; i++) Run("LuaRewardExport.ReqLevelReward(18041, {}, true)");   // a hundred coins each
        Until("the server knows of them", static () => DataSyncController.Instance.GetValidationCount() == 0);
        // Pays without the panel. The price is compared as text, hence the quotes around the
        // number.
        Run($"for _, pack in ipairs(require('packs').all()) do if pack.Price == '{Price}' then StoreExport.Pay(pack.id, pack.type, 0) end end");
        // One step lets the request go out. The sleep after it takes real time without stepping
        // the game, so the answer stays unread.
        Step();
        Thread.Sleep(1000);   // the server sells it, and the game never hears of that
        Assert.Equal((0, 0), (HowOften("BuyResult"), Chests));
        End();

        ComeToTheGarden();
        Until("the chest arrives", static () => HowOften("OnParcelsArrived") == 1);
        // Two gifts of 100 less the price of 150 leave 50 coins, so the payment was booked
        // although its answer was never heard.
        Assert.Equal((200 - Price, 1), (Player.Money, Chests));
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
        Accept();

        Open("chests");
        var open = Person.PlaceOf("Open");
        Person.Click(open);
        Person.Click(open);
        Until("the player sees what was in it", static () => Person.Sees("Thanks"));
        // The queue is held while the player looks at the contents, and must be free again once
        // they are accepted, or later events would wait behind it.
        Assert.True(GameEventQueueManager.Instance.isBlock);
        Accept();
        Assert.False(GameEventQueueManager.Instance.isBlock);
        Assert.Equal((1, 0), (HowOften("TreasureChestRsp"), Chests));
        // 50 coins were left before, so the chest itself brought between 50 and 80.
        Assert.InRange(Player.Money, 100, 130);
        CompareFurniture();
        var coins = Player.Money;

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, coins, 0), (HowOften("OnParcelsArrived"), Player.Money, Chests));
    }

    /// <summary>
    /// With two chests, the panel is still there after the first, which gives (1, true), and gone
    /// after the second, which gives (0, false).
    /// </summary>
    [Fact]
    public void Chests_open_one_after_the_other_and_the_last_one_leads_back_to_the_garden()
    {
        ComeToTheGarden();
        BringChests(2);
        Open("chests");
        foreach (var left in (int[])[1, 0])
        {
            Person.Click("Open");
            Accept();
            Pass(0.5f);
            Assert.Equal((left, left > 0), (Chests, Person.Sees("Chests(Clone)")));
        }
    }

    [Fact]
    public void A_chest_that_the_server_refuses_stays_closed_and_keeps_nothing_else_from_opening()
    {
        ComeToTheGarden();
        // The chest is added in the game alone, unlike those of BringChests, so the server has
        // reason to refuse it.
        Player.AddItemWithResult(SilverChest, 1, PlayerDataOpType.OverrideSyncData);   // of which it never hears
        Open("chests");
        for (var tries = 1; tries <= 2; tries++)
        {
            Person.Click("Open");
            // Compared with the number of tries, so the second round waits for an answer of its
            // own and is not content with the first.
            Until("it is refused", () => HowOften("TreasureChestRsp") == tries);
            Assert.Equal((1, false), (Chests, GameEventQueueManager.Instance.isBlock));
            Pass(0.5f);
        }
    }

    /// <summary>
    /// The answer is raised by hand with levels 3, 2, 1. If its order were kept, the item with id 1
    /// would be last, but 9194, the one of level 3, must be.
    /// </summary>
    [Fact]
    public void The_best_comes_out_of_a_chest_last()
    {
        ComeToTheGarden();
        BringChests(1);
        Open("chests");
        // Takes the place of the real display and notes only the last id, so it has to be set
        // before the answer is raised.
        Run("require('rewards').showItems = function(items) PlayerNotesExport.Set('Last', tostring(items[#items].item_id)) end");
        Person.Click("Open");
        Run("require('events').raise('TreasureChestRsp', { { id = 9194, level = 3, num = 1 }, { id = 9136, level = 2, num = 1 }, { id = 1, level = 1, num = 50 } })");
        Assert.Equal("9194", PlayerNotesExport.Get("Last", ""));
    }

    [Fact]
    public void Chests_stay_closed_for_whoever_has_left_before_the_server_tells_of_them()
    {
        ComeToTheGarden();
        // What is passed as before runs in the same piece of Lua as the event, so the event comes
        // when leaving has begun but is not finished.
        static bool Opens(string before = "")
        {
            Run($"{before} require('events').raise('OpenTreasureChestPanel', {{}})");
            Until("nothing is on its way", static () => !LevelManager.Instance.InSwitching);
            Pass(1);
            return Person.Reads().Contains("Wooden chest");
        }
        Assert.True(Opens());
        Assert.False(Opens("require('loading').go('Login')"));
        // The player is at the title by now, so this covers the event that comes after the switch,
        // where the call above covers the one during it.
        Assert.False(Opens());
    }

    [Fact]
    public void The_stall_has_todays_things_and_of_each_step_of_prices_the_next_two_that_the_player_lacks()
    {
        const int owlClock = 9150, gramophone = 9153;
        ComeToTheGarden();
        Assert.Equal(["Wooden chest", "Silver chest", "Owl clock", "Sea level", "Painting the moon", "Snow that stays", "Middle of the world", "Please don't lick", "Star balloon", "Big little wheel"], Stall());
        // With the owl clock and the gramophone owned, Sea level moves up and Ship's cook follows
        // it, so that step shows two again. Only the first five names are compared, as far as the
        // change reaches.
        foreach (var piece in (int[])[owlClock, gramophone]) Player.AddItemWithResult(piece, 1, default);
        Assert.Equal(["Wooden chest", "Silver chest", "Sea level", "Ship's cook", "Painting the moon"], Stall()[..5]);
    }

    /// <summary>
    /// Takes the free pack and the one for 150, and expects both to stay in the list with the word
    /// Tomorrow in place of an offer.
    /// </summary>
    [Fact]
    public void What_comes_anew_tomorrow_stays_in_sight_when_it_is_sold()
    {
        ComeToTheGarden();
        Player.AddMoney(2 * Price, default);
        foreach (var button in (string[])["Take it", $"{Price}"])
        {
            Open("shop");
            Person.Click(button);
            Accept();
            Run("require('shop'):close()");
            Pass(0.5f);
        }
        Open("shop");
        Assert.Equal(2, Person.Reads().Count(static text => text == "Tomorrow"));
        // Left is set back to 1 by hand so that the game asks once more for what is already taken.
        // The refusal must not bring the button back.
        Run("local packs = require 'packs' local gift = packs.named('handful') gift.Left = 1 packs.buy(gift)");
        Until("it is refused", static () => HowOften("BuyRefused") == 1);
        Pass(1);
        Assert.Equal(2, Person.Reads().Count(static text => text == "Tomorrow"));
    }

    [Fact]
    public void Presents_are_not_shown_at_the_title_and_whoever_waits_for_that_goes_on()
    {
        ComeToTheGarden();
        // The counter is a global because a later Run reads it, and a local would end with this
        // piece of Lua.
        Run("""
            taken = 0
            for i = 1, 2 do require("rewards").show({ { picture = "coin" } }, function() taken = taken + 1 end, "Present " .. i) end
            """);
        Pass(0.5f);
        Run("require('loading').go('Login')");
        Until("the title is there", static () => Person.Sees("Play") && !Person.Sees("Cover"));
        Pass(1);
        Assert.DoesNotContain(Person.Reads(), static text => text.StartsWith("Present"));
        // Both callbacks have run although nobody accepted a present, so code that waits for them
        // does not hang after leaving.
        Run("assert(taken == 2, taken)");
    }

    [Fact]
    public void A_sheet_is_as_high_as_its_list_until_it_fills_the_window()
    {
        ComeToTheGarden();
        // Measured in one go: two entries are lower than three, three lower than nine, nine and
        // ten equal because the window is full, and two again as low as before, so the sheet also
        // shrinks.
        Run("""
            local tasks = require "tasks"
            tasks:open()
            local function height(count)
                local all = {}
                for i = 1, count do all[i] = tasks.next() end
                tasks.list:show(all)
                return UIWindowExport.GetHeight(tasks:find("Sheet"))
            end
            local two, three, many = height(2), height(3), height(9)
            assert(two < three and three < many and height(10) == many and height(2) == two, two .. ", " .. three .. ", " .. many)
            """);
    }

    [Fact]
    public void The_stall_follows_the_window_also_behind_what_was_bought()
    {
        ComeToTheGarden();
        Run("require('shop'):open() require('rewards').show { { picture = 'coin' } }");
        // Cleared after opening, so that the check at the end speaks only of the changes of size.
        Errors.Clear();
        // At 1280 by 720 the sheet must be wider than high, at 540 by 960 not. The third value is
        // Lua text that goes straight into the assertion.
        foreach (var (width, height, isWide) in ((int, int, string)[])[(1280, 720, "true"), (540, 960, "false")])
        {
            Screen.Resize(width, height);
            Pass(0.5f);
            Run($"local sheet = require('shop'):find('Sheet') assert((UIWindowExport.GetWidth(sheet) > UIWindowExport.GetHeight(sheet)) == {isWide})");
        }
        Assert.Empty(Errors);
    }

    /// <summary>
    /// The offer is shown at the first loss only. After that it waits at the side of the garden,
    /// until buying it takes it away there too.
    /// </summary>
    [Fact]
    public void Who_loses_for_the_first_time_is_offered_something_until_it_is_bought()
    {
        ComeToTheGarden();
        Player.AddMoney(30, default);
        Run("require('start'):open(1, 7)");   // seven were missing
        Pass(0.8f);
        Assert.Contains("For next time", Person.Reads());
        Run("require('start'):close()");
        Pass(0.5f);
        Run("require('start'):open(1, 7)");
        Pass(0.8f);
        Assert.DoesNotContain("For next time", Person.Reads());
        Run("require('start'):close()");
        Pass(0.5f);
        // The snippet declares screen as a local, so whatever uses it has to be in the same Run.
        Run(AtTheSide + "screen.open()");
        Pass(0.8f);
        Person.Click("Sheet/Buy");
        Accept();
        Assert.Equal(0, Player.Money);
        Run(AtTheSide + "assert(not screen)");
    }
}
