using System.Reflection;
using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>The game returns everything that a player has, because this server has lost it or knows it from an old copy of its files.</summary>
static class Upload
{
    public static readonly Route[] Routes = [Route.Told<GamePlayerUploadReq>(MSGID.CsGamePlayerUploadReq, TakeOver)];

    /// <summary>What is told as it is kept: both messages have it under the same name. All else <see cref="TakeOver(Turn, GamePlayerUploadReq)"/> does by itself.</summary>
    static readonly (PropertyInfo From, PropertyInfo To)[] Parts =
    [
        .. from told in typeof(GamePlayerUploadReq).GetProperties(BindingFlags.Public | BindingFlags.Instance)
           where told.Name is not (nameof(GamePlayerUploadReq.BaseInfo) or nameof(GamePlayerUploadReq.Player) or nameof(GamePlayerUploadReq.Bag)
               or nameof(GamePlayerUploadReq.Tasks) or nameof(GamePlayerUploadReq.SignIn) or nameof(GamePlayerUploadReq.Home))
           select (told, KeptAs(told)),
    ];

    static PropertyInfo KeptAs(PropertyInfo told) =>
        told.PropertyType.IsAssignableTo(typeof(IMessage)) && typeof(Player).GetProperty(told.Name) is { } kept && kept.PropertyType == told.PropertyType
            ? kept : throw new InvalidOperationException($"Players would lose '{told.Name}': Player.proto needs the same message under that name, or Upload.cs a way to keep it.");

    static void TakeOver(Turn turn, GamePlayerUploadReq told)
    {
        var player = turn.Player;
        if (told.Player is { } balances) TakeOver(player, balances, turn.Tables.MostHearts);
        if (told.Bag is { } bag) TakeOver(turn, bag);
        if (told.Tasks is not null) Tasks.TakeOver(turn, told.Tasks);
        if (told.SignIn is not null) SignIn.TakeOver(turn, told.SignIn);
        foreach (var (from, to) in Parts)
            if (from.GetValue(told) is { } part) to.SetValue(player, part);
        Homes.TakeOver(turn, told.Home);
    }

    /// <summary>What isn't told the player doesn't have, but for what beginners get.</summary>
    static void TakeOver(Turn turn, GameGetOffLineBagRsp bag)
    {
        var (items, beginners) = (turn.Player.Items, Player.Beginner(turn.Tables, turn.Today).Items);
        foreach (var item in items.Keys.Where(item => item > Item.Fans && !beginners.ContainsKey(item)).ToList()) items.Remove(item);
        foreach (var item in bag.Data) turn.Player.Own(item.ItemId, item.ItemNum);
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
