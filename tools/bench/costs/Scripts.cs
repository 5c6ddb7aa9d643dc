/*
 * Times both directions between the game and its scripts: events that the game fires, and an
 * export that a script calls. Measure starts the script service and hands each case to Report,
 * which warms it up and then gives time and allocated bytes for a single call.
 */
using System.Diagnostics;
using Engine;
using Vxf;

namespace Bench;

/// <summary>Measures calls between the game and its scripts.</summary>
static class Scripts
{
    const int Calls = 1_000_000;

    [Word("scripts", Purpose.Always, "what calls between game and scripts cost")]
    public static void Measure()
    {
        World.Renew();
        ResourceService.Instance.Initialize();
        LuaService.Instance.Init();
        var game = LuaService.Instance;
        // The script gets the number of rounds as its argument and loops by itself, so the one
        // call that starts it is spread over a million exports.
        var asking = game.LuaEnv!.Load("for i = 1, ... do TimeControlExport.GetScale(i) end", "@bench.lua");

        Console.WriteLine("A call between game and scripts");
        Report("an event with three values", 0.5, 0, static () =>
        {
            for (var i = 0; i < Calls; i++) LuaService.Instance.FireEvent("Bench", i, 2.5f, true);
        });
        // An infinite bar is one that no figure can exceed.
        Report("an export asked by a script", double.PositiveInfinity, double.PositiveInfinity, () => game.Call(asking).With(Calls).Run());
        World.Renew();
    }

    /// <summary>
    /// The action must make exactly Calls calls, as both figures are divided by that number.
    /// </summary>
    static void Report(string what, double timeBar, double bytesBar, Action run)
    {
        for (var i = 0; i < 3; i++) run();   // until it is compiled for good
        var before = GC.GetAllocatedBytesForCurrentThread();
        var start = Stopwatch.GetTimestamp();
        run();
        var taken = Stopwatch.GetElapsedTime(start).TotalMicroseconds / Calls;
        var allocated = (GC.GetAllocatedBytesForCurrentThread() - before) / (double)Calls;
        Bars.Tell(what, taken, "µs", timeBar);
        Bars.Tell("  allocates", allocated, "B", bytesBar);
    }
}
