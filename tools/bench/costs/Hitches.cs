using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using Engine;

namespace Bench;

/// <summary>Plays the first minutes as a new player does, and names the frames that would be seen to hang with what they did.</summary>
/// <remarks>What counts is the work of the main thread and its waits for other threads, without what a graphics card does: other programs on the machine hardly change it.</remarks>
static partial class Hitches
{
    const double Bar = 16;   // ms
    const int Named = 12;    // frames
    const int Looks = 12;    // presses after each thing that was done

    /// <summary>What the garden's buttons open, by the names of their scripts.</summary>
    static readonly (string What, string Script)[] Buttons =
    [
        ("the tasks", "tasks"), ("the settings", "settings"), ("the map of gardens", "gardens"), ("the shop", "shop"),
        ("the hearts", "hearts"), ("to the wardrobe", "wardrobe"), ("the fame", "fame"), ("the fame again", "fame"),
    ];

    static readonly List<Frame> frames = [];
    static readonly List<string> said = [];
    static Presses? presses;

    /// <param name="minutes">How long the player goes on as most people do, also looking into whatever there is.</param>
    [Word("hitches", Purpose.Always, "which frames hang on the first ways through the game, and what they did; with a number also in so many minutes of usual play")]
    public static void Measure(int minutes = 0)
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-hitches-").FullName;
        SilentCard.UseAtBestQuality();
        Road.BeginAtTitle();
        Person.WaitUntil("the title is there", static () => Person.Sees("Play"));
        Person.Wait(0.1f);   // its first pictures follow nothing that could hang
        Watch();
        Go("the title", static () => Person.Wait(3));
        Go("\"Play\" to the first scene", static () => { Person.Click("Play"); Road.WaitFor("Garden"); Person.Wait(1); });
        Go("skipping the first scene", static () => { GameCinematicExport.SkipMainToFrameEnd(); Person.Wait(3); });
        Go("to the first level", static () => { Run("require('level').play(1, {})"); Road.WaitFor("Battle"); Person.Wait(7); });   // with what is tidied up after an arrival
        Go("back to the garden", static () => { Run("require('loading').go('Garden')"); Road.WaitFor("Garden"); Person.Wait(2); });
        Go("the road of levels", static () => { Run("shown = require('map') shown:open()"); Person.Wait(2); Run("shown:close()"); Person.Wait(1); });
        foreach (var (what, opened) in Buttons) Go(what, () => LookInto(opened));
        Go("to the home", static () => { Run("require('loading').go('Home')"); Road.WaitFor("Home"); Person.Wait(2); });
        if (minutes > 0) PlayOn(minutes);

        Console.WriteLine("The longest frame on the way, with all that the main thread does and waits for");
        foreach (var way in frames.GroupBy(static frame => frame.Doing)) Bars.TellPublished(way.Key, way.Max(static frame => frame.Took), "ms", Bar);
        foreach (var frame in frames.Where(static frame => frame.Took > Bar).OrderByDescending(static frame => frame.Took).Take(Named)) Console.WriteLine($"    {frame}");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);
    }

    static void Go(string way, Action go)
    {
        UsualPlay.Doing = way;
        go();
    }

    /// <summary>Within a frame, as what a press does.</summary>
    static void Run(string script) => SynchronizationContext.Current!.Post(_ => Road.Run(script), null);

    static void PlayOn(int minutes)
    {
        Road.ComeBack();
        using var presses = Hitches.presses = new Presses();
        var end = Time.Now + minutes * 60;
        foreach (var (what, play) in UsualPlay.Turns())
        {
            UsualPlay.Do(what, play);
            UsualPlay.LookAround(presses, Looks);
            if (Time.Now > end) return;
        }
    }

    static void LookInto(string script)
    {
        Run($"shown = require('{script}') if shown.enter then shown.enter() else shown:open() end");
        Person.Wait(2);
        Road.ComeBack();
        Person.Wait(1);
    }

    /// <summary>Takes the time at each moment of a frame. It begins with the end of the one before: what happens between them holds up the next picture, too.</summary>
    static void Watch()
    {
        Log.Written += static (_, text) => said.Add(text.Split('\n')[0]);
        var (start, begun, updated, laidOut, drawn) = (Now.Take(), default(Now), default(Now), default(Now), default(Now));
        World.Current.Each(FrameMoment.Input, () => begun = Now.Take());
        World.Current.Each(FrameMoment.Animation, () => updated = Now.Take());
        World.Current.Each(FrameMoment.Layout, () => laidOut = Now.Take());
        World.Current.Each(FrameMoment.Drawing, () => drawn = Now.Take());
        World.Current.Each(FrameMoment.End, () =>
        {
            var end = Now.Take();
            var waited = laidOut.Waited - begun.Waited;   // earlier ones are the bot's, later ones for the card
            frames.Add(new Frame(
                UsualPlay.Doing, presses?.Last ?? "", Time.Frame,
                Took: end.Worked - start.Worked + waited,
                Updates: updated.Worked - start.Worked,
                Layout: laidOut.Worked - updated.Worked,
                Drawing: drawn.Worked - laidOut.Worked,
                Waited: waited,
                Compiled: end.Compiled - start.Compiled,
                Methods: end.Methods - start.Methods,
                Paused: end.Paused - start.Paused,
                Bytes: end.Bytes - start.Bytes,
                Said: string.Join(" | ", said.TakeLast(3))));
            said.Clear();
            Thread.Sleep(8);   // other threads get as much time as with a player
            start = Now.Take();
        });
    }

    readonly record struct Frame(
        string Doing, string Pressed, int Number, double Took, double Updates, double Layout, double Drawing, double Waited,
        double Compiled, long Methods, double Paused, long Bytes, string Said)
    {
        public override string ToString() =>
            $"{Took:0} ms in frame {Number}, {Doing}{(Pressed == "" ? "" : $", last pressed {Pressed}")}: "
            + $"updates {Updates:0}, layout {Layout:0}, drawing {Drawing:0}, waiting {Waited:0}; "
            + $"of it compiling {Methods} methods {Compiled:0}, collecting {Paused:0}; "
            + $"{Bytes / 1e6:0.0} MB allocated{(Said == "" ? "" : $"; the log says: {Said}")}";
    }

    /// <summary>What the main thread has done so far, in milliseconds.</summary>
    readonly record struct Now(double Worked, double Waited, double Compiled, long Methods, double Paused, long Bytes)
    {
        public static Now Take()
        {
            var worked = WorkOfThread();
            return new(
                worked,
                Waited: Stopwatch.GetElapsedTime(0).TotalMilliseconds - HeldUp() - worked,
                Compiled: JitInfo.GetCompilationTime(currentThread: true).TotalMilliseconds,
                Methods: JitInfo.GetCompiledMethodCount(currentThread: true),
                Paused: GC.GetTotalPauseDuration().TotalMilliseconds,
                Bytes: GC.GetAllocatedBytesForCurrentThread());
        }
    }

    static double WorkOfThread()
    {
        const int ofThread = 3;   // CLOCK_THREAD_CPUTIME_ID of Linux
        if (!OperatingSystem.IsLinux()) return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
        _ = ReadClock(ofThread, out var time);
        return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
    }

    /// <summary>How long other programs have kept the thread from its processor.</summary>
    static double HeldUp() => OperatingSystem.IsLinux() ? long.Parse(File.ReadAllText("/proc/thread-self/schedstat").Split(' ')[1]) / 1e6 : 0;

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment time);

    readonly record struct Moment(long Seconds, long Nanoseconds);
}
