using Pb;
using Protocol;

namespace Server.Features;

/// <summary>When the next heart began to recover. How many there are comes with the wallet (<see cref="Wallets"/>).</summary>
static class Hearts
{
    public static readonly Route[] Routes =
    [
        Route.Told<GameStartRecoverReq>(MSGID.CsGameStartRecoverReq, static (turn, told) => turn.Player.RecoverStart = told.TimeSec),
        Route.Told<GameFinishRecoverReq>(MSGID.CsGameFinishRecoverReq),
        Route.Told<GameContinueReq>(MSGID.CsGameContinueReq),
    ];
}
