using Engine.Drawing;
using Engine.Ui;

/// <summary>A picture that was made while the game runs. It belongs to the element that shows it, other than pictures of the content, which many may show.</summary>
public sealed class Photo(Pixels pixels) : Texture(pixels.Width, pixels.Height, nameof(Photo))
{
    /// <summary>Shows other pixels on the image, and destroys what it showed if that was its own.</summary>
    public static void Replace(RawImage image, Pixels pixels)
    {
        Release(image);
        Show(image, pixels);
    }

    public static void Show(RawImage image, Pixels pixels)
    {
        var photo = new Photo(pixels);
        photo.Write(0, 0, pixels.Width, pixels.Height, pixels.Bytes);
        (image.Texture, image.UvRect) = (photo, new(0, 0, 1, 1));
    }

    public static void Release(RawImage image)
    {
        if (image.Texture is Photo or RenderTexture) image.Texture.Destroy();
        image.Texture = null;
    }
}
