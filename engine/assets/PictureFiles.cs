using System.Globalization;
using System.Numerics;
using Engine.Drawing;
using SkiaSharp;

namespace Engine.Content;

/// <summary>Reads the pages that the build packs pictures on, and finds the pictures on them.</summary>
static class PictureFiles
{
    public static Texture Texture(ContentFile file)
    {
        using var codec = SKCodec.Create(file.Location) ?? throw file.Error(0, "This is no picture.");
        var size = new SKImageInfo(codec.Info.Width, codec.Info.Height, SKColorType.Rgba8888, SKAlphaType.Premul);
        var texture = new Texture(size.Width, size.Height, file.Name) { Repeats = file.Details == "repeat" };
        if (Card.IsMissing) return texture;
        var pixels = new PixelBlock(size.BytesSize);
        if (codec.GetPixels(size, pixels.Start) != SKCodecResult.Success) throw file.Error(0, "The picture is damaged.");
        pixels.Flip(size.RowBytes);
        texture.Write(new TextureWrite(0, 0, size.Width, size.Height, pixels));
        return texture;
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
