using System.Collections;
using System.Reflection;
using Engine.Content;
using QmCore.Data;
using tbl;

namespace ContentBuild;

/// <summary>The rows without which the game's code cannot do: the constants, and what the code names itself.</summary>
/// <remarks>
/// Code marks what it names with <see cref="RowOfAttribute"/>: a static field, or a member of the records in a static table.
/// </remarks>
static class NeededRows
{
    /// <summary>The constants that the game reads, by an example of how they are written. Scripts may have others.</summary>
    static readonly (string Example, string Names)[] Constants =
    [
        ("12", "FIRST_GRADEN_ID heart_recover_duration heart_max_count heart_consume_per_match StarFans last_level_index validationdata_writefail BusinessAiSystemOpenTaskId"),
        ("0.5", "camera_tween_time map_width map_height minScale maxScale"),
        ("6,3,12", "BusinessAiNpc"),
        ("1.5,0,-3", "BusinessAiBornPoint BusinessAiCoffeeBarPoint BusinessAiDestoryPoint"),
        ("1.5,2;-3,4", "Scene1NPCSittingPointUp Scene1NPCSittingPointDown Scene1NPCSittingPointRight"),
    ];

    public static void Check(Job job)
    {
        if (Tables.ReadAll(job.Sources) is not { } tables) return;
        var keys = References.KeysOf(tables);
        foreach (var (row, key, place) in NamedByCode())
            if (!Equals(key, 0) && !(keys.TryGetValue(row, out var known) && known.Contains($"{key}")))
                job.Report(FileOf(row).Error(0, $"There must be a row {key}, which {place} names."));

        var table = tables.Find(static table => table.Kind.Row == typeof(ConstTable));
        var constants = table?.Rows.Cast<ConstTable>().ToDictionary(static constant => constant.id) ?? [];
        var needed = Constants.SelectMany(static group => group.Names.Split(' ').Select(name => (Name: name, group.Example))).ToList();
        foreach (var (name, example) in needed)
            if (!constants.TryGetValue(name, out var constant))
                job.Report(FileOf(typeof(ConstTable)).Error(0, $"There must be a constant {name}.{Guess.Of(name, constants.Keys.Except(needed.Select(static constant => constant.Name)))}"));
            else if (!IsWrittenLike(example, constant.val))
                job.Report(table!.Reader.Error(constant, nameof(ConstTable.val), $"{name} is \"{constant.val}\" and must be written like {example}."));

        Source FileOf(Type row) => job.Source.Beside($"tables/{TableKind.NameOf(row)}.txt");
    }

    /// <summary>Whether both are as many numbers, whole or not, once or in a list.</summary>
    static bool IsWrittenLike(string example, string value)
    {
        var count = example.Split(';')[0].Split(',').Length;
        return (example.Contains(';') || !value.Contains(';')) && value.Split(';').Select(static point => point.Split(',')).All(
            point => point.Length == count && point.All(number => example.Contains('.') ? float.TryParse(number, out _) : int.TryParse(number, out _)));
    }

    static IEnumerable<(Type Row, object? Key, string Place)> NamedByCode() =>
        from type in typeof(RowOfAttribute).Assembly.GetTypes()
        where !type.IsEnum && !type.ContainsGenericParameters
        from field in type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly)
        from named in NamedBy(field)
        select (named.Row, named.Key, $"{type.Name}.{field.Name}");

    static IEnumerable<(Type Row, object? Key)> NamedBy(FieldInfo field) =>
        field.GetCustomAttribute<RowOfAttribute>() is { } names ? [(names.Row, field.GetValue(null))]
        : RecordOf(field.FieldType) is { } record && Names(record) ? NamedIn(field.GetValue(null)) : [];

    /// <summary>What the records of a table or list name, and those in the lists within them.</summary>
    static IEnumerable<(Type Row, object? Key)> NamedIn(object? items) =>
        from item in (items switch { IDictionary table => table.Values, IEnumerable list => list, null => Array.Empty<object>(), _ => new[] { items } }).OfType<object>()
        from member in item.GetType().GetProperties()
        from named in member.GetCustomAttribute<RowOfAttribute>() is { } names ? [(names.Row, member.GetValue(item))]
            : RecordOf(member.PropertyType) is { } record && Names(record) ? NamedIn(member.GetValue(item)) : Enumerable.Empty<(Type, object?)>()
        select named;

    static Type? RecordOf(Type list) => (list.GetElementType() ?? list.GenericTypeArguments.LastOrDefault()) is { } record && record.Assembly == typeof(RowOfAttribute).Assembly ? record : null;

    static bool Names(Type record) => record.GetProperties().Any(static member =>
        member.IsDefined(typeof(RowOfAttribute)) || RecordOf(member.PropertyType) is { IsValueType: true } inner && Names(inner));
}
