using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>The game returns everything that a player has, because this server has lost it or knows it from an old copy of its files.</summary>
static class Upload
{
    public static readonly Route[] Routes = [Route.Told<GamePlayerUploadReq>(MSGID.CsGamePlayerUploadReq, TakeOver)];

    static void TakeOver(Turn turn, GamePlayerUploadReq told)
    {
        var player = turn.Player;
        if (told.Player is { } balances) TakeOver(player, balances, turn.Tables.MostHearts);
        foreach (var item in told.Bag?.Data ?? []) player.Own(item.ItemId, item.ItemNum);
        if (told.Tasks is not null) Tasks.TakeOver(turn, told.Tasks);
        if (told.SignIn is not null) SignIn.TakeOver(turn, told.SignIn);
        player.Buffs = told.Buffs ?? player.Buffs;
        player.Clothes = told.Clothes ?? player.Clothes;
        player.EasterEggs = told.EasterEggs ?? player.EasterEggs;
        player.GardenEggs = told.GardenEggs ?? player.GardenEggs;
        player.Systems = told.Systems ?? player.Systems;
        player.Guides = told.Guides ?? player.Guides;
        player.Skill = told.Skill ?? player.Skill;
        player.Collecting = told.Collecting ?? player.Collecting;
        player.Streak = told.Streak ?? player.Streak;
        player.Popularity = told.Popularity ?? player.Popularity;
        player.GoldCosts = told.GoldCosts ?? player.GoldCosts;
        Homes.TakeOver(turn, told.Home);
    }

    /// <summary>Coins, hearts, stars and the level have come with the request's header.</summary>
    static void TakeOver(Player player, GameLogonRsp balances, int mostHearts)
    {
        (player.Name, player.Role) = (balances.Name, balances.Id);
        player.Own(Item.Planes, balances.PlaneNum);
        player.Own(Item.Bombs, balances.BoomNum);
        player.Own(Item.Rainbows, balances.RainbowNum);
        player.Own(Item.Fans, balances.Fans);
        if (player.Wallet.Stamina < mostHearts && balances.RecoverSec != 0) player.RecoverStart = balances.RecoverSec;
    }
}
