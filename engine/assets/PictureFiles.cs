using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using SkiaSharp;

namespace Engine.Content;

/// <summary>Reads the pages that the build packs pictures on, and finds the pictures on them.</summary>
static class PictureFiles
{
    const int Scenery = 1 << 21;   // pixels; photographs larger than that are made to cover any window

    public static Texture Texture(ContentFile file)
    {
        using var codec = Open(file);
        var texture = Texture(file, codec);
        if (Card.IsMissing) return texture;
        texture.Write(Decode(file, codec, RestingPictures.NeverSeen(texture)));
        FirstFrames.Expect(texture);
        return texture;
    }

    /// <summary>The picture before its pixels are read. The first picture of the window waits for them.</summary>
    public static Texture? Outline(ContentFile file, Task<object> reading)
    {
        if (reading.IsCompleted || Assets.Steady || FirstFrames.AreRunning || Card.IsMissing) return null;
        using var codec = SKCodec.Create(file.Location);
        if (codec is null) return null;
        var texture = Texture(file, codec);
        RestingPictures.Expect(texture, reading);
        return texture;
    }

    static Texture Texture(ContentFile file, SKCodec codec) => new(codec.Info.Width, codec.Info.Height, file.Name)
    {
        IsWhite = file.Details.Contains("white"),
        Repeats = file.Details.Contains("repeat"),
        IsOfWorld = file.Details.Contains("world"),
        IsScenery = codec.EncodedFormat == SKEncodedImageFormat.Jpeg && codec.Info.Width * codec.Info.Height > Scenery && file.Details == "",
        Source = halvings => Again(file, halvings),
    };

    static TextureWrite Again(ContentFile file, int halvings)
    {
        using var codec = Open(file);
        return Decode(file, codec, halvings);
    }

    static SKCodec Open(ContentFile file) => SKCodec.Create(file.Location) ?? throw file.Error(0, "This is no picture.");

    /// <param name="halvings">How often the picture may be halved. Photographs are read that small at once, which takes a fraction of the time; others come whole.</param>
    static TextureWrite Decode(ContentFile file, SKCodec codec, int halvings)
    {
        var size = codec.GetScaledDimensions(1f / (1 << halvings));
        if (size != new SKSizeI(codec.Info.Width >> halvings, codec.Info.Height >> halvings)) (size, halvings) = (codec.Info.Size, 0);
        var info = new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Premul);
        var pixels = new PixelBlock(info.BytesSize);
        if (codec.GetPixels(info, pixels.Start) != SKCodecResult.Success) throw file.Error(0, "The picture is damaged.");
        pixels.Flip(info.RowBytes);
        return new TextureWrite(0, 0, size.Width, size.Height, pixels, halvings);
    }

    /// <summary>It stays on the disk, from which the system takes what is being shown.</summary>
    public static Film Film(ContentFile file) => Drawing.Film.Read(file.Name, () => OpenFilm(file)) ?? throw file.Error(0, "This is no film.");

    static SKCodec OpenFilm(ContentFile file)
    {
        using var content = SKData.Create(file.Location);   // the codec holds it, too
        return SKCodec.Create(content);
    }

    /// <summary>The details name the page; then come the corners on it, the size, the border and the pivot.</summary>
    public static Sprite Sprite(ContentFile file, object details)
    {
        var parts = ((string)details).Split(' ');
        var texture = (Texture?)file.Refer(typeof(Texture), parts[0], 0) ?? throw file.Error(0, $"The page \"{parts[0]}\" is missing.");
        var facts = Array.ConvertAll(parts[1..], static part => float.Parse(part, CultureInfo.InvariantCulture));
        return new Sprite(texture, file.Name, new Vector2(facts), new Vector2(facts.AsSpan(2)), new Vector2(facts.AsSpan(4)))
        {
            Border = new Vector4(facts.AsSpan(6)),
            Pivot = new Vector2(facts.AsSpan(10)),
        };
    }
}
