using Pb;
using Protocol;

namespace Server.Features;

/// <summary>How well known the player is.</summary>
static class Popularity
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGamePullItemChapterPopularityReq, static turn => new GamePullItemChapterPopularityRsp { Data = turn.Player.Popularity }),
        Route.Pull(MSGID.CsGamePullPraisePopularityReq, static _ => new GamePullPraisePopularityRsp()),
    ];
}
