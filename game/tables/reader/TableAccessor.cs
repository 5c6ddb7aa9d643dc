using Wire;

namespace QmCore.Data;

/// <summary>What a table file holds: rows in the order of the file.</summary>
public interface ITable<TRow>
{
    List<TRow> Rows { get; }
}

/// <summary>The rows of a design table.</summary>
public abstract class GameTable<TRow> : ITable<TRow>
{
    [Tag(1, zigZag: true)] public long crc32 { get; set; }   // room for a check sum; nobody asks for it
    [Tag(6)] public List<TRow> items { get; } = [];

    List<TRow> ITable<TRow>.Rows => items;
}

/// <summary>The rows of a table that the match core reads as well.</summary>
public abstract class CoreTable<TRow> : ITable<TRow>
{
    [Tag(1)] public List<TRow> Data { get; } = [];

    List<TRow> ITable<TRow>.Rows => Data;
}

/// <summary>
/// The way to the rows of one table, which is read when it is first asked for. A table's accessor is named after it:
/// <c>ItemBaseUtility.Instance.Get(1)</c>. Rows are shared by all who ask: never change one.
/// </summary>
/// <typeparam name="TKey">The type of the row's member number 1, its key.</typeparam>
public abstract class TableAccessor<TSelf, TKey, TRow, TTable>
    where TSelf : TableAccessor<TSelf, TKey, TRow, TTable>, new()
    where TKey : notnull
    where TRow : class
    where TTable : class, ITable<TRow>, new()
{
    /// <summary>The name of the table and of its file.</summary>
    public static readonly string Name = typeof(TSelf).Name[..^"Utility".Length];

    // Most tables are empty, and at boot each type that need not be made counts: so both are made for rows or when asked for.
    OrderedDictionary<TKey, TRow>? _data;
    TTable? _table;
    bool loaded;

    public static TSelf Instance => PerWorld<TSelf>.Current;

    /// <summary>The rows by their keys, in the order of the file.</summary>
    public OrderedDictionary<TKey, TRow> Data
    {
        get
        {
            if (!loaded) Load();
            return _data ??= [];
        }
    }

    /// <summary>The table as it was read. One that is set instead does not change what <see cref="Get"/> and <see cref="Data"/> answer.</summary>
    public TTable Table
    {
        get
        {
            if (!loaded) Load();
            return _table ??= new();
        }
        set => (_table, loaded) = (value, true);
    }

    /// <summary>The row with this key, or null.</summary>
    public TRow? Get(TKey key) => Data.TryGetValue(key, out var row) ? row : null;

    /// <summary>Reads the table, also when it was read before. Two rows with one key raise an <see cref="ArgumentException"/>.</summary>
    public void Load() => Take(Parse(QmTableConst.ReadFile(Name)));

    /// <summary>Reads the table on another thread, so that a large one holds up no frame when it is first asked for.</summary>
    public async Task Prepare()
    {
        if (loaded) return;
        var bytes = QmTableConst.ReadFile(Name);
        var table = await Task.Run(() => Parse(bytes));
        if (!loaded) Take(table);   // nobody could wait for it
    }

    static TTable? Parse(byte[]? bytes) => bytes is { Length: > 0 } ? QmTableConst.Parse<TTable>(Name, bytes) : null;

    void Take(TTable? table)
    {
        _data?.Clear();
        _table = table;
        loaded = true;
        if (_table is null or { Rows.Count: 0 }) return;

        _data ??= [];
        var key = Codec.Getter<TRow, TKey>(1);
        foreach (var row in _table.Rows) _data.Add(key(row)!, row);
    }
}
