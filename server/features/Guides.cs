/*
 * Returns the player's list of guides on a pull, and adds to it those told as finished.
 */
using Pb;
using Protocol;

namespace Server.Features;

/// <summary>What has been explained to the player.</summary>
static class Guides
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetNewGuideDataReq, static turn => turn.Player.Guides),
        Route.Told<GameNewGuideFinReq>(MSGID.CsGameNewGuideFinReq, static (turn, told) =>
        {
            // Without Info nothing is added; a known guide isn't listed twice.
            if (told.Info is { } guide && !turn.Player.Guides.Data.Contains(guide)) turn.Player.Guides.Data.Add(guide);
        }),
    ];
}
