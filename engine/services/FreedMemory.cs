using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Lets the C library give freed memory back to the system at once. By itself that of Linux keeps what large pictures leave: a fifth of all that the game takes.</summary>
static partial class FreedMemory
{
    const int MapThreshold = -3;   // M_MMAP_THRESHOLD in malloc.h
    const int Large = 1 << 20;

    /// <summary>For what is allocated from now on, so it comes first.</summary>
    public static void GiveBack()
    {
        if (!OperatingSystem.IsLinux()) return;
        try
        {
            _ = SetOption(MapThreshold, Large);
        }
        catch (EntryPointNotFoundException)
        {
            // Other C libraries of Linux give it back anyway.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
