using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A short film without sound: a moving picture file such as an animated WebP or GIF.</summary>
public sealed class Film : Living
{
    readonly Func<SKCodec> open;

    Film(string name, Func<SKCodec> open, SKCodec codec)
    {
        (Name, this.open) = (name, open);
        (Width, Height, Frames) = (codec.Info.Width, codec.Info.Height, codec.FrameCount);
        Pictures = codec.FrameInfo;
        Length = Pictures.Sum(static picture => picture.Duration) / 1000f;
    }

    public int Width { get; }
    public int Height { get; }
    public int Frames { get; }

    /// <summary>In seconds.</summary>
    public float Length { get; }

    /// <summary>What the file says of each picture. Codecs write a new list whenever they are asked.</summary>
    internal SKCodecFrameInfo[] Pictures { get; }

    /// <summary>The film in the content of a file; none when it is no moving picture.</summary>
    public static Film? Read(string name, ReadOnlySpan<byte> content)
    {
        var file = SKData.CreateCopy(content);
        return Read(name, () => SKCodec.Create(file));
    }

    /// <param name="open">Called whenever the film is played: between times it takes no memory.</param>
    internal static Film? Read(string name, Func<SKCodec> open)
    {
        using var codec = open();
        return codec is { FrameCount: > 0, Info: { Width: <= Pixels.Largest, Height: <= Pixels.Largest } } ? new Film(name, open, codec) : null;
    }

    internal SKCodec Open() => open();
}
