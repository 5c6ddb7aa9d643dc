namespace Engine;

/// <summary>The running program as the desktop sees it.</summary>
public static class App
{
    /// <summary>The person turned to this program or away from it.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The program went out of sight, or came back.</summary>
    public static event Action<bool>? PauseChanged;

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

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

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
}
