namespace Engine;

/// <summary>What people copy and paste between programs; without a window the program keeps it to itself.</summary>
public static class Clipboard
{
    static string own = "";

    internal static Func<string?>? Read;
    internal static Action<string>? Write;

    public static string Text
    {
        get => Read is null ? own : Read() ?? "";
        set
        {
            own = value;
            Write?.Invoke(value);
        }
    }
}
