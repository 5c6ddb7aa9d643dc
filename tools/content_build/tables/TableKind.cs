using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using QmCore.Data;
using VX.Core.QmCore.Data;
using Wire;

namespace ContentBuild;

/// <summary>What a file below tables/ becomes: a table of rows, or one record of the core's configuration.</summary>
/// <param name="Row">The type of a row, or of the record.</param>
/// <param name="Table">The type of the whole table; none for a record.</param>
sealed record TableKind(string Name, Type Row, Type? Table)
{
    /// <summary>Every table that has an accessor, and every record. The levels, which have files of their own, aren't among them.</summary>
    public static readonly IReadOnlyDictionary<string, TableKind> All =
        typeof(QmTableConst).Assembly.GetTypes().Where(static type => type.BaseType is { IsGenericType: true } parent && parent.GetGenericTypeDefinition() == typeof(TableAccessor<,,,>))
            .Except([typeof(MapTableUtility)])
            .Select(static accessor => new TableKind(accessor.Name[..^"Utility".Length], accessor.BaseType!.GetGenericArguments()[2], accessor.BaseType!.GetGenericArguments()[3]))
            .Concat(typeof(QmConfig).GetFields().Select(static field => new TableKind(field.Name, field.FieldType, null)))
            .ToDictionary(static kind => kind.Name);

    static readonly ConcurrentDictionary<Type, PropertyInfo[]> Known = new();

    /// <summary>What people call the table of these rows; other things that tables name go by their type.</summary>
    public static string NameOf(Type row) => All.Values.FirstOrDefault(kind => kind.Row == row)?.Name ?? (row == typeof(QmMapInfo) ? "levels/" : row.Name);

    /// <summary>The members of a row that stand in its file, in the order of their numbers. The first one is its key.</summary>
    public static PropertyInfo[] Members(Type type) => Known.GetOrAdd(type, static type =>
    [
        .. from property in type.GetProperties()
           let tag = property.GetCustomAttribute<TagAttribute>()
           where tag is not null
           orderby tag.Number
           select property,
    ]);

    public byte[] Encode(IReadOnlyList<object> rows)
    {
        if (Table is null) return Codec.Encode(rows[0]);
        var table = Activator.CreateInstance(Table)!;
        var list = (IList)typeof(ITable<>).MakeGenericType(Row).GetProperty(nameof(ITable<object>.Rows))!.GetValue(table)!;
        foreach (var row in rows) list.Add(row);
        return Codec.Encode(table);
    }
}
