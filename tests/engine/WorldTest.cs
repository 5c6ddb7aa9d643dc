using Engine.Drawing;
using Engine.Motion;
using Tests.Processes;
using Xunit;

namespace Tests.Engine;

/// <summary>A test that plays in the one world of the process: it gets a fresh one, and no other such test runs beside it.</summary>
[Collection("World")]
public abstract class WorldTest : IDisposable
{
    protected readonly List<string> Errors = [];

    /// <summary>A test holds a thread of the pool. With one core that is the only one, and frames pass faster than others come for what the game does beside them.</summary>
    static WorldTest()
    {
        ThreadPool.GetMinThreads(out var workers, out var ports);
        ThreadPool.SetMinThreads(Math.Max(workers, 4), ports);
    }

    protected WorldTest()
    {
        World.Renew();
        Day.Hour = 10.5f;   // pictures are the same whenever somebody tests
        Folders.Persistent = FreshFolder();
        OwnServer.IsWanted = false;   // frames pass faster than it answers
        Log.Written += Note;
    }

    /// <summary>Runs frames of a sixtieth of a second.</summary>
    protected static void Step(int frames = 1, float seconds = Time.FixedStep)
    {
        for (var i = 0; i < frames; i++) World.Current.Step(seconds);
    }

    static string FreshFolder()
    {
        var folder = Path.Combine(TestProgram.Folder, "persistent");
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        return folder;
    }

    void Note(LogLevel level, string text)
    {
        if (level == LogLevel.Error) Errors.Add(text);
    }

    public virtual void Dispose()
    {
        Log.Written -= Note;
        Screen.Resize(540, 960);   // the next one counts on it
    }
}
