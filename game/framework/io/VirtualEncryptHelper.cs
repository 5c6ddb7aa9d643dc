namespace Vxf.IO;

/// <summary>Scrambles bytes so that an archive's content is not read by accident: the range turns as one string of bits.</summary>
public static class VirtualEncryptHelper
{
    /// <summary>The steps that unscramble a range; scrambling takes them back to front.</summary>
    public readonly record struct Steps(int Left, byte Xor, int Right);

    /// <summary>For the header and the data of files.</summary>
    public static readonly Steps Header = new(3, 0x5A, 1);

    /// <summary>For the tables of names and files.</summary>
    public static readonly Steps Index = new(1, 0xC6, 2);

    public static void Unscramble(Steps steps, byte[] buf)
    {
        LeftShiftByte(buf, 0, buf.Length, steps.Left);
        XORByte(buf, 0, buf.Length, steps.Xor);
        RightShiftByte(buf, 0, buf.Length, steps.Right);
    }

    public static void Scramble(Steps steps, byte[] buf)
    {
        LeftShiftByte(buf, 0, buf.Length, steps.Right);
        XORByte(buf, 0, buf.Length, steps.Xor);
        RightShiftByte(buf, 0, buf.Length, steps.Left);
    }

    /// <summary>Turns the range left by as many bits as counted, fewer than eight.</summary>
    public static void LeftShiftByte(byte[]? buf, int offset, int size, int count = 1)
    {
        if (buf is null || size <= 0 || count == 0) return;
        var first = buf[offset];
        for (var i = offset; i < offset + size; i++)
        {
            var next = i + 1 < offset + size ? buf[i + 1] : first;
            buf[i] = (byte)(buf[i] << count | next >> 8 - count);
        }
    }

    public static void RightShiftByte(byte[]? buf, int offset, int size, int count = 1)
    {
        if (buf is null || size <= 0 || count == 0) return;
        var last = buf[offset + size - 1];
        for (var i = offset + size - 1; i >= offset; i--)
        {
            var previous = i > offset ? buf[i - 1] : last;
            buf[i] = (byte)(buf[i] >> count | previous << 8 - count);
        }
    }

    public static void XORByte(byte[]? buf, int offset, int size, byte value)
    {
        if (buf is null) return;
        for (var i = offset; i < offset + size; i++) buf[i] ^= value;
    }
}
