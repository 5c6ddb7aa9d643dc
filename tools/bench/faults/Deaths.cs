using System.Diagnostics;
using Pb;

namespace Bench;

/// <summary>
/// Kills the running game over and over, at any moment, and looks whether the player still has everything that was on the disk,
/// whether all of it belongs together, and whether the server knows the same. Now and then files are lost or damaged as well.
/// </summary>
static class Deaths
{
    const string Crashed = "crashed ";
    const int Killed = 128 + 9;
    const int LongestLife = 8_000, LivesToLook = 5;   // milliseconds; how many deaths until the server is asked

    [Word("deaths 100", Purpose.Fault, "the program is killed at any moment")]
    public static void Try(int times)
    {
        var (home, copy) = (Directory.CreateTempSubdirectory("tansy-deaths-").FullName, Directory.CreateTempSubdirectory("tansy-copy-").FullName);
        var seed = Random.Shared.Next(1_000_000);
        var random = new Random(seed);
        Console.WriteLine($"{times} deaths with the seed {seed}, in {home}");
        var (possible, faults, found) = (new List<string>(), 0, 0);
        for (var death = 1; death <= times; death++)
        {
            var life = Run([ShortLife.Alive, home, random.Next().ToString()], random.Next(LongestLife), isYoung: random.Next(4) == 0);
            found += life.Count(static line => line.StartsWith(ShortLife.Found));
            faults += Judge(life, possible, $"death {death}");
            var isFinished = life.Contains(ShortLife.Finished);
            if (death % LivesToLook != 0 && death != times && !isFinished) continue;

            var when = $"after death {death}{Harm(home, random.Next(2) == 0, random.Next(2) == 0)}";
            var here = Run([ShortLife.Seen, home]);
            faults += Judge(here, possible, when);
            if (!IsNew(here)) faults += Compare(Belongings(here, ShortLife.Found), Belongings(here, ShortLife.Agreed), $"{when}, the player");
            faults += Compare(Belongings(here, ShortLife.Agreed), Belongings(Run([ShortLife.Seen, Forget(home, copy)]), ShortLife.Agreed), $"{when}, the server");
            Console.WriteLine($"{death,5} deaths, {found} players found again, {faults} faults");
            if (!isFinished) continue;
            Directory.Delete(home, recursive: true);   // a new player begins
            possible.Clear();
        }
        Bars.Keep(faults == 0);
        if (faults > 0) return;   // whoever looks for the reason needs the files
        Directory.Delete(home, recursive: true);
        Directory.Delete(copy, recursive: true);
    }

    /// <summary>What a life tells, until it ends or is ended: so long after its start when it dies young, else after the player's data was there.</summary>
    static List<string> Run(string[] arguments, int milliseconds = Timeout.Infinite, bool isYoung = true)
    {
        using var game = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments) { RedirectStandardOutput = true })!;
        using var end = new Timer(_ => game.Kill());
        if (isYoung) end.Change(milliseconds, Timeout.Infinite);
        var told = new List<string>();
        while (game.StandardOutput.ReadLine() is { } line)
        {
            told.Add(line);
            if (!isYoung && line.StartsWith(ShortLife.Found)) end.Change(milliseconds, Timeout.Infinite);
        }
        game.WaitForExit();
        if (game.ExitCode is not (0 or Killed)) told.Add($"{Crashed}with the exit code {game.ExitCode}");
        return told;
    }

    /// <summary>Files that are lost or damaged cost nothing either, as long as the game or the server has the player.</summary>
    static string Harm(string home, bool isServerLost, bool isListDamaged)
    {
        if (!Directory.Exists(Path.Combine(home, "dataSave"))) return "";   // it died before there was anything
        isServerLost &= Directory.Exists(Path.Combine(home, "server"));   // not where a setting names another one
        if (isServerLost) Directory.Delete(Path.Combine(home, "server"), recursive: true);
        if (isListDamaged)
            foreach (var list in Directory.GetFiles(Path.Combine(home, "dataSave"), "validation.dat", SearchOption.AllDirectories)) File.WriteAllText(list, "junk");
        return (isServerLost ? ", without the server's files" : "") + (isListDamaged ? ", with a damaged list of requests" : "");
    }

    /// <summary>Follows what the disk may hold: what it is known to have taken, or anything that it was given since.</summary>
    static int Judge(List<string> life, List<string> possible, string when)
    {
        var faults = 0;
        foreach (var line in life)
        {
            if (line.StartsWith(ShortLife.Found))
            {
                var state = line[ShortLife.Found.Length..];
                if (possible.Count > 0 && !possible.Contains(state)) faults += Compare(possible[0], state, $"{when}: the disk");
                possible.Clear();
                possible.Add(state);
            }
            else if (line.StartsWith(Crashed)) faults += Compare("a running game", line, when);
            else if (line.StartsWith(ShortLife.Writes)) possible.Add(line[ShortLife.Writes.Length..]);
            else if (line.StartsWith(ShortLife.Kept)) possible.RemoveRange(0, Math.Max(possible.IndexOf(line[ShortLife.Kept.Length..]), 0));
        }
        return faults;
    }

    /// <summary>The same player on a computer that knows nothing of them.</summary>
    static string Forget(string home, string copy)
    {
        Directory.Delete(copy, recursive: true);
        foreach (var file in Directory.GetFiles(home, "*", SearchOption.AllDirectories))
        {
            var name = Path.GetRelativePath(home, file);
            if (name.StartsWith("dataSave")) continue;
            Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(copy, name))!);
            File.Copy(file, Path.Combine(copy, name));
        }
        return copy;
    }

    /// <summary>Whoever has done nothing yet gets what the server gives to beginners.</summary>
    static bool IsNew(List<string> life) =>
        life.Find(static line => line.StartsWith(ShortLife.Found)) is { } line && GamePlayerUploadReq.Parser.ParseJson(line[ShortLife.Found.Length..]).BaseInfo.Syncid == 0;

    /// <summary>What the player has at the last line of that kind, less what changes by itself.</summary>
    static string Belongings(List<string> life, string kind)
    {
        if (life.LastOrDefault(line => line.StartsWith(kind)) is not { } line) return "nothing";
        var all = GamePlayerUploadReq.Parser.ParseJson(line[kind.Length..]);
        (all.BaseInfo.Syncid, all.BaseInfo.UserData.Stamina, all.Player.RecoverSec, all.SignIn) = (0, 0, 0, null);
        if (all.Popularity is { } fame)   // its level follows the fans as soon as anybody asks; what counts are the presents that were taken
        {
            int[] taken = [.. Enumerable.Range(2, Math.Max(fame.CurrentGrade - 1, 0)).Except(fame.NeedFetchIds)];
            fame.NeedFetchIds.Clear();
            fame.NeedFetchIds.AddRange(taken);
            fame.CurrentGrade = 0;
        }
        return all.ToString();
    }

    static int Compare(string expected, string actual, string who)
    {
        if (expected == actual) return 0;
        Console.WriteLine($"{who} has something else.\n  expected {expected}\n  found    {actual}");
        return 1;
    }
}
