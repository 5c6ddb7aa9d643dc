using System.Collections.Concurrent;
using System.Text;
using coremsg;
using Engine.Content;
using MatchCore;
using QmCore.Data;
using QmNativeCore.Data;
using VX.Core.QmCore.Data;
using VX.Core.QmNativeImport.ProtoPool;
using Wire;

namespace QmNativeCore;

/// <summary>Brings the match core up with the game's tables, and holds the simulation of the main board.</summary>
public static partial class NativeCoreImport
{
    static readonly ConcurrentQueue<LogContext> LogContextList = new();
    static Task reading = Task.CompletedTask;
    static volatile bool _isInit;

    /// <summary>The simulation of the level and tutorial boards. Any other board makes its own and disposes it.</summary>
    public static Context Context { get; private set; } = new();

    static NativeCoreImport() => World.Renewed += static () =>
    {
        reading.Wait();
        Context.Dispose();
        LogContextList.Clear();
        (Context, _isInit) = (new Context(), false);
    };

    public static bool IsBeginning => !reading.IsCompleted;

    /// <summary>Lets the core read the game's tables. What fails is tried again by the next call.</summary>
    public static void Init()
    {
        QmTableConst.InitLoader(Loader);
        Begin();
        reading.Wait();
    }

    /// <summary>The same beside the game, since only levels need it. They wait until it is no longer <see cref="IsBeginning"/>.</summary>
    public static void Begin()
    {
        if (_isInit || IsBeginning) return;
        Log.Initialize("[Log %L][%F %T.%f][%k:%n]: ");
        Log.AddCustomSink(static (level, content, _, _, _) => LogContextList.Enqueue(new(level, "Core " + Encoding.UTF8.GetString(content))),
            Log.Level.LOG_LW_FATAL, Log.Level.LOG_LW_DEBUG);

        var pools = QmProtoPoolService.Instance;
        var files = CoreTables.Files.ToDictionary(static name => name, QmTableConst.ReadFile);   // assets are for the main thread
        Configure.OnReadFile = (string name, out byte[]? data) =>
        {
            data = files.GetValueOrDefault(name);
            return 0;
        };
        reading = Task.Run(() =>
        {
            pools.Init();
            Configure.Initilaze();
            var result = Configure.ReloadAll();
            _isInit = result > 0;
            if (!_isInit) VXDebug.LogErrorFormat("[NativeCoreImport][Init]the match core cannot read its tables ({0}); no level can be played", result);
            QmConfig.Prepare();
            Codec.Prepare(typeof(CoreMsg));
            Codec.Prepare(typeof(MsgBody));   // the first one goes out as a level begins
        });
    }

    /// <summary>The bytes of a table file out of the game's content.</summary>
    public static byte[] Loader(string path) => ResourceService.Instance.GetResourceLoader(ResourceType.DataTable)?.Load(path) is DataFile file
        ? file.Bytes : throw new FileNotFoundException($"The content has no {path}, or the resources aren't ready.");

    /// <summary>An empty command: whoever sends it sets one member of its body.</summary>
    public static CoreMsg CreateCoreMsg() => new() { body = new() };

    /// <summary>Cells out of a number in ten-thousandths of a cell.</summary>
    public static float Convert2Float(int num) => num / 10000f;

    /// <summary>Passes the core's log lines on. They are kept until a tick, since the core writes them on any thread.</summary>
    public static void FlushFrameLog()
    {
        while (LogContextList.TryDequeue(out var line)) HandleLogContext(line);
    }

    public static void HandleLogContext(LogContext line)
    {
        Action<object, Living?> write = line.level_id switch
        {
            Log.Level.LOG_LW_FATAL or Log.Level.LOG_LW_ERROR => VXDebug.LogError,
            Log.Level.LOG_LW_WARNING or Log.Level.LOG_LW_DEBUG => VXDebug.LogWarning,
            _ => VXDebug.Log,
        };
        write(line.content, null);
    }

    public readonly record struct LogContext(Log.Level level_id, string content);
}
