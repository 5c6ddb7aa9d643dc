using System.Diagnostics;
using Engine;
using Engine.Content;
using Engine.Drawing;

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
        _ = Scenes.Load("samples/Garden");
        var card = Card.Current!;
        var drawn = Time(() => { Step(); card.Gl.Finish(); }, 20, 60);
        var (calls, triangles) = (Screen.DrawCalls, Screen.Triangles);
        Card.Current = SilentCard.Make();
        var own = Time(Step, 2000, 600);
        Card.Current = card;
        Console.WriteLine($"Garden at {Screen.Width} x {Screen.Height}");
        Console.WriteLine($"  draw calls               {calls,8}      (bar: fewer than 120)");
        Console.WriteLine($"  triangles                {triangles,8}      (bar: fewer than 100000)");
        Console.WriteLine($"  allocated a frame        {own.Bytes,8} B    (bar: 0)");
        Console.WriteLine($"  engine's own share       {own.Milliseconds,8:0.000} ms   (bar: 3)");
        Console.WriteLine($"  with what {Device.GraphicsName} does: {drawn.Milliseconds:0.0} ms, best {drawn.Best:0.0} ms (bar: 50)");
    }

    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    static (double Milliseconds, double Best, long Bytes) Time(Action frame, int warmUp, int frames)
    {
        for (var i = 0; i < warmUp; i++) frame();
        var times = new double[frames];
        var before = GC.GetTotalAllocatedBytes(precise: true);
        for (var i = 0; i < frames; i++)
        {
            var start = Stopwatch.GetTimestamp();
            frame();
            times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        var bytes = GC.GetTotalAllocatedBytes(precise: true) - before;
        Array.Sort(times);
        return (times[frames / 2], times[0], bytes / frames);
    }
}
