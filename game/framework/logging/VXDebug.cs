/// <summary>The game's way to the engine log. By convention a message begins with the class and method in square brackets.</summary>
public static class VXDebug
{
    /// <param name="context">Taken for the callers' convenience; entries carry none.</param>
    public static void Log(object message, Living? context = null) => Engine.Log.Info(message.ToString()!);

    /// <inheritdoc cref="Log"/>
    public static void LogWarning(object message, Living? context = null) => Engine.Log.Warning(message.ToString()!);

    /// <inheritdoc cref="Log"/>
    public static void LogError(object message, Living? context = null) => Engine.Log.Error(message.ToString()!);

    public static void LogException(Exception exception) => LogErrorFormat("{0}\n{1}", exception.Message, exception.StackTrace);

    public static void LogFormat(string format, params object?[] args) => Log(string.Format(format, args));

    public static void LogWarningFormat(string format, params object?[] args) => LogWarning(string.Format(format, args));

    public static void LogErrorFormat(string format, params object?[] args) => LogError(string.Format(format, args));

    /// <summary>States what the caller relies on; it is not tested.</summary>
    public static void Assert(bool condition, string message) { }
}
