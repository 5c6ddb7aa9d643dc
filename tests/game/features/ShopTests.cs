using Engine.Drawing;
using Pb;
using Protocol;
using tbl;
using Tests.Login;
using Xunit;

namespace Tests.Features;

public class ShopTests : LoginTest
{
    const int WoodenChest = 601, Picnic = 80, Driftwood = 90;   // the packs' prices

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

    static int Chests => Player.GetItemCountByUUID(WoodenChest);

    /// <summary>The server keeps it, and the game's own books say the same.</summary>
    static void CompareFurniture()
    {
        var asked = NetworkTalker.Instance.SendRpc((int)MSGID.CsGameBaseBagReq, new GameBaseBagReq(), (int)MSGID.ScGameBaseBagRsp);
        Until("the server tells what it keeps", () => asked.IsCompleted);
        var kept = ((GameBaseBagRsp)asked.Result.MsgData!).Data.Where(static item => ItemBaseUtility.Instance.Get(item.ItemId) is { item_type: 7 }).ToList();
        Assert.NotEmpty(kept);
        Assert.All(kept, static item => Assert.Equal((item.ItemId, item.ItemNum), (item.ItemId, Player.BagData.GetItemCountWithId(item.ItemId))));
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
        Player.AddMoney(2 * Picnic, default);
        var planes = Player.Avion;
        Open("shop");
        var buy = Person.PlaceOf($"{Picnic}");
        Person.Click(buy);
        Person.Click(buy);
        Until("it is sold", static () => Person.Sees("Thanks"));
        Pass(1);
        Assert.Equal((1, Picnic, planes + 1, true), (HowOften("BuyResult"), Player.Money, Player.Avion, Player.HasInfinityHeartBuff()));

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, Picnic, planes + 1), (HowOften("OnParcelsArrived"), Player.Money, Player.Avion));
    }

    [Fact]
    public void What_was_bought_when_the_program_died_arrives_once_and_a_chest_opens_once()
    {
        ComeToTheGarden();
        Player.AddMoney(Driftwood + 5, default);
        Pass(0.3f);
        Run("require('packs').buy(require('packs').named('driftwood'))");
        Step();
        Thread.Sleep(1000);   // the server sells it, and the game never hears of that
        Assert.Equal((0, 0), (HowOften("BuyResult"), Chests));
        End();

        ComeToTheGarden();
        Until("the chest arrives", static () => HowOften("OnParcelsArrived") == 1);
        Assert.Equal((5, 1), (Player.Money, Chests));
        Until("the server knows", static () => DataSyncController.Instance.GetValidationCount() == 0);
        Until("the player has seen it", static () => Person.Reads().Contains("Lovely!"));
        Pass(1);
        Person.Click("Lovely!");
        Pass(1);

        Open("chests");
        var open = Person.PlaceOf("Open");
        Person.Click(open);
        Person.Click(open);
        Until("the player has seen what was in it", static () => Person.Sees("Thanks"));
        Assert.True(GameEventQueueManager.Instance.isBlock);
        Pass(3);
        Person.Click("Lovely!");
        Pass(0.5f);
        Assert.False(GameEventQueueManager.Instance.isBlock);
        Assert.Equal((1, 0), (HowOften("TreasureChestRsp"), Chests));
        Assert.InRange(Player.Money, 25, 65);
        CompareFurniture();
        var (coins, planes) = (Player.Money, Player.Avion);

        End();
        ComeToTheGarden();
        Pass(1);
        Assert.Equal((0, coins, planes, 0), (HowOften("OnParcelsArrived"), Player.Money, Player.Avion, Chests));
    }

    [Fact]
    public void What_is_sold_out_stays_in_sight()
    {
        ComeToTheGarden();
        Player.AddMoney(Driftwood + 300, default);
        Player.CurrentLevel = 12;
        foreach (var (pack, isDear) in ((string, bool)[])[("moving", true), ("driftwood", false)])
        {
            Run($"require('packs').buy(require('packs').named('{pack}'))");
            if (isDear)
            {
                Pass(1);
                Assert.Equal(Driftwood + 300, Player.Money);
                Person.Click("Yes");
            }
            Until("it is sold", static () => Person.Sees("Thanks"));
            Pass(3);
            Person.Click("Lovely!");
            Pass(0.5f);
            Run("require('shop'):open()");
            Run("StoreExport.BuyInfo()");
            Pass(1);
            Assert.Contains("Found on the shore", Person.Reads());
            Run($"local all = require('packs').all() for _, pack in ipairs(all) do if pack.productId == '{pack}' then assert(pack.Left == 0) return end end error('gone')");
            Run("require('shop'):close()");
            Pass(0.5f);
        }
    }

    [Fact]
    public void What_the_player_saves_for_says_how_much_is_missing_and_what_brings_nothing_new_stands_last()
    {
        ComeToTheGarden();
        Player.CurrentLevel = 25;
        Player.AddMoney(100, default);
        foreach (var thing in (int[])[9150, 9144]) Player.AddItemWithResult(thing, 1, default);   // all of "Night on the roof"
        Open("shop");
        Assert.Contains("160 to go", Person.Reads());
        Run("""
            local all = require("packs").all()
            assert(all[2].productId == "moving" and all[2].isWanted, all[2].productId)
            assert(all[#all].productId == "stars", all[#all].productId)
            """);
    }

    [Fact]
    public void The_stall_is_as_high_as_its_packs_until_they_fill_the_window()
    {
        ComeToTheGarden();
        Run("""
            local shop, pack = require "shop", require("packs").all()[1]
            shop:open()
            local function height(count)
                local packs = {}
                for i = 1, count do packs[i] = pack end
                shop.packs:show(packs)
                return UIWindowExport.GetHeight(shop:find("Sheet"))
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
        foreach (var (width, height, columns) in ((int, int, int)[])[(1280, 720, 2), (540, 960, 1)])
        {
            Screen.Resize(width, height);
            Pass(0.5f);
            Run($"local shown = require('shop').packs.columns assert(shown == {columns}, shown)");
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
