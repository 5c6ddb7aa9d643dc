namespace Engine;

/// <summary>The running program as the desktop sees it.</summary>
public static class App
{
    static readonly string[] WebSchemes = [Uri.UriSchemeHttps, Uri.UriSchemeHttp, Uri.UriSchemeMailto];

    /// <summary>The person turned to this program or away from it.</summary>
    public static event Action<bool>? FocusChanged;

    /// <summary>The program went out of sight, or came back.</summary>
    public static event Action<bool>? PauseChanged;

    /// <summary>An address was handed to the browser; without a window this event is all that happens.</summary>
    public static event Action<string>? UrlOpened;

    /// <summary>Set by a window, which can reach the desktop.</summary>
    internal static Action<string>? Browser;

    public static bool IsFocused { get; private set; } = true;
    public static bool IsPaused { get; private set; }
    public static bool IsQuitting { get; internal set; }

    /// <summary>Ends the program after this frame.</summary>
    public static void Quit() => IsQuitting = true;

    /// <summary>Opens a web or mail address in the person's own program for it; anything else, such as a local file, is refused.</summary>
    public static bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || !WebSchemes.Contains(address.Scheme))
        {
            Log.Warning($"\"{url}\" is no web address and isn't opened.");
            return false;
        }
        Browser?.Invoke(address.AbsoluteUri);
        UrlOpened?.Invoke(url);
        return true;
    }

    /// <summary>Called by the host, and by tests that play a person who looks elsewhere.</summary>
    public static void SetFocus(bool focused)
    {
        if (IsFocused == focused) return;
        IsFocused = focused;
        FocusChanged?.Invoke(focused);
    }

    public static void SetPause(bool paused)
    {
        if (IsPaused == paused) return;
        IsPaused = paused;
        PauseChanged?.Invoke(paused);
    }
}
