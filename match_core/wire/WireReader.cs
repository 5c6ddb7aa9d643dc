using System.Buffers.Binary;
using System.Text;

namespace MatchCore;

/// <summary>How a field's value lies in the bytes.</summary>
public enum Width { Varint = 0, Eight = 1, Block = 2, Four = 5 }

/// <summary>Reads one protocol-buffers message field by field, without copying it. Bytes that make no sense raise an <see cref="InvalidDataException"/>.</summary>
public ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;
    int at, field;

    /// <summary>That of the field that was found last.</summary>
    public Width Width { get; private set; }

    /// <summary>The number of the next field; false at the end. What is not read of a field must be skipped.</summary>
    public bool Next(out int tag)
    {
        tag = 0;
        if (at == bytes.Length) return false;
        field = at;
        var key = Varint();
        if (key is < 8 or > uint.MaxValue) throw new InvalidDataException($"{key} is no field key");
        (tag, Width) = ((int)(key >> 3), (Width)(key & 7));
        return true;
    }

    public float Float()
    {
        Expect(Width.Four);
        return BinaryPrimitives.ReadSingleLittleEndian(Take(4));
    }

    public long Long()
    {
        Expect(Width.Varint);
        return (long)Varint();
    }

    public int Int() => (int)Long();

    public bool Bool() => Long() != 0;

    public ReadOnlySpan<byte> Bytes()
    {
        Expect(Width.Block);
        return Take(Varint());
    }

    public string Text() => Encoding.UTF8.GetString(Bytes());

    /// <summary>One element of a list of numbers, or all of them when the writer packed them.</summary>
    public void Ints(List<int> into)
    {
        if (Width != Width.Block) into.Add(Int());
        else for (var packed = Packed(Width.Varint); !packed.AtEnd;) into.Add(packed.Int());
    }

    /// <summary>The elements of a list that the writer packed into one field: read values until <see cref="AtEnd"/>.</summary>
    public WireReader Packed(Width width) => new(Bytes()) { Width = width };

    public readonly bool AtEnd => at == bytes.Length;

    /// <summary>Passes over the field. Returns it as it stands, with its key.</summary>
    public ReadOnlySpan<byte> Skip()
    {
        switch (Width)
        {
            case Width.Varint: Varint(); break;
            case Width.Eight: Take(8); break;
            case Width.Block: Take(Varint()); break;
            case Width.Four: Take(4); break;
            default: throw new InvalidDataException($"nobody sends fields of the type {Width}");
        }
        return bytes[field..at];
    }

    readonly void Expect(Width width)
    {
        if (Width != width) throw new InvalidDataException($"{width} was expected, but {Width} came");
    }

    ulong Varint()
    {
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (at == bytes.Length) throw new InvalidDataException("a number is cut off");
            var next = bytes[at++];
            value |= (ulong)(next & 0x7f) << shift;
            if (next < 0x80) return value;
        }
        throw new InvalidDataException("a number has more than ten bytes");
    }

    ReadOnlySpan<byte> Take(ulong count)
    {
        if (count > (ulong)(bytes.Length - at)) throw new InvalidDataException("the message ends inside a field");
        at += (int)count;
        return bytes.Slice(at - (int)count, (int)count);
    }
}
