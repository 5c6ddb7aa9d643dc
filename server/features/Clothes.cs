using Pb;
using Protocol;

namespace Server.Features;

/// <summary>What the player's characters wear. The game tells all that it knows of.</summary>
static class Clothes
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetClothDataReq, static turn => turn.Player.Clothes),
        Route.Told<GameClothDataUploadReq>(MSGID.CsGameClothDataUploadReq, static (turn, told) =>
            turn.Player.Clothes = new() { Data = { told.Data.Concat(turn.Player.Clothes.Data).DistinctBy(static worn => worn.AvataId) } }),
    ];
}
