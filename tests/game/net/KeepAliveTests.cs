/*
 * Checks when SessionKeepAlive sends heartbeats, gives a connection up and makes a new one. Watch
 * connects to the test server and hands over a function that notes the time of each attempt and
 * replaces the session; Play then moves the game's time on and calls Update at each step. The
 * events and the callback write to one list, told, so a test can check their order and number. The
 * last test uses a GameServer of its own and logs on again after a restart.
 */
using System.Net;
using Pb;
using Protocol;
using Server;
using Xunit;

namespace Tests.Net;

public class KeepAliveTests : NetTest
{
    readonly List<string> told = [];
    readonly List<double> attempts = [];
    SessionKeepAlive? keepAlive;
    Session session = null!;

    public KeepAliveTests()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NETWORK_CONNECT_LOST, _ => told.Add("lost"));
        GameEventManager.Instance.RegisterEvent(GameEventDefine.NETWORK_CONNECT_RESTABLISH, _ => told.Add("back"));
    }

    void Watch()
    {
        session = Connect();
        keepAlive = new SessionKeepAlive(session, 7, Server.Address, address =>
        {
            attempts.Add(Time.Now);
            return session = NetworkService.Instance.Create(SessionType.SESSION_GAME, address);
        }, () => told.Add("online"));
        keepAlive.Start();
    }

    /// <summary>
    /// Answers go straight to Talker every 180 frames, so the test server itself needs to send
    /// nothing.
    /// </summary>
    void Play(double seconds, bool answered = false)
    {
        for (var end = Time.Now + seconds; Time.Now < end;)
        {
            Step();
            keepAlive!.Update();
            if (answered && Time.Frame % 180 == 0) Talker.OnNetRecv(new ReturnMsg((int)MSGID.ScGameHeartBeatRsp, 1, new GameHeartBeatRsp { Curtime = 1_700_000_000 }));
        }
    }

    [Fact]
    public void A_server_that_answers_keeps_its_connection()
    {
        Watch();
        Play(31, answered: true);
        // Ten heartbeats in 31 seconds are one in about three. The wait lets them arrive, and the
        // exact count below makes sure that there are no more.
        Until(() => Server.Heard.Count >= 10);
        Assert.All(Server.Heard, static heard => Assert.Equal(7ul, ((GameHeartBeatReq)heard.MsgData!).Uid));
        Assert.Equal(10, Server.Heard.Count);
        Assert.Empty(attempts);
        Assert.InRange(TimeService.Instance.GetCurrentTimestamp(), 1_700_000_000u, 1_700_000_060u);
        Play(60, answered: true);
        Assert.Equal(["online"], told);
    }

    [Fact]
    public void Silence_leads_to_new_connections_with_growing_waits()
    {
        Watch();
        var start = Time.Now;
        // The first attempt follows nine seconds of silence, then the gaps are 2, 4, 6, 8, 10 and
        // 10 seconds. The seventh falls at about 49 seconds and an eighth would come at 59, so 52
        // seconds show seven.
        Play(52);
        Assert.InRange(attempts[0] - start, 9, 9.1);
        Assert.Equal([0, 2, 6, 12, 20, 30, 40], attempts.Select(time => Math.Floor(time - attempts[0])));
        Assert.Same(session, NetworkService.Instance.GetSession(SessionType.SESSION_GAME));   // the old ones are gone

        attempts.Clear();
        keepAlive!.Restart();
        start = Time.Now;
        // Long enough for the attempts at 9 and 11 seconds, but not for the one that would follow
        // four seconds later.
        Play(12);
        Assert.Single(told, "back");
        Assert.Equal([9, 11], attempts.Select(time => Math.Floor(time - start)));   // the short waits again
    }

    [Fact]
    public void A_broken_connection_is_replaced_at_once_and_a_stopped_game_has_none_to_miss()
    {
        Watch();
        // While the game's time stands still, missing answers must not count as silence.
        Time.Scale = 0;
        Step(30, seconds: 1);
        keepAlive!.Update();
        Assert.Empty(told);
        Server.HangUp();
        Until(() => session.IsDisposed);
        keepAlive.Update();
        Assert.Equal(["lost"], told);

        keepAlive.Dispose();
        Time.Scale = 1;
        // Play goes on calling Update for more than twice the nine seconds of silence, and after
        // Dispose nothing may come of it.
        Play(20);
        Assert.Equal(["lost"], told);
    }

    [Fact]
    public void A_player_finds_the_server_again_after_it_was_started_anew()
    {
        var folder = Directory.CreateTempSubdirectory("tansy-server-").FullName;
        var server = Start(port: 0);
        // The empty answer lets the wait below look at Token before the real one has come.
        var (entry, logons) = (new WorldLogonRsp(), Listen<GameLogonRsp>(MSGID.ScGameLogonRsp));
        Talker.ListenEvent<WorldLogonRsp>((int)MSGID.ScWorldLogonRsp, (message, _) => entry = message, kErrorCodeRoute.Route);
        NetworkService.Instance.Create(SessionType.SESSION_WORLD, server.World);
        Talker.SendReq((int)MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = "device", GameId = 1 });
        Until(() => entry.Token != "");

        var address = server.Game;
        keepAlive = new SessionKeepAlive(LogOn(address), entry.Uuid, address, LogOn, static () => { });
        Until(() => logons.Count == 1);
        keepAlive.Start();

        server.Dispose();
        Until(() => session.IsDisposed);
        Play(5);
        // The same port is needed because the keep-alive tries the address it was given. The same
        // folder is needed because LogOn sends the token from the first login again, and the new
        // server has to know it.
        server = Start(address.Port);
        Until(() =>
        {
            Play(0.1);
            return logons.Count == 2;
        });
        Assert.Equal([0, 0], logons);
        server.Dispose();
        Directory.Delete(folder, recursive: true);

        GameServer Start(int port) => GameServer.Start(new() { Folder = folder, GamePort = port }).GetAwaiter().GetResult();

        Session LogOn(IPEndPoint address)
        {
            session = NetworkService.Instance.Create(SessionType.SESSION_GAME, address);
            session.PlayerId = entry.Uuid;
            session.SendData((int)MSGID.CsGameLogonReq, new GameLogonReq { Token = entry.Token, Version = "1.0" });
            return session;
        }
    }
}
