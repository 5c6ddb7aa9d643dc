/*
 * Reads protocol-buffers fields from a span without copying it. A caller takes a Key and then the
 * value of the width it names, or passes both to Skip, until AtEnd. Reading goes through Varint or
 * Take, which check for the end before they move Position.
 */
using System.Buffers.Binary;

namespace Wire;

/// <summary>How many bytes a field takes.</summary>
enum Width { Varint = 0, Eight = 1, Block = 2, GroupStart = 3, GroupEnd = 4, Four = 5 }

/// <summary>Steps through the bytes of one message. Bytes that make no sense raise an <see cref="InvalidDataException"/>.</summary>
ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;

    public int Position { get; private set; }
    public readonly bool AtEnd => Position == bytes.Length;

    public ulong Varint()
    {
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (AtEnd) throw new InvalidDataException("The message ends inside a number.");
            var next = bytes[Position++];
            value |= (ulong)(next & 0x7F) << shift;
            // Each byte brings seven bits, lowest first, and a set top bit means that more follow:
            // AC 02 gives 44 + 2 * 128 = 300.
            if (next < 0x80) return value;
        }
        throw new InvalidDataException("A number takes more than ten bytes.");
    }

    public (int Number, Width Width) Key()
    {
        var key = Varint();
        // A key of 26 is field 3 with width 2, a Block.
        var (number, width) = (key >> 3, (Width)(key & 7));
        if (number is 0 or > 0x1FFFFFFF || width > Width.Four) throw new InvalidDataException($"{key} is no field key.");
        return ((int)number, width);
    }

    public uint Four() => BinaryPrimitives.ReadUInt32LittleEndian(Take(4));

    public ReadOnlySpan<byte> Block() => Take(Varint());

    public void Skip(int number, Width width)
    {
        switch (width)
        {
            case Width.Varint: Varint(); break;
            case Width.Four: Take(4); break;
            case Width.Eight: Take(8); break;
            case Width.Block: Block(); break;
            default: throw new InvalidDataException($"Field {number} is a group, which nobody sends.");
        }
    }

    /// <summary>
    /// The start must be an earlier Position; the bytes passed since then come back unchanged.
    /// </summary>
    public readonly ReadOnlySpan<byte> Since(int start) => bytes[start..Position];

    ReadOnlySpan<byte> Take(ulong count)
    {
        // Compared as ulong before the cast, so a length beyond the range of int is refused here
        // instead of turning negative.
        if (count > (ulong)(bytes.Length - Position)) throw new InvalidDataException("The message ends inside a field.");
        Position += (int)count;
        return bytes.Slice(Position - (int)count, (int)count);
    }
}
