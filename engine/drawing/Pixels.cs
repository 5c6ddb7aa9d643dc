using System.Runtime.InteropServices;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture in main memory: red, green, blue and alpha, a byte each, with the alpha multiplied in, from the top left.</summary>
public sealed class Pixels(int width, int height)
{
    internal const int Largest = 8192;

    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Bytes { get; } = new byte[width * height * 4];

    /// <summary>Reads the content of a picture file, of any usual kind; of moving pictures the first. None when it is no picture, or one larger than cards show.</summary>
    public static Pixels? Decode(ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec?.Info is not { Width: > 0 and <= Largest, Height: > 0 and <= Largest } info) return null;
        var picture = new Pixels(info.Width, info.Height);
        unsafe
        {
            fixed (byte* bytes = picture.Bytes)
                return codec.GetPixels(Format(info.Width, info.Height), (nint)bytes) is SKCodecResult.Success or SKCodecResult.IncompleteInput ? picture : null;
        }
    }

    /// <summary>The content of a PNG file.</summary>
    public byte[] ToPng()
    {
        using var image = SKImage.FromPixelCopy(Format(Width, Height), Bytes);
        return image.Encode(SKEncodedImageFormat.Png, 100).ToArray();
    }

    public Texture ToTexture(string name = "Picture")
    {
        var texture = new Texture(Width, Height, name);
        texture.Write(0, 0, Width, Height, Bytes);
        return texture;
    }

    static SKImageInfo Format(int width, int height) => new(width, height, SKColorType.Rgba8888, SKAlphaType.Premul);

    /// <summary>The colour of a pixel counted from the lower left, as screen points are.</summary>
    public Color this[int x, int y]
    {
        get
        {
            var at = ((Height - 1 - y) * Width + x) * 4;
            var alpha = Bytes[at + 3] / 255f;
            var straight = alpha == 0 ? 0 : 1 / (255 * alpha);
            return new Color(Bytes[at] * straight, Bytes[at + 1] * straight, Bytes[at + 2] * straight, alpha);
        }
    }

    /// <summary>Puts another picture over a part of this one, see-through pixels too; x and y count from the top left, and it must fit.</summary>
    public void Put(Pixels other, int x, int y)
    {
        var (from, to) = (other.Width * 4, Width * 4);
        for (var row = 0; row < other.Height; row++) other.Bytes.AsSpan(row * from, from).CopyTo(Bytes.AsSpan((y + row) * to + x * 4));
    }

    /// <summary>A part of the picture as one of its own; x and y count from the top left, and it must lie within.</summary>
    public Pixels Cut(int x, int y, int width, int height)
    {
        var part = new Pixels(width, height);
        for (var row = 0; row < height; row++) Bytes.AsSpan(((y + row) * Width + x) * 4, width * 4).CopyTo(part.Bytes.AsSpan(row * width * 4));
        return part;
    }

    /// <summary>The picture turned by a quarter, clockwise.</summary>
    public Pixels Turned()
    {
        var turned = new Pixels(Height, Width);
        var from = MemoryMarshal.Cast<byte, int>(Bytes.AsSpan());
        var to = MemoryMarshal.Cast<byte, int>(turned.Bytes.AsSpan());
        for (var y = 0; y < Height; y++)
            for (var x = 0; x < Width; x++) to[x * Height + Height - 1 - y] = from[y * Width + x];
        return turned;
    }

    /// <summary>Writes a PNG file, making the folders on the way.</summary>
    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, ToPng());
    }
}
