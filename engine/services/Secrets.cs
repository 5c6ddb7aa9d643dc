namespace Engine;

/// <summary>Keeps what proves who somebody is, such as tokens, where the desktop keeps passwords.</summary>
/// <remarks>Where there is no such place, and in programs without a window, secrets last as long as the program. They never stand in a plain file.</remarks>
public static class Secrets
{
    static readonly Dictionary<string, string> Known = [];
    static Task lastWork = Task.CompletedTask;

    static Secrets() => World.Renewed += Known.Clear;

    static ISecretStore? Store { get; set; }

    /// <summary>A person plays: from now on secrets go to the desktop's own place for them.</summary>
    internal static void Open() => Store = OperatingSystem.IsWindows() ? new WindowsSecrets() : OperatingSystem.IsLinux() ? new KeyringSecrets() : null;

    /// <summary>Empty when there is none.</summary>
    public static async Task<string> Read(string name)
    {
        if (Known.TryGetValue(name, out var secret) || Store is not { } store) return secret ?? "";
        return await Work(() => store.Read(name)) ?? "";
    }

    public static void Write(string name, string secret)
    {
        Known[name] = secret;
        if (Store is { } store) Work<object?>(() => { store.Write(name, secret); return null; });
    }

    /// <summary>One after the other, beside the game: the desktop may ask its user first.</summary>
    static Task<T?> Work<T>(Func<T?> work)
    {
        var next = lastWork.ContinueWith(_ =>
        {
            try
            {
                return work();
            }
            catch (Exception failure)
            {
                Log.Warning($"Secrets last only until the program ends: {failure.Message}");
                return default;
            }
        }, TaskScheduler.Default);
        lastWork = next;
        return next;
    }
}
