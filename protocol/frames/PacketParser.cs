using System.Buffers.Binary;

namespace Protocol;

public enum ParserState { PacketSize, PacketBody }

/// <summary>Cuts what arrives into frames.</summary>
public sealed class PacketParser(CircularBuffer received)
{
    readonly byte[] prefix = new byte[NetProtocalHelper.PrefixSize];
    int size;

    public ParserState State { get; private set; }

    /// <summary>The last frame, without its length. The next one takes its place.</summary>
    public MemoryStream MemoryStream { get; } = GetStream(NetProtocalHelper.HeaderSize);

    /// <summary>
    /// Whether another frame has come whole. A length that no frame can have raises an <see cref="InvalidDataException"/>:
    /// nothing after it can be told apart, so the connection is lost.
    /// </summary>
    public bool Parse()
    {
        if (State == ParserState.PacketSize)
        {
            if (received.Length < NetProtocalHelper.PrefixSize + NetProtocalHelper.HeaderSize) return false;
            received.ReadExactly(prefix);
            size = BinaryPrimitives.ReadInt16BigEndian(prefix) - prefix.Length;
            if (size < 0) throw new InvalidDataException($"No frame is {size + prefix.Length} bytes long.");
            State = ParserState.PacketBody;
        }
        if (received.Length < size) return false;
        MemoryStream.SetLength(0);
        received.Read(MemoryStream, size);
        State = ParserState.PacketSize;
        return true;
    }

    public static MemoryStream GetStream(int count) => new(Math.Max(count, 0));
}
