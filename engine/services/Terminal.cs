using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The terminal that the program was started from.</summary>
public static partial class Terminal
{
    const int OfParent = -1;

    /// <summary>Lets the program speak there. On Windows one with a window has to ask for it, before it says anything; elsewhere it can anyway.</summary>
    public static void Join()
    {
        if (OperatingSystem.IsWindows() && AttachConsole(OfParent)) Console.WriteLine();   // the terminal did not wait, and stands behind its next prompt
    }

    [LibraryImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    private static partial bool AttachConsole(int process);
}
