/*
 * Runs real sessions of NetworkService against a ScriptedServer on loopback and checks order,
 * damaged input, errors and closing. A test connects, sends through the session or lets the server
 * say raw frames, and then waits with Until, which steps the game until the network has caught up.
 * Step afterwards gives late errors a chance to show. Broken holds what ON_SESSION_ERROR told,
 * while Errors holds what was logged, and many tests depend on that difference.
 */
using System.Net;
using System.Net.Sockets;
using Pb;
using Protocol;
using Xunit;

namespace Tests.Net;

public class SessionTests : NetTest
{
    const int Heartbeat = (int)MSGID.ScGameHeartBeatRsp;

    /// <summary>
    /// With 1 the server sends byte by byte, so frames and even their length prefixes arrive in
    /// parts; with int.MaxValue it sends everything at once, so many frames arrive together.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(int.MaxValue)]
    public void Messages_pass_whole_and_in_order_both_ways(int piece)
    {
        var codes = Listen<GameHeartBeatRsp>(MSGID.ScGameHeartBeatRsp);
        var tokens = new List<string>();
        Talker.ListenEvent<WorldLogonRsp>((int)MSGID.ScWorldLogonRsp, (message, _) => tokens.Add(message.Token), kErrorCodeRoute.Route);
        var session = Connect();   // what follows is written before the connection is known to stand
        session.PlayerId = 5;
        for (var i = 0; i < 410; i++) session.SendData((int)MSGID.CsGameHeartBeatReq, new GameHeartBeatReq { Uid = (ulong)i });
        // At 9000 characters this frame is larger than the 5000 bytes the server reads at a time,
        // so it has to be put together from several reads.
        session.SendData((int)MSGID.CsGameLogonReq, new GameLogonReq { Token = new('t', 9000) });

        // The error code serves as a running number, so the list of codes shows any loss, doubling
        // or change of order.
        var bytes = Enumerable.Range(0, 410).SelectMany(static i => ScriptedServer.Frame(Heartbeat, code: i))
            .Concat(ScriptedServer.Frame((int)MSGID.ScWorldLogonRsp, new WorldLogonRsp { Token = new('t', 9000) })).ToArray();
        foreach (var part in bytes.Chunk(Math.Min(piece, bytes.Length))) Server.Say(part);

        Until(() => tokens.Count == 1 && Server.Heard.Count == 411);
        Assert.Equal(Enumerable.Range(0, 410), codes);
        Assert.Equal(9000, tokens[0].Length);
        Assert.Equal(Enumerable.Range(0, 410).Select(static i => (ulong)i), Server.Heard.Take(410).Select(static heard => ((GameHeartBeatReq)heard.MsgData!).Uid));
        Assert.Equal(9000, ((GameLogonReq)Server.Heard.Last().MsgData!).Token.Length);
    }

    [Fact]
    public void A_server_that_reads_slowly_misses_nothing()
    {
        const int count = 400;   // more than the system keeps for a connection
        // The server now stops after its first receive and takes nothing more, so the data piles
        // up on the game's side until Set.
        Server.Reads.Reset();
        var session = Connect();
        // 400 tokens of 30000 characters are about 12 MB. The number behind the 30000th character
        // is what the last line cuts out and compares with the order of sending.
        for (var i = 0; i < count; i++) session.SendData((int)MSGID.CsGameLogonReq, new GameLogonReq { Token = new string('t', 30000) + i });
        Step(100, 0);
        Server.Reads.Set();
        Until(() => Server.Heard.Count == count);
        Assert.Equal(Enumerable.Range(0, count), Server.Heard.Select(static heard => int.Parse(((GameLogonReq)heard.MsgData!).Token[30000..])));
    }

    [Fact]
    public void A_message_too_long_for_a_frame_is_refused_and_the_next_one_goes()
    {
        var session = Connect();
        // 30000 characters still pass in the test above; 40000 are refused with one logged error,
        // and the session stays usable.
        session.SendData((int)MSGID.CsGameLogonReq, new GameLogonReq { Token = new('t', 40000) });
        session.SendData((int)MSGID.CsGameHeartBeatReq, new GameHeartBeatReq());
        Until(() => !Server.Heard.IsEmpty);
        Assert.Equal((int)MSGID.CsGameHeartBeatReq, Server.Heard.Single().MsgId);
        Assert.Contains("40001", Errors.Single());
    }

    [Fact]
    public void What_cannot_be_read_or_handled_costs_only_itself()
    {
        var codes = Listen<GameHeartBeatRsp>(MSGID.ScGameHeartBeatRsp);
        // Registered after the listener that notes codes, so the code 9 is noted before this one
        // throws.
        Talker.ListenEvent<GameHeartBeatRsp>(Heartbeat, static (_, code) => throw new InvalidOperationException("handler " + code), kErrorCodeRoute.Route);
        Connect();
        // The first frame gives its own full length, 10, but its content means nothing; the second
        // has a number without a message type; the third carries a stray byte at its end.
        byte[] short10 = [0, 10, 1, 2, 3, 4, 5, 6, 7, 8], unknown = ScriptedServer.Frame(41005), broken = [.. ScriptedServer.Frame(Heartbeat, code: 8), 0xFF];
        // Raises the length prefix by the one byte added, so the frame is still cut at the right
        // place and only its content is bad. Otherwise the stray byte would be taken for the start
        // of the next frame.
        broken[1]++;
        Server.Say([.. short10, .. unknown, .. broken, .. ScriptedServer.Frame(Heartbeat, code: 9)]);
        Until(() => codes.Count > 0);
        Assert.Equal([9], codes);
        // Three unreadable frames and the one handler that throws make four errors, yet the
        // connection is not reported as broken.
        Assert.Equal(4, Errors.Count);
        Assert.All(Errors, static error => Assert.StartsWith("On Net Recv Error", error));
        Assert.Equal("", Broken);
    }

