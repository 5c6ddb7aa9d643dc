using Google.Protobuf;
using Pb;
using Protocol;
using Server.Players;

namespace Server.Features;

/// <summary>Chests are opened here, so that nobody can know before what is in them.</summary>
static class Chests
{
    const int Chest = 6;   // a type of item

    public static readonly Route[] Routes = [Route.Act<GameOpenTreasureChestReq>(MSGID.CsGameOpenTreasureChestReq, Open)];

    /// <summary>What was in it travels in a parcel, with the chest itself as one less.</summary>
    static IMessage Open(Turn turn, GameOpenTreasureChestReq asked)
    {
        if (turn.Tables.Items[asked.Id]?.ItemType != Chest || Parcels.Left(turn).GetValueOrDefault(asked.Id) < 1) throw new InvalidDataException($"The player has no chest {asked.Id}.");
        List<ItemInfo> things = [.. Draw(turn, asked.Id).Select(drawn => new ItemInfo
        {
            Guuid = drawn.Item, Itemid = drawn.Item, Itemtype = turn.Tables.Items[drawn.Item]?.ItemType ?? 0, Itemnum = drawn.Count,
        })];
        Parcels.Send(turn, [new() { ItemId = asked.Id, ItemNum = -1 }, .. things.Select(static thing => new OffLineBagInfo { ItemId = thing.Itemid, ItemNum = thing.Itemnum })]);
        return new GameOpenTreasureChestRsp { Items = { things } };
    }

    /// <summary>All that every such chest has, and one of the things without a min: what the player has least of.</summary>
    static IEnumerable<(int Item, int Count)> Draw(Turn turn, int chest)
    {
        var rows = turn.Tables.ChestContents.Rows.Where(row => row.SubId == chest).ToArray();
        var scarcest = rows.Where(static row => row.Min < 1).MinBy(row => (Owned(turn, row.ItemId), Random.Shared.Next()));
        foreach (var row in rows)
            if (row.Min > 0) yield return (row.ItemId, Random.Shared.Next(row.Min, Math.Max(row.Min, row.Max) + 1));
            else if (row == scarcest) yield return (row.ItemId, row.Max);
    }

    /// <summary>Nobody needs a second piece of furniture that can't be merged: whoever has one has plenty.</summary>
    static int Owned(Turn turn, int item)
    {
        var count = Parcels.Expected(turn, item);
        return count > 0 && turn.Tables.FurnitureOf(item) is { NextLevelId: 0 } ? int.MaxValue : count;
    }
}
