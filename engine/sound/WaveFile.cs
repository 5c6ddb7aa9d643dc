using System.Buffers.Binary;

namespace Engine.Sound;

/// <summary>Reads and writes sounds as WAV files packed to a quarter, which common players know too.</summary>
public static class WaveFile
{
    const ushort Packed = 0x11;
    const int BlockOfChannel = 1024;   // bytes

    /// <param name="open">Opens the file: now for what it says of itself, later for the samples, each time that they are to be heard.</param>
    public static AudioClip Read(string name, Func<Stream> open)
    {
        using var file = open();
        var (format, length) = (Chunk(file, "fmt "u8), Chunk(file, "fact"u8));
        var isOurs = format.Length >= 16 && length.Length >= 4 && BinaryPrimitives.ReadUInt16LittleEndian(format) == Packed;
        var channels = isOurs ? BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(2)) : 0;
        var block = BlockOfChannel * channels;
        if (!isOurs || BinaryPrimitives.ReadUInt16LittleEndian(format.AsSpan(12)) != block)   // the thread that unpacks it must not fail
            throw new InvalidDataException($"The sound \"{name}\" is no WAV file with IMA ADPCM samples, as the content build writes them.");

        var rate = BinaryPrimitives.ReadInt32LittleEndian(format.AsSpan(4));
        var frames = BinaryPrimitives.ReadInt32LittleEndian(length);
        return new AudioClip(name, channels, rate, frames, () =>
        {
            var file = open();
            var length = Find(file, "data"u8);
            if (frames >= AudioClip.Long * rate) return new FiledSamples(file, length, channels, block).Read;
            using (file)
            {
                var data = Take(file, length);
                return (first, into) => Adpcm.Unpack(data, first, into, channels, block);
            }
        });
    }

    /// <summary>A file that may be replaced or deleted while it sounds: Windows refuses that unless it is told.</summary>
    public static Stream Open(string path) => new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);

    /// <param name="samples">One value a frame for mono, left and right in turn for stereo.</param>
    public static byte[] Write(ReadOnlySpan<short> samples, int channels, int rate)
    {
        var block = BlockOfChannel * channels;
        var framesInBlock = Adpcm.FramesIn(block, channels);
        var data = Adpcm.Pack(samples, channels, block);

        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        writer.Write(52 + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(20);
        writer.Write(Packed);
        writer.Write((ushort)channels);
        writer.Write(rate);
        writer.Write((int)((long)rate * block / framesInBlock));
        writer.Write((ushort)block);
        writer.Write((ushort)4);   // bits a sample
        writer.Write((ushort)2);   // bytes that follow in this chunk
        writer.Write((ushort)framesInBlock);
        writer.Write("fact"u8);
        writer.Write(4);
        writer.Write(samples.Length / channels);
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return file.ToArray();
    }

    static byte[] Chunk(Stream file, ReadOnlySpan<byte> name) => Take(file, Find(file, name));

    static byte[] Take(Stream file, int length)
    {
        var taken = new byte[length];
        file.ReadExactly(taken);
        return taken;
    }

    /// <summary>Goes where a part of the file begins, and tells how long it is; 0 when the file has none of that name.</summary>
    static int Find(Stream file, ReadOnlySpan<byte> name)
    {
        Span<byte> head = stackalloc byte[8];
        for (file.Position = 12; file.ReadAtLeast(head, head.Length, throwOnEndOfStream: false) == head.Length;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(head[4..]);
            if (length < 0 || length > file.Length - file.Position) break;
            if (head[..4].SequenceEqual(name)) return length;
            file.Position += length + length % 2;
        }
        return 0;
    }
}
