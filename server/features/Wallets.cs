using Pb;
using Server.Players;

namespace Server.Features;

/// <summary>Coins, stars, hearts and the level reached. No request changes them: each one that the game tells brings them along as they were when it was made.</summary>
static class Wallets
{
    public static void TakeOver(Turn turn, GameOfflineBaseInfo header)
    {
        var player = turn.Player;
        if (header.UserData is { } wallet) player.Own(wallet, turn.Tables.MostHearts);
        if (player.Wallet.Stamina >= turn.Tables.MostHearts) player.RecoverStart = 0;
        else if (player.RecoverStart == 0) player.RecoverStart = (int)header.SvrOccurTime;   // without a start the game would fill them all at once
    }
}
