using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Five days with a reward each. One more falls due each day; the day after the last was taken they begin anew.</summary>
static class SignIn
{
    const int Days = 5;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetSignDataReq, Due),
        Route.Act<GameDoSignReq>(MSGID.CsGameDoSignReq, Take),
    ];

    static GameGetSignDataRsp Due(Turn turn)
    {
        var (first, taken) = Round(turn);
        return new()
        {
            SignedDay = { taken },
            WaitedDay = { Enumerable.Range(1, Math.Clamp(turn.Today - first + 1, 0, Days)).Except(taken) },
            TimeOff = turn.Tomorrow,
        };
    }

    /// <summary>The game has given the reward already, so a day counts as taken whenever it can be.</summary>
    static GameDoSignRsp Take(Turn turn, GameDoSignReq asked)
    {
        var (first, taken) = Round(turn);
        if (asked.SignDay is >= 1 and <= Days && !taken.Contains(asked.SignDay)) taken = [.. taken, asked.SignDay];
        turn.Player.SignIn = new() { FirstDay = taken.Length == Days ? turn.Today + 1 : first, Taken = { taken } };
        return new();
    }

    /// <summary>The game returns what it was told of the days when it last asked.</summary>
    public static void TakeOver(Turn turn, GameGetSignDataRsp told)
    {
        var (day, known) = (turn.DayBefore(told.TimeOff), told.SignedDay.Concat(told.WaitedDay).DefaultIfEmpty(1).Max());
        turn.Player.SignIn = new() { FirstDay = told.SignedDay.Count == Days ? day + 1 : day - known + 1, Taken = { told.SignedDay } };
    }

    static (int FirstDay, int[] Taken) Round(Turn turn)
    {
        var kept = turn.Player.SignIn;
        var ranAhead = kept.FirstDay > turn.Today + 1;   // the clock, which has been set right since: the next day is due now
        int[] taken = kept.Taken.Count == Days && (ranAhead || turn.Today >= kept.FirstDay) ? [] : [.. kept.Taken];
        return (ranAhead ? turn.Today - taken.Length : kept.FirstDay, taken);
    }
}
