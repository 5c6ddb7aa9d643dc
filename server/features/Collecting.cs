/*
 * Keeps one stage and its count for each player. Uploads add to the count, and claiming the award
 * grants it and moves the player to the next stage.
 */
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Stages in which the player collects pieces from won levels.</summary>
static class Collecting
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameCollectRateReq, static turn => turn.Player.Collecting),
        Route.Told<GameCollectRateUploadReq>(MSGID.CsGameCollectRateUploadReq, Collect),
        Route.Told<GameCollectReceiveAwardReq>(MSGID.CsGameCollectReceiveAwardReq, Finish),
    ];

    static void Collect(Turn turn, GameCollectRateUploadReq told)
    {
        var before = turn.Player.Collecting;
        // The upload is an increase, not a total: 3 held and 2 told make 5 in the same stage, but
        // 2 in another.
        turn.Player.Collecting = new() { ActivityID = told.ActivityID, Rate = told.Rate + (before.ActivityID == told.ActivityID ? before.Rate : 0) };
    }

    static void Finish(Turn turn, GameCollectReceiveAwardReq told)
    {
        if (turn.Tables.CollectStages[told.ActivityID] is not { } stage) return;
        // Only the group's first item is granted. Without one the stage still moves on.
        if (turn.Tables.RewardGroups[stage.RewardGroupID] is { ItemIds: [var item, ..], ItemCounts: [var count, ..] }) Goods.Grant(turn, item, Goods.Most(count));
        // The next stage begins at a count of 0. After the last one the record stays as it is.
        if (stage.NextToolID != 0) turn.Player.Collecting = new() { ActivityID = stage.NextToolID };
    }
}
