using System.Diagnostics;
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Navigation;
using QmCore.Data;
using Vxf;

namespace Bench;

/// <summary>Measures frames of the sample garden from the player's camera.</summary>
static class Gardens
{
    public const string Argument = "garden";

    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        Assets.Steady = true;   // frames pass faster than files are read
        ResourceService.Instance.Initialize();
        QmTableConst.InitContentLoader();
        var card = Card.Current!;
        Console.WriteLine($"Garden at {Screen.Width} x {Screen.Height}, drawn by {Device.GraphicsName}");
        for (var visit = 1; visit <= 2; visit++)
        {
            var start = Stopwatch.GetTimestamp();
            var load = Scenes.Load("samples/Garden");
            while (!load.IsDone) Step();
            card.Gl.Finish();
            Console.WriteLine($"  visit {visit} begins after    {Stopwatch.GetElapsedTime(start).TotalMilliseconds,8:0} ms   (bar: {(visit == 1 ? 1500 : 300)})");
        }
        foreach (var quality in (ReadOnlySpan<int>)[2, 0])
        {
            Screen.Quality = quality;
            var drawn = Time(() => { Step(); card.Gl.Finish(); }, 20, 60);
            Console.WriteLine($"  quality {quality}: a frame     {drawn.Milliseconds,8:0.0} ms   (bar: 50 with eight cores to itself), of all cores {drawn.Work:0} ms");
            Console.WriteLine($"    draw calls             {Screen.DrawCalls,8}      (bar: fewer than 120)");
            Console.WriteLine($"    triangles              {Screen.Triangles,8}      (bar: fewer than 100000)");
        }
        var dressed = Time(static () => MakeUpService.Instance.GetMakeUpCharacterSyn(2004).DestroyNow(), 5, 20);
        Console.WriteLine($"  dressing a character     {dressed.Milliseconds,8:0.0} ms");
        Screen.Quality = 2;
        Card.Current = SilentCard.Make();
        var own = Time(Step, 2000, 600);
        Populate(10);
        var walked = Time(Step, 2000, 600);
        Card.Current = card;
        Console.WriteLine($"  engine's own share       {own.Milliseconds,8:0.000} ms   (bar: 3)");
        Console.WriteLine($"  allocated a frame        {own.Bytes,8} B    (bar: 0)");
        Console.WriteLine($"  ten who walk add         {walked.Milliseconds - own.Milliseconds,8:0.000} ms   (bar: 0.2), and allocate {walked.Bytes} B");
    }

    static void Populate(int people)
    {
        for (var i = 0; i < people; i++)
        {
            var person = new SceneObject("Person");
            person.Add<NavAgent>().Warp(new Vector3(i - people / 2, 0, -11));
            (person.Add<Stroll>().Reach, person.Get<Stroll>()!.Rest) = (15, 1);
        }
    }

    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    /// <summary>The median time of a frame, and the work of all cores for one, which other programs on the machine hardly change.</summary>
    static (double Milliseconds, double Work, long Bytes) Time(Action frame, int warmUp, int frames)
    {
        for (var i = 0; i < warmUp; i++) frame();
        var times = new double[frames];
        var before = GC.GetTotalAllocatedBytes(precise: true);
        var worked = Environment.CpuUsage.TotalTime;
        for (var i = 0; i < frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        var work = (Environment.CpuUsage.TotalTime - worked).TotalMilliseconds / frames;
        var bytes = GC.GetTotalAllocatedBytes(precise: true) - before;
        Array.Sort(times);
        return (times[frames / 2], work, bytes / frames);
    }
}
