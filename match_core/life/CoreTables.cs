namespace MatchCore;

/// <summary>All that the core reads from files: levels, kinds and timings. A reload replaces it as a whole, so plays under way keep theirs.</summary>
public sealed record CoreTables(IReadOnlyDictionary<int, MapRow> Maps, KindTable Kinds, Timings Timings, BonusPrices Prices, Adaptation Adaptation, ulong Fingerprint)
{
    public static readonly string[] Files = ["MapTable", "PieceTable", .. ConfigRecords.Names];

    /// <summary>Asks for every file by its name. Null when there are no maps or no kinds; any other file may be missing.</summary>
    public static CoreTables? Load(Func<string, byte[]> read)
    {
        var (maps, kinds) = (read("MapTable"), read("PieceTable"));
        if (maps.Length == 0 || kinds.Length == 0) return null;
        var records = new ConfigRecords();
        foreach (var name in ConfigRecords.Names) records.Read(name, read(name));
        return new(MapRow.ReadTable(maps), KindTable.Read(kinds), new Timings(records), new BonusPrices(records), new Adaptation(records), Hash(Hash(14695981039346656037, maps), kinds));
    }

    /// <summary>Tells whether a record was played on the same tables.</summary>
    static ulong Hash(ulong hash, ReadOnlySpan<byte> bytes)
    {
        foreach (var next in bytes) hash = (hash ^ next) * 1099511628211;
        return hash;
    }
}
