using System.Net;
using Google.Protobuf;
using Protocol;

public enum SessionType { SESSION_WORLD, SESSION_GAME }

/// <summary>The connection to one server, as long as it lasts.</summary>
public sealed class Session : IDisposable
{
    readonly NetworkService service;
    readonly TChannel channel;
    readonly MemoryStream packed = new();

    internal Session(NetworkService service, long id, SessionType type, IPEndPoint address)
    {
        (this.service, SessionId, SessionType) = (service, id, type);
        channel = new TChannel(address, NetworkService.OnRead, error => service.OnError(this, error));
    }

    public long SessionId { get; }
    public SessionType SessionType { get; }

    /// <summary>Stands in the header of every message; 0 until the server has told it.</summary>
    public ulong PlayerId { get; set; }

    public bool IsDisposed => channel.IsDisposed;

    /// <summary>The message goes out with all others of the frame. One that is too long is refused.</summary>
    public void SendData(int msgId, IMessage message)
    {
        if (IsDisposed) return;
        try
        {
            channel.Send(NetProtocalHelper.Pack(msgId, PlayerId, message, stream: packed));
        }
        catch (InvalidDataException tooLong)
        {
            VXDebug.LogError(tooLong.Message);
        }
    }

    internal void Update() => channel.Update();

    /// <summary>Closes the connection. Nobody is told: whoever does it knows.</summary>
    public void Dispose()
    {
        channel.Dispose();
        service.Forget(this);
    }
}
