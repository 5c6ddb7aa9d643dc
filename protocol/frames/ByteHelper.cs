namespace Protocol;

public static class ByteHelper
{
    /// <summary>Stores the low byte first: a value already in network order goes out as it should.</summary>
    public static void WriteUShortTo(this byte[] bytes, int offset, ushort value)
    {
        bytes[offset] = (byte)value;
        bytes[offset + 1] = (byte)(value >> 8);
    }
}
