using System.Buffers.Binary;
using System.Text;

namespace MatchCore;

/// <summary>Writes protocol-buffers messages one behind the other into a buffer of its own.</summary>
/// <remarks>Every value that it is given is written, also 0, false and the empty text: what a reader keeps of the last message must not shine through.</remarks>
public sealed class WireWriter(int capacity = 1024)
{
    byte[] buffer = new byte[capacity];

    public int Length { get; private set; }

    public ReadOnlySpan<byte> Bytes => buffer.AsSpan(0, Length);

    public ReadOnlyMemory<byte> Slice(int from, int length) => buffer.AsMemory(from, length);

    public void Clear() => Length = 0;

    public void Long(int tag, long value)
    {
        Key(tag, Width.Varint);
        Varint((ulong)value);
    }

    public void Int(int tag, int value) => Long(tag, value);

    public void Bool(int tag, bool value) => Long(tag, value ? 1 : 0);

    public void Float(int tag, float value)
    {
        Key(tag, Width.Four);
        Room(4);
        BinaryPrimitives.WriteSingleLittleEndian(buffer.AsSpan(Length), value);
        Length += 4;
    }

    public void Text(int tag, string value)
    {
        var open = Open(tag);
        Room(Encoding.UTF8.GetMaxByteCount(value.Length));
        Length += Encoding.UTF8.GetBytes(value, buffer.AsSpan(Length));
        Close(open);
    }

    public void Message(int tag, ReadOnlySpan<byte> message)
    {
        Key(tag, Width.Block);
        Varint((ulong)message.Length);
        Fields(message);
    }

    /// <summary>Fields that are written already.</summary>
    public void Fields(ReadOnlySpan<byte> written)
    {
        Room(written.Length);
        written.CopyTo(buffer.AsSpan(Length));
        Length += written.Length;
    }

    /// <summary>Begins a message inside the message; all up to <see cref="Close"/> belongs to it.</summary>
    public int Open(int tag)
    {
        Key(tag, Width.Block);
        Room(1);
        return ++Length;   // nearly all messages are short enough for one byte of length
    }

    public void Close(int opened)
    {
        var length = Length - opened;
        var more = 0;
        for (var rest = length >> 7; rest > 0; rest >>= 7) more++;
        if (more > 0)
        {
            Room(more);
            buffer.AsSpan(opened, length).CopyTo(buffer.AsSpan(opened + more));
        }
        Length = opened - 1;
        Varint((ulong)length);
        Length += length;
    }

    void Key(int tag, Width width) => Varint((ulong)(uint)tag << 3 | (uint)width);

    void Varint(ulong value)
    {
        Room(10);
        while (value >= 0x80)
        {
            buffer[Length++] = (byte)(value | 0x80);
            value >>= 7;
        }
        buffer[Length++] = (byte)value;
    }

    void Room(int more)
    {
        if (Length + more > buffer.Length) Array.Resize(ref buffer, Math.Max(buffer.Length * 2, Length + more));
    }
}
