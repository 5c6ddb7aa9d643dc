using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Levels played: what they took, how they ended, and what that tells of the player.</summary>
static class Levels
{
    const int Normal = 1, AllWon = -1;

    /// <summary>Boosters used in levels, with the mark of levels in which they are free.</summary>
    static readonly Dictionary<int, int> FreeMarks = new() { [Item.Trowels] = 6, [Item.Rakes] = 7, [Item.Gloves] = 8 };

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameGetLevelScoreDataReq, static turn => turn.Player.Skill),
        Route.Pull(MSGID.CsGameGetLevelGoldCostDataReq, static turn => turn.Player.GoldCosts),
        Route.Pull(MSGID.CsGamePullWinNumReq, static turn => new GamePullWinNumRsp { IsActivity = true, Num = turn.Player.Streak.Num }),
        Route.Told<GameLevelStartReq>(MSGID.CsGameLevelStartReq, Start),
        Route.Told<GameLevelEndReq>(MSGID.CsGameLevelEndReq, End),
        Route.Told<GameUseInsidePropReq>(MSGID.CsGameUseInsidePropReq, UseBooster),
        Route.Told<GameFetchWinNumRewardReq>(MSGID.CsGameFetchWinNumRewardReq, static (turn, told) => turn.Player.Streak.Num = told.WinNum),
    ];

    /// <summary>The place on the road of the next level; beyond all when there is none left.</summary>
    public static int Reached(Turn turn) => turn.Player.Wallet.CurLevelId == AllWon ? int.MaxValue : turn.Tables.Levels[turn.Player.Wallet.CurLevelId]?.Sequence ?? 0;

    static void Start(Turn turn, GameLevelStartReq told)
    {
        if (told.UsePlane != 0) Goods.Grant(turn, Item.Planes, -1);
        if (told.UseBoom != 0) Goods.Grant(turn, Item.Bombs, -1);
        if (told.UseRainbow != 0) Goods.Grant(turn, Item.Rainbows, -1);
    }

    static void UseBooster(Turn turn, GameUseInsidePropReq told)
    {
        var item = told.PropID == 0 ? Item.Gloves : told.PropID;   // 0 is another name for them
        if (!FreeMarks.TryGetValue(item, out var mark) || turn.Tables.Levels[turn.Player.Wallet.CurLevelId]?.BuffList.Contains(mark) == true) return;
        Goods.Grant(turn, item, -1);
    }

    static void End(Turn turn, GameLevelEndReq told)
    {
        if (told.LevelTyp != Normal) return;
        var won = told.Result == 0;
        turn.Player.Streak.Num = won ? turn.Player.Streak.Num + 1 : 0;
        if (told.GoldCost > 0) Spend(turn.Player.GoldCosts, told.LevelId, told.GoldCost);
        if (won || told.Score != 0) Judge(turn.Player.Skill, told, won);   // nothing is held against who left before the first move
    }

    static void Spend(GameGetLevelGoldCostDataRsp costs, int level, int total)
    {
        if (costs.Data.FirstOrDefault(cost => cost.LevelId == level) is { } known) known.Cost = total;
        else costs.Data.Add(new GoldCost { LevelId = level, Cost = total });
    }

    /// <summary>Scores add up over a hundred levels; the win that ends them comes with a new rating.</summary>
    static void Judge(GameGetLevelScoreDataRsp skill, GameLevelEndReq told, bool won)
    {
        skill.CurrentScore += told.Score;
        skill.CurrentStageFailNum = won ? 0 : skill.CurrentStageFailNum + 1;
        if (told.Rating == 0) return;
        (skill.LastRating, skill.LastScore, skill.CurrentScore) = (told.Rating, skill.CurrentScore, 0);
    }
}
