using System.Buffers.Binary;

namespace Engine.Sound;

/// <summary>Reads and writes sounds as WAV files packed to a quarter, which common players know too.</summary>
public static class WaveFile
{
    const ushort Packed = 0x11;
    const int BlockOfChannel = 1024;   // bytes

    /// <summary>So many bytes at the beginning of the file tell what sound it is.</summary>
    public const int Head = 64;

    /// <param name="read">Reads the whole file whenever it is to be heard: nobody keeps it meanwhile.</param>
    public static AudioClip Read(string name, byte[] head, Func<byte[]> read)
    {
        var format = Chunk(head, "fmt "u8);
        var length = Chunk(head, "fact"u8);
        if (format.Length < 16 || length.Length < 4 || BinaryPrimitives.ReadUInt16LittleEndian(format.Span) != Packed)
            throw new InvalidDataException($"The sound \"{name}\" is no WAV file with IMA ADPCM samples, as the content build writes them.");

        var channels = BinaryPrimitives.ReadUInt16LittleEndian(format.Span[2..]);
        var rate = BinaryPrimitives.ReadInt32LittleEndian(format.Span[4..]);
        var block = BinaryPrimitives.ReadUInt16LittleEndian(format.Span[12..]);
        var frames = BinaryPrimitives.ReadInt32LittleEndian(length.Span);
        return new AudioClip(name, channels, rate, frames, samples => Adpcm.Unpack(Chunk(read(), "data"u8).Span, samples, channels, block));
    }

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

    static ReadOnlyMemory<byte> Chunk(byte[] file, ReadOnlySpan<byte> name)
    {
        for (var at = 12; at + 8 <= file.Length;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
            if (length < 0 || length > file.Length - at - 8) break;
            if (file.AsSpan(at, 4).SequenceEqual(name)) return file.AsMemory(at + 8, length);
            at += 8 + length + length % 2;
        }
        return default;
    }
}
