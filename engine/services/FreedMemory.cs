using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Lets the C library give freed memory back to the system. By itself that of Linux keeps it: a fifth of all that the game takes.</summary>
public static partial class FreedMemory
{
    const int MapThreshold = -3;   // M_MMAP_THRESHOLD in malloc.h
    const int Large = 1 << 20;

    /// <summary>What large pictures leave goes back at once. For what is allocated from now on, so it comes first.</summary>
    internal static void GiveBack() => Ask(static () => SetOption(MapThreshold, Large));

    /// <summary>Also what lies between things that stay. Other threads may have to wait some milliseconds for new memory meanwhile.</summary>
    public static void GiveBackAll() => Task.Run(GiveBackNow);

    internal static void GiveBackNow() => Ask(static () => Trim(0));

    static void Ask(Func<int> act)
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = act();
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries of Linux give it back anyway.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc", EntryPoint = "malloc_trim")]
    private static partial int Trim(nint kept);
}
