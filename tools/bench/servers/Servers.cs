using System.Collections.Concurrent;
using System.Diagnostics;
using Google.Protobuf;
using Pb;
using Protocol;
using Server;

namespace Bench;

/// <summary>Measures how soon the servers are up, what they take, and how they serve a crowd on half of the cores.</summary>
static class Servers
{
    const string StartAlone = "server-start";

    const int Players = 2000, Requests = 15;

    [Word("server", Purpose.Cost, "what the servers take, and how they serve a crowd")]
    public static void Measure()
    {
        var home = Directory.CreateTempSubdirectory("tansy-bench-").FullName;
        var starts = Enumerable.Range(0, 5).Select(_ => Start(home)).ToList();
        Directory.Delete(home, recursive: true);
        Console.WriteLine("The servers within the game");
        Bars.Tell("all ports open after", starts.Min(static start => start[0]), "ms");
        Bars.Tell("memory with a player let in", starts.Min(static start => start[1]), "MB", 40);
        Console.WriteLine($"{Players} players with a request a second each, on {Environment.ProcessorCount / 2} cores");
        Serve("as they play", static i => (i % 3) switch { 0 => Told(i), 1 => (MSGID.CsGameQuestGetAllReq, new GameQuestGetAllReq()), _ => (MSGID.CsGameHeartBeatReq, new GameHeartBeatReq()) });
        Serve("all of it to be kept", Told);
    }

    /// <summary>Runs in the process that is measured.</summary>
    [Word(StartAlone)]
    public static void StartOnce(string folder)
    {
        var (clock, before) = (Stopwatch.StartNew(), Memory());
        using var server = GameServer.Start(new() { Folder = folder }).Result;
        var taken = clock.Elapsed.TotalMilliseconds;
        using var player = Visitor.Enter(server.World, "device").Result;
        Console.WriteLine($"{taken} {(Memory() - before) / 1e6}");
    }

    static double[] Start(string folder)
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, [StartAlone, folder]) { RedirectStandardOutput = true })!;
        return [.. process.StandardOutput.ReadToEnd().Split().Where(static word => word != "").Select(double.Parse)];
    }

    static long Memory()
    {
        GC.Collect();
        using var self = Process.GetCurrentProcess();
        return self.WorkingSet64;
    }

    static (MSGID, IMessage) Told(int number) => (MSGID.CsGameNewGuideFinReq, new GameNewGuideFinReq
    {
        BaseInfo = new() { Syncid = number + 1, UserData = new() { Gold = number, Star = 3, Stamina = 4, CurLevelId = 7 } },
        Info = new() { GuideId = number, State = 1, Type = 1 },
    });

    static void Serve(string what, Func<int, (MSGID, IMessage)> request)
    {
        using var server = new TriedServer();
        var players = Enumerable.Range(0, Players).Select(i => Visitor.Enter(server.World, $"device {i}", house: i / 50).Result).ToList();
        var (times, before) = (new ConcurrentBag<double>(), server.Worked);
        Task.WhenAll(players.Select((player, i) => Play(player, request, i, times))).Wait();

        var sorted = times.Order().ToList();
        Bars.Tell($"{what}: 99 of 100 within", sorted[sorted.Count * 99 / 100], "ms", 20, ("half", sorted[sorted.Count / 2]),
            $"the slowest {sorted[^1]:0} ms; {(server.Worked - before).TotalSeconds / Requests:0.0} cores busy, {server.Megabytes:0} MB");
        foreach (var player in players) player.Dispose();
    }

    static async Task Play(Visitor player, Func<int, (MSGID, IMessage)> request, int number, ConcurrentBag<double> times)
    {
        await Task.Delay(number * 1000 / Players);
        using var second = new PeriodicTimer(TimeSpan.FromSeconds(1));
        for (var i = 0; i < Requests; i++)
        {
            var (id, message) = request(i);
            var start = Stopwatch.GetTimestamp();
            await player.Ask(id, message);
            times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            await second.WaitForNextTickAsync();
        }
    }
}
