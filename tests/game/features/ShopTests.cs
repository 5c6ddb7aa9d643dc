using Engine.Drawing;
using Pb;
using Protocol;
using tbl;
using Tests.Login;
using Xunit;

namespace Tests.Features;

public class ShopTests : LoginTest
{
    const int SilverChest = 602, Find = 50, Tide = 240;   // the packs' prices

    /// <summary>Looks for the offer among the buttons of the garden.</summary>
    internal const string AtTheSide = """
        local activities, screen = require "activities"
        for _, side in ipairs { activities.all() } do
            for _, activity in ipairs(side) do
                if activity.ActivityType == activities.DEFEAT then screen = activity.screen end
            end
        end

        """;

    void ComeToTheGarden()
    {
        BeginAndLogIn();
        Play();
        Until("the garden is the player's", GameTest.HasSeenStory);
        Until("the stall has opened", static () => Heard().Contains("StoreData"));
    }

    static int HowOften(string heard) => Heard().Count(line => line.Split(' ')[0] == heard);

    static int Furniture => ItemBaseUtility.Instance.Data.Values.Where(static item => item.item_type == 7).Sum(static item => Player.BagData.GetItemCountWithId(item.id));

    static int Chests => Player.GetItemCountByUUID(SilverChest);

    /// <summary>The server keeps it, and the game's own books say the same.</summary>
    static void CompareFurniture()
    {
        var asked = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameBaseBagReq, new GameBaseBagReq(), (int)MSGID.ScGameBaseBagRsp);
        Until("the server tells what it keeps", () => asked.IsCompleted);
        var kept = ((GameBaseBagRsp)asked.Result.MsgData!).Data.Where(static item => ItemBaseUtility.Instance.Get(item.ItemId) is { item_type: 7 }).ToList();
        Assert.NotEmpty(kept);
        Assert.All(kept, static item => Assert.Equal((item.ItemId, item.ItemNum), (item.ItemId, Player.BagData.GetItemCountWithId(item.ItemId))));
    }

    /// <summary>The player has seen what is theirs now. A chest opens at once.</summary>
    static void Accept()
    {
        Pass(3);
        var isChest = Person.Reads().Contains("Open");
        Person.Click("Rewards(Clone)/Thanks");
        if (isChest)
        {
            Until("a chest has opened", IsTreasureSeen);
            Pass(5);
            Person.Click("Lovely!");
        }
        Pass(0.5f);
    }

    static void Open(string panel)
    {
        Run($"require('{panel}'):open()");
        Pass(0.8f);
    }

    [Fact]
    public void A_pack_is_paid_once_however_often_it_is_clicked()
    {
        ComeToTheGarden();
        Player.AddMoney(2 * Find, default);
        var furniture = Furniture;
        Open("shop");
        var buy = Person.PlaceOf($"{Find}");
        Person.Click(buy);
        Person.Click(buy);
        Until("it is sold", static () => Person.Sees("Thanks"));
        Pass(1);
        Assert.Equal((1, Find, furniture + 1), (HowOften("BuyResult"), Player.Money, Furniture));
        CompareFurniture();

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, Find, furniture + 1), (HowOften("OnParcelsArrived"), Player.Money, Furniture));
    }

    [Fact]
    public void What_was_bought_when_the_program_died_arrives_once_and_a_chest_opens_once()
    {
        ComeToTheGarden();
        Player.AddMoney(Tide + 5, default);
        Pass(0.3f);
        Run("StoreExport.Pay(require('packs').named('tide').id, 0, 0)");
        Step();
        Thread.Sleep(1000);   // the server sells it, and the game never hears of that
        Assert.Equal((0, 0), (HowOften("BuyResult"), Chests));
        End();

        ComeToTheGarden();
        Until("the chest arrives", static () => HowOften("OnParcelsArrived") == 1);
        Assert.Equal((5, 1), (Player.Money, Chests));
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
        Until("the player has seen it", static () => Person.Sees("Thanks"));
        Pass(1);
        Run("require('events').raise('OnBackButton')");   // it stays closed
        Pass(1);

        Open("chests");
        var open = Person.PlaceOf("Open");
        Person.Click(open);
        Person.Click(open);
        Until("the player has seen what was in it", static () => Person.Sees("Thanks"));
        Assert.True(GameEventQueueManager.Instance.isBlock);
        Pass(4);
        Person.Click("Lovely!");
        Pass(0.5f);
        Assert.False(GameEventQueueManager.Instance.isBlock);
        Assert.Equal((1, 0), (HowOften("TreasureChestRsp"), Chests));
        Assert.InRange(Player.Money, 65, 155);   // up to 40 more when no piece was in it
        CompareFurniture();
        var (coins, planes) = (Player.Money, Player.Avion);

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, coins, planes, 0), (HowOften("OnParcelsArrived"), Player.Money, Player.Avion, Chests));
    }

    [Fact]
    public void Chests_open_one_after_the_other_when_the_player_has_seen_the_last_one()
    {
        const int wooden = 601;
        ComeToTheGarden();
        foreach (var prize in new[] { 36101, 36101, 38014, 38014 }) Run($"LuaRewardExport.ReqLevelReward({prize}, {{}}, true)");
        Until("the server knows of them", static () => DataSyncController.Instance.GetValidationCount() == 0);
        Open("chests");
        Person.Click("Open all 4");
        foreach (var (left, button) in new[] { (3, "Next! 3 left"), (2, "Next! 2 left"), (1, "Next! 1 left"), (0, "Lovely!") })
        {
            Until("a chest is there", () => Person.Reads().Contains(button));
            Assert.Equal(left, Chests + Player.GetItemCountByUUID(wooden));
            Pass(0.3f);
            Person.Click("Touch");   // all that is in it comes out
            Pass(left == 2 ? 5 : 1);
            Assert.Contains(button, Person.Reads());   // it stays for who takes their time
            Person.Click("Touch");   // the player has seen it
        }
        Person.Click("Lovely!");
        Until("the player goes on", static () => !GameEventQueueManager.Instance.isBlock);
        Assert.Equal(4, HowOften("TreasureChestRsp"));
        Assert.False(Person.Sees("Thanks"));
        CompareFurniture();
    }

    [Fact]
    public void What_comes_out_of_a_chest_is_a_surprise_and_what_is_new_comes_last()
    {
        ComeToTheGarden();
        Run("LuaRewardExport.ReqLevelReward(38014, {}, true)");
        Until("the server knows of it", static () => DataSyncController.Instance.GetValidationCount() == 0);
        Open("chests");
        Assert.Contains("Silver chest", Person.Reads());
        var wooden = Person.PlaceOf("Sheet/Shelf/Chest");
        Person.Click("Open");
        Person.Click(wooden);   // its list would tell what the player hasn't seen yet
        Assert.Contains("Silver chest", Person.Reads());
        Until("the player has seen what was in it", static () => Person.Sees("Thanks"));
        Pass(4);
        Person.Click("Lovely!");
        Pass(0.5f);

        Run("""
            local starLamp, helm = { id = 9136, level = 2, num = 1, isNew = true }, { id = 9194, level = 3, num = 1 }
            require("rewards").show = function(things) PlayerNotesExport.Set("Last", (things[#things].isNew and "New: " or "") .. things[#things].name) end
            require("events").raise("TreasureChestRsp", { starLamp, helm })
            """);
        Assert.Equal("New: Star lamp", PlayerNotesExport.Get("Last", ""));
    }

    [Fact]
    public void Chests_among_two_presents_open_in_turn_and_each_tells_once_whether_the_player_leaves()
    {
        ComeToTheGarden();
        Run("""
            for _ = 1, 2 do LuaRewardExport.ReqLevelReward(38014, {}, true) end
            for _, present in ipairs { "first", "second" } do
                require("rewards").showItems({ { item_id = 602, count = 1 } }, function(_, leaves)
                    PlayerNotesExport.Set("Taken", PlayerNotesExport.Get("Taken", "") .. present .. (leaves and " leaves. " or " stays. "))
                end, present)
            end
            """);
        foreach (var present in (string[])["first", "second"])
        {
            Until("it is there", () => Person.Reads().Contains(present));
            Pass(2);
            Person.Click("Rewards(Clone)/Thanks");
        }
        foreach (var button in (string[])["Lovely!", "Thanks/Place"])
        {
            Until("a chest has opened", IsTreasureSeen);
            Pass(5);
            Person.Click(button);
            Pass(1);
        }
        Assert.Equal("first stays. second leaves. ", PlayerNotesExport.Get("Taken", ""));
    }

    [Fact]
    public void Chests_stay_closed_for_whoever_has_left_before_the_server_tells_of_them()
    {
        ComeToTheGarden();
        static bool Opens(string before = "")
        {
            Run($"{before} require('events').raise('OpenTreasureChestPanel', {{}})");
            Until("nothing is on its way", static () => !LevelManager.Instance.InSwitching);
            Pass(1);
            return Person.Reads().Contains("Wooden chest");
        }
        Assert.True(Opens());
        Assert.False(Opens("require('loading').go('Login')"));
        Assert.False(Opens());
    }

    [Fact]
    public void The_gift_is_the_one_that_was_shown_and_then_the_stall_tells_what_comes_tomorrow()
    {
        ComeToTheGarden();
        Open("shop");
        Person.Click("Take it");
        Until("it is the player's", static () => Person.Sees("Thanks"));
        var award = Heard().Single(static line => line.StartsWith("BuyResult ")).Split(' ')[1];
        Run($"""
            local packs, got = require "packs", {"{}"}
            BuyResultService.GiftGoodsCorrespondData({award}, got)
            assert(packs.goods(packs.named("handful"), 0)[1].GoodsId == got[1].GoodsId)
            """);
        Accept();
        Run("StoreExport.BuyInfo()");
        Pass(1);
        Assert.Contains(Person.Reads(), static text => text.StartsWith("Come back"));   // on some days the player has its like
        Assert.Contains("Tomorrow", Person.Reads());
    }

    [Theory]
    [InlineData("Take it", "50")]
    [InlineData("50", "Take it")]
    public void What_comes_anew_tomorrow_stays_at_the_stall_when_it_is_sold(string first, string second)
    {
        ComeToTheGarden();
        Player.AddMoney(2 * Find, default);
        foreach (var button in (string[])[first, second])
        {
            Run("require('shop'):close()");
            Pass(0.5f);
            Open("shop");
            Person.Click(button);
            Until("it is the player's", static () => Person.Sees("Thanks"));
            Accept();
        }
        Assert.Equal(2, SoldOut());
        Run("local packs = require 'packs' local gift = packs.named('handful') gift.Left = 1 packs.buy(gift)");
        Until("it is refused", static () => HowOften("BuyRefused") == 1);
        Pass(1);
        Assert.Equal(2, SoldOut());

        static int SoldOut() => Person.Reads().Count(static text => text.StartsWith("Come back"));
    }

    [Fact]
    public void What_is_found_is_new_to_the_player_as_long_as_anything_is_and_else_makes_a_pair()
    {
        ComeToTheGarden();
        Player.CurrentLevel = 60;   // from which on there are finer finds, too
        var found = new List<int>();
        for (var i = 0; i < 5; i++)
        {
            Run("local packs = require 'packs' PlayerNotesExport.Set('Found', tostring(packs.goods(packs.all()[2], 0)[1].GoodsId))");
            found.Add(int.Parse(PlayerNotesExport.Get("Found", "")));
            Player.AddItemWithResult(found[^1], 1, default);
        }
        Assert.Equal(4, found.Distinct().Count());
        Assert.All(found[..3], static piece => Assert.Equal(0, MergeExport.GetFiner(piece)));   // a masterpiece and two jokes, which nobody needs twice
        Assert.NotEqual(0, MergeExport.GetFiner(found[4]));
    }

    /// <summary>What the player can choose to save for, by price, after a question to the scripts that keeps it.</summary>
    static string[] Choices(string ahead = "")
    {
        Run($"""
            local clock, prices = require "clock", {"{}"}
            {ahead}
            local _, choices = require("packs").all()
            for i, choice in ipairs(choices) do prices[i] = choice.Price end
            PlayerNotesExport.Set("Choices", table.concat(prices, " "))
            """);
        return PlayerNotesExport.Get("Choices", "").Split(' ');
    }

    [Fact]
    public void Whoever_saves_for_something_finds_it_each_day_among_new_things_until_it_is_theirs()
    {
        ComeToTheGarden();
        Player.AddMoney(500, default);
        Open("shop");
        var today = Choices();
        Assert.Equal(5, today.Length);   // something small, and one for each step of prices
        Assert.InRange(int.Parse(today[0]), 1, 500);
        Person.Click(today[2]);
        Assert.Contains($"{int.Parse(today[2]) - 500} to go", Person.Reads());
        Run("require('shop'):close()");

        var tomorrow = Choices("local day, today = clock.day(), clock.today clock.day = function() return day + 1 end clock.today = function() return 'tomorrow' end");
        Assert.Equal([today[2]], today[1..].Intersect(tomorrow));
        Assert.Equal(tomorrow, Choices());   // they stay for the day
        Open("shop");
        Assert.Contains($"{int.Parse(today[2]) - 500} to go", Person.Reads());   // it stands there first
        Assert.True(Person.Sees("Choice/New"));

        Player.AddMoney(2000, default);
        Person.Click(today[2]);
        Assert.Contains("All saved up!", Person.Reads());
        Person.Click("Pack3/Buy");
        Pass(1);
        Assert.Equal(2500, Player.Money);   // they see first how it looks at home
        Assert.Contains($"Coins left: {2500 - int.Parse(today[2])}", Person.Reads());
        Person.Click("Sheet/About/Buy");
        Until("it is sold", static () => Person.Sees("Thanks"));
        Pass(3);
        Person.Click("Lovely!");
        Pass(0.5f);
        var left = Choices();
        Assert.Equal(tomorrow.Where(price => price != today[2]), tomorrow.Intersect(left));   // nothing else goes with what was bought
        Assert.Equal(5, left.Length);
    }

    [Fact]
    public void What_the_player_saves_for_calls_once_when_it_can_be_paid()
    {
        ComeToTheGarden();
        Run("StoreExport.Pay(require('packs').named('handful').id, 0, 0)");
        Until("today's gift is taken", static () => Person.Sees("Thanks"));
        Accept();
        Player.CurrentLevel = 7;   // from which on the stall's button is there
        Open("shop");
        Person.Click(Choices()[2]);
        Person.Click(Choices()[4]);   // which they only look at
        Run("require('shop'):close()");
        Assert.False(Calls());
        Player.AddMoney(2000, default);
        Assert.True(Calls());
        Run("""
            local activities = require "activities"
            activities.update()
            local _, right = activities.all()
            for _, one in ipairs(right) do
                if one.ActivityType == activities.SHOP then activities.open(one) end
            end
            """);
        Pass(1);
        Assert.Contains("All saved up!", Person.Reads());
        Run("require('shop'):close()");
        Assert.False(Calls());

        static bool Calls()
        {
            Run("""
                local activities = require "activities"
                local _, right = activities.all()
                for _, one in ipairs(right) do
                    if one.ActivityType == activities.SHOP then PlayerNotesExport.Set("Calls", tostring(require("dots").isNew(one.ActivityType, one.screen.hasNews()))) end
                end
                """);
            return PlayerNotesExport.Get("Calls", "") == "true";
        }
    }

    [Fact]
    public void A_sheet_is_as_high_as_its_list_until_it_fills_the_window()
    {
        ComeToTheGarden();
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
        Errors.Clear();
        foreach (var (width, height, isWide) in ((int, int, string)[])[(1280, 720, "true"), (540, 960, "false")])
        {
            Screen.Resize(width, height);
            Pass(0.5f);
            Run($"local sheet = require('shop'):find('Sheet') assert((UIWindowExport.GetWidth(sheet) > UIWindowExport.GetHeight(sheet)) == {isWide})");
        }
        Assert.Empty(Errors);
    }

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
        Run(AtTheSide + "screen.open()");
        Pass(0.8f);
        Person.Click("Sheet/Buy");
        Until("it is sold", static () => Person.Sees("Thanks"));
        Pass(2);
        Person.Click("Lovely!");
        Pass(0.8f);
        Assert.Equal(0, Player.Money);
        Run(AtTheSide + "assert(not screen)");
    }
}
