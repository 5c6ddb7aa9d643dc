using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>How well known the player is.</summary>
static class Popularity
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGamePullItemChapterPopularityReq, static turn => new GamePullItemChapterPopularityRsp { Data = turn.Player.Popularity }),
        Route.Pull(MSGID.CsGamePullPraisePopularityReq, static _ => new GamePullPraisePopularityRsp()),
    ];

    /// <summary>What stands in the home has changed, and with it how much people like to come.</summary>
    public static void Tell(Turn turn, int all)
    {
        var known = turn.Player.Popularity;
        turn.News.Add((MSGID.ScGameNotifyBuildingInfoChangeRsp, new GameNotifyBuildingInfoChangeRsp
        {
            All = all, Add = Math.Max(all - known.AllPopularity, 0), Level = known.CurrentGrade, FetchId = { known.NeedFetchIds },
        }));
        known.AllPopularity = all;
    }
}
