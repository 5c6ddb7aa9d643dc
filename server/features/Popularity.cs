using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>How well known the player is: the furniture in their home and their fans lead from level to level, and many of these have a gift.</summary>
static class Popularity
{
    const int GivesItems = 1;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGamePullItemChapterPopularityReq, static turn => new GamePullItemChapterPopularityRsp { Data = Count(turn) }),
        Route.Pull(MSGID.CsGamePullPraisePopularityReq, static _ => new GamePullPraisePopularityRsp()),
        Route.Act<GameFetchPopularityRewardReq>(MSGID.CsGameFetchPopularityRewardReq, TakeGift),
    ];

    /// <summary>What stands in the home has changed, and with it how much people like to come.</summary>
    public static void Tell(Turn turn)
    {
        var before = turn.Player.Popularity.AllPopularity;
        var now = Count(turn);
        turn.News.Add((MSGID.ScGameNotifyBuildingInfoChangeRsp, new GameNotifyBuildingInfoChangeRsp
        {
            All = now.AllPopularity, Add = Math.Max(now.AllPopularity - before, 0), Level = now.CurrentGrade, FetchId = { now.NeedFetchIds },
        }));
    }

    /// <summary>
    /// A piece brings its fans when it first stands in the home. They stay whatever becomes of it, so that nobody has to think twice before
    /// they tidy up or merge.
    /// </summary>
    static PopularityData Count(Turn turn)
    {
        var (player, known, levels) = (turn.Player, turn.Player.Popularity, turn.Tables.Popularity);
        known.AllPopularity += player.Admire().Sum(turn.Tables.PopularityOf);
        known.CurrentGrade = Math.Max(known.CurrentGrade, 1);
        var number = known.AllPopularity + player.Items.GetValueOrDefault(Item.Fans);
        while (number >= levels[known.CurrentGrade]?.NeedExp && levels[known.CurrentGrade + 1] is { } next)
        {
            known.CurrentGrade = next.Level;
            if (next.Type == GivesItems) known.NeedFetchIds.Add(next.Level);
        }
        return known;
    }

    /// <summary>Each gift is sent once. Only the first item of its group counts.</summary>
    static IMessage TakeGift(Turn turn, GameFetchPopularityRewardReq asked)
    {
        if (!Count(turn).NeedFetchIds.Remove(asked.GradeId)) throw new InvalidDataException($"No gift waits at level {asked.GradeId}.");
        if (turn.Tables.RewardGroups[turn.Tables.Popularity[asked.GradeId]?.Itemid ?? 0] is { ItemIds: [var item, ..], ItemCounts: [var count, ..] })
            Parcels.Send(turn, [new() { ItemId = item, ItemNum = Goods.Most(count) }]);
        return new GameFetchPopularityRewardRsp { GradeId = asked.GradeId };
    }
}
