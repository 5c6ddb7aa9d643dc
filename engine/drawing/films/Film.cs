using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A short film without sound: a moving picture file such as an animated WebP or GIF.</summary>
public sealed class Film : Living
{
    readonly SKData file;

    Film(string name, SKData file, SKCodec codec)
    {
        (Name, this.file) = (name, file);
        (Width, Height, Frames) = (codec.Info.Width, codec.Info.Height, codec.FrameCount);
        Length = codec.FrameInfo.Sum(static frame => frame.Duration) / 1000f;
    }

    public int Width { get; }
    public int Height { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>The film in the content of a file; none when it is no moving picture.</summary>
    public static Film? Read(string name, ReadOnlySpan<byte> content) => Read(name, SKData.CreateCopy(content));

    internal static Film? Read(string name, SKData file)
    {
        using var codec = SKCodec.Create(file);
        return codec is { FrameCount: > 0, Info: { Width: <= Pixels.Largest, Height: <= Pixels.Largest } } ? new Film(name, file, codec) : null;
    }

    internal SKCodec Open() => SKCodec.Create(file);
}
