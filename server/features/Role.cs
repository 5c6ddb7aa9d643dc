/*
 * Stores the told id and name on the player, each newer request overwriting both values together.
 */
using Pb;
using Protocol;

namespace Server.Features;

/// <summary>Who the player chose to be.</summary>
static class Role
{
    public static readonly Route[] Routes =
    [
        Route.Told<GameSelectAngleAndNameReq>(MSGID.CsGameSelectAngleAndNameReq, static (turn, told) => (turn.Player.Role, turn.Player.Name) = (told.Id, told.Name)),
    ];
}
