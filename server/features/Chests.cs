using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Chests are opened here, so that nobody can know before what is in them.</summary>
static class Chests
{
    const int Chest = 6, Furniture = 7, Clothing = 8;

    public static readonly Route[] Routes = [Route.Act<GameOpenTreasureChestReq>(MSGID.CsGameOpenTreasureChestReq, Open)];

    /// <summary>Furniture and clothes are kept here and are the player's at once; all else travels in a parcel.</summary>
    static IMessage Open(Turn turn, GameOpenTreasureChestReq asked)
    {
        if (turn.Tables.Items[asked.Id]?.ItemType != Chest || turn.Player.Items.GetValueOrDefault(asked.Id) < 1) throw new InvalidDataException($"The player has no chest {asked.Id}.");
        Goods.Grant(turn, asked.Id, -1);
        List<ItemInfo> things =
        [
            .. from row in turn.Tables.ChestContents.Rows
               where row.SubId == asked.Id
               let count = Random.Shared.Next(row.Min, Math.Max(row.Min, row.Max) + 1)
               where count > 0
               select new ItemInfo { Guuid = row.ItemId, Itemid = row.ItemId, Itemtype = turn.Tables.Items[row.ItemId]?.ItemType ?? 0, Itemnum = count },
        ];
        foreach (var kept in things.Where(static thing => thing.Itemtype is Furniture or Clothing)) Goods.Grant(turn, kept.Itemid, kept.Itemnum);
        if (things.Exists(static thing => thing.Itemtype is not (Furniture or Clothing)))
            Parcels.Send(turn, things.Where(static thing => thing.Itemtype is not (Furniture or Clothing)).Select(static thing => new OffLineBagInfo { ItemId = thing.Itemid, ItemNum = thing.Itemnum }));
        return new GameOpenTreasureChestRsp { Items = { things } };
    }
}
