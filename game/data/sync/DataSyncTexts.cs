/*
 * Builds plain strings from the sync state it is handed and keeps nothing itself; fields are found
 * by reflection, so a public field added to DataSyncMeta shows up in the dump unasked.
 */
using System.Text;

/// <summary>What the synchronisation tells developers.</summary>
static class DataSyncTexts
{
    public static string Dump(DataSyncMeta meta, int waiting)
    {
        var text = new StringBuilder("本地离线数据：\n");
        foreach (var field in typeof(DataSyncMeta).GetFields()) text.Append($"{field.Name}: {Value(field.GetValue(meta))}\n");
        return text.Append($"本地离线数据条数：{waiting}").ToString();

        // The runtime type alone decides the format: uint is read as Unix seconds, long as ticks.
        string Value(object? value) => value switch
        {
            null => "null",
            uint seconds => $"[{seconds}]{TimeUtil.UniversalTimeFromUnixTime(seconds):u}[本地时间]{TimeUtil.FormatTime(seconds)}",
            long ticks => $"[{ticks}]{TimeUtil.DateTime(ticks):u}[本地时间]{TimeUtil.LocalTime(ticks):yyyy-MM-dd HH:mm:ss}",
            _ => value.ToString()!,
        };
    }

    public static string Reasons(List<string> reasons) =>
        string.Concat(Enumerable.Reverse(reasons).Select(static reason => $"[{TimeUtil.LocalTime(TimeUtil.Now.Ticks):yyyy-MM-dd HH:mm:ss}]{reason}\n"));

    /// <summary>
    /// One shared bit is enough to list a reason: 2 gives "SyncIdZeror, ServerIsNewer, ", and
    /// Clear, being 0, never appears.
    /// </summary>
    public static string Describe(int updateData) =>
        string.Concat(Enum.GetValues<kUpdateDataReason>().Where(reason => (updateData & (int)reason) != 0).Select(static reason => $"{reason}, "));
}
