using System.Buffers.Binary;
using System.Text;

namespace MatchCore;

/// <summary>Reads one protocol-buffers message field by field, without copying it.</summary>
public ref struct WireReader(ReadOnlySpan<byte> bytes)
{
    readonly ReadOnlySpan<byte> bytes = bytes;
    int at, wireType;

    /// <summary>The number of the next field; false at the end. What is not read of a field must be skipped.</summary>
    public bool Next(out int tag)
    {
        tag = 0;
        if (at == bytes.Length) return false;
        var key = Varint();
        (tag, wireType) = ((int)(key >> 3), (int)(key & 7));
        if (tag <= 0) throw new WireException("a field has the number 0");
        return true;
    }

    /// <summary>The field holds a whole number.</summary>
    public readonly bool IsNumber => wireType == 0;

    public readonly bool IsFraction => wireType == 5;

    public float Float()
    {
        if (wireType != 5) throw new WireException($"a fraction was expected, but wire type {wireType} came");
        Pass(4);
        return BinaryPrimitives.ReadSingleLittleEndian(bytes[(at - 4)..]);
    }

    public long Long() => wireType == 0 ? (long)Varint() : throw new WireException($"a number was expected, but wire type {wireType} came");

    public int Int() => (int)Long();

    public bool Bool() => Long() != 0;

    ulong Varint()
    {
        ulong value = 0;
        for (var shift = 0; shift < 70; shift += 7)
        {
            if (at == bytes.Length) throw new WireException("a number is cut off");
            var next = bytes[at++];
            value |= (ulong)(next & 0x7f) << shift;
            if (next < 0x80) return value;
        }
        throw new WireException("a number has more than ten bytes");
    }

    public ReadOnlySpan<byte> Bytes()
    {
        if (wireType != 2) throw new WireException($"a text or message was expected, but wire type {wireType} came");
        var length = Varint();
        if (length > (ulong)(bytes.Length - at)) throw new WireException("a text or message is longer than what is left");
        at += (int)length;
        return bytes.Slice(at - (int)length, (int)length);
    }

    public string Text() => Encoding.UTF8.GetString(Bytes());

    /// <summary>One element of a list of numbers, or all of them when the writer packed them.</summary>
    public void Ints(List<int> into)
    {
        if (wireType != 2)
        {
            into.Add(Int());
            return;
        }
        var packed = new WireReader(Bytes());
        while (packed.at < packed.bytes.Length) into.Add((int)packed.Varint());
    }

    public void Skip()
    {
        switch (wireType)
        {
            case 0: Varint(); break;
            case 1: Pass(8); break;
            case 2: Bytes(); break;
            case 5: Pass(4); break;
            default: throw new WireException($"wire type {wireType} is unknown");
        }
    }

    void Pass(int count)
    {
        if (count > bytes.Length - at) throw new WireException("a number is cut off");
        at += count;
    }
}

/// <summary>The bytes are no message.</summary>
public sealed class WireException(string message) : Exception(message);
