using coremsg;
using QmNativeCore;
using Vxf.IO;
using Wire;

namespace QmNativeImport;

/// <summary>Plays a recorded match again: its commands, each as long after the first as it was then.</summary>
public sealed class ReplayService : TSingleton<ReplayService>
{
    public const string Folder = "Record/";

    CoreMultiMsg recordMsgs = new();
    Context? context;

    /// <summary>A replay runs. Only the board of its own context ticks through it: see <see cref="IsPlaying(Context)"/>.</summary>
    public bool isStart { get; private set; }

    public bool IsPlaying() => isStart;

    public bool IsPlaying(Context on) => isStart && context == on;

    /// <param name="fileName">A file in the folder "Record" of the working folder, or else of the game's own folder.</param>
    /// <param name="autoPlay">Start at once.</param>
    public void PlayRecord(string fileName, bool autoPlay, Context ctx)
    {
        context = ctx;
        recordMsgs = Codec.Decode<CoreMultiMsg>(File.ReadAllBytes(Find(fileName)));
        if (autoPlay) StartPlay();
    }

    static string Find(string fileName)
    {
        if (Path.GetFileName(fileName) != fileName || fileName is "" or "." or "..") throw new ArgumentException($"'{fileName}' is no name of a record: it must lie directly in \"{Folder}\".");
        var near = Path.Combine(Folder, fileName);
        return File.Exists(near) ? near : Path.Combine(FileService.RootPath, Folder, fileName);
    }

    /// <summary>Queues all commands of the record, moved so that the first falls on the context's present tick.</summary>
    public void StartPlay()
    {
        if (context is null) return;
        var tickDelta = recordMsgs.msgs is [var first, ..] ? context.GetCurrentTick() - TickOf(first).tick : 0;
        isStart = true;
        foreach (var message in recordMsgs.msgs)
        {
            TickOf(message).tick += tickDelta;
            if (message.body?.start_req is { } start) (context.CurrentLevelId, context.UsedB) = (start.map_id, start.useB);
            context.SendCmd(message);
        }
    }

    static MsgHead TickOf(CoreMsg message) => message.head ?? throw new InvalidDataException("A command of the record doesn't say when it was given.");

    public void Tick(int count)
    {
        if (isStart) context!.Tick(false, count);
    }

    /// <summary>The context has stopped, or its board is gone: a replay on it is over.</summary>
    public void End(Context played)
    {
        if (context == played) (isStart, context) = (false, null);
    }
}
