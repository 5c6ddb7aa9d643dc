namespace MatchCore;

/// <summary>A file's bytes on their way from the game to the core.</summary>
public sealed class CoreBuffer
{
    internal byte[] Bytes = [];
}

/// <summary>Fills the buffer with a file of that name. 0 when that is done or the file has no content, else a negative code.</summary>
public delegate int FileReader(CoreBuffer buffer, string fileName, long privData);

/// <summary>The core's face to the game: bytes in, bytes out, and handles instead of objects.</summary>
/// <remarks>No call throws. What goes wrong is logged and answered with a negative number.</remarks>
public static class NativeCore
{
    const int LargestFile = 1 << 28;

    static readonly Lock Gate = new();
    static readonly Dictionary<long, Simulation> Simulations = [];
    static long lastHandle;
    static (FileReader? Read, long PrivData) loader;

    /// <summary>What the last reload has read; null before the first one.</summary>
    internal static volatile CoreTables? Tables;

    /// <summary>The handle of a new simulation, from 1 up.</summary>
    public static long qm_core_context_create_context()
    {
        lock (Gate)
        {
            Simulations.Add(++lastHandle, new Simulation(lastHandle));
            return lastHandle;
        }
    }

    public static void qm_core_destroy_context(long context)
    {
        lock (Gate) Simulations.Remove(context);
    }

    public static int qm_core_context_init(long context) => On(context, static found => found.Initialise());

    public static int qm_core_context_start(long context) => Find(context) is { } found ? (int)found.Start() : (int)CoreResult.InvalidParameter;

    public static int qm_core_context_stop(long context) => On(context, static found => found.Stop());

    /// <summary>The receiver is called during ticks, on their thread. Null removes it.</summary>
    public static int qm_core_context_set_event_handle(long context, EventReceiver? fn, long priv_data) => On(context, found => found.Events = (fn, priv_data));

    public static int qm_core_context_set_state_changed_handle(long context, StateReceiver? fn, long priv_data) => On(context, found => found.States = (fn, priv_data));

    public static int qm_core_context_send_cmd(long context, ReadOnlySpan<byte> message) =>
        Find(context) is { } found ? (int)found.Send(message) : (int)CoreResult.InvalidParameter;

    /// <summary>Runs a number of ticks of 1/60 s.</summary>
    public static int qm_core_context_tick(long context, int times)
    {
        if (Find(context) is not { } found) return (int)CoreResult.InvalidParameter;
        try
        {
            return (int)found.Tick(times);
        }
        catch (Exception failure)
        {
            CoreLog.Write(CoreLogLevel.Fatal, $"a tick failed: {failure}");
            return (int)CoreResult.InvalidParameter;
        }
    }

    public static long qm_core_context_get_tick(long context) => Find(context)?.Ticks ?? 0;

    /// <summary>1 while nothing moves and nothing is still to come.</summary>
    public static int qm_core_context_is_stable(long context) => Find(context) is { IsStable: true } ? 1 : 0;

    /// <summary>The level's result; null while there is none.</summary>
    public static byte[]? qm_core_context_get_result_buffer(long context) => Find(context)?.Result;

    /// <summary>The record of the level; null before one has begun.</summary>
    public static byte[]? qm_core_context_get_record_buffer(long context) => Find(context)?.Record;

    public static void qm_core_log_clear_sinks() => CoreLog.Clear();

    public static void qm_core_log_init(string prefix) => CoreLog.Start(prefix);

    public static void qm_core_log_add_sink(int low_level, int high_level, LogWriter fn, long priv_data) =>
        CoreLog.Add((CoreLogLevel)low_level, (CoreLogLevel)high_level, fn, priv_data);

    public static void qm_core_context_configure_init() => (loader, Tables) = (default, null);

    public static void qm_core_context_configure_set_loader(FileReader fn, long priv_data) => loader = (fn, priv_data);

    /// <summary>Reads all tables through the loader. Above 0 when the core has what it needs.</summary>
    public static int qm_core_context_configure_reload_all()
    {
        try
        {
            if (CoreTables.Load(ReadFile) is not { } read) return (int)CoreResult.ConfigurationNotFound;
            Tables = read;
            return 1;
        }
        catch (Exception failure)
        {
            CoreLog.Write(CoreLogLevel.Error, $"the configuration cannot be read: {failure.Message}");
            return (int)CoreResult.ConfigurationNotFound;
        }
    }

    static byte[] ReadFile(string name)
    {
        var buffer = new CoreBuffer();
        var answer = loader.Read?.Invoke(buffer, name, loader.PrivData) ?? -1;
        if (answer < 0) CoreLog.Write(CoreLogLevel.Warning, $"'{name}' cannot be read ({answer})");
        return answer < 0 ? [] : buffer.Bytes;
    }

    /// <summary>Makes room in the buffer of a file; null when the size is impossible.</summary>
    public static byte[]? qm_core_context_configure_resize(CoreBuffer input, int sz) => sz is < 0 or > LargestFile ? null : input.Bytes = new byte[sz];

    public static void qm_core_context_configure_memcpy(byte[] output, ReadOnlySpan<byte> src, int sz)
    {
        if (sz >= 0 && sz <= Math.Min(src.Length, output.Length)) src[..sz].CopyTo(output);
        else CoreLog.Write(CoreLogLevel.Error, $"{sz} of {src.Length} bytes cannot be copied to {output.Length}");
    }

    static Simulation? Find(long context)
    {
        lock (Gate) return Simulations.GetValueOrDefault(context);
    }

    static int On(long context, Action<Simulation> act)
    {
        if (Find(context) is not { } found) return (int)CoreResult.InvalidParameter;
        act(found);
        return (int)CoreResult.Success;
    }
}
