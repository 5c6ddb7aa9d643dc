using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using Protocol;

/// <summary>A TCP connection that carries frames. It works when it is updated, once a frame, and never waits.</summary>
/// <remarks>What is written before the connection stands goes out once it does. Whatever goes wrong ends it and is told once.</remarks>
public sealed class TChannel : IDisposable
{
    public const int PeerClosed = 100208, UnreadableFrames = 100210;

    const double MostMilliseconds = 4;

    readonly IPEndPoint address;
    readonly Action<MemoryStream> readCallback;
    readonly Action<int> errorCallback;
    readonly Socket socket;
    readonly CircularBuffer recvBuffer = new(), sendBuffer = new();
    readonly PacketParser parser;
    readonly byte[] sendCache = new byte[NetProtocalHelper.PrefixSize];
    readonly Task<SocketError> connecting;

    /// <param name="readCallback">Gets each frame, without its length.</param>
    /// <param name="errorCallback">Gets the system's number of a socket error, or one of the numbers here.</param>
    public TChannel(IPEndPoint address, Action<MemoryStream> readCallback, Action<int> errorCallback)
    {
        (this.address, this.readCallback, this.errorCallback) = (address, readCallback, errorCallback);
        parser = new PacketParser(recvBuffer);
        socket = new Socket(address.AddressFamily, SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        connecting = Connect();
    }

    public bool IsDisposed { get; private set; }

    /// <summary>Puts a frame behind those that wait. One that is too long raises an <see cref="InvalidDataException"/>.</summary>
    public void Send(MemoryStream frame)
    {
        sendCache.WriteUShortTo(0, NetProtocalHelper.Prefix(frame));
        sendBuffer.Write(sendCache);
        sendBuffer.Write(frame.GetBuffer().AsSpan((int)frame.Position, (int)(frame.Length - frame.Position)));
    }

    public void Update()
    {
        if (IsDisposed || !connecting.IsCompleted) return;
        if (connecting.Result != SocketError.Success) OnError((int)connecting.Result);
        StartRecv();
        StartSend();
    }

    async Task<SocketError> Connect()
    {
        try
        {
            await socket.ConnectAsync(address).ConfigureAwait(false);
            socket.Blocking = false;
            return SocketError.Success;
        }
        catch (SocketException failure)
        {
            return failure.SocketErrorCode;
        }
        catch (ObjectDisposedException)
        {
            return SocketError.OperationAborted;
        }
    }

    /// <summary>Hands on what has arrived. What takes too long is left for the next frame: a peer that never stops sending must not stop the game.</summary>
    void StartRecv()
    {
        var start = Stopwatch.GetTimestamp();
        while (!IsDisposed && Stopwatch.GetElapsedTime(start).TotalMilliseconds < MostMilliseconds)
        {
            if (TryParse()) readCallback(parser.MemoryStream);
            else if (!TryReceive()) return;
        }
    }

    bool TryParse()
    {
        try
        {
            return parser.Parse();
        }
        catch (InvalidDataException failure)
        {
            VXDebug.LogErrorFormat("ip: {0} {1}", address, failure.Message);
            OnError(UnreadableFrames);
            return false;
        }
    }

    bool TryReceive()
    {
        if (IsDisposed) return false;
        var count = socket.Receive(recvBuffer.Last.AsSpan(recvBuffer.LastIndex), SocketFlags.None, out var error);
        if (error == SocketError.WouldBlock) return false;
        if (error != SocketError.Success || count == 0)
        {
            OnError(error == SocketError.Success ? PeerClosed : (int)error);
            return false;
        }
        recvBuffer.LastIndex += count;
        if (recvBuffer.LastIndex < CircularBuffer.ChunkSize) return true;
        recvBuffer.AddLast();
        recvBuffer.LastIndex = 0;
        return true;
    }

    void StartSend()
    {
        while (!IsDisposed && sendBuffer.Length > 0)
        {
            var size = (int)Math.Min(CircularBuffer.ChunkSize - sendBuffer.FirstIndex, sendBuffer.Length);
            var count = socket.Send(sendBuffer.First.AsSpan(sendBuffer.FirstIndex, size), SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock) return;
            if (error != SocketError.Success)
            {
                OnError((int)error);
                return;
            }
            sendBuffer.FirstIndex += count;
            if (sendBuffer.FirstIndex < CircularBuffer.ChunkSize) continue;
            sendBuffer.FirstIndex = 0;
            sendBuffer.RemoveFirst();
        }
    }

    void OnError(int error)
    {
        VXDebug.LogWarningFormat("TChannel OnError: {0} {1}", error, address);
        Dispose();
        errorCallback(error);
    }

    public void Dispose()
    {
        IsDisposed = true;
        socket.Dispose();
    }
}
