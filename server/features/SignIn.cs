using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Five days with a gift each. One more falls due each day; the day after the last was taken they begin anew.</summary>
static class SignIn
{
    const int Days = 5;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetSignDataReq, Due),
        Route.Pull(MSGID.CsGameDoSignReq, static _ => new GameDoSignRsp()),   // the day counts as taken when the game tells of its gift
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

    /// <summary>The game has given the day's gift already, perhaps long ago and without a connection, so the day counts as taken whenever it can be.</summary>
    public static void Take(Turn turn, int day)
    {
        var (first, taken) = Round(turn);
        if (day is < 1 or > Days || taken.Contains(day)) return;
        taken = [.. taken, day];
        var next = Math.Max(turn.DayOf(turn.When) + 1, first + Days);
        turn.Player.SignIn = new() { FirstDay = taken.Length < Days ? first : turn.IsTooFar(next - Days) ? turn.Today + 1 : next, Taken = { taken } };
    }

    /// <summary>The game returns what it was told of the days when it last asked.</summary>
    public static void TakeOver(Turn turn, GameGetSignDataRsp told)
    {
        int[] taken = [.. told.SignedDay.Where(static day => day is >= 1 and <= Days).Distinct()];
        var (day, known) = (turn.DayOf(told.TimeOff) - 1, Math.Clamp(taken.Concat(told.WaitedDay).DefaultIfEmpty(1).Max(), 1, Days));
        turn.Player.SignIn = new() { FirstDay = taken.Length == Days ? day + 1 : day - known + 1, Taken = { taken } };
    }

    static (int FirstDay, int[] Taken) Round(Turn turn)
    {
        var kept = turn.Player.SignIn;
        var ranAhead = turn.IsTooFar(kept.FirstDay - Days);   // the next day is due now
        int[] taken = kept.Taken.Count == Days && (ranAhead || turn.Today >= kept.FirstDay) ? [] : [.. kept.Taken];
        return (ranAhead ? turn.Today - taken.Length : kept.FirstDay, taken);
    }
}
