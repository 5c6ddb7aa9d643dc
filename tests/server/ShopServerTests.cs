/*
 * Tests buying packs and opening chests, from the tables that each test writes first to the
 * parcels in which the goods arrive. A purchase or an opened chest leaves a parcel of gains and
 * losses, which Parcels lists and Take accepts. Only then does the bag that CountOf reads change.
 * Everything runs as the default device, so each new Play is the same player again.
 */
using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

public class ShopServerTests : ServerTest
{
    const int Coins = 1, Planes = 6, Chest = 603, Chair = 9101;

    /// <summary>
    /// Success is answered by two messages, and the second one, with the count of purchases, is
    /// read here. A refusal gives null, and no second message is awaited.
    /// </summary>
    static GameShopLimitRsp? Buy(Caller game, int pack)
    {
        var answer = game.Ask(MSGID.CsGameShopBuyReq, new GameShopBuyReq { BuyId = pack })!;
        return answer.ErrorCode == 0 ? (GameShopLimitRsp)game.Next()!.MsgData! : null;
    }

    static IEnumerable<(int, int)> Parcels(Caller game) =>
        game.Ask<GameGetParcelsRsp>(MSGID.CsGameGetParcelsReq).Parcels.SelectMany(static parcel => parcel.Data).Select(static thing => (thing.ItemId, thing.ItemNum));

    /// <summary>
    /// Logs on anew for each count, and gives 0 for a thing that the bag does not list.
    /// </summary>
    int CountOf(int item) => Play().Ask<GameBaseBagRsp>(MSGID.CsGameBaseBagReq).Data.FirstOrDefault(thing => thing.ItemId == item)?.ItemNum ?? 0;

    /// <summary>
    /// Takes the first parcel, so there must be one. The number goes on counting across logons: the
    /// chest test uses 1 and 2, then 3 after another Play.
    /// </summary>
    static void Take(Caller game, long number) => game.Tell(number, MSGID.CsGameParcelTakenReq, new GameParcelTakenReq { Parcel = game.Ask<GameGetParcelsRsp>(MSGID.CsGameGetParcelsReq).Parcels[0].Clone() });

    [Fact]
    public void A_daily_pack_is_sold_once_a_day_whatever_the_clock_does()
    {
        // Pack 1 costs 30 and may be bought once; pack 2 has neither price nor number of times,
        // and serves as the control that is sold on every pass below.
        Write(
            new TableStore { id = 1, AwardId = 5, Price = "30", BuyTimes = "1", TimeLimitType = 1, productId = "", GiftQuality = "", GiftContent = "", GiftName = "", TimeLimitContent = "" },
            new TableStore { id = 2, AwardId = 5, Price = "", BuyTimes = "", productId = "", GiftQuality = "", GiftContent = "", GiftName = "", TimeLimitContent = "" });
        Write(new TableStoreReward { id = 5, GoodsId1 = Planes, GoodsNum1 = 2 });
        var game = Play();
        var sold = Buy(game, 1)!;
        Assert.Equal((true, 1, 5), (sold.LimitGoods, sold.BuyCount, sold.RewardId));
        Assert.Null(Buy(game, 1));

        Restart();   // the answer was lost, and the game asks what there is
        game = Play();
        Assert.Equal([(Planes, 2), (Coins, -30)], Parcels(game));
        // The bag still has 5 planes while the parcel waits; taking it makes them 5 + 2 = 7.
        Assert.Equal(5, CountOf(Planes));
        game = Play();
        Take(game, 1);
        Assert.Empty(Parcels(game));
        Assert.Equal(7, CountOf(Planes));

        // Days count from the first purchase, and order matters, since each sale affects later
        // rows. Going back 3 days or 1 does not free a day already used. After the sale on day
        // 400, day 0 is refused but day 1 sells again, so a clock that once ran far ahead does not
        // shut the shop until day 401.
        foreach (var (days, isSold) in new[] { (-3, false), (0, false), (1, true), (0, false), (1, false), (4, true), (400, true), (0, false), (1, true) })
        {
            Now.Time = new DateTimeOffset(2026, 5, 1, 0, 0, 1, TimeSpan.Zero).AddDays(days);
            Assert.Equal(isSold, Buy(Play(), 1) is not null);
            Assert.NotNull(Buy(Play(), 2));   // which is always there
        }
    }

