namespace Protocol;

/// <summary>Reads numbers anywhere in a stream, without moving it. They stay in the order in which they came.</summary>
public static class StreamHelper
{
    public static ushort ToUInt16(this MemoryStream? stream, int offset) =>
        stream is null ? (ushort)0 : BitConverter.ToUInt16(stream.GetBuffer(), offset);

    public static int ToInt32(this MemoryStream? stream, int offset) =>
        stream is null ? 0 : BitConverter.ToInt32(stream.GetBuffer(), offset);
}
