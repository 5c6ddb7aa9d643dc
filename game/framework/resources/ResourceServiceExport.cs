/// <summary>Lets scripts tidy memory.</summary>
public static class ResourceServiceExport
{
    public static void UnloadUnusedAssets()
    {
        var steps = ResourceService.Instance.UnloadUnusedAssets();
        // Steps the enumerator to its end inside this one call and ignores what it yields, so the
        // script goes on only when no step is left.
        while (steps.MoveNext()) { }
    }

    public static void DirectlyUnloadUnusedAssets() => ResourceService.Instance.DirectlyUnloadUnusedAssetsCoroutine();

    public static void GC() => ResourceService.Instance.GC();
}

/// <summary>Tells scripts on which platform they run, by the numbers that they know.</summary>
public static class PlatformExport
{
    /// <summary>
    /// Scripts receive these bare numbers, so changing one changes what they must compare with.
    /// </summary>
    const int MacPlayer = 1, WindowsPlayer = 2, IPhonePlayer = 8, AndroidPlayer = 11, LinuxPlayer = 13;

    /// <summary>
    /// The first match wins, and a system that fits none of the four tests counts as Linux, 13.
    /// </summary>
    public static int GetRuntimePlatform() =>
        OperatingSystem.IsAndroid() ? AndroidPlayer
        : OperatingSystem.IsIOS() ? IPhonePlayer
        : OperatingSystem.IsWindows() ? WindowsPlayer
        : OperatingSystem.IsMacOS() ? MacPlayer
        : LinuxPlayer;

    public static bool IsAndroidOrIPhonePlayer() => GetRuntimePlatform() is AndroidPlayer or IPhonePlayer;
}
