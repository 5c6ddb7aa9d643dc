using Google.Protobuf;
using Pb;
using Protocol;
using Server.Design;
using Server.Players;

namespace Server.Features;

/// <summary>Chests are opened here, so that nobody can know before what is in them.</summary>
static class Chests
{
    const int Tool = 2, Booster = 3, Chest = 6, Golden = 603, Surprises = 2;
    const int Road = 10000, Ahead = 12;   // the rows of what levels bring begin here; and so many levels the player looks forward to

    public static readonly Route[] Routes = [Route.Act<GameOpenTreasureChestReq>(MSGID.CsGameOpenTreasureChestReq, Open)];

    /// <summary>What was in it travels in a parcel, with the chest itself as one less.</summary>
    static IMessage Open(Turn turn, GameOpenTreasureChestReq asked)
    {
        if (turn.Tables.Items[asked.Id]?.ItemType != Chest || Parcels.Left(turn).GetValueOrDefault(asked.Id) < 1) throw new InvalidDataException($"The player has no chest {asked.Id}.");
        List<ItemInfo> things =
        [
            .. from row in Draw(turn, asked.Id)
               select new ItemInfo
               {
                   Guuid = row.ItemId, Itemid = row.ItemId, Itemtype = turn.Tables.Items[row.ItemId]?.ItemType ?? 0,
                   Itemnum = Random.Shared.Next(Math.Max(row.Min, 1), Math.Max(row.Min, row.Max) + 1),
               },
        ];
        Parcels.Send(turn, [new() { ItemId = asked.Id, ItemNum = -1 }, .. things.Select(static thing => new OffLineBagInfo { ItemId = thing.Itemid, ItemNum = thing.Itemnum })]);
        return new GameOpenTreasureChestRsp { Items = { things } };
    }

    /// <summary>
    /// What is in this one: all that every such chest has, of boosters only what the player has least of, and some of what it may have. One thing of that is new to the player as long as any chest has
    /// something new: when this kind has nothing more, it comes from the plainest that has.
    /// </summary>
    static IEnumerable<TreasureChestDropSubList> Draw(Turn turn, int chest)
    {
        var surprising = turn.Tables.ChestContents.Rows.Where(row => row is { Min: < 1, Max: > 0 } && !IsEnough(turn, row.ItemId) && !IsOnItsWay(turn, row.ItemId)).ToArray();
        Random.Shared.Shuffle(surprising);
        var news = surprising.Where(row => IsNew(turn, row.ItemId)).MinBy(row => (row.SubId != chest, row.SubId, Patience(turn, row.ItemId, chest != Golden)));
        var drawn = surprising.Where(row => row.SubId == chest || row == news).OrderBy(row => row == news ? -1 : Repeats(turn, row.ItemId)).Take(Surprises).ToArray();
        var sure = turn.Tables.ChestContents.Rows.Where(row => row.SubId == chest && row.Min > 0).ToLookup(row => turn.Tables.Items[row.ItemId]?.ItemType is Tool or Booster);
        var scarce = sure[true].MinBy(row => Parcels.Expected(turn, row.ItemId));
        return turn.Tables.ChestContents.Rows.Where(row => sure[false].Contains(row) || row == scarce || drawn.Contains(row));
    }

    /// <summary>
    /// How long something new waits for its chest: what becomes something finer comes first, then what is the finest of its kind. In all but
    /// golden chests it is the other way round, as the rest of them is plain. What else only patient merging makes is left for who has all of that, and what is plain and
    /// can't be merged for the very last: the gardens hide it, too.
    /// </summary>
    static int Patience(Turn turn, int item, bool isPlain)
    {
        var piece = turn.Tables.FurnitureOf(item)!;
        if (piece is { Rarity: 1, NextLevelId: 0 }) return 3;
        if (turn.Tables.Furniture.Rows.Any(lesser => lesser.NextLevelId == piece.Id && lesser.Rarity == piece.Rarity)) return 2;
        return piece.NextLevelId == 0 != isPlain ? 1 : 0;
    }

    /// <summary>
    /// What comes beside the new thing has the least: 0 makes a pair that becomes something the player has never had, 1 is no furniture or makes another pair.
    /// Of what the player has many of they get no more while there is anything else, and what is new waits for the next chest.
    /// </summary>
    static int Repeats(Turn turn, int item)
    {
        if (turn.Tables.FurnitureOf(item) is not { } piece) return 1;
        if (IsNew(turn, item)) return int.MaxValue;
        var count = Parcels.Expected(turn, item);
        return count % 2 == 0 ? count + 2 : HasHad(turn, piece.NextLevelId) ? count : 0;
    }

    static bool IsNew(Turn turn, int item) => turn.Tables.FurnitureOf(item) is not null && !HasHad(turn, item);

    /// <summary>The player has the furniture, or something finer that was made of it.</summary>
    static bool HasHad(Turn turn, int item)
    {
        for (var piece = turn.Tables.FurnitureOf(item) is null ? 0 : item; piece != 0; piece = turn.Tables.FurnitureOf(piece)?.NextLevelId ?? 0)
            if (Parcels.Expected(turn, piece) > 0) return true;
        return false;
    }

    /// <summary>One of the next levels brings it, or any if two of it are of no use, or the party's next present is it: a chest would spoil that.</summary>
    static bool IsOnItsWay(Turn turn, int item)
    {
        var ahead = turn.Tables.FurnitureOf(item) is { NextLevelId: 0 } ? int.MaxValue : Ahead;
        return turn.Tables.Levels.Rows.Where(level => level.Sequence >= Levels.Reached(turn)).Take(ahead).Select(static level => Road + level.Mapid)
            .Append(turn.Tables.CollectStages[turn.Player.Collecting.ActivityID]?.RewardGroupID ?? 0)
            .Any(group => turn.Tables.RewardGroups[group]?.ItemIds.Contains(item) == true);
    }

    /// <summary>Whether the player has the furniture, and couldn't merge another one with it.</summary>
    static bool IsEnough(Turn turn, int item) => turn.Tables.FurnitureOf(item) is { NextLevelId: 0 } && Parcels.Expected(turn, item) > 0;
}
