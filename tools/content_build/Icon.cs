using System.Buffers.Binary;
using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;

namespace ContentBuild;

/// <summary>Draws the program's icon in the sizes and the files that Windows, macOS and all others want.</summary>
static class Icon
{
    const int WindowPixels = 256;
    static readonly int[] WindowsSizes = [16, 24, 32, 48, 64, 256];

    /// <summary>The names that macOS has for sizes; the small ones are for screens with fine pixels.</summary>
    static readonly (string Name, int Pixels)[] MacSizes = [("ic11", 32), ("ic12", 64), ("ic07", 128), ("ic13", 256), ("ic14", 512), ("ic10", 1024)];

    public static void Run(Job job)
    {
        Write("png", Png(job.Source, WindowPixels));
        Write("ico", Ico(Array.ConvertAll(WindowsSizes, size => (size, Png(job.Source, size)))));
        Write("icns", Icns(Array.ConvertAll(MacSizes, size => (size.Name, Png(job.Source, size.Pixels)))));

        void Write(string ending, byte[] bytes) => job.Write("data", $"icon/{ending}", $"icon/Tansy.{ending}", bytes);
    }

    static byte[] Png(Source source, int pixels)
    {
        var size = float.Parse(source.Xml.Attribute("width")!.Value, CultureInfo.InvariantCulture);
        using var bitmap = Art.Pixels(source, source.Text, new Vector2(size), pixels, pixels);
        using var encoded = bitmap.Encode(SKEncodedImageFormat.Png, 100);
        return encoded.ToArray();
    }

    /// <summary>A list of all pictures with their places in the file, then the pictures.</summary>
    static byte[] Ico((int Size, byte[] Png)[] pictures)
    {
        const int heading = 6, entry = 16;
        const short isIcon = 1, planes = 1, bitsPerPixel = 32;
        using var file = new MemoryStream();
        using var write = new BinaryWriter(file);
        write.Write((short)0);
        write.Write(isIcon);
        write.Write((short)pictures.Length);
        var place = heading + entry * pictures.Length;
        foreach (var (size, png) in pictures)
        {
            write.Write((byte)size);   // 256 is written as 0
            write.Write((byte)size);
            write.Write((short)0);
            write.Write(planes);
            write.Write(bitsPerPixel);
            write.Write(png.Length);
            write.Write(place);
            place += png.Length;
        }
        foreach (var (_, png) in pictures) write.Write(png);
        return file.ToArray();
    }

    /// <summary>Each part, and the file as a whole, begins with its name and its length.</summary>
    static byte[] Icns((string Name, byte[] Png)[] pictures) => Part("icns", [.. pictures.SelectMany(static picture => Part(picture.Name, picture.Png))]);

    static byte[] Part(string name, byte[] bytes)
    {
        const int heading = 8;
        var part = new byte[heading + bytes.Length];
        Encoding.ASCII.GetBytes(name, part);
        BinaryPrimitives.WriteInt32BigEndian(part.AsSpan(4), part.Length);
        bytes.CopyTo(part, heading);
        return part;
    }
}
