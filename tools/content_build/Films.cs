using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Engine.Content;
using Engine.Motion;
using SkiaSharp;

namespace ContentBuild;

/// <summary>Makes films out of SVG pictures with numbers that change: <c>rotate({0: 0; 1.5: 90; 3: 0})</c> turns there and back.</summary>
/// <remarks>
/// What stands in braces is a <see cref="Curve"/>, by the seconds of the film. The root element says how long the film is,
/// <c>data-seconds</c>, and how many pictures a second has, <c>data-rate</c>. An <c>image</c> element with href="oak.svg" shows
/// a picture of the painted garden. It becomes an animated WebP file, which browsers show too.
/// </remarks>
static partial class Films
{
    /// <summary>The folder of pictures that films can show.</summary>
    public const string Scenery = "art/scenes";

    const float Density = 1.5f;   // they are shown larger than they are
    const int Quality = 75;

    public static void Run(Job job)
    {
        var (source, root) = (job.Source, job.Source.Xml);
        var (width, height) = (Number("width"), Number("height"));
        var (rate, seconds) = (Number("data-rate"), Number("data-seconds"));
        var count = Math.Max(1, (int)MathF.Round(rate * seconds));
        foreach (Match change in Changes().Matches(source.Text)) Check(source, change);
        var text = Art.WithOthers(source, Scenery);
        var pictures = new byte[count][];
        Parallel.For(0, count, i =>
        {
            using var picture = Art.Pixels(source, At(text, i / rate), new(width, height), (int)(width * Density), (int)(height * Density));
            using var encoded = picture.Encode(SKEncodedImageFormat.Webp, Quality);
            pictures[i] = encoded.ToArray();
        });
        job.Write("film", source.Path, source.Path + ".webp", Join(pictures, (int)(width * Density), (int)(height * Density), (int)MathF.Round(1000 / rate)));

        float Number(string name) => float.TryParse((string?)root.Attribute(name), CultureInfo.InvariantCulture, out var number) && number > 0 ? number
            : throw new ContentException(root, $"The film needs {name}=\"...\" with a number.");
    }

    static void Check(Source source, Match change)
    {
        try
        {
            Curve.Parse(change.Groups[1].Value);
        }
        catch (FormatException mistake)
        {
            throw source.Error(source.Text.AsSpan(0, change.Index).Count('\n') + 1, mistake.Message);
        }
    }

    /// <summary>The picture at a moment of the film.</summary>
    static string At(string text, float seconds) => Changes().Replace(text, change =>
    {
        var curve = Curve.Parse(change.Groups[1].Value);
        var value = curve.VectorAt(seconds);
        return string.Join(' ', Enumerable.Range(0, curve.Width).Select(i => value[i].ToString(CultureInfo.InvariantCulture)));
    });

    /// <summary>Puts still pictures into one file (a RIFF container): each becomes a frame that replaces the one before.</summary>
    static byte[] Join(byte[][] pictures, int width, int height, int milliseconds)
    {
        const int riffHeader = 12, animated = 0x02, seeThrough = 0x10, replaces = 0x02;
        using var file = new MemoryStream();
        using var write = new BinaryWriter(file);
        Tag("RIFF");
        write.Write(0);
        Tag("WEBP");
        Tag("VP8X");
        write.Write(10);
        write.Write(animated | seeThrough);
        Write24(width - 1);
        Write24(height - 1);
        Tag("ANIM");
        write.Write(6);
        write.Write(0);
        write.Write((short)0);
        foreach (var picture in pictures)
        {
            var parts = Drawn(picture.AsSpan(riffHeader));
            Tag("ANMF");
            write.Write(16 + parts.Length);
            Write24(0);
            Write24(0);
            Write24(width - 1);
            Write24(height - 1);
            Write24(milliseconds);
            write.Write((byte)replaces);
            write.Write(parts);
        }
        file.Position = 4;
        write.Write((int)file.Length - 8);
        return file.ToArray();

        void Tag(string name) => write.Write(Encoding.ASCII.GetBytes(name));

        void Write24(int value)
        {
            write.Write((short)value);
            write.Write((byte)(value >> 16));
        }
    }

    /// <summary>A still picture with see-through parts has a heading of its own, which frames don't.</summary>
    static ReadOnlySpan<byte> Drawn(ReadOnlySpan<byte> parts) => parts.StartsWith("VP8X"u8) ? parts[(8 + BitConverter.ToInt32(parts[4..]))..] : parts;

    [GeneratedRegex(@"\{([^{}]+)\}")]
    private static partial Regex Changes();
}
