using System.Diagnostics;
using Google.Protobuf;
using Pb;
using Protocol;

namespace Bench;

/// <summary>Lets a single address do its worst to a server, one thing after the other, and tells how long somebody else has to wait meanwhile.</summary>
static class Misuse
{
    const int House = 1, Connections = 64, Seconds = 8;
    const int Chair = 9101;   // two of a kind become something finer

    delegate Task Misdeed(TriedServer server, int connection, CancellationToken end);

    static readonly (string Name, Misdeed Do)[] Misdeeds =
    [
        ("nothing", static (_, _, end) => Task.Delay(-1, end)),
        ("silent connections", StaySilent),
        ("new players", BeginAnew),
        ("senseless requests", static (server, connection, end) => Repeat(server, connection, end, static i => (MSGID.CsGameShopBuyReq, new GameShopBuyReq { BuyId = i }))),
        ("two billion chairs, merged", static (server, connection, end) =>
        {
            var rich = new GamePlayerUploadReq { Bag = new() { Data = { new OffLineBagInfo { ItemId = Chair, ItemNum = int.MaxValue } } } };
            return Repeat(server, connection, end, i => i % 2 == 0 ? (MSGID.ScGameCombineItemReq, new GameCombineItemReq()) : Tell(i, rich));
        }),
        ("homes of empty pieces", static (server, connection, end) =>
        {
            var empty = new GamePlayerUploadReq { Home = new() { Builds = { Enumerable.Range(0, 16_000).Select(static _ => new BuildingInfo()) } } };
            return Repeat(server, connection, end, i => Tell(i, empty));
        }),
        ("towers of chairs", static (server, connection, end) =>
        {
            var tower = new GamePlayerUploadReq
            {
                Bag = new() { Data = { new OffLineBagInfo { ItemId = Chair, ItemNum = 5000 } } },
                Home = new() { Builds = { Enumerable.Range(1, 1800).Select(static piece => new BuildingInfo { Index = piece, Itemid = Chair, ParentIndex = piece - 1, ParentId = Chair }) } },
            };
            return Repeat(server, connection, end, i => Tell(i, tower));
        }),
    ];

    [Word("server-misuse", Purpose.Cost, "how long others wait while one address does its worst")]
    public static void Measure()
    {
        Console.WriteLine($"{Seconds} s of misuse from one address      somebody plays, and waits at most   somebody new comes, after at most   server");
        foreach (var (name, misdeed) in Misdeeds)
        {
            using var server = new TriedServer();
            using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Seconds));
            var honest = Visitor.Enter(server.World, "honest").Result;
            var culprits = Enumerable.Range(0, Connections).Select(i => Task.Run(() => misdeed(server, i, end.Token))).ToArray();
            var (waited, entered) = (TimeSpan.Zero, TimeSpan.Zero);
            for (var number = 1; !end.IsCancellationRequested; number++)
            {
                waited = Longer(waited, () => honest.Ask(MSGID.CsGameContinueReq, new GameContinueReq { BaseInfo = new() { Syncid = number } }));
                if (number % 10 == 0) entered = Longer(entered, () => Visitor.Enter(server.World, $"honest {number}"));
                Thread.Sleep(50);
            }
            try { Task.WaitAll(culprits); }
            catch (AggregateException) { }   // they have been hung up on, or the time is over
            Console.WriteLine($"  {name,-30}{waited.TotalMilliseconds,30:0} ms{entered.TotalMilliseconds,33:0} ms   {server.Megabytes,6:0} MB, {server.Complaints} lines in its log");
        }
    }

    static TimeSpan Longer(TimeSpan before, Func<Task> ask)
    {
        var start = Stopwatch.GetTimestamp();
        ask().Wait(TimeSpan.FromSeconds(60));
        return Stopwatch.GetElapsedTime(start) is var taken && taken > before ? taken : before;
    }

    static (MSGID, IMessage) Tell(int number, GamePlayerUploadReq all)
    {
        all.BaseInfo = new() { Syncid = number };
        return (MSGID.CsGamePlayerUploadReq, all);
    }

    static async Task StaySilent(TriedServer server, int connection, CancellationToken end)
    {
        const int most = 10_000 / Connections;
        var sockets = new List<Visitor>();
        for (var i = 0; i < most; i++) sockets.Add(await Visitor.Connect(server.World, House));
        await Task.Delay(-1, end).ContinueWith(static _ => { }, TaskScheduler.Default);
        sockets.ForEach(static socket => socket.Dispose());
    }

    static async Task BeginAnew(TriedServer server, int connection, CancellationToken end)
    {
        for (var i = 0; !end.IsCancellationRequested; i++)
        {
            try { (await Visitor.Enter(server.World, $"new {connection} {i}", House)).Dispose(); }
            catch (IOException) { }
        }
    }

    static async Task Repeat(TriedServer server, int connection, CancellationToken end, Func<int, (MSGID, IMessage)> request)
    {
        using var culprit = await Visitor.Enter(server.World, $"culprit {connection}", House);
        for (var i = 1; !end.IsCancellationRequested; i++)
        {
            var (id, message) = request(i);
            await culprit.Ask(id, message).WaitAsync(end);
        }
    }
}
