using Google.Protobuf;

namespace Server.Design;

/// <summary>The game's design tables, as far as the server needs them. Without built content they are empty.</summary>
sealed class DesignTables(string? content)
{
    public readonly Table<string, ConstTable> Constants = new(content, static row => row.Id);
    public readonly Table<int, ItemBase> Items = new(content, static row => row.Id);
    public readonly Table<int, BuffListTable> Buffs = new(content, static row => row.Id);
    public readonly Table<int, TableRewardGroup> RewardGroups = new(content, static row => row.Id);
    public readonly Table<int, TableCommodity> Commodities = new(content, static row => row.Id);
    public readonly Table<int, TableTaskDay> TaskDays = new(content, static row => row.Id);
    public readonly Table<int, TableTaskSkin> TaskSkins = new(content, static row => row.Id);
    public readonly Table<int, TableCollectTasksReward> CollectStages = new(content, static row => row.ID);
    public readonly Table<int, TableEasterEggs> EasterEggs = new(content, static row => row.Id);
    public readonly Table<int, NormalMapSequenceBase> Levels = new(content, static row => row.Mapid);

    public readonly Table<int, FreeBuildFurniture> Furniture = new(content, static row => row.Id);
    public readonly Table<int, TableHomeOf> Homes = new(content, static row => row.Id);
    public readonly Table<int, ClothingConfig> Clothes = new(content, static row => row.Id);
    public readonly Table<int, PopularityLevel> Popularity = new(content, static row => row.Level);

    public readonly Table<int, TableStore> Packs = new(content, static row => row.Id);
    public readonly Table<int, TableStoreReward> PackContents = new(content, static row => row.Id);
    public readonly Table<int, TreasureChestDropSubList> ChestContents = new(content, static row => row.Id);

    /// <summary>The furniture that an item is.</summary>
    public FreeBuildFurniture? FurnitureOf(int item) => Items[item]?.ItemExtents is [var furniture, ..] ? Furniture[furniture] : null;

    /// <summary>How many fans such an item brings to a home.</summary>
    public int PopularityOf(int item) => FurnitureOf(item)?.Popularity ?? 0;

    /// <summary>The cells that an item covers while it isn't turned.</summary>
    public (int Width, int Depth) SizeOf(int item) =>
        FurnitureOf(item)?.FurnitureSize.Split('*') is [var width, var depth] ? (int.Parse(width), int.Parse(depth)) : throw new InvalidDataException($"Item {item} is no furniture.");

    /// <summary>The cells of every home.</summary>
    public int HomeWidth => Number("home_width", 64);
    public int HomeDepth => Number("home_depth", 42);

    /// <summary>The most hearts that a player can have.</summary>
    public int MostHearts => Number("heart_max_count", 99);

    int Number(string constant, int otherwise) => int.TryParse(Constants[constant]?.Val, out var number) ? number : otherwise;
}

/// <summary>One table, read when it is first asked.</summary>
sealed class Table<TKey, TRow>(string? content, Func<TRow, TKey> key) where TKey : notnull where TRow : class, IMessage<TRow>, new()
{
    const uint RowTag = 6 << 3 | 2;

    static readonly MessageParser<TRow> Row = new MessageParser<TRow>(static () => new()).WithDiscardUnknownFields(true);

    readonly Lazy<Dictionary<TKey, TRow>> rows = new(() => Read(content, key));

    public TRow? this[TKey key] => rows.Value.GetValueOrDefault(key);

    public IReadOnlyCollection<TRow> Rows => rows.Value.Values;

    static Dictionary<TKey, TRow> Read(string? content, Func<TRow, TKey> key)
    {
        var rows = new Dictionary<TKey, TRow>();
        var file = Path.Combine(content ?? "", "tables", typeof(TRow).Name + ".bytes");
        if (content is null || !File.Exists(file)) return rows;   // a table without rows has no file
        try
        {
            var input = new CodedInputStream(File.ReadAllBytes(file));
            for (var tag = input.ReadTag(); tag != 0; tag = input.ReadTag())
            {
                if (tag != RowTag) input.SkipLastField();
                else if (Row.ParseFrom(input.ReadBytes()) is var row) rows[key(row)] = row;
            }
            return rows;
        }
        catch (InvalidProtocolBufferException damage)
        {
            throw new InvalidDataException($"{file} is damaged. Build or install the game anew. {damage.Message}");   // the other one passes for a player who has gone
        }
    }
}
