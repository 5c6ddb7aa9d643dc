/// <summary>The time for scripts.</summary>
public static class TimeExport
{
    static Dictionary<string, float> TimeMap => PerWorld<Dictionary<string, float>>.Current;

    public static uint GetCurrentTimestamp() => TimeService.Instance.GetCurrentTimestamp();

    /// <summary>Begins to measure how long something takes.</summary>
    public static void BeginLoadTime(string tag) => TimeMap[tag] = (float)Time.RealNow;

    public static void EndLoadTime(string tag)
    {
        // A tag that never began logs nothing. The start stays in the map, so ending twice
        // measures twice from the same start, until BeginLoadTime overwrites it.
        if (TimeMap.TryGetValue(tag, out var begin)) VXDebug.Log($"加载时间[{tag}]: {(float)Time.RealNow - begin:F4}");
    }

    public static string GetCurTimeToString(long timestamp) => TimeUtil.FormatTime(timestamp);
}
