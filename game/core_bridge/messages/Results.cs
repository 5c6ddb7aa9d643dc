/*
 * Holds a match as data. NativeCoreImport writes records of matches to files; ReplayService
 * decodes such a file as a CoreMultiMsg and sends its msgs again in list order.
 */
using Wire;

namespace coremsg;

/// <summary>How a level ended.</summary>
public sealed class ResultData : Extensible
{
    [Tag(1)] public long start_time { get; set; }
    [Tag(2)] public int map_id { get; set; }
    [Tag(3)] public int coin { get; set; }
    [Tag(4)] public bool result { get; set; }
    [Tag(5)] public List<int> cost_items { get; } = [];
    [Tag(6)] public int optional_reward { get; set; }
}

/// <summary>A match on record: its commands and the seed.</summary>
public sealed class CoreMultiMsg : Extensible
{
    /// <summary>
    /// The first entry is the time base of a replay, and an entry without a head makes it throw
    /// InvalidDataException.
    /// </summary>
    [Tag(1)] public List<CoreMsg> msgs { get; } = [];
    [Tag(2)] public ResultData? result { get; set; }
    [Tag(3)] public uint random_seed { get; set; }
    [Tag(4)] public long last_tick { get; set; }
    [Tag(100)] public string client_version { get; set; } = "";
    [Tag(101)] public string resource_version { get; set; } = "";
    [Tag(102)] public string server_build_version { get; set; } = "";
    [Tag(103)] public string server_verify_version { get; set; } = "";
}
