/*
 * Keeps the eggs and gardens a player has told of, and pays their reward groups through Goods.
 * Route.Told runs a handler only for a newer request. The handler then checks the stored record,
 * so a mere repeat pays nothing.
 */
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Eggs found in the gardens, and gardens whose eggs were rewarded. The game gives what they hold, which counts here once.</summary>
static class EasterEggs
{
    const int Completed = 2;

    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetEasterEggDataReq, static turn => turn.Player.EasterEggs),
        Route.Pull(MSGID.CsGameGetGardenEggDataReq, static turn => turn.Player.GardenEggs),
        Route.Told<GameEasterEggFinReq>(MSGID.CsGameEasterEggFinReq, Find),
        Route.Told<GameFetchGardenEggReq>(MSGID.CsGameFetchGardenEggReq, TakeGardensPresent),
    ];

    static void Find(Turn turn, GameEasterEggFinReq told)
    {
        if (told.Info is not { } egg) return;
        var eggs = turn.Player.EasterEggs.Data;
        var known = eggs.FirstOrDefault(known => known.EasterId == egg.EasterId);
        // Compares before the state is overwritten below: stored 1 and told 2 pays, stored 2 and
        // told 2 doesn't.
        if (egg.State == Completed && known?.State != Completed) Goods.GrantGroup(turn, turn.Tables.EasterEggs[egg.EasterId]?.RewardId ?? 0);
        if (known is null) eggs.Add(egg);
        else known.State = egg.State;
    }

    static void TakeGardensPresent(Turn turn, GameFetchGardenEggReq told)
    {
        var rewarded = turn.Player.GardenEggs.GardenId;
        if (rewarded.Contains(told.GardenId)) return;
        rewarded.Add(told.GardenId);
        // Ids are compared as text, and the first matching row decides; without one, group 0 is
        // asked for.
        Goods.GrantGroup(turn, turn.Tables.EasterEggs.Rows.FirstOrDefault(egg => egg.GardenId == told.GardenId.ToString())?.GardenRewardId ?? 0);
    }
}
