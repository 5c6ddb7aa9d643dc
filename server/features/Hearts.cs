using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Coins, stars, hearts and the level reached come with every offline request. Of hearts also counts when the next one began to recover.</summary>
static class Hearts
{
    public static readonly Route[] Routes =
    [
        Route.Told<GameStartRecoverReq>(MSGID.CsGameStartRecoverReq, static (turn, told) => turn.Player.RecoverStart = told.TimeSec),
        Route.Told<GameFinishRecoverReq>(MSGID.CsGameFinishRecoverReq),
        Route.Told<GameContinueReq>(MSGID.CsGameContinueReq),
    ];

    public static void TakeOver(Turn turn, GameOfflineBaseInfo header)
    {
        var player = turn.Player;
        if (header.UserData is { } wallet) player.Own(wallet, turn.Tables.MostHearts);
        if (player.Wallet.Stamina >= turn.Tables.MostHearts) player.RecoverStart = 0;
        else if (player.RecoverStart == 0) player.RecoverStart = (int)header.SvrOccurTime;   // without a start the game would fill them all at once
    }
}