    /// <summary>
    /// The length is written high byte first and counts its own two bytes, so 1 is too short to be
    /// true, and 0x80 0x00 means 32768.
    /// </summary>
    public static TheoryData<string, int, Action<ScriptedServer>> Ends => new()
    {
        { "the server hangs up", 100208, static server => server.HangUp() },
        { "a frame is shorter than its own length", 100210, static server => server.Say([0, 1, .. new byte[18]]) },
        { "a frame is longer than any can be", 100210, static server => server.Say([0x80, 0, .. new byte[18]]) },
    };

    [Theory]
    [MemberData(nameof(Ends))]
    public void A_connection_that_breaks_is_told_once(string how, int code, Action<ScriptedServer> end)
    {
        var session = Connect();
        end(Server);
        Until(() => session.IsDisposed);
        Assert.Equal("", Broken);   // in the frame of the end nobody is told yet
        Assert.Null(NetworkService.Instance.GetSession(SessionType.SESSION_GAME));
        Step(5);
        // Sending on a session that has ended must neither throw nor lead to a second report.
        session.SendData(Heartbeat, new GameHeartBeatRsp());
        Step(5);
        // The name of the case stands on both sides so that a failure shows which one it was.
        Assert.Equal((how, $"SESSION_GAME {code}"), (how, Broken));
    }

    [Fact]
    public void A_server_that_is_not_there_is_told_once()
    {
        // Starting and stopping a listener yields a port on which nobody listens, so the
        // connection is refused.
        var nobody = new TcpListener(IPAddress.Loopback, 0);
        nobody.Start();
        var address = (IPEndPoint)nobody.LocalEndpoint;
        nobody.Stop();
        NetworkService.Instance.Create(SessionType.SESSION_WORLD, address);
        Until(() => Broken != "");
        Step(5);
        Assert.Equal($"SESSION_WORLD {(int)SocketError.ConnectionRefused}", Broken);
    }

    [Fact]
    public void Who_closes_a_connection_hears_no_error()
    {
        NetworkService.Instance.Create(SessionType.SESSION_WORLD, Server.Address).Dispose();   // before it stands
        Connect(SessionType.SESSION_WORLD);
        NetworkService.Instance.RemoveSession(SessionType.SESSION_WORLD);
        Connect();
        GameEventManager.Instance.RaiseEvent(GameEventDefine.ON_LOGOUT);
        Assert.Null(NetworkService.Instance.GetSession(SessionType.SESSION_GAME));
        // Waits until the server has seen the end of each connection it accepted; the steps after
        // it would bring out a late error.
        Until(() => Server.Closed == Server.Connections);
        Step(5);
        Assert.Equal("", Broken);
        Assert.Empty(Errors);
    }

    [Fact]
    public void A_server_that_never_stops_talking_does_not_stop_the_game()
    {
        var (session, heard) = (Connect(), 0);
        // At a millisecond or more for each message, a game that read until nothing was left would
        // reach 1000 within the 20 frames below and dispose the session, and the assertion after
        // them would fail.
        Talker.ListenEvent<GameHeartBeatRsp>(Heartbeat, (_, _) =>
        {
            Thread.Sleep(1);
            if (++heard == 1000) session.Dispose();   // the test has to end
        }, kErrorCodeRoute.Route);
        var words = Enumerable.Repeat(ScriptedServer.Frame(Heartbeat), 1000).SelectMany(static frame => frame).ToArray();
        var talking = new Thread(() =>
        {
            try
            {
                while (true) Server.Say(words);
            }
            catch (SocketException)
            {
                // the game has had enough
            }
        });
        talking.Start();
        Step(20);
        Assert.False(session.IsDisposed);
        // Closing the game's side makes the blocked or next Say throw, which ends the thread;
        // without it Join would wait forever.
        session.Dispose();
        talking.Join();
    }

    [Fact]
    public void Nothing_that_a_server_says_ends_the_game_or_shows_a_secret()
    {
        const string secret = "5ec4e7";
        var log = new List<string>();
        Log.Written += Note;
        // The fixed seed gives the same damage in each run, so a failure can be repeated.
        var random = new Random(2);
        byte[][] frames = [.. NetProtobuffProtocalAdapter.ScMap.Keys.Select(static id => ScriptedServer.Frame(id)),
            ScriptedServer.Frame((int)MSGID.ScWorldLogonRsp, new WorldLogonRsp { Token = secret, Uuid = 7 }),
            ScriptedServer.Frame((int)MSGID.ScGameGetBagItemInfoRsp, new GameGetBagItemInfoRsp { Items = { new ItemInfo { Itemid = 3, Itemnum = -1 } } })];
        for (var connection = 0; connection < 40; connection++)
        {
            var session = Connect();
            Server.Say([.. Enumerable.Range(0, 500).SelectMany(_ => Changed(frames[random.Next(frames.Length)])), .. new byte[40_000]]);   // the zeros end any connection
            Until(() => session.IsDisposed);
        }
        Log.Written -= Note;
        Assert.DoesNotContain(log, static line => line.Contains(secret));

        void Note(LogLevel level, string text) => log.Add(text);

        byte[] Changed(byte[] frame)
        {
            var changed = (byte[])frame.Clone();
            // Makes 0 to 3 changes. Each spares the two length bytes 99 times in 100, since a
            // wrong length can end the connection or shift what follows, and the remaining frames
            // would hardly be tested.
            for (var changes = random.Next(4); changes > 0; changes--) changed[random.Next(random.Next(100) == 0 ? 0 : 2, changed.Length)] = (byte)random.Next();
            return changed;
        }
    }
}
