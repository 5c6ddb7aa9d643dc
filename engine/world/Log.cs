namespace Engine;

public enum LogLevel { Info, Warning, Error }

/// <summary>The engine log. Every line goes to the console and to whoever listens.</summary>
public static class Log
{
    public static event Action<LogLevel, string>? Written;

    /// <summary>Whether lines also go to the console; tests turn it off.</summary>
    public static bool ToConsole { get; set; } = true;

    public static void Info(string text) => Write(LogLevel.Info, text);
    public static void Warning(string text) => Write(LogLevel.Warning, text);
    public static void Error(string text) => Write(LogLevel.Error, text);

    public static void Exception(Exception failure, Living? source = null) =>
        Error(source is null ? failure.ToString() : $"{source}: {failure}");

    static void Write(LogLevel level, string text)
    {
        if (ToConsole) (level == LogLevel.Info ? Console.Out : Console.Error).WriteLine(text);
        Written?.Invoke(level, text);
    }
}
