using System.Collections;
using System.Reflection;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data.TableHelper;

namespace ContentBuild;

/// <summary>Finds rows that name rows which do not exist.</summary>
static class References
{
    public static void Check(List<TableFile> tables, IEnumerable<string> levels)
    {
        var keys = tables.Where(static table => table.Kind.Table is not null)
            .ToDictionary(static table => table.Kind.Row, static table => table.Rows.Select(row => $"{table.Kind.Key.GetValue(row)}").ToHashSet());
        keys[typeof(QmMapInfo)] = [.. levels];
        foreach (var (_, rows, reader) in tables)
            foreach (var row in rows) Check(row, reader, keys);
    }

    static void Check(object row, RowReader reader, Dictionary<Type, HashSet<string>> keys)
    {
        foreach (var column in TableKind.Members(row.GetType()))
        {
            var target = column.GetCustomAttribute<RowOfAttribute>()?.Row;
            var value = column.GetValue(row);
            foreach (var item in value is IList list ? list : new[] { value })
            {
                if (target is not null) Find(target, item, column.Name);
                else if (item is not null && item.GetType().Assembly == typeof(ItemBase).Assembly && !item.GetType().IsEnum) Check(item, reader, keys);
            }
        }
        if (row is ItemBase { item_type: var type } thing && Owner((ItemTableHelper.ItemType)type) is { } owner)
            foreach (var id in thing.item_extents) Find(owner, id, nameof(ItemBase.item_extents));
        if (row is NormalMapSequenceBase level)
            for (var i = 0; i < level.rewardid.Count; i += 2) Find(typeof(ItemBase), level.rewardid[i], nameof(NormalMapSequenceBase.rewardid));

        void Find(Type target, object? name, string column)
        {
            if (name is null or "" or <= 0) return;
            if (!keys.TryGetValue(target, out var known) || !known.Contains($"{name}"))
                throw reader.Error(row, column, $"{column} names {name}, which {target.Name} does not have.");
        }
    }

    /// <summary>What the extents of an item name, by its type.</summary>
    static Type? Owner(ItemTableHelper.ItemType type) => type switch
    {
        ItemTableHelper.ItemType.Buff => typeof(BuffListTable),
        ItemTableHelper.ItemType.FreeBuildFurniture => typeof(FreeBuildFurniture),
        ItemTableHelper.ItemType.Clothing => typeof(ClothingConfig),
        _ => null,
    };
}
