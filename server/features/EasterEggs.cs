using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Eggs found in the gardens, and gardens whose eggs were rewarded.</summary>
static class EasterEggs
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.ScGameGetEasterEggDataReq, static turn => turn.Player.EasterEggs),
        Route.Pull(MSGID.CsGameGetGardenEggDataReq, static turn => turn.Player.GardenEggs),
        Route.Told<GameEasterEggFinReq>(MSGID.CsGameEasterEggFinReq, Find),
        Route.Told<GameFetchGardenEggReq>(MSGID.CsGameFetchGardenEggReq, static (turn, told) =>
        {
            if (!turn.Player.GardenEggs.GardenId.Contains(told.GardenId)) turn.Player.GardenEggs.GardenId.Add(told.GardenId);
        }),
    ];

    static void Find(Turn turn, GameEasterEggFinReq told)
    {
        if (told.Info is not { } egg) return;
        var eggs = turn.Player.EasterEggs.Data;
        if (eggs.FirstOrDefault(known => known.EasterId == egg.EasterId) is { } known) known.State = egg.State;
        else eggs.Add(egg);
    }
}
