using Engine.Content;
using tbl;

namespace ContentBuild;

/// <summary>Makes sure that new players can still get all furniture and all clothes, whatever has gone from the tables.</summary>
static class Attainable
{
    const int Furniture = 7, Clothes = 8;   // types of items
    const int FirstHome = 1;
    const int Plenty = 1000;   // of what comes again and again

    public static void Check(List<TableFile> tables, Action<ContentException> report)
    {
        if (tables.Find(static table => table.Kind.Row == typeof(ItemBase)) is not { } items) return;
        var given = CountGiven(tables);
        var lesser = References.Rows<FreeBuildFurniture>(tables).ToLookup(static piece => piece.nextLevelId, static piece => piece.id);
        foreach (var item in items.Rows.Cast<ItemBase>())
            if (item.item_type is Furniture or Clothes && !CanHave(item.id, 1))
                report(items.Reader.Error(item, nameof(ItemBase.id), $"No new player can get {item.id}, {item.name}. Put it into a chest ({nameof(TreasureChestDropSubList)}), "
                    + $"sell it ({nameof(TableStore)}), or give it for a level, for fame or at the party ({nameof(TableRewardGroup)})."));

        // Two of a piece become one of the next.
        bool CanHave(int item, int count) =>
            given.GetValueOrDefault(item) is var had && (had >= count || count < Plenty && lesser[item].Any(piece => CanHave(piece, 2 * (count - had))));
    }

    /// <summary>How many of each item come to a player without merging.</summary>
    static Dictionary<int, int> CountGiven(List<TableFile> tables)
    {
        var home = References.Rows<TableHomeOf>(tables).Where(static home => home.id == FirstHome).SelectMany(static home => home.bag.Concat(home.pieces.Select(static piece => piece.item)));
        var sold = References.Rows<TableStore>(tables).Select(static pack => pack.AwardId).ToHashSet();
        var given = References.GroupsInUse(tables).SelectMany(static group => group.ItemIds.Zip(group.ItemCounts, static (item, count) => (Item: item, Count: int.Parse(count.Split('-')[0]))))
            .Concat(References.Rows<TableStoreReward>(tables).Where(pack => sold.Contains(pack.id)).Select(static pack => (Item: pack.GoodsId1, Count: pack.GoodsNum1)))
            .Concat(home.Select(static item => (Item: item, Count: 1)))
            .GroupBy(static thing => thing.Item, static thing => thing.Count).ToDictionary(static counts => counts.Key, static counts => counts.Sum());
        foreach (var content in References.Rows<TreasureChestDropSubList>(tables)) given[content.itemId] = Plenty;
        return given;
    }
}
