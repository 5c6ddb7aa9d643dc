/*
 * Leads an offscreen player through the gardens and the home, and prints times, draw counts and
 * allocations beside their bars, which nothing here enforces. Way times two of the arrivals;
 * MeasureFrames takes the frames of whatever place is loaded, so the place must be ready before it
 * is called. Both lean on Step, which moves the whole world on by one fixed step. MeasureFrames
 * replaces the shared Card.Current for a while and puts it back, and leaves Screen.Quality at 2
 * and AgentService updating.
 */
using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Motion;
using Engine.Navigation;

namespace Bench;

/// <summary>Measures the gardens as they are played: the way into the first one, and frames of each with all who live there on their feet.</summary>
static class Gardens
{
    public const string Argument = "garden";

    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        // What earlier runs saved has to go before the title comes up, or the way in would not be
        // that of a new player.
        if (Directory.Exists(Folders.Persistent)) Directory.Delete(Folders.Persistent, recursive: true);
        (OwnServer.IsWanted, Assets.Steady) = (false, true);   // frames pass faster than files are read
        var card = Card.Current!;
        Console.WriteLine($"The garden at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}");
        Road.BeginAtTitle();   // where nothing was got ready: the player is in a hurry
        Console.WriteLine($"  the first way into it    {Way(static () => Person.Click("Play")),8:0} ms   (bar: 1500)");
        Road.WaitFor("Garden");
        Road.Run("GameCinematicExport.SkipMainToFrameEnd()");
        Person.Wait(3);
        Road.Run("require('level').play(1, {})");
        Road.WaitFor("Battle");
        Console.WriteLine($"  back from a level        {Way(static () => LevelManager.Instance.LoadLevel("Garden")),8:0} ms   (bar: 300)");
        Person.Wait(1);

