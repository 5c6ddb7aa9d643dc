using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>What people leave at the door while the player is away: coins by the hour, more where the home is better known, and a booster after a long time.</summary>
static class Income
{
    const int Hour = 3600, Least = Hour, Most = 12 * Hour, ForBooster = 6 * Hour;   // seconds
    const int CoinsAnHour = 1;   // for each level of fame

    static readonly int[] Boosters = [Item.Planes, Item.Bombs, Item.Rainbows];

    public static readonly Route[] Routes =
    [
        Route.Act<GameGetHangUpIncomeReq>(MSGID.CsGameGetHangUpIncomeReq, Tell),
        Route.Act<GameGetHangUpIncomeRewardReq>(MSGID.CsGameGetHangUpIncomeRewardReq, Pay),
    ];

    static IMessage Tell(Turn turn, GameGetHangUpIncomeReq asked)
    {
        var income = turn.Player.Income;
        if (income.Since == 0 || income.Since > turn.Now) income.Since = turn.Now;   // the player is new, or the clock was set back
        income.Told.Clear();
        income.Told.Add(Since(income.Since, turn));
        income.ToldAt = turn.Now;
        return new GameGetHangUpIncomeRsp { Data = { income.Told }, NextFetchTime = income.Since + Least };
    }

    static IEnumerable<OffLineBagInfo> Since(int time, Turn turn)
    {
        var seconds = Math.Min(turn.Now - time, Most);
        if (seconds < Least) yield break;
        yield return new() { ItemId = Item.Coins, ItemNum = seconds * CoinsAnHour * Math.Max(turn.Player.Popularity.CurrentGrade, 1) / Hour };
        if (seconds >= ForBooster) yield return new() { ItemId = Boosters[turn.Today % Boosters.Length], ItemNum = 1 };
    }

    /// <summary>The player gets what they were told. What has come since then waits for the next time.</summary>
    static IMessage Pay(Turn turn, GameGetHangUpIncomeRewardReq asked)
    {
        var income = turn.Player.Income;
        if (income.Told.Count == 0) throw new InvalidDataException("Nothing waits for the player.");
        Parcels.Send(turn, income.Told);
        income.Told.Clear();
        income.Since = income.ToldAt;
        return new GameGetHangUpIncomeRewardRsp { CoolingTime = Least, NextFetchTime = income.Since + Least };
    }
}