    [Fact]
    public void A_chest_opens_once_and_holds_what_it_says()
    {
        Write(new ItemBase { id = Chest, item_type = 6, icon = "", name = "" }, new ItemBase { id = Chair, item_type = 7, icon = "", name = "", item_extents = { Chair } });
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2" });
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { Chest }, ItemCounts = { "1" } });
        // Coins have a least number and come in every chest. Planes and the chair have none, so
        // only one of them is added. The last row belongs to chest 604 and must not show up here.
        Write(new TreasureChestDropSubList { id = 1, subId = Chest, itemId = Coins, min = 20, max = 60 }, new TreasureChestDropSubList { id = 2, subId = Chest, itemId = Planes, max = 2 },
            new TreasureChestDropSubList { id = 3, subId = Chest, itemId = Chair, max = 1 }, new TreasureChestDropSubList { id = 4, subId = Chest + 1, itemId = Planes, min = 1, max = 1 });
        var game = Play();
        Assert.NotEqual(0, game.Ask(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest })!.ErrorCode);
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });

        var things = game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items;
        Assert.Equal([Coins, Chair], things.Select(static thing => thing.Itemid));
        Assert.InRange(things[0].Itemnum, 20, 60);
        // The only chest is used up at once, although the parcel that takes it from the bag is
        // still waiting.
        Assert.NotEqual(0, game.Ask(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest })!.ErrorCode);
        Assert.Empty(game.Ask<GameGetBagItemInfoRsp>(MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = 6 }).Items);
        Assert.Equal([(Chest, -1), (Coins, things[0].Itemnum), (Chair, 1)], Parcels(game));

        Take(game, 2);
        Assert.Equal((0, 1), (CountOf(Chest), CountOf(Chair)));

        game = Play();
        game.Tell(3, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        things = game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items;
        // The player now has one chair and more planes, yet gets planes: a piece without a next
        // level is left out once it is owned.
        Assert.Equal([Coins, Planes], things.Select(static thing => thing.Itemid));   // a second chair could not be merged
    }

    [Fact]
    public void Of_things_without_a_least_number_a_chest_holds_what_the_player_has_least_of()
    {
        const int rake = 101, lamp = 9135, basket = 9119, starLamp = 9136;
        int[] pieces = [Chair, lamp, basket];
        Write([new ItemBase { id = Chest, item_type = 6, icon = "", name = "" }, new ItemBase { id = rake, item_type = 2, icon = "", name = "" },
            .. pieces.Select(static piece => new ItemBase { id = piece, item_type = 7, icon = "", name = "", item_extents = { piece } })]);
        // Only the lamp has a next level, so only lamps are worth having twice.
        Write([.. pieces.Select(static piece => new FreeBuildFurniture { id = piece, furnitureSize = "2*2", nextLevelId = piece == lamp ? starLamp : 0 })]);
        // Four chests and one lamp: the player begins with lamp 1, chair 0 and basket 0.
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { Chest, lamp }, ItemCounts = { "4", "1" } });
        Write([new TreasureChestDropSubList { id = 1, subId = Chest, itemId = rake, min = 2, max = 2 }, .. pieces.Select(static piece => new TreasureChestDropSubList { id = piece, subId = Chest, itemId = piece, max = 1 })]);
        var game = Play();
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        // ToList opens the four chests once; a lazy sequence would open more at each assertion. No
        // parcel is taken in between, so the choice has to count things still waiting in parcels.
        var found = Enumerable.Range(0, 4).Select(_ => game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items.Select(static thing => thing.Itemid).ToArray()).ToList();
        Assert.All(found, static things => Assert.Equal(rake, things[0]));
        // Chair and basket are level at 0, so either may come first, and sorting makes the order
        // irrelevant.
        Assert.Equal([Chair, basket], found[..2].Select(static things => things[1]).Order());
        Assert.All(found[2..], static things => Assert.Equal(lamp, things[1]));   // a second chair could not be merged, as lamps can
    }
}
