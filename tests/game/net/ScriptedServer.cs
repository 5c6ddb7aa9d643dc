using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Protocol;

namespace Tests.Net;

/// <summary>A server on this computer that notes what it hears and says what a test tells it to.</summary>
public sealed class ScriptedServer : IDisposable
{
    static readonly Dictionary<int, Func<IMessage>> Requests = NetProtobuffProtocalAdapter.ScMap.Concat(NetProtobuffProtocalAdapter.CsMap).ToDictionary();

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentQueue<Socket> peers = new();

    public ScriptedServer()
    {
        listener.Start();
        Task.Run(Accept);
    }

    public IPEndPoint Address => (IPEndPoint)listener.LocalEndpoint;

    /// <summary>Everything that was sent, on all connections.</summary>
    public ConcurrentQueue<ReturnMsg> Heard { get; } = new();

    public int Connections => peers.Count;

    /// <summary>Connections that the game has closed.</summary>
    public int Closed;

    /// <summary>While set, nothing is read.</summary>
    public ManualResetEventSlim Reads { get; } = new(true);

    /// <summary>Says something on the newest connection.</summary>
    public void Say(int id, IMessage? message = null, int code = 0) => Say(Frame(id, message, code));

    public void Say(ReadOnlySpan<byte> bytes) => peers.Last().Send(bytes);

    public void HangUp() => peers.Last().Shutdown(SocketShutdown.Both);

    public static byte[] Frame(int id, IMessage? message = null, int code = 0)
    {
        var frame = NetProtocalHelper.Pack(id, 0, message, code);
        var prefix = new byte[2];
        prefix.WriteUShortTo(0, NetProtocalHelper.Prefix(frame));
        return [.. prefix, .. frame.ToArray()];
    }

    async Task Accept()
    {
        while (true)
        {
            var peer = await listener.AcceptSocketAsync();
            peer.NoDelay = true;
            peers.Enqueue(peer);
            _ = Task.Run(() => Listen(peer));
        }
    }

    async Task Listen(Socket peer)
    {
        var (received, bytes) = (new CircularBuffer(), new byte[5000]);
        var parser = new PacketParser(received);
        try
        {
            while (await peer.ReceiveAsync(bytes) is > 0 and var count)
            {
                Reads.Wait();
                received.Write(bytes.AsSpan(0, count));
                while (parser.Parse()) Heard.Enqueue(NetProtocalHelper.Deserialize(parser.MemoryStream, Requests));
            }
        }
        catch (SocketException)
        {
            // the game may end a connection in any way
        }
        Interlocked.Increment(ref Closed);
    }

    public void Dispose()
    {
        listener.Dispose();
        foreach (var peer in peers) peer.Dispose();
    }
}
