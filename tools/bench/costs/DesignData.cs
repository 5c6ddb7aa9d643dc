/*
 * Times the loading of the design tables in new processes of the same program. Measure starts
 * five, one after another; each runs Read, which prints five numbers on one line, and Start parses
 * them. Their order ties the two together: tables, records, second load, look-ups, bytes. The best
 * time and the largest allocation of the runs are told.
 */
using System.Diagnostics;
using Engine.Content;
using QmCore.Data;
using VX.Core.QmCore.Data;

namespace Bench;

/// <summary>Measures how long the game takes to read its design data in a fresh process, as at boot.</summary>
static class DesignData
{
    const string Once = "tables-once";

    [Word("tables", Purpose.Always, "how long the design data takes to read")]
    public static void Measure()
    {
        // ToList makes the processes run once; without it each Min or Max below would start five
        // more.
        var runs = Enumerable.Range(0, 5).Select(static _ => Start()).ToList();
        Console.WriteLine("Reading the design data");
        Bars.Tell("all tables at boot", runs.Min(static run => run[0]), "ms", 60, ("once more", runs.Min(static run => run[2])));
        Bars.Tell("the core's records", runs.Min(static run => run[1]), "ms");
        Bars.Tell("a million look-ups", runs.Min(static run => run[3]), "ms");
        Bars.Tell("allocated by them", runs.Max(static run => run[4]), "B", 0);
    }

    /// <summary>Runs in the process that is measured.</summary>
    [Word(Once)]
    public static void Read()
    {
        string[] names = [.. Directory.GetFiles(Path.Combine(Assets.Folder, "tables")).Select(static file => Path.GetFileNameWithoutExtension(file))];
        var files = names.ToDictionary(static name => QmTableConst.Path + name, static name => Assets.Load<DataFile>(name)?.Bytes);   // the game, too, has them in memory by then
        // A table without a file gets empty bytes, not null.
        QmTableConst.InitLoader(path => files.GetValueOrDefault(path) ?? []);

        var clock = Stopwatch.StartNew();
        QmTableLoader.Load();
        var tables = Lap();
        _ = QmConfig.Instance;
        var records = Lap();
        QmTableLoader.Load();
        var again = Lap();

        // Gets first-use work done before the clock and the allocation count start.
        LookUp(1000);
        clock.Restart();
        var before = GC.GetAllocatedBytesForCurrentThread();
        LookUp(1_000_000);
        var allocated = GC.GetAllocatedBytesForCurrentThread() - before;   // writing the line does, too
        Console.WriteLine($"{tables} {records} {again} {Lap()} {allocated}");

        double Lap()
        {
            var time = clock.Elapsed.TotalMilliseconds;
            clock.Restart();
            return time;
        }
    }

    static void LookUp(int times)
    {
        // Goes round the six ids 50001 to 50006.
        for (var i = 0; i < times; i++) PieceTableUtility.Instance.Get(50001 + i % 6);
    }

    static double[] Start()
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, Once) { RedirectStandardOutput = true })!;
        // Returns when the child closes its output. Anything else printed there would break the
        // parsing or shift the figures.
        var figures = process.StandardOutput.ReadToEnd();
        return [.. figures.Split(' ').Select(double.Parse)];
    }
}
