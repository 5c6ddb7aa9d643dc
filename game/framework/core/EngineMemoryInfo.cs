/// <summary>How much memory the device has, and whether the game should hold less in it.</summary>
public static class EngineMemoryInfo
{
    const int LOW_MEM_LIMIT = 1500;
    const int CACHE_COUNT_MEM_LIMIT = 2500;

    /// <summary>In megabytes.</summary>
    public static long GetTotalMemory() => Device.Memory;

    public static bool IsLowMem => GetTotalMemory() <= LOW_MEM_LIMIT;

    public static bool NeedHalfCacheCount => GetTotalMemory() <= CACHE_COUNT_MEM_LIMIT;
}
