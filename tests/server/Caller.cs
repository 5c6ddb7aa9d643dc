using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Pb;
using Protocol;

namespace Tests.Servers;

/// <summary>One connection to a server, as the game has it.</summary>
sealed class Caller : IDisposable
{
    readonly TcpClient socket = new() { NoDelay = true, ReceiveTimeout = 10_000 };
    readonly CircularBuffer received = new();
    readonly PacketParser parser;

    public Caller(IPEndPoint server)
    {
        parser = new(received);
        socket.Connect(server);
    }

    public NetworkStream Stream => socket.GetStream();

    public static byte[] Frame(MSGID id, IMessage? message)
    {
        var packed = NetProtocalHelper.Pack((int)id, 0, message);
        var prefix = new byte[2];
        prefix.WriteUShortTo(0, NetProtocalHelper.Prefix(packed));
        return [.. prefix, .. packed.ToArray()];
    }

    /// <summary>The answer, or null when the server hangs up or has done so.</summary>
    public ReturnMsg? Ask(MSGID id, IMessage? message = null)
    {
        try { Stream.Write(Frame(id, message)); }
        catch (IOException e) when (IsHangUp(e)) { return null; }
        return Next();
    }

    public T Ask<T>(MSGID id, IMessage? message = null) where T : IMessage
    {
        var answer = Ask(id, message) ?? throw new IOException($"The server hung up on {id}.");
        return answer.ErrorCode == 0 ? (T)answer.MsgData! : throw new InvalidOperationException($"{id} was refused with {answer.ErrorCode}.");
    }

    /// <summary>Tells something that was done offline, and what the player has since.</summary>
    public ReturnMsg? Tell(long number, MSGID id, IOfflineRequest told, int coins = 0, int stars = 0, int hearts = 5, int level = 0, uint when = 0)
    {
        told.BaseInfo = new() { Syncid = number, SvrOccurTime = when, SvrFinishTime = when, UserData = new() { Gold = coins, Star = stars, Stamina = hearts, CurLevelId = level } };
        var answer = Ask(id, told);
        while (answer is { MsgId: not (int)MSGID.ScGameOfflineCommRsp }) answer = Next();   // news of what was told before
        return answer;
    }

    /// <summary>The next message, or null when the server has hung up.</summary>
    public ReturnMsg? Next()
    {
        var bytes = new byte[4096];
        while (!parser.Parse())
        {
            int count;
            try { count = Stream.Read(bytes); }
            catch (IOException e) when (IsHangUp(e)) { return null; }
            if (count == 0) return null;
            received.Write(bytes, 0, count);
        }
        return NetProtocalHelper.Deserialize(parser.MemoryStream);
    }

    static bool IsHangUp(IOException failure) => failure.InnerException is SocketException { SocketErrorCode: SocketError.ConnectionReset or SocketError.Shutdown };

    public void Dispose() => socket.Dispose();
}