        MeasureFrames("The first garden");
        StoryReader.FinishAllBefore(0);   // the garden gets everything that it can have
        StoryReader.Go(2);
        Person.Wait(2);
        MeasureFrames("The lake");
        AgentService.Instance.EnableUpdate = true;
        StoryReader.Go(101);
        Person.WaitUntil("the coffee house is full", static () => BusinessAiSystem.Instance.CustomerList.Count >= 5, 180);
        MeasureFrames("The coffee house");
        LevelManager.Instance.LoadLevel("Home");
        // Both conditions count: the place may have changed while the switch still goes on, and
        // furniture is put in only after that.
        Person.WaitUntil("the home is there", static () => !LevelManager.Instance.InSwitching && LevelManager.Instance.IsInHome());
        Furnish();
        MeasureFrames("The home with 200 pieces of furniture");
    }

    static void Furnish()
    {
        const int inRow = 12, pieces = 200, lamp = 9104, flowers = 9105;
        int[] chairs = [9101, 9107];
        var home = new Pb.GameGetBuildingInfoRsp();
        for (var i = 0; i < pieces; i++)
        {
            var (row, place) = Math.DivRem(i, inRow);
            // Piece 195 gives row 16 and place 3, so X is 6 and Y is 32 % 32 = 0. Rows 15 and 16
            // are the 20 flowers; before them every 40th piece is a lamp, five in all, and the
            // other 175 alternate between the two chairs.
            home.Builds.Add(new Pb.BuildingInfo { Index = i + 1, Itemid = row > 14 ? flowers : i % 40 == 0 ? lamp : chairs[i % 2], CoordinateX = place * 2, CoordinateY = row * 2 % 32, ParentIndex = -1, ParentId = -1 });
        }
        var furnished = HomeScene.Instance!.InitScene(home);
        Person.WaitUntil("the home is furnished", () => furnished.IsCompleted);
        Person.Wait(1);
    }

    static void MeasureFrames(string garden)
    {
        Console.WriteLine($"  {garden}");
        var card = Card.Current!;
        var agents = Scenes.FindAll<NavAgent>();
        // With the service off, Stroll alone sends the agents about; no rest between walks keeps
        // them on their feet while frames are timed.
        AgentService.Instance.EnableUpdate = false;
        foreach (var agent in agents)
        {
            (agent.Object.GetOrAdd<Stroll>().Reach, agent.Get<Stroll>()!.Rest) = (6, 0);
            agent.Get<Animator>()?.Trigger("Walk");
        }
        foreach (var quality in (ReadOnlySpan<int>)[2, 0])
        {
            Screen.Quality = quality;
            // Finish waits for the graphics card, so that its work falls within the measured frame
            // and isn't left to a later one.
            var drawn = Time(() => { Step(); card.Gl.Finish(); }, 20, 60);
            Console.WriteLine($"  quality {quality}: a frame     {drawn.Milliseconds,8:0.0} ms   (bar: 50 with eight cores to itself), of all cores {drawn.Work:0} ms");
            Console.WriteLine($"    draw calls             {Screen.DrawCalls,8}      (bar: fewer than 120)");
            Console.WriteLine($"    triangles              {Screen.Triangles,8}      (bar: fewer than 100000)");
        }

        Screen.Quality = 2;
        // From here on frames cost only the game's own work, as the silent card draws nothing. The
        // real card is kept in a local for the end.
        Card.Current = SilentCard.Make();
        Print($"{agents.Count} who walk", Time(Step, 600, 600));
        // The strolls must be gone before the service takes over, or both would steer the same
        // agents in the usual day.
        foreach (var agent in agents) agent.Get<Stroll>()!.DestroyNow();
        AgentService.Instance.EnableUpdate = true;
        Print("a usual day", Time(Step, 600, 1800));
        Card.Current = card;
    }

    /// <summary>The work that the way to a place takes, without the moments for which the cover comes and goes.</summary>
    static double Way(Action begin)
    {
        // The switch need not start at once, so the clock waits until InSwitching is set; without
        // that wait the loop below could end before it began. The loop has no time limit of its
        // own.
        begin();
        Person.WaitUntil("the game is on its way", static () => LevelManager.Instance.InSwitching);
        var start = Stopwatch.GetTimestamp();
        while (LevelManager.Instance.InSwitching) Step();
        Card.Current!.Gl.Finish();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }

    static void Print(string when, (double Milliseconds, double Work, long Usual, long Average) frame) =>
        Console.WriteLine($"  {when,-20}     {frame.Milliseconds,8:0.000} ms   (bar: 3), usually allocates {frame.Usual} B (bar: 0), on average {frame.Average} B");

    /// <summary>
    /// Engine.Time is written out because the plain name means the method Time in this class.
    /// </summary>
    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    /// <summary>The median time of a frame, and the work of all cores for one, which other programs on the machine hardly change.</summary>
    static (double Milliseconds, double Work, long Usual, long Average) Time(Action frame, int warmUp, int frames)
    {
        // Frames run first without being counted, so that compiling and first-time loading weigh
        // less on the results.
        for (var i = 0; i < warmUp; i++) frame();
        var (times, bytes) = (new double[frames], new long[frames]);
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
        {
            // Allocations are read outside the stopwatch, so reading them adds nothing to the
            // frame's time. They cover all threads, not just this one.
            var before = GC.GetTotalAllocatedBytes(precise: true);
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            bytes[i] = GC.GetTotalAllocatedBytes(precise: true) - before;
        }
        // Processor time of the whole process, shared out over the frames: 1200 ms in 60 frames
        // gives 20 ms, which can exceed the median time when several cores work.
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / frames;
        Array.Sort(times);
        Array.Sort(bytes);
        // Sorting puts the median at the middle index, 30 of 60, so a few slow frames don't move
        // it. The average of bytes does show rare large allocations. At least one frame is needed.
        return (times[frames / 2], work, bytes[frames / 2], bytes.Sum() / frames);
    }
}
