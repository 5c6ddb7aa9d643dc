/*
 * Checks that the server holds out against peers that cut up frames, send nonsense, stall, crowd
 * it or never read, and that it keeps what it has acknowledged when its process is killed. Several
 * tests set an ordinary connection beside a troublesome one and expect it to be served as before.
 * Limits on patience and connections are set low on servers started for a single test. A null
 * answer means that the connection was closed.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Pb;
using Protocol;
using Server;
using Xunit;

namespace Tests.Servers;

/// <summary>Peers that are slow, silent, broken or hostile, and a server that is killed.</summary>
public class PeerTests : ServerTest
{
    [Theory]
    [InlineData(1)]
    [InlineData(int.MaxValue)]
    public void Requests_are_answered_in_order_however_the_network_cuts_them(int piece)
    {
        var game = Play();
        // All requests are written before an answer is read. Number 200 carries a name of 9000
        // characters, so frames of very different length must be put together again, from single
        // bytes when piece is 1 and from one write when it is int.MaxValue.
        var requests = Enumerable.Range(1, 411).SelectMany(static i => Caller.Frame(MSGID.CsGameSelectAngleAndNameReq,
            new GameSelectAngleAndNameReq { BaseInfo = new() { Syncid = i }, Name = new('n', i == 200 ? 9000 : 0) })).ToArray();
        foreach (var part in requests.Chunk(Math.Min(piece, requests.Length))) game.Stream.Write(part);
        Assert.Equal(Enumerable.Range(1, 411).Select(static i => (long)i), Enumerable.Range(1, 411).Select(_ => ((GameOfflineCommRsp)game.Next()!.MsgData!).Syncid));
    }

    [Theory]
    [InlineData("00010000000000000000000000000000000000000000")]   // a length that no frame has
    [InlineData("00149C4200000000000000000000000000000000")]       // an answer
    [InlineData("00189C410000000000000000000000000000000008FFFFFF")]   // a logon that breaks off
    public void Who_makes_no_sense_is_hung_up_on_and_nobody_else_notices(string sent)
    {
        var (game, stranger) = (Play(), Stranger());
        stranger.Stream.Write(Convert.FromHexString(sent));
        Assert.Null(stranger.Next());
        Assert.Equal(0, game.Ask(MSGID.CsGameHeartBeatReq)!.ErrorCode);
    }

    [Fact]
    public async Task Who_never_tells_who_they_are_is_hung_up_on_however_busy()
    {
        using var impatient = await GameServer.Start(new() { Folder = Path.Combine(Folder, "impatient"), PatienceWithStrangers = TimeSpan.FromMilliseconds(300) });
        using var stranger = new Caller(impatient.Game);
        await Assert.ThrowsAsync<IOException>(async () =>
        {
            // A byte every 50 ms keeps the line busy without completing a logon. With a patience
            // of 300 ms a write must fail long before the 200 rounds, about 10 s, are over;
            // otherwise no IOException comes and the test fails.
            for (var i = 0; i < 200; i++)
            {
                stranger.Stream.Write([0]);
                await Task.Delay(50);
            }
        });
    }

    [Fact]
    public async Task One_address_can_take_the_server_from_nobody_else()
    {
        var log = new List<string>();
        using var careful = await GameServer.Start(new() { Folder = Path.Combine(Folder, "careful"), MostConnectionsOfOne = 3, MostNewPlayersOfOne = 2, Log = log.Add });
        Caller Connect()   // as soon as the server has noticed that the last ones are gone
        {
            // A closed connection counts until the server notices, so a refused try is repeated up
            // to 100 times, 50 ms apart.
            for (var patience = 100; patience > 0; patience--, Thread.Sleep(50))
            {
                var world = new Caller(careful.World);
                if (world.Ask(MSGID.CsWorldHeartBeatReq, new WorldHeartBeatReq()) is not null) return world;
                world.Dispose();
            }
            throw new TimeoutException("The server lets nobody in.");
        }
        ReturnMsg Enter(string device)
        {
            using var world = Connect();
            return world.Ask(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = device })!;
        }
        // Two new players are allowed, so the third is refused, while the first is known by now
        // and gets in again.
        Assert.Equal([0, 0, 40003, 0], new[] { "first", "second", "third", "first" }.Select(device => Enter(device).ErrorCode));

        using (var game = new Caller(careful.Game))
        {
            game.Ask(MSGID.CsGameLogonReq, new GameLogonReq { Token = ((WorldLogonRsp)Enter("first").MsgData!).Token });
            for (var i = 0; i < 20; i++) Assert.Equal(2, game.Ask(MSGID.CsGameShopBuyReq, new GameShopBuyReq { BuyId = i })!.ErrorCode);
            Assert.Contains("--new-of-one", Assert.Single(log));   // and nothing of the senseless requests within the same minute
            using Caller second = Connect(), third = Connect(), fourth = new(careful.World);
            // The connections game, second and third make up the allowed three, counted over both
            // ports, so the fourth is turned away and game is still served.
            Assert.Null(fourth.Ask(MSGID.CsWorldHeartBeatReq, new WorldHeartBeatReq()));
            Assert.NotNull(game.Ask(MSGID.CsGameHeartBeatReq));
        }
        Assert.Equal(0, Enter("second").ErrorCode);
    }

    [Fact]
    public async Task Who_finds_a_full_server_is_refused_with_one_line_in_the_log()
    {
        var log = new List<string>();
        using var small = await GameServer.Start(new() { Folder = Path.Combine(Folder, "small"), MostConnections = 1, Log = log.Add });
        using var first = new Caller(small.World);
        Assert.NotNull(first.Ask(MSGID.CsWorldHeartBeatReq, new WorldHeartBeatReq()));
        for (var i = 0; i < 3; i++)
        {
            using var another = new Caller(small.World);
            Assert.Null(another.Ask(MSGID.CsWorldHeartBeatReq, new WorldHeartBeatReq()));
        }
        Assert.NotNull(first.Ask(MSGID.CsWorldHeartBeatReq, new WorldHeartBeatReq()));
        // Three refusals leave a single line. The space after the option keeps a longer name that
        // begins alike from matching.
        Assert.Contains("--most ", Assert.Single(log));
    }

    [Fact]
    public void Who_asks_without_listening_has_to_wait()
    {
        using var deaf = new Socket(SocketType.Stream, ProtocolType.Tcp) { SendTimeout = 500 };
        deaf.Connect(Server.Game);
        deaf.Send(Caller.Frame(MSGID.CsGameLogonReq, new GameLogonReq { Token = Enter().Token }));
        var requests = Enumerable.Repeat(Caller.Frame(MSGID.CsGameHeartBeatReq, null), 5000).SelectMany(static frame => frame).ToArray();
        // The answers are not read, so once the buffers are full the server stops taking requests
        // and Send runs into its 500 ms timeout. A server that kept taking them would swallow all
        // 200,000,000 bytes, and no exception would come.
        Assert.Throws<SocketException>(() => { for (var sent = 0L; sent < 200_000_000; sent += requests.Length) deaf.Send(requests); });
        Assert.Equal(0, Play("another").Ask(MSGID.CsGameHeartBeatReq)!.ErrorCode);
    }

    [Fact]
    public async Task What_was_acknowledged_survives_a_killed_server()
    {
        var (folder, random, told) = (Path.Combine(Folder, "killed"), new Random(1), 0L);
        for (var death = 0; death < 4; death++)
        {
            // Port 0 lets the system choose free ports; the first line of output tells which, with
            // the addresses as its second and fourth words.
            using var process = Process.Start(new ProcessStartInfo("dotnet", [typeof(GameServer).Assembly.Location, "--folder", folder, "--world", "0", "--game", "0", "--web", "0"]) { RedirectStandardOutput = true })!;
            var ports = process.StandardOutput.ReadLine()!.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
            using var world = new Caller(IPEndPoint.Parse(ports[1]));
            using var game = new Caller(IPEndPoint.Parse(ports[3]));
            var token = world.Ask<WorldLogonRsp>(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device" }).Token;
            var welcome = game.Ask<GameLogonRsp>(MSGID.CsGameLogonReq, new GameLogonReq { Token = token });
            Assert.InRange(welcome.SyncId, told, told + 1);   // the last one may have been kept without an answer
            // Each request tells as many coins as its number, so equal values show that number and
            // progress were saved together.
            Assert.Equal(welcome.SyncId, welcome.Dimond);

            told = welcome.SyncId;
            // The kill comes while the loop below is telling; the loop ends when Tell returns null
            // because the process is gone.
            var killing = Task.Delay(random.Next(50, 400)).ContinueWith(_ => process.Kill());
            while (game.Tell(told + 1, MSGID.CsGameContinueReq, new GameContinueReq(), coins: (int)told + 1) is not null) told++;
            await killing;
        }
        Assert.True(told > 4);
    }
}
