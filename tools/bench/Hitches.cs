using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using Engine;

namespace Bench;

/// <summary>Plays the first minutes as a new player does, and names the frames that would be seen to hang with what they did.</summary>
/// <remarks>What counts is the work of the main thread, without what a graphics card does: other programs on the machine hardly change it.</remarks>
static partial class Hitches
{
    const double Bar = 16;   // ms
    const int Named = 12;

    /// <summary>What the garden's buttons open, by the names of their scripts.</summary>
    static readonly (string What, string Script)[] Buttons =
    [
        ("the tasks", "tasks"), ("the settings", "settings"), ("the map of gardens", "gardens"), ("the shop", "shop"), ("the hearts", "hearts"), ("to the wardrobe", "wardrobe"),
    ];

    static readonly List<Frame> frames = [];
    static readonly List<string> said = [];
    static string doing = "";

    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        SilentCard.Use();
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-hitches-").FullName;
        Road.BeginAtTitle();
        Person.WaitUntil("the title is there", static () => Person.Sees("Play"));
        Pass(0.1f);   // its first pictures follow nothing that could hang
        Watch();
        Do("the title", static () => Pass(3));
        Do("\"Play\" to the first scene", static () => { Person.Click("Play"); Until("Garden"); Pass(1); });
        Do("skipping the first scene", static () => { GameCinematicExport.SkipMainToFrameEnd(); Pass(3); });
        Do("to the first level", static () => { Road.Run("require('level').play(1, {})"); Until("Battle"); Pass(7); });   // with what is tidied up after an arrival
        Do("back to the garden", static () => { Road.Run("require('loading').go('Garden')"); Until("Garden"); Pass(2); });
        Do("the road of levels", static () => { Road.Run("shown = require('map') shown:open()"); Pass(2); Road.Run("shown:close()"); Pass(1); });
        foreach (var (what, opened) in Buttons) Do(what, () => { Road.Run($"shown = require('{opened}') if shown.enter then shown.enter() else shown:open() end"); Pass(2); Road.ComeBack(); Pass(1); });
        Do("to the home", static () => { Road.Run("require('loading').go('Home')"); Until("Home"); Pass(2); });

        Console.WriteLine("The longest frame on the way, as work of the main thread");
        foreach (var way in frames.GroupBy(static frame => frame.Doing)) Bars.TellPublished(way.Key, way.Max(static frame => frame.Took), "ms", Bar);
        foreach (var frame in frames.Where(static frame => frame.Took > Bar).OrderByDescending(static frame => frame.Took).Take(Named)) Console.WriteLine($"    {frame}");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    static void Do(string what, Action act)
    {
        doing = what;
        act();
    }

    static void Until(string place) => Person.WaitUntil($"the player is at \"{place}\"", () =>
    {
        Thread.Sleep(8);   // other threads get as much time as with a player
        return LevelManager.Instance.currentProcedureName() == place && !LevelManager.Instance.InSwitching;
    });

    static void Pass(float seconds)
    {
        for (var end = Time.Now + seconds; Time.Now < end; Thread.Sleep(8)) Person.Wait(Time.FixedStep);
    }

    /// <summary>Takes the time at each moment of a frame. It begins with the end of the one before: what happens between them holds up the next picture, too.</summary>
    static void Watch()
    {
        Log.Written += static (_, text) => said.Add(text.Split('\n')[0]);
        var (start, updated, laidOut, drawn) = (Now.Take(), default(Now), default(Now), default(Now));
        World.Current.Each(FrameMoment.Animation, () => updated = Now.Take());
        World.Current.Each(FrameMoment.Layout, () => laidOut = Now.Take());
        World.Current.Each(FrameMoment.Drawing, () => drawn = Now.Take());
        World.Current.Each(FrameMoment.End, () =>
        {
            var end = Now.Take();
            frames.Add(new Frame(doing, Time.Frame, end.Worked - start.Worked, updated.Worked - start.Worked, laidOut.Worked - updated.Worked, drawn.Worked - laidOut.Worked,
                end.Compiled - start.Compiled, end.Methods - start.Methods, end.Paused - start.Paused, end.Bytes - start.Bytes, string.Join(" | ", said.TakeLast(3))));
            said.Clear();
            start = Now.Take();
        });
    }

    readonly record struct Frame(string Doing, int Number, double Took, double Updates, double Layout, double Drawing, double Compiled, long Methods, double Paused, long Bytes, string Said)
    {
        public override string ToString() =>
            $"{Took:0} ms in frame {Number}, {Doing}: updates {Updates:0}, layout {Layout:0}, drawing {Drawing:0}; of it compiling {Methods} methods {Compiled:0}, collecting {Paused:0}; {Bytes / 1e6:0.0} MB allocated{(Said == "" ? "" : $"; the log says: {Said}")}";
    }

    /// <summary>What the main thread has done so far, in milliseconds.</summary>
    readonly record struct Now(double Worked, double Compiled, long Methods, double Paused, long Bytes)
    {
        public static Now Take() => new(WorkOfThread(), JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds, JitInfo.GetCompiledMethodCount(currentThread: true),
            GC.GetTotalPauseDuration().TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread());
    }

    static double WorkOfThread()
    {
        const int ofThread = 3;   // CLOCK_THREAD_CPUTIME_ID of Linux
        if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
        _ = ReadClock(ofThread, out var time);
        return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment time);

    readonly record struct Moment(long Seconds, long Nanoseconds);
}
