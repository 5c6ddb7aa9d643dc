using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Things that players are given, buy and use. Coins, hearts and stars are not counted here: every offline request tells them.</summary>
static class Goods
{
    const int Buff = 1, EndlessHearts = 1;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGamePullBuffReq, static turn => turn.Player.Buffs),
        Route.Pull(MSGID.CsGameGetOffLineBagReq, Bag),
        Route.Pull(MSGID.ScGamePullSystemUnlockInfoReq, static turn => turn.Player.Systems),
        Route.Told<GameFetchRewardReq>(MSGID.CsGameFetchRewardReq, Fetch),
        Route.Told<GameBuyInsidePropReq>(MSGID.CsGameBuyInsidePropReq, Buy),
        Route.Told<GameSystemUnlockRewardReq>(MSGID.CsGameSystemUnlockRewardReq, Unlock),
    ];

    /// <summary>What the logon does not tell.</summary>
    static GameGetOffLineBagRsp Bag(Turn turn) => new()
    {
        Data =
        {
            from item in turn.Player.Items
            where item.Key > Item.Fans
            orderby item.Key
            select new OffLineBagInfo { ItemId = item.Key, ItemNum = item.Value },
        },
    };

    static void Fetch(Turn turn, GameFetchRewardReq told)
    {
        GrantGroup(turn, told.RewardId);
        if (told.SignDay != 0) SignIn.Take(turn, told.SignDay);
    }

    static void Buy(Turn turn, GameBuyInsidePropReq told)
    {
        if (turn.Tables.Commodities[told.PropID] is not { } goods) return;
        foreach (var (item, price) in goods.ItemIdList.Zip(goods.CommodityCostList)) Grant(turn, item, -price);
        GrantGroup(turn, goods.RewardId);
    }

    static void Unlock(Turn turn, GameSystemUnlockRewardReq told)
    {
        if (!turn.Player.Systems.SystemId.Contains(told.SystemId)) turn.Player.Systems.SystemId.Add(told.SystemId);
        GrantGroup(turn, told.GiftBagID);
    }

    public static void GrantGroup(Turn turn, int group)
    {
        if (turn.Tables.RewardGroups[group] is not { } rewards) return;
        foreach (var (item, count) in rewards.ItemIds.Zip(rewards.ItemCounts)) Grant(turn, item, Most(count));
    }

    /// <summary>Gives so many of an item, or takes them.</summary>
    public static void Grant(Turn turn, int item, int count)
    {
        if (item is Item.Coins or Item.Hearts or Item.Stars) return;
        if (turn.Tables.Items[item] is { ItemType: Buff, ItemExtents: [var buff, ..] }) Begin(turn, buff);
        else turn.Player.Own(item, turn.Player.Items.GetValueOrDefault(item) + (long)count);
    }

    /// <summary>"10-20" is drawn by the game, which doesn't tell what came out; the player gets the benefit of the doubt.</summary>
    public static int Most(string count) => int.TryParse(count.AsSpan(count.LastIndexOf('-') + 1), out var most) ? most : 0;

    /// <summary>Begins a buff, or lets it last longer if it is at work.</summary>
    static void Begin(Turn turn, int buff)
    {
        if (turn.Tables.Buffs[buff] is not { } row) return;
        var buffs = turn.Player.Buffs.Buffs;
        var acting = buffs.Where(known => known.EndTime >= turn.When).ToList();
        buffs.Clear();   // at once: to take out thousands one by one would keep everybody waiting
        buffs.AddRange(acting);

        var running = buffs.FirstOrDefault(known => known.BuffId == buff || row.Type == EndlessHearts && turn.Tables.Buffs[known.BuffId]?.Type == EndlessHearts);
        if (running is null) buffs.Add(new UserBuffInfo { BuffId = buff, StartTime = turn.When, EndTime = turn.When + row.Time });
        else if (row.AddType == 1) (running.BuffId, running.EndTime) = (buff, running.EndTime + row.Time);
    }
}
