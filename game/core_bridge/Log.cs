using MatchCore;

namespace QmNativeCore;

/// <summary>The match core's own log lines. They may come on any thread.</summary>
public static class Log
{
    public enum Level
    {
        LOG_LW_DISABLED, LOG_LW_FATAL, LOG_LW_ERROR, LOG_LW_WARNING, LOG_LW_INFO, LOG_LW_NOTICE, LOG_LW_DEBUG,
    }

    /// <param name="content">A text in UTF-8.</param>
    public delegate void OnWriteFunction(Level level_id, ReadOnlySpan<byte> content, string file_name, uint lineno, string func_name);

    /// <summary>Removes all sinks and sets what every line begins with.</summary>
    public static void Initialize(string prefix)
    {
        NativeCore.qm_core_log_clear_sinks();
        NativeCore.qm_core_log_init(prefix);
    }

    public static void AddCustomSink(OnWriteFunction? fn, Level low_level, Level high_level)
    {
        if (fn is null || high_level < low_level) return;
        NativeCore.qm_core_log_add_sink((int)low_level, (int)high_level, (_, level, content, file, line, member) => fn((Level)level, content, file, line, member), 0);
    }
}
