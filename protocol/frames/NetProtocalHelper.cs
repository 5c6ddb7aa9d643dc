using System.Buffers.Binary;
using System.Net;
using Google.Protobuf;

namespace Protocol;

/// <summary>
/// Writes and reads frames: the length of the whole in two bytes, a header of 18, and a message. The header holds the
/// message's id (2 bytes), nothing (4), the player (8) and an error code (4). All numbers are big-endian.
/// </summary>
public static class NetProtocalHelper
{
    public const int PrefixSize = 2, HeaderSize = 18, LargestFrame = short.MaxValue;

    /// <summary>A frame without its length, ready to be sent from its start.</summary>
    /// <param name="stream">Takes the frame in place of what it holds; a new one if none is given.</param>
    public static MemoryStream Pack(int msgId, ulong playerId, IMessage? message, int errorCode = 0, MemoryStream? stream = null)
    {
        stream ??= new(40);
        stream.SetLength(HeaderSize);
        var header = stream.GetBuffer();
        Array.Clear(header, 0, HeaderSize);
        BinaryPrimitives.WriteUInt16BigEndian(header, (ushort)msgId);
        BinaryPrimitives.WriteUInt64BigEndian(header.AsSpan(6), playerId);
        BinaryPrimitives.WriteInt32BigEndian(header.AsSpan(14), errorCode);
        stream.Position = HeaderSize;
        Serialize(message, stream);
        stream.Position = 0;
        return stream;
    }

    /// <summary>The length that goes before a packed frame, in network order. One that is too long for it raises an <see cref="InvalidDataException"/>.</summary>
    public static ushort Prefix(MemoryStream packed)
    {
        var length = packed.Length - packed.Position + PrefixSize;
        if (length > LargestFrame) throw new InvalidDataException($"Message {IdOf(packed)} takes {length} bytes; {LargestFrame} can be sent.");
        return (ushort)IPAddress.HostToNetworkOrder((short)length);
    }

    /// <summary>Writes the message at the stream's position and tells the stream's new length; 0 for no message.</summary>
    public static long Serialize(IMessage? message, MemoryStream stream)
    {
        if (message is null) return 0;
        var (start, size) = ((int)stream.Position, message.CalculateSize());
        stream.SetLength(start + size);
        message.WriteTo(stream.GetBuffer().AsSpan(start, size));
        return stream.Position = stream.Length;
    }

    /// <summary>Reads a frame without its length, as the parser makes it.</summary>
    /// <param name="types">The messages that may come; those that the game receives if none are named.</param>
    public static ReturnMsg Deserialize(MemoryStream stream, IReadOnlyDictionary<int, Func<IMessage>>? types = null)
    {
        if (stream.Length < HeaderSize) throw new ArgumentException($"A frame of {stream.Length} bytes has no header.");
        var id = IdOf(stream);
        var errorCode = IPAddress.NetworkToHostOrder(stream.ToInt32(14));
        stream.Position = HeaderSize;
        try
        {
            var message = (types ?? NetProtobuffProtocalAdapter.ScMap)[id]();
            message.MergeFrom(stream.GetBuffer().AsSpan(HeaderSize, (int)stream.Length - HeaderSize));
            return new(id, errorCode, message);
        }
        catch (Exception e) when (e is KeyNotFoundException or InvalidProtocolBufferException)
        {
            throw new InvalidDataException($"Deserialize Msg opcode {id} failed", e);
        }
    }

    static int IdOf(MemoryStream stream) => (ushort)IPAddress.NetworkToHostOrder((short)stream.ToUInt16(0));
}
