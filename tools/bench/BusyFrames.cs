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

    public static void Measure()
    {
        BusyScene.Build();
        var card = Card.Current!;
        var drawn = Time(() => { Step(); card.Gl.Finish(); }, 30, 60);
        var calls = Screen.DrawCalls;
        Card.Current = SilentCard.Make();
        var own = Time(Step, WarmUp, Frames);
        Card.Current = card;

        var clock = 0.0;
        var bare = new BareSprites(card.Gl, BusyScene.Sprites);
        bare.Aim(card);
        var bareDrawn = Time(() => { bare.Draw(clock += 1 / 60.0); card.Gl.Finish(); }, 30, 60);
        var silent = new BareSprites(SilentCard.MakeGl(), BusyScene.Sprites);
        var bareOwn = Time(() => silent.Draw(clock += 1 / 60.0), WarmUp, Frames);

        Console.WriteLine($"Busy scene: {BusyScene.Contents}");
        Console.WriteLine($"  draw calls               {calls,8}      (bar: fewer than 40)");
        Console.WriteLine($"  allocated a frame        {own.Bytes,8} B    (bar: 0)");
        Console.WriteLine($"  engine's own share       {own.Milliseconds,8:0.000} ms   (bar: 2)");
        Console.WriteLine($"  the sprites, bare calls  {bareOwn.Milliseconds,8:0.000} ms");
        Console.WriteLine($"  with what {card.Gl.GetStringS(StringName.Renderer)} does: {drawn.Milliseconds:0.0} ms, bare calls {bareDrawn.Milliseconds:0.0} ms");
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
