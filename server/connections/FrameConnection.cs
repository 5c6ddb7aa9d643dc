using System.Buffers;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Connections;
using Protocol;

namespace Server.Connections;

/// <summary>
/// Reads frames from a connection and sends the answers. It reads on only when the last answer has gone out, so whoever asks
/// without listening has to wait; and it hangs up on those who are silent for too long or make no sense.
/// </summary>
sealed class FrameConnection(ConnectionContext connection, IConversation conversation, GameServerOptions options, Doorkeeper doorkeeper)
{
    readonly CircularBuffer received = new();

    public async Task Run(CancellationToken closing)
    {
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(closing, connection.ConnectionClosed);
        patience.CancelAfter(options.PatienceWithStrangers);
        try
        {
            var parser = new PacketParser(received);
            while (await Receive(patience.Token))
                while (parser.Parse())
                {
                    if (await conversation.Answer(NetProtocalHelper.Deserialize(parser.MemoryStream, conversation.Requests)) is not { } answer) return;
                    if (conversation.Trusted) patience.CancelAfter(options.Patience);
                    await Send(answer, patience.Token);
                    foreach (var news in conversation.News()) await Send(news, patience.Token);
                }
        }
        catch (Exception e) when (e is OperationCanceledException or IOException or ConnectionAbortedException) { }   // gone, or too slow
        catch (Exception e) { doorkeeper.Complain($"The conversation with {connection.RemoteEndPoint} broke off: {e.Message}", Doorkeeper.AddressOf(connection)); }
        finally { await conversation.End(); }
    }

    async ValueTask<bool> Receive(CancellationToken patience)
    {
        var input = connection.Transport.Input;
        var read = await input.ReadAsync(patience);
        foreach (var part in read.Buffer) received.Write(part.Span);
        input.AdvanceTo(read.Buffer.End);
        return !read.IsCompleted || !read.Buffer.IsEmpty;
    }

    async ValueTask Send(ReturnMsg answer, CancellationToken patience)
    {
        var output = connection.Transport.Output;
        var packed = NetProtocalHelper.Pack(answer.MsgId, 0, answer.MsgData, answer.ErrorCode);
        MemoryMarshal.Write(output.GetSpan(NetProtocalHelper.PrefixSize), NetProtocalHelper.Prefix(packed));
        output.Advance(NetProtocalHelper.PrefixSize);
        output.Write(packed.GetBuffer().AsSpan(0, (int)packed.Length));
        await output.FlushAsync(patience);
    }
}
