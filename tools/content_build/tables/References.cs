using System.Collections;
using System.Reflection;
using Engine;
using Engine.Content;
using Engine.Sound;
using QmCore.Data;
using tbl;

namespace ContentBuild;

/// <summary>Finds rows that name rows which do not exist.</summary>
static class References
{
    const int FirstGift = 10000;   // and the id of a level: the group that it gives

    public static void Check(List<TableFile> tables, IReadOnlyList<Source> levels, IEnumerable<string> sounds, Action<ContentException> report)
    {
        var keys = KeysOf(tables);
        keys[typeof(QmMapInfo)] = [.. levels.Select(static level => level.Name)];
        keys[typeof(SoundEvent)] = [.. sounds];
        foreach (var (_, rows, reader) in tables)
            foreach (var row in rows) Check(row, reader, keys, report);
        foreach (var (row, text) in Levels.ReadAll(levels)) Check(row, text, keys, report);
        CheckGifts(tables, report);
        CheckPacks(tables, report);
        Attainable.Check(tables, report);
        CheckPlaneCurves(tables, report);
    }

    /// <summary>The keys of all rows, by the type of the row.</summary>
    public static Dictionary<Type, HashSet<string>> KeysOf(List<TableFile> tables) => tables.Where(static table => table.Kind.Table is not null)
        .ToDictionary(static table => table.Kind.Row, static table => table.Rows.Select(row => $"{TableKind.Members(table.Kind.Row)[0].GetValue(row)}").ToHashSet());

    /// <summary>The road shows what a level gives, and the group of the same number gives it.</summary>
    static void CheckGifts(List<TableFile> tables, Action<ContentException> report)
    {
        if (tables.Find(static table => table.Kind.Row == typeof(NormalMapSequenceBase)) is not { } levels) return;
        var groups = Rows<TableRewardGroup>(tables).ToDictionary(static group => group.id);
        foreach (var level in levels.Rows.Cast<NormalMapSequenceBase>())
        {
            var told = level.rewardid.Chunk(2).Select(static gift => $"{gift[0]} {gift[^1]}");
            var given = groups.GetValueOrDefault(FirstGift + level.mapid) is { } group ? group.ItemIds.Zip(group.ItemCounts, static (item, count) => $"{item} {count}") : [];
            if (!told.SequenceEqual(given)) report(levels.Reader.Error(level, nameof(level.rewardid), $"rewardid differs from what {nameof(TableRewardGroup)} {FirstGift + level.mapid} gives."));
        }
    }

    /// <summary>Nobody is given what leads a pack of the stall, unless two of it become something finer: who has paid for one has no use for another.</summary>
    static void CheckPacks(List<TableFile> tables, Action<ContentException> report)
    {
        if (tables.Find(static table => table.Kind.Row == typeof(TableRewardGroup)) is not { } groups) return;
        var finest = Rows<FreeBuildFurniture>(tables).Where(static piece => piece.nextLevelId == 0).Select(static piece => piece.id);
        var sold = Rows<TableStoreReward>(tables).Select(static pack => pack.GoodsId1).Intersect(finest).ToHashSet();
        foreach (var group in GroupsInUse(tables))
        {
            if (group.ItemIds.Find(sold.Contains) is not (> 0 and var item)) continue;
            report(groups.Reader.Error(group, nameof(group.ItemIds),
                $"{item} leads a pack in {nameof(TableStoreReward)}, and two of it can't be merged. Give something else."));
        }
    }

    /// <summary>The reward groups that something still gives. The others are there for players of earlier versions, and so are hidden things without a level.</summary>
    public static IEnumerable<TableRewardGroup> GroupsInUse(List<TableFile> tables)
    {
        var named = from table in tables
                    from column in TableKind.Members(table.Kind.Row)
                    from names in column.GetCustomAttributes<RowOfAttribute>()
                    where names.Row == typeof(TableRewardGroup)
                    from row in table.Rows
                    where names.CountsFor(row) && row is not TableEasterEggs { level: 0 }
                    from key in Keys(column.GetValue(row)!, names.Separator)
                    select key;
        var inUse = named.Concat(Rows<NormalMapSequenceBase>(tables).Select(static level => $"{FirstGift + level.mapid}")).ToHashSet();
        return Rows<TableRewardGroup>(tables).Where(group => inUse.Contains($"{group.id}"));
    }

