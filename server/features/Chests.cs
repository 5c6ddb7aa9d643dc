using Google.Protobuf;
using Pb;
using Protocol;
using Server.Design;
using Server.Players;

namespace Server.Features;

/// <summary>Chests are opened here, so that nobody can know before what is in them.</summary>
static class Chests
{
    const int Tool = 2, Booster = 3, Chest = 6, Wooden = 601, Golden = 603;
    const int Road = 10000, Ahead = 12;   // the rows of what levels bring begin here; and so many levels the player looks forward to

    public static readonly Route[] Routes = [Route.Act<GameOpenTreasureChestReq>(MSGID.CsGameOpenTreasureChestReq, Open)];

    /// <summary>What was in it travels in a parcel, with the chest itself as one less.</summary>
    static IMessage Open(Turn turn, GameOpenTreasureChestReq asked)
    {
        if (turn.Tables.Items[asked.Id]?.ItemType != Chest || Parcels.Left(turn).GetValueOrDefault(asked.Id) < 1) throw new InvalidDataException($"The player has no chest {asked.Id}.");
        List<ItemInfo> things =
        [
            .. from drawn in Draw(turn, asked.Id)
               group drawn.Count by drawn.Item into counts
               select new ItemInfo { Guuid = counts.Key, Itemid = counts.Key, Itemtype = turn.Tables.Items[counts.Key]?.ItemType ?? 0, Itemnum = counts.Sum() },
        ];
        Parcels.Send(turn, [new() { ItemId = asked.Id, ItemNum = -1 }, .. things.Select(static thing => new OffLineBagInfo { ItemId = thing.Itemid, ItemNum = thing.Itemnum })]);
        return new GameOpenTreasureChestRsp { Items = { things } };
    }

    /// <summary>
    /// What is in this one: all that every such chest has, of boosters only what the player has least of, and one piece of furniture. In silver and golden ones it is new, as long as they or plainer ones
    /// have something new. In wooden ones it makes a pair that becomes something the player has never had, so that homes get finer, not fuller. Where the one is missing it is the other: the plainest twin
    /// in wooden ones, else the finest. What only finer chests hold waits for them. Where both are missing, there are more coins.
    /// </summary>
    static IEnumerable<(int Item, int Count)> Draw(Turn turn, int chest)
    {
        var rows = turn.Tables.ChestContents.Rows;
        var pieces = rows.Where(row => row is { Min: < 1, Max: > 0 } && row.SubId <= chest && turn.Tables.FurnitureOf(row.ItemId) is not null && !IsOnItsWay(turn, row.ItemId)).ToArray();
        Random.Shared.Shuffle(pieces);
        var news = pieces.Where(row => !HasHad(turn, row.ItemId)).MinBy(row => (row.SubId != chest, row.SubId, Patience(turn, row.ItemId, chest != Golden)))?.ItemId;
        var twins = turn.Tables.Furniture.Rows.Where(piece => IsTwin(turn, piece.Id) && !IsOnItsWay(turn, piece.Id)).OrderBy(static piece => (piece.Rarity, piece.Popularity));
        var twin = (chest == Wooden ? twins.FirstOrDefault() : twins.LastOrDefault())?.Id;
        var piece = chest == Wooden ? twin ?? news : news ?? twin;
        var scarce = rows.Where(row => row.SubId == chest && IsHelp(row)).MinBy(row => Parcels.Expected(turn, row.ItemId));
        foreach (var row in rows.Where(row => row.SubId == chest && (!IsHelp(row) || row == scarce)))
        {
            if (row.Min > 0) yield return (row.ItemId, Random.Shared.Next(row.Min, Math.Max(row.Min, row.Max) + 1));
            else if (piece is null && turn.Tables.FurnitureOf(row.ItemId) is null) yield return (row.ItemId, row.Max);
        }
        if (piece is { } item) yield return (item, 1);

        bool IsHelp(TreasureChestDropSubList row) => row.Min > 0 && turn.Tables.Items[row.ItemId]?.ItemType is Tool or Booster;
    }

    /// <summary>
    /// How long something new waits for its chest: what becomes something finer comes first, then what is the finest of its kind. In all but
    /// golden chests it is the other way round, as the rest of them is plain. What else only patient merging makes is left for who has all of that.
    /// </summary>
    static int Patience(Turn turn, int item, bool isPlain)
    {
        var piece = turn.Tables.FurnitureOf(item)!;
        if (turn.Tables.Furniture.Rows.Any(lesser => lesser.NextLevelId == piece.Id && lesser.Rarity == piece.Rarity)) return 2;
        return piece.NextLevelId == 0 != isPlain ? 1 : 0;
    }

    /// <summary>The player has one, and two become something that they have never had.</summary>
    static bool IsTwin(Turn turn, int item) => turn.Tables.FurnitureOf(item) is { NextLevelId: not 0 and var finer } && Parcels.Expected(turn, item) == 1 && !HasHad(turn, finer);

    /// <summary>The player has the furniture, or something finer that was made of it.</summary>
    static bool HasHad(Turn turn, int item)
    {
        for (var piece = turn.Tables.FurnitureOf(item) is null ? 0 : item; piece != 0; piece = turn.Tables.FurnitureOf(piece)?.NextLevelId ?? 0)
            if (Parcels.Expected(turn, piece) > 0) return true;
        return false;
    }

    /// <summary>One of the next levels brings it, or the party's next present is it, or, if two of it are of no use, any level or fame to come: a chest would spoil that.</summary>
    static bool IsOnItsWay(Turn turn, int item)
    {
        var isFinest = turn.Tables.FurnitureOf(item) is { NextLevelId: 0 };
        return turn.Tables.Levels.Rows.Where(level => level.Sequence >= Levels.Reached(turn)).Take(isFinest ? int.MaxValue : Ahead).Select(static level => Road + level.Mapid)
            .Concat(turn.Tables.Popularity.Rows.Where(fame => isFinest && (fame.Level > turn.Player.Popularity.CurrentGrade || turn.Player.Popularity.NeedFetchIds.Contains(fame.Level))).Select(static fame => fame.Itemid))
            .Append(turn.Tables.CollectStages[turn.Player.Collecting.ActivityID]?.RewardGroupID ?? 0)
            .Any(group => turn.Tables.RewardGroups[group]?.ItemIds.Contains(item) == true);
    }
}
