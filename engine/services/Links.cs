using SDL;

namespace Engine;

/// <summary>Opens addresses in the player's browser or mail program.</summary>
public static class Links
{
    /// <summary>What opens an address; a test puts its own here.</summary>
    public static Func<Uri, bool> Opener { get; set; } = static address => SDL3.SDL_OpenURL(address.AbsoluteUri);

    /// <summary>False when nothing opened. Servers name addresses too, so nothing but web and mail is opened: the system runs files.</summary>
    public static bool Open(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && address.Scheme is "http" or "https" or "mailto") return Opener(address);
        Log.Warning($"\"{url}\" is no web or mail address and was not opened.");
        return false;
    }
}
