using System.ComponentModel;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>The running program as the desktop sees it.</summary>
public static partial class App
{
    /// <summary>The person turned to this program or away from it.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The program went out of sight, or came back.</summary>
    public static event Action<bool>? PauseChanged;

    /// <summary>The person closes the window. Whoever cancels that asks them first, and calls <see cref="Quit"/> for the answer.</summary>
    public static event Action<CancelEventArgs>? Closing;

#if DEBUG
    const bool Debugs = true;
#else
    const bool Debugs = false;
#endif

    /// <summary>This build is for developers: it tells more, and heeds their switches.</summary>
    public static bool IsDevelopment => Debugs;

    public static bool IsFocused { get; private set; } = true;
    public static bool IsPaused { get; private set; }
    public static bool IsQuitting { get; internal set; }

    /// <summary>The world ends after this frame, and another one begins as the program's first did.</summary>
    public static bool IsBeginningAnew { get; internal set; }

    /// <summary>Why the program can't go on; empty while it can.</summary>
    internal static string Failure { get; set; } = "";

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Called by the host, and by tests that play a person who closes the window. Tells whether the program ends.</summary>
    public static bool Close()
    {
        var closing = new CancelEventArgs();
        Closing.Tell(null, closing);
        if (!closing.Cancel) Quit();
        return !closing.Cancel;
    }

    public static void BeginAnew() => IsBeginningAnew = true;

    /// <summary>Ends the program after this frame, and lets whoever runs it tell why.</summary>
    public static void GiveUp(string why)
    {
        if (IsQuitting) return;   // what ends may break off a lot
        Failure = why;
        Quit();
    }

    /// <summary>Tells why the program can't run: at the terminal, and in a box to whoever started it without one.</summary>
    public static unsafe void Apologize(string title, string message)
    {
        Console.Error.WriteLine(message);
        try
        {
            SDL3.SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);
        }
        catch (DllNotFoundException)
        {
            if (OperatingSystem.IsWindows()) ShowSystemBox(0, message, title, SystemError);   // started inside a ZIP file, the program is alone
        }
    }

    /// <summary>Called by the host, and by tests that play a person who looks elsewhere.</summary>
    public static void SetFocus(bool focused)
    {
        if (IsFocused == focused) return;
        IsFocused = focused;
        FocusChanged.Tell(null, focused);
    }

    public static void SetPause(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        PauseChanged.Tell(null, paused);
    }

    const uint SystemError = 0x10;   // the icon

    [LibraryImport("user32", EntryPoint = "MessageBoxW", StringMarshalling = StringMarshalling.Utf16)]
    private static partial int ShowSystemBox(nint owner, string text, string title, uint kind);
}
