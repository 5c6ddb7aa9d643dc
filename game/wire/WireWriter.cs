/*
 * Appends protocol-buffers values to one array that grows on demand. Writes reserve room with
 * Grow, which moves the length on, and then fill the span they get. A block of unknown size is
 * written first, and CloseBlock then puts its length in front.
 */
using System.Buffers.Binary;
using System.Text;

namespace Wire;

/// <summary>A growing run of bytes that messages are written to.</summary>
public sealed class WireWriter
{
    byte[] bytes = new byte[64];
    int length;

    public ReadOnlySpan<byte> Written => bytes.AsSpan(0, length);

    public void Clear() => length = 0;

    internal void Key(int number, Width width) => Varint((ulong)number << 3 | (uint)width);

    internal void Varint(ulong value)
    {
        var to = Grow(10);
        var size = 0;
        for (; value >= 0x80; value >>= 7) to[size++] = (byte)(value | 0x80);
        to[size++] = (byte)value;
        // Ten bytes are the most a ulong can take, and the unused ones are given back: 300 takes
        // two, so the length drops by 8.
        length += size - 10;
    }

    internal void Four(uint value) => BinaryPrimitives.WriteUInt32LittleEndian(Grow(4), value);

    internal void Raw(ReadOnlySpan<byte> value) => value.CopyTo(Grow(value.Length));

    internal void Text(string value)
    {
        var size = Encoding.UTF8.GetByteCount(value);
        Varint((ulong)size);
        Encoding.UTF8.GetBytes(value, Grow(size));
    }

    /// <summary>Puts the length of all that was written since <paramref name="start"/> in front of it.</summary>
    internal void CloseBlock(int start)
    {
        var size = length - start;
        Varint((ulong)size);
        var prefix = length - start - size;
        // The prefix was written behind the block to learn its size. It is saved here because
        // moving the block up overwrites it.
        Span<byte> count = stackalloc byte[prefix];
        bytes.AsSpan(start + size, prefix).CopyTo(count);
        bytes.AsSpan(start, size).CopyTo(bytes.AsSpan(start + prefix));
        count.CopyTo(bytes.AsSpan(start));
    }

    /// <summary>
    /// The span is good only until the next Grow, which may replace the array.
    /// </summary>
    Span<byte> Grow(int by)
    {
        if (length + by > bytes.Length) Array.Resize(ref bytes, Math.Max(length + by, bytes.Length * 2));
        length += by;
        return bytes.AsSpan(length - by, by);
    }
}
