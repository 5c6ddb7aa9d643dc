using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Pb;
using Protocol;

namespace Bench;

/// <summary>A player of a server that is being tried.</summary>
sealed class Visitor(TcpClient socket) : IDisposable
{
    readonly byte[] answer = new byte[NetProtocalHelper.LargestFrame];

    /// <param name="house">Servers limit what comes from one address, so a crowd lives in many houses.</param>
    public static async Task<Visitor> Enter(IPEndPoint world, string device, int house = 0)
    {
        using var door = await Connect(world, house);
        var entry = WorldLogonRsp.Parser.ParseFrom((await door.Ask(MSGID.CsWorldLogonReq, new WorldLogonReq { DeviceUuid = device })).Span);
        if (entry.Token == "") throw new IOException("The server lets nobody new in.");
        var player = await Connect(IPEndPoint.Parse(entry.GameUrl), house);
        await player.Ask(MSGID.CsGameLogonReq, new GameLogonReq { Token = entry.Token });
        return player;
    }

    public static async Task<Visitor> Connect(IPEndPoint server, int house)
    {
        var socket = new TcpClient(new IPEndPoint(new IPAddress([127, 0, (byte)(house / 250), (byte)(house % 250 + 1)]), 0)) { NoDelay = true };
        await socket.ConnectAsync(server);
        return new(socket);
    }

    public static byte[] Frame(MSGID id, IMessage message)
    {
        var packed = NetProtocalHelper.Pack((int)id, 0, message);
        var frame = new byte[NetProtocalHelper.PrefixSize + packed.Length];
        frame.WriteUShortTo(0, NetProtocalHelper.Prefix(packed));
        packed.ReadExactly(frame, NetProtocalHelper.PrefixSize, (int)packed.Length);
        return frame;
    }

    public Task<ReadOnlyMemory<byte>> Ask(MSGID id, IMessage message) => Send(Frame(id, message));

    /// <summary>The body of the answer. Raises an <see cref="IOException"/> when the server hangs up.</summary>
    public async Task<ReadOnlyMemory<byte>> Send(byte[] frame)
    {
        await socket.GetStream().WriteAsync(frame);
        await socket.GetStream().ReadExactlyAsync(answer, 0, NetProtocalHelper.PrefixSize);
        var length = (answer[0] << 8 | answer[1]) - NetProtocalHelper.PrefixSize;
        await socket.GetStream().ReadExactlyAsync(answer, 0, length);
        return answer.AsMemory(NetProtocalHelper.HeaderSize, length - NetProtocalHelper.HeaderSize);
    }

    public void Dispose() => socket.Dispose();
}
