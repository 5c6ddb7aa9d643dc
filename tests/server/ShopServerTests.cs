using Pb;
using Protocol;
using tbl;
using Xunit;

namespace Tests.Servers;

public class ShopServerTests : ServerTest
{
    const int Coins = 1, Planes = 6, Chest = 603, Chair = 9101;

    static GameShopLimitRsp? Buy(Caller game, int pack)
    {
        var answer = game.Ask(MSGID.CsGameShopBuyReq, new GameShopBuyReq { BuyId = pack })!;
        return answer.ErrorCode == 0 ? (GameShopLimitRsp)game.Next()!.MsgData! : null;
    }

    static IEnumerable<(int, int)> Parcels(Caller game) =>
        game.Ask<GameGetParcelsRsp>(MSGID.CsGameGetParcelsReq).Parcels.SelectMany(static parcel => parcel.Data).Select(static thing => (thing.ItemId, thing.ItemNum));

    int CountOf(int item) => Play().Ask<GameBaseBagRsp>(MSGID.CsGameBaseBagReq).Data.FirstOrDefault(thing => thing.ItemId == item)?.ItemNum ?? 0;

    static void Take(Caller game, long number) => game.Tell(number, MSGID.CsGameParcelTakenReq, new GameParcelTakenReq { Parcel = game.Ask<GameGetParcelsRsp>(MSGID.CsGameGetParcelsReq).Parcels[0].Clone() });

    [Fact]
    public void A_daily_pack_is_sold_once_a_day_whatever_the_clock_does()
    {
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
        Assert.Equal(5, CountOf(Planes));
        game = Play();
        Take(game, 1);
        Assert.Empty(Parcels(game));
        Assert.Equal(7, CountOf(Planes));

        foreach (var (days, isSold) in new[] { (-3, false), (0, false), (1, true), (0, false), (1, false), (4, true), (400, true), (0, false), (1, true) })
        {
            Now.Time = new DateTimeOffset(2026, 5, 1, 0, 0, 1, TimeSpan.Zero).AddDays(days);
            Assert.Equal(isSold, Buy(Play(), 1) is not null);
            Assert.NotNull(Buy(Play(), 2));   // which is always there
        }
    }

    [Fact]
    public void A_pack_can_hold_something_else_each_day_of_the_week()
    {
        Write(new TableStore { id = 1, AwardId = 9, Price = "", BuyTimes = "1", TimeLimitType = 1, TimeLimitContent = "1,2,3,4,5,6,7", productId = "", GiftQuality = "", GiftContent = "", GiftName = "" });
        Write(new TableStoreReward { id = 5, GoodsId1 = Planes, GoodsNum1 = 2 }, new TableStoreReward { id = 1, GoodsId1 = Chest, GoodsNum1 = 1 });
        foreach (var (day, award) in new[] { (1, 5), (3, 7), (4, 1) })   // Friday, Sunday, Monday
        {
            Now.Time = new DateTimeOffset(2026, 5, day, 0, 0, 1, TimeSpan.Zero);
            Assert.Equal(award, Buy(Play(), 1)!.RewardId);
        }
        Assert.Equal([(Planes, 2), (Chest, 1)], Parcels(Play()));
    }