    public static IEnumerable<T> Rows<T>(List<TableFile> tables) => tables.Find(static table => table.Kind.Row == typeof(T))?.Rows.Cast<T>() ?? [];

    /// <summary>A line without words would be an empty bubble.</summary>
    public static void CheckLines(List<TableFile> tables, IReadOnlyList<Texts> texts, Action<ContentException> report)
    {
        if (tables.Find(static table => table.Kind.Row == typeof(DialogueGroup)) is not { } talks) return;
        foreach (var talk in talks.Rows.Cast<DialogueGroup>())
            foreach (var line in talk.dialogue_ids.Concat(DialogueBranches.Of(talk).SelectMany(static branch => branch)).Distinct())
                if (!texts.Any(words => words.Has($"Line_{line}")))
                    report(talks.Reader.Error(talk, nameof(talk.dialogue_ids), $"Line {line} has no words. Add \"Line_{line} = Name: Words\" to texts/en.txt."));
    }

    /// <summary>Planes steer by the four values that only one type of curve has.</summary>
    static void CheckPlaneCurves(List<TableFile> tables, Action<ContentException> report)
    {
        if (tables.Find(static table => table.Kind.Row == typeof(QmConfigRocketConfig)) is not { } planes) return;
        var curves = Rows<CurveConfigBase>(tables).ToDictionary(static curve => curve.id, static curve => curve.type);
        foreach (var column in TableKind.Members(planes.Kind.Row).Where(static member => member.Name.StartsWith("BoomerangCurveId")))
            if (column.GetValue(planes.Rows[0]) is int id && curves.GetValueOrDefault(id) != 6)
                report(planes.Reader.Error(planes.Rows[0], column.Name, $"{column.Name} must name a curve of type 6, which {id} is not."));
    }

    static void Check(object row, IWritten text, Dictionary<Type, HashSet<string>> keys, Action<ContentException> report)
    {
        foreach (var column in TableKind.Members(row.GetType()))
        {
            var value = column.GetValue(row);
            var items = value is IList list ? list : new[] { value };
            foreach (var names in column.GetCustomAttributes<RowOfAttribute>().Where(names => names.CountsFor(row)))
                foreach (var key in items.Cast<object>().SelectMany(item => Keys(item, names.Separator))) Find(names.Row, key, column.Name);
            foreach (var item in items)
                if (item is not null && item.GetType().Assembly == typeof(ItemBase).Assembly && !item.GetType().IsEnum) Check(item, text, keys, report);
        }
        if (row is NormalMapSequenceBase level)
            for (var i = 0; i < level.rewardid.Count; i += 2) Find(typeof(ItemBase), $"{level.rewardid[i]}", nameof(NormalMapSequenceBase.rewardid));
        if (row is AIGroup { type: not (-3 or -4) } group)   // those two play a sequence
            foreach (var key in Keys(group.behaviour, '-')) Find(typeof(AIBehaviour), key, nameof(AIGroup.behaviour));

        void Find(Type target, string key, string column)
        {
            if (target == typeof(QmMapInfo) && keys[target].Count == 0) return;   // the order of play can stand before the first level does
            if (Missing(keys, target, key, text.NameOf(column)) is { } mistake) report(text.Error(row, column, mistake));
        }
    }

    /// <summary>What is wrong with the name of a row; null when there is such a row, and when none is named.</summary>
    public static string? Missing(Dictionary<Type, HashSet<string>> keys, Type target, string key, string column) =>
        int.TryParse(key, out var number) && number <= 0 || keys.TryGetValue(target, out var known) && known.Contains(key) ? null
        : $"{column} names {key}, which {TableKind.NameOf(target)} does not have. Add it there, or name another.";

    public static IEnumerable<string> Keys(object value, char separator) =>
        from entry in $"{value}".Split(separator, StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries)
        select entry.Split(':')[0];
}
