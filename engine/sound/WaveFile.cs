using System.Buffers.Binary;
using System.Text;

namespace Engine.Sound;

/// <summary>Reads and writes sounds as WAV files, which every player knows: plain 16-bit samples, or packed to a quarter.</summary>
public static class WaveFile
{
    const ushort Plain = 1, Packed = 0x11;
    const int PackedBlock = 1024;   // bytes for each channel

    public static AudioClip Read(string name, byte[] file)
    {
        var format = Chunk(file, "fmt ");
        var data = Chunk(file, "data");
        if (format.Length < 16) throw new InvalidDataException($"The sound \"{name}\" is no WAV file.");

        var kind = BinaryPrimitives.ReadUInt16LittleEndian(format.Span);
        var channels = BinaryPrimitives.ReadUInt16LittleEndian(format.Span[2..]);
        var rate = BinaryPrimitives.ReadInt32LittleEndian(format.Span[4..]);
        var block = BinaryPrimitives.ReadUInt16LittleEndian(format.Span[12..]);
        switch (kind)
        {
            case Plain when block == channels * sizeof(short):
                return new AudioClip(name, channels, rate, data.Length / block, () => Unpack(data.Span));
            case Packed:
                var frames = BinaryPrimitives.ReadInt32LittleEndian(Chunk(file, "fact").Span);
                return new AudioClip(name, channels, rate, frames, () => Adpcm.Unpack(data.Span, channels, frames, block));
            default:
                throw new InvalidDataException($"The sound \"{name}\" is a WAV file of kind {kind}; use 16-bit samples.");
        }
    }

    /// <param name="compact">For long music: a quarter of the size, and a noise that only silence would betray.</param>
    public static byte[] Write(ReadOnlySpan<short> samples, int channels, int rate, bool compact)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        var frames = samples.Length / channels;
        var block = compact ? PackedBlock * channels : sizeof(short) * channels;
        var framesInBlock = compact ? Adpcm.FramesIn(block, channels) : 1;
        var data = compact ? Adpcm.Pack(samples, channels, block) : Pack(samples);

        writer.Write("RIFF"u8);
        writer.Write((compact ? 52 : 36) + data.Length);
        writer.Write("WAVEfmt "u8);
        writer.Write(compact ? 20 : 16);
        writer.Write(compact ? Packed : Plain);
        writer.Write((ushort)channels);
        writer.Write(rate);
        writer.Write((int)((long)rate * block / framesInBlock));
        writer.Write((ushort)block);
        writer.Write((ushort)(compact ? 4 : 16));
        if (compact)
        {
            writer.Write((ushort)2);
            writer.Write((ushort)framesInBlock);
            writer.Write("fact"u8);
            writer.Write(4);
            writer.Write(frames);
        }
        writer.Write("data"u8);
        writer.Write(data.Length);
        writer.Write(data);
        return file.ToArray();
    }

    static ReadOnlyMemory<byte> Chunk(byte[] file, string name)
    {
        for (var at = 12; at + 8 <= file.Length;)
        {
            var length = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
            if (length < 0 || length > file.Length - at - 8) break;
            if (Encoding.ASCII.GetString(file, at, 4) == name) return file.AsMemory(at + 8, length);
            at += 8 + length + length % 2;
        }
        return default;
    }

    static short[] Unpack(ReadOnlySpan<byte> data)
    {
        var samples = new short[data.Length / sizeof(short)];
        for (var i = 0; i < samples.Length; i++) samples[i] = BinaryPrimitives.ReadInt16LittleEndian(data[(i * sizeof(short))..]);
        return samples;
    }

    static byte[] Pack(ReadOnlySpan<short> samples)
    {
        var data = new byte[samples.Length * sizeof(short)];
        for (var i = 0; i < samples.Length; i++) BinaryPrimitives.WriteInt16LittleEndian(data.AsSpan(i * sizeof(short)), samples[i]);
        return data;
    }
}
