/*
 * Runs the game's keep-alive session against a small server in the same process and looks at each
 * frame's time and allocations. Answer serves the one connection from its own thread, while
 * Measure steps the world and the session on this one. Frames before the count let the connection
 * and the first heartbeats settle.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Engine;
using Pb;
using Protocol;

namespace Bench;

/// <summary>Measures what an open connection costs the frames of a minute: the network's share of each, and the heartbeats.</summary>
static class OpenConnection
{
    const int Frames = 3600, WarmUp = 600;

    [Word("net", Purpose.Always, "what an open connection costs")]
    public static void Measure()
    {
        World.Renew();
        // Port 0 lets the system choose a free one, which is known only after Start.
        using var server = new TcpListener(IPAddress.Loopback, 0);
        server.Start();
        // As a background thread it does not keep the program alive while it waits to receive.
        new Thread(() => Answer(server)) { IsBackground = true }.Start();
        var address = (IPEndPoint)server.LocalEndpoint;
        var keepAlive = new SessionKeepAlive(NetworkService.Instance.Create(SessionType.SESSION_GAME, address), 1, address,
            static _ => throw new InvalidOperationException("The connection is lost."), static () => { });
        keepAlive.Start();
        for (var i = 0; i < WarmUp; i++) Step(keepAlive);

        var (quiet, bytes, time) = (0, 0L, TimeSpan.Zero);
        for (var i = 0; i < Frames; i++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            time += Step(keepAlive);
            var allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            // Quiet frames add nothing to the bytes, so the sum belongs to the others: 3,590 quiet
            // frames and 12,000 bytes make 1,200 for each of the other ten. Math.Max below avoids
            // a division by zero when all are quiet.
            if (allocated == 0) quiet++;
            bytes += allocated;
        }
        keepAlive.Dispose();
        World.Renew();
        Console.WriteLine("A minute of frames with an open connection");
        Console.WriteLine($"  allocate nothing    {quiet,8} of {Frames}, the {Frames - quiet} with a heartbeat or its answer {bytes / Math.Max(1, Frames - quiet)} bytes");
        Bars.Tell("a frame", time.TotalMicroseconds / Frames, "µs");
    }

    /// <summary>
    /// The pause comes after the time is taken and is not part of it.
    /// </summary>
    static TimeSpan Step(SessionKeepAlive keepAlive)
    {
        var start = Stopwatch.GetTimestamp();
        World.Current.Step(Time.FixedStep);
        keepAlive.Update();
        var taken = Stopwatch.GetElapsedTime(start);
        Thread.Sleep(1);   // the server needs real time to answer
        return taken;
    }

    /// <summary>
    /// Sends the same prepared answer, prefix first and then the packed message, whenever something
    /// arrives, without looking at what it was. Receive gives 0 once the game closes its end, and
    /// the loop stops.
    /// </summary>
    static void Answer(TcpListener server)
    {
        var frame = NetProtocalHelper.Pack((int)MSGID.ScGameHeartBeatRsp, 0, new GameHeartBeatRsp { Curtime = 1 });
        var answer = new byte[NetProtocalHelper.PrefixSize + frame.Length];
        answer.WriteUShortTo(0, NetProtocalHelper.Prefix(frame));
        frame.ToArray().CopyTo(answer, NetProtocalHelper.PrefixSize);
        using var game = server.AcceptSocket();
        var heard = new byte[100];
        while (game.Receive(heard) > 0) game.Send(answer);
    }
}
