namespace Engine;

/// <summary>The text that people copy and paste. Without a window it stays within the program.</summary>
public static class Clipboard
{
    static string kept = "";
    static Func<string> read = static () => kept;
    static Action<string> write = static text => kept = text;

    public static string Text
    {
        get => read();
        set => write(value);
    }

    /// <summary>The host of the window hands in the system's clipboard.</summary>
    public static void Use(Func<string> reader, Action<string> writer) => (read, write) = (reader, writer);
}
