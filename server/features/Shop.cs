using Google.Protobuf;
using Pb;
using Protocol;
using Server.Design;
using Server.Players;

namespace Server.Features;

/// <summary>Sells packs for coins, some only so many times, some only so many a day. No real money changes hands.</summary>
static class Shop
{
    const int Daily = 1;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameShopLoadReq, static turn => new GameShopLoadRsp { LimitGoods = { Bought(turn) } }),
        Route.Act<GameShopBuyReq>(MSGID.CsGameShopBuyReq, Buy),
        Route.Pull(MSGID.CsGameBaseBagReq, static turn => new GameBaseBagRsp { Data = { turn.Player.Items.Select(static item => new OffLineBagInfo { ItemId = item.Key, ItemNum = item.Value }) } }),
    ];

    /// <summary>How often the player has bought each pack. Each day the daily ones begin anew.</summary>
    static IDictionary<int, int> Bought(Turn turn)
    {
        var player = turn.Player;
        if (turn.Today > player.BoughtDay)
            foreach (var pack in player.Bought.Keys.Where(pack => turn.Tables.Packs[pack]?.TimeLimitType == Daily).ToList()) player.Bought.Remove(pack);
        if (turn.Today > player.BoughtDay || turn.IsTooFar(player.BoughtDay)) player.BoughtDay = turn.Today;
        return player.Bought;
    }

    static IMessage Buy(Turn turn, GameShopBuyReq asked)
    {
        var pack = turn.Tables.Packs[asked.BuyId] ?? throw new InvalidDataException($"There is no pack {asked.BuyId}.");
        var (bought, isLimited) = (Bought(turn), int.TryParse(pack.BuyTimes, out var most));
        var count = bought.TryGetValue(pack.Id, out var before) ? before + 1 : 1;
        if (isLimited && count > most) throw new InvalidDataException($"Pack {pack.Id} is sold out for this player.");
        bought[pack.Id] = count;
        Parcels.Send(turn, Contents(turn, pack));
        turn.News.Add((MSGID.ScGameShopLimitRsp, new GameShopLimitRsp
        {
            LimitGoods = isLimited, BuyType = asked.BuyType, BuyId = pack.Id, BuyCount = count, GiftId = pack.Id, RewardId = pack.AwardId,
        }));
        return new GameShopBuyRsp { OrderNo = $"{turn.Id}-{turn.Now}-{pack.Id}-{count}" };
    }

    /// <summary>The things, and last the price. The game gives its player the same, in the same order.</summary>
    static IEnumerable<OffLineBagInfo> Contents(Turn turn, TableStore pack)
    {
        foreach (var (item, count) in turn.Tables.PackContents[pack.AwardId]?.Things ?? []) yield return new() { ItemId = item, ItemNum = count };
        if (int.TryParse(pack.Price, out var price) && price != 0) yield return new() { ItemId = Item.Coins, ItemNum = -price };
    }
}
