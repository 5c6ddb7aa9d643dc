using System.IO.Compression;

namespace Engine.Sound;

/// <summary>The built form of a sound: channels, frames a second and how many frames, then the samples, packed to a quarter as <see cref="Adpcm"/> tells, and once more without loss.</summary>
public static class SoundFile
{
    /// <param name="open">Opens the file: now for what it says of itself, later for the samples, each time that they are to be heard.</param>
    public static AudioClip Read(string name, Func<Stream> open)
    {
        using var file = new BinaryReader(open());
        var (channels, rate, frames) = (file.ReadInt32(), file.ReadInt32(), file.ReadInt32());
        var start = file.BaseStream.Position;
        return new AudioClip(name, channels, rate, frames, () =>
        {
            using var file = open();
            file.Position = start;
            using var packed = new BrotliStream(file, CompressionMode.Decompress);
            var data = new byte[Adpcm.Length(frames, channels)];
            packed.ReadExactly(data);
            return (first, into) => Adpcm.Unpack(data, first, into, channels);
        });
    }

    /// <param name="samples">One value a frame for mono, left and right in turn for stereo.</param>
    public static byte[] Write(ReadOnlySpan<short> samples, int channels, int rate)
    {
        var bytes = new MemoryStream();
        var file = new BinaryWriter(bytes);
        file.Write(channels);
        file.Write(rate);
        file.Write(samples.Length / channels);
        using (var packed = new BrotliStream(bytes, new BrotliCompressionOptions { Quality = 10 })) packed.Write(Adpcm.Pack(samples, channels));
        return bytes.ToArray();
    }
}
