/// <summary>The log of the scripts.</summary>
public static class DebugExport
{
    public enum LogLevel { LOGLEVEL_ERROR, LOGLEVEL_Warning, LOGLEVEL_Info }

    /// <summary>Read and written by the scripts alone.</summary>
    public static LogLevel logLevel
    {
        get => PerWorld<Choice>.Current.Level;
        set => PerWorld<Choice>.Current.Level = value;
    }

    public static void Log(string message) => VXDebug.Log(message);

    public static void LogWarning(string message) => VXDebug.LogWarning(message);

    /// <summary>Never fails, whatever it is given.</summary>
    public static void LogError(string message)
    {
        try
        {
            VXDebug.LogError(message);
        }
        catch (Exception failure)
        {
            VXDebug.LogError(failure);
        }
    }

    public static void ClearLog() => LuaService.Instance.FireEvent("ClearLog");

    /// <summary>Kept for the scripts that call it; log entries are not sent to them.</summary>
    public static void RegisterLog() { }

    sealed class Choice
    {
        public LogLevel Level = LogLevel.LOGLEVEL_Warning;
    }
}
