using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Things that the player gets on request. They count as theirs when the game has confirmed them; until then they can be asked for again.</summary>
static class Parcels
{
    public static readonly Route[] Routes =
    [
        Route.Pull(MSGID.CsGameGetParcelsReq, static turn => new GameGetParcelsRsp { Parcels = { turn.Player.Parcels } }),
        Route.Told<GameParcelTakenReq>(MSGID.CsGameParcelTakenReq, Take),
    ];

    public static void Send(Turn turn, IEnumerable<OffLineBagInfo> things) => turn.Player.Parcels.Add(new Parcel { Data = { things } });

    /// <summary>How many of each item the player has, less those that a parcel on its way will take.</summary>
    public static Dictionary<int, int> Left(Turn turn)
    {
        var left = turn.Player.Items.ToDictionary();
        foreach (var thing in turn.Player.Parcels.SelectMany(static parcel => parcel.Data).Where(static thing => thing.ItemNum < 0))
            left[thing.ItemId] = left.GetValueOrDefault(thing.ItemId) + thing.ItemNum;
        return left;
    }

    /// <summary>How many of an item the player will have when all parcels have arrived.</summary>
    public static int Expected(Turn turn, int item) =>
        turn.Player.Items.GetValueOrDefault(item) + turn.Player.Parcels.SelectMany(static parcel => parcel.Data).Where(thing => thing.ItemId == item).Sum(static thing => thing.ItemNum);

    /// <summary>One that isn't known has come from a server whose data were lost; the game has told this one of all that it held.</summary>
    static void Take(Turn turn, GameParcelTakenReq told)
    {
        if (told.Parcel is null || !turn.Player.Parcels.Remove(told.Parcel)) return;
        foreach (var thing in told.Parcel.Data) Goods.Grant(turn, thing.ItemId, thing.ItemNum);
    }
}