    [Fact]
    public void A_chest_opens_once_and_holds_what_it_says()
    {
        Write(new ItemBase { id = Chest, item_type = 6, icon = "", name = "" }, new ItemBase { id = Chair, item_type = 7, icon = "", name = "", item_extents = { Chair } });
        Write(new FreeBuildFurniture { id = Chair, furnitureSize = "2*2" });
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { Chest }, ItemCounts = { "1" } });
        Write(new TreasureChestDropSubList { id = 1, subId = Chest, itemId = Coins, min = 20, max = 60 }, new TreasureChestDropSubList { id = 2, subId = Chest, itemId = Planes, max = 2 },
            new TreasureChestDropSubList { id = 3, subId = Chest, itemId = Chair, max = 1 }, new TreasureChestDropSubList { id = 4, subId = Chest + 1, itemId = Planes, min = 1, max = 1 });
        var game = Play();
        Assert.NotEqual(0, game.Ask(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest })!.ErrorCode);
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });

        var things = game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items;
        Assert.Equal([Coins, Chair], things.Select(static thing => thing.Itemid));
        Assert.InRange(things[0].Itemnum, 20, 60);
        Assert.NotEqual(0, game.Ask(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest })!.ErrorCode);
        Assert.Empty(game.Ask<GameGetBagItemInfoRsp>(MSGID.CsGameGetBagItemInfoReq, new GameGetBagItemInfoReq { Type = 6 }).Items);
        Assert.Equal([(Chest, -1), (Coins, things[0].Itemnum), (Chair, 1)], Parcels(game));

        Take(game, 2);
        Assert.Equal((0, 1), (CountOf(Chest), CountOf(Chair)));

        game = Play();
        game.Tell(3, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        things = game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items;
        Assert.Equal([Coins, Planes], things.Select(static thing => thing.Itemid));   // a second chair could not be merged
    }

    [Fact]
    public void Of_boosters_a_chest_holds_what_the_player_has_least_of()
    {
        const int rake = 101, gloves = 102;
        Write([new ItemBase { id = Chest, item_type = 6, icon = "", name = "" }, .. new[] { rake, gloves }.Select(static tool => new ItemBase { id = tool, item_type = 2, icon = "", name = "" })]);
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { Chest, rake }, ItemCounts = { "3", "1" } });
        Write([.. new[] { rake, gloves }.Select(static tool => new TreasureChestDropSubList { id = tool, subId = Chest, itemId = tool, min = 2, max = 2 })]);
        var game = Play();
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        Assert.Equal([gloves, rake, gloves], [.. Enumerable.Range(0, 3).Select(_ => Assert.Single(game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items).Itemid)]);
    }

    [Fact]
    public void Chests_never_spoil_what_can_come_only_once_or_comes_soon()
    {
        const int soon = 9104, late = 9105, unique = 9106, finer = 9107, famous = 9108, levels = 40;
        int[] pieces = [soon, late, unique, famous];
        Write([new ItemBase { id = Chest, item_type = 6, icon = "", name = "" }, .. pieces.Select(static piece => new ItemBase { id = piece, item_type = 7, icon = "", name = "", item_extents = { piece } })]);
        Write([.. pieces.Select(static piece => new FreeBuildFurniture { id = piece, furnitureSize = "2*2", nextLevelId = piece is unique or famous ? 0 : finer, rarity = 1 })]);
        Write([.. Enumerable.Range(1, levels).Select(static level => new NormalMapSequenceBase { sequence = level, mapid = level, mapName = "" })]);
        Write(new PopularityLevel { level = 1, needExp = 99 }, new PopularityLevel { level = 2, type = 1, itemid = 31 });
        Write([new TableRewardGroup { id = 4, type = "", ItemIds = { Chest }, ItemCounts = { "2" } }, new TableRewardGroup { id = 31, type = "", ItemIds = { famous }, ItemCounts = { "1" } },
            .. new[] { (5, soon), (levels - 1, late), (levels, unique) }.Select(static gift => new TableRewardGroup { id = 10000 + gift.Item1, type = "", ItemIds = { gift.Item2 }, ItemCounts = { "1" } })]);
        Write([.. pieces.Select(static piece => new TreasureChestDropSubList { id = piece, subId = Chest, itemId = piece, max = 1 })]);
        var game = Play();
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        for (var chest = 0; chest < 2; chest++)   // rather its twin than any of the others
            Assert.Equal([late], game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = Chest }).Items.Select(static thing => thing.Itemid));
    }

    [Fact]
    public void Silver_chests_hold_something_new_before_they_hold_a_twin()
    {
        const int silver = 602, royalChair = 9107, lamp = 9135;
        int[] pieces = [Chair, royalChair, lamp];
        Write([new ItemBase { id = silver, item_type = 6, icon = "", name = "" }, .. pieces.Select(static piece => new ItemBase { id = piece, item_type = 7, icon = "", name = "", item_extents = { piece } })]);
        Write([.. pieces.Select(static piece => new FreeBuildFurniture { id = piece, furnitureSize = "2*2", nextLevelId = piece == Chair ? royalChair : 0, rarity = 1 })]);
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { silver, Chair }, ItemCounts = { "2", "1" } });
        Write(new TreasureChestDropSubList { id = 1, subId = silver, itemId = lamp, max = 1 });
        var game = Play();
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        foreach (var piece in (int[])[lamp, Chair])
            Assert.Equal([piece], game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = silver }).Items.Select(static thing => thing.Itemid));
    }

    [Fact]
    public void Chests_hold_one_new_piece_after_the_other_and_wooden_ones_what_makes_a_pair_that_becomes_something_new()
    {
        const int royalChair = 9107, throne = 9108, lamp = 9135, bed = 9103, table = 9102, crib = 9119, clock = 9120, tower = 9121, organ = 9122, extra = 10, wooden = 601;
        int[] pieces = [Chair, royalChair, throne, lamp, bed, table, crib, clock, tower, organ];
        Write([.. new[] { wooden, Chest }.Select(static chest => new ItemBase { id = chest, item_type = 6, icon = "", name = "" }), .. pieces.Select(static piece => new ItemBase { id = piece, item_type = 7, icon = "", name = "", item_extents = { piece } })]);
        Write([.. pieces.Select(static piece => new FreeBuildFurniture { id = piece, furnitureSize = "2*2", nextLevelId = piece switch { Chair => royalChair, royalChair => throne, table => crib, clock => tower, _ => 0 }, rarity = piece is Chair or table or clock ? 1 : 2 })]);
        Write(new TableRewardGroup { id = 4, type = "", ItemIds = { Chest, wooden, royalChair }, ItemCounts = { "6", "4", "1" } });
        Write([.. new[] { wooden, Chest }.SelectMany(static chest => new TreasureChestDropSubList[] { new() { id = chest, subId = chest, itemId = Coins, min = 5, max = 5 }, new() { id = chest + 10, subId = chest, itemId = Coins, max = extra } }),
            .. new[] { Chair, royalChair, throne, lamp, bed, table, clock, organ }.Select(static piece => new TreasureChestDropSubList { id = piece, subId = piece switch { clock => wooden, organ => Chest + 1, _ => Chest }, itemId = piece, max = 1 })]);
        var game = Play();
        game.Tell(1, MSGID.CsGameFetchRewardReq, new GameFetchRewardReq { RewardId = 4 });
        Assert.Equal($"5 {royalChair}", Open(wooden));
        Assert.Equal($"5 {clock}", Open(wooden));   // the player has no other piece that is alone
        Assert.Equal($"5 {table}", Open(Chest));   // that can be merged; a chair is nothing new to who has a royal one
        Assert.Equivalent(new[] { $"5 {lamp}", $"5 {bed}" }, new[] { Open(Chest), Open(Chest) }, strict: true);
        Assert.Equal($"5 {throne}", Open(Chest));   // what else only merging makes comes last; what finer ones hold waits for them
        Assert.Equal($"5 {clock}", Open(Chest));   // nothing is new any more
        Assert.Equal($"5 {table}", Open(wooden));
        Assert.Equal([$"{5 + extra}", $"{5 + extra}"], [Open(wooden), Open(Chest)]);

        string Open(int chest) => string.Join(' ', game.Ask<GameOpenTreasureChestRsp>(MSGID.CsGameOpenTreasureChestReq, new GameOpenTreasureChestReq { Id = chest }).Items
            .GroupBy(static thing => thing.Itemid == Coins).Select(static things => things.Key ? things.Sum(static coins => coins.Itemnum) : things.Single().Itemid));
    }
}
