using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A picture in main memory: red, green, blue and alpha, a byte each, with the alpha multiplied in, from the top left.</summary>
public sealed class Pixels(int width, int height)
{
    public int Width { get; } = width;
    public int Height { get; } = height;
    public byte[] Bytes { get; } = new byte[width * height * 4];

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

    /// <summary>Writes a PNG file, making the folders on the way.</summary>
    public void Save(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        using var image = SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), Bytes);
        using var file = File.Create(path);
        image.Encode(SKEncodedImageFormat.Png, 100).SaveTo(file);
    }
}
