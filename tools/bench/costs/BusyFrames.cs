using System.Diagnostics;
using Engine;
using Engine.Drawing;
using Silk.NET.OpenGL;

namespace Bench;

/// <summary>Measures frames of the busy scene, beside its sprites drawn by bare calls.</summary>
/// <remarks>
/// The engine's own share is what a frame takes while the graphics card ignores every call: objects, sorting, joining and the
/// calls themselves, but nothing that a driver or a software renderer does behind them.
/// </remarks>
static class BusyFrames
{
    const int WarmUp = 6000;   // the compiler optimises in the background, and needs a second or two to get through
    const int Frames = 600;

    [Word("busy", Purpose.Always, "what frames of a busy scene cost")]
    public static void Measure()
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (Card.Current is not { } card) return;
        BusyScene.Build();
        var clock = 0.0;
        var drawn = Time(() => { Step(); card.Gl.Finish(); }, 30, 60);
        var bare = new BareSprites(card.Gl, BusyScene.Sprites);
        bare.Aim(card);
        var bareDrawn = Time(() => { bare.Draw(clock += 1 / 60.0); card.Gl.Finish(); }, 30, 60);

        SilentCard.Use();
        var own = Time(Step, WarmUp, Frames);
        var calls = Screen.DrawCalls;
        var silent = new BareSprites(SilentCard.MakeGl(), BusyScene.Sprites);
        var bareOwn = Time(() => silent.Draw(clock += 1 / 60.0), WarmUp, Frames);

        Console.WriteLine($"Busy scene: {BusyScene.Contents}. Beside it the sprites alone, by bare calls");
        Bars.Tell("draw calls", calls, bar: 39, limit: ("bare calls", 1));
        Bars.Tell("allocated a frame", own.Bytes, "B", 0);
        Bars.Tell("engine's own share", own.Milliseconds, "ms", 2, ("bare calls", bareOwn.Milliseconds));
        Bars.Tell($"with what {card.Gl.GetStringS(StringName.Renderer)} does", drawn.Milliseconds, "ms", limit: ("bare calls", bareDrawn.Milliseconds));
    }

    static void Step() => World.Current.Step(Engine.Time.FixedStep);

    /// <summary>The median time of a frame, which other programs on the machine disturb least, and the bytes allocated.</summary>
    static (double Milliseconds, long Bytes) Time(Action frame, int warmUp, int frames)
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
        return (times[frames / 2], bytes / frames);
    }
}
