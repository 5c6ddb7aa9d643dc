using System.Diagnostics;
using Engine;

namespace Bench;

/// <summary>Measures how much memory the game takes in each place, in a process of its own.</summary>
static class Memory
{
    const string Once = "memory-once";

    const int Settling = 700;   // frames
    const string Drawn = "drawn", Silent = "silent";

    [Word("memory", Purpose.Always, "how much memory the game takes in each place")]
    public static void Measure()
    {
        Console.WriteLine("Memory of the whole program where the processor plays the graphics card");
        Play(Drawn, 300);
        Console.WriteLine("The same without the pictures, which lie on a card; its driver takes more");
        Play(Silent, 200);
    }

    /// <summary>A first start: the driver has compiled nothing for the game yet, which takes the most.</summary>
    static void Play(string how, double bar)
    {
        var compiled = Directory.CreateTempSubdirectory("tansy-compiled-").FullName;
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [Once, how]) { RedirectStandardOutput = true, Environment = { ["MESA_SHADER_CACHE_DIR"] = compiled } })!;
        while (process.StandardOutput.ReadLine() is { } line)
            if (line.Split('\t') is [var place, var all, var empty]) Bars.Tell(place, double.Parse(all), "MB", bar, ("an empty window", double.Parse(empty)));
        process.WaitForExit();
        Directory.Delete(compiled, recursive: true);
    }

    /// <summary>Runs in the process that is measured.</summary>
    [Word(Once)]
    public static void Visit(string how)
    {
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        if (!host.HasPictures) return;
        Folders.Persistent = Directory.CreateTempSubdirectory("tansy-memory-").FullName;
        if (how == Silent) SilentCard.UseAtBestQuality();
        Person.Wait(Time.FixedStep);
        var empty = Environment.WorkingSet;
        Road.BeginAtTitle();
        Tell("the title");
        Road.GoToGarden();
        Road.Run("GameCinematicExport.SkipMainToFrameEnd()");
        Tell("the garden");
        Road.Run("require('level').play(1, {})");
        Road.WaitFor("Battle");
        Tell("a level");
        World.Renew();
        Directory.Delete(Folders.Persistent, recursive: true);

        void Tell(string place)
        {
            for (var i = 0; i < Settling; i++)   // what is read on other threads comes in, and what is out of sight rests
            {
                Person.Wait(Time.FixedStep);
                Thread.Sleep(5);
            }
            Console.WriteLine($"{place}\t{Environment.WorkingSet / 1e6:0}\t{empty / 1e6:0}");
        }
    }
}
