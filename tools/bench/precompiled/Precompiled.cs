using System.Diagnostics;

namespace Bench;

/// <summary>Finds out which methods the game uses on the usual ways through it, and writes them down for the next program that is published.</summary>
/// <remarks>
/// The compiler that works beforehand puts them side by side, so that all the others needn't be read from the disk, and makes those that it can't
/// foresee: what only the runtime calls, or what only generic virtual methods lead to. What of the list is gone or new costs a little time and memory, nothing else.
/// </remarks>
static class Precompiled
{
    /// <param name="profile">The file to write.</param>
    [Word("precompiled FILE", Purpose.Cost, "which methods the game uses, as desktop/Precompiled.mibc lists them for what is published next; publish the bench first")]
    public static void Write(string profile)
    {
        var home = Directory.CreateTempSubdirectory("tansy-precompiled-").FullName;
        var notes = Path.Combine(home, "used.txt");
        foreach (string[] way in (string[][])[[LogIn.PlayOnce, home, "calm"], [LogIn.PlayOnce, home, "hasty"], ["hitches"], ["memory-play", "60", "card"]])
        {
            using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, way) { RedirectStandardOutput = true, Environment = { [UsedMethods.Variable] = notes } })!;
            process.StandardOutput.ReadToEnd();
            process.WaitForExit();
            if (process.ExitCode is not (0 or Bars.Missed)) throw new InvalidOperationException($"\"{way[0]}\" broke off, so the list would lack what comes after that.");
        }
        var methods = File.ReadLines(notes).Distinct().Select(NamedMethod.Read).OfType<NamedMethod>().ToList();
        ProfileFile.Write(methods, profile);
        Console.WriteLine($"{profile} names {methods.Count} methods");
        Directory.Delete(home, recursive: true);
    }
}
