using Engine.Content;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Decodes the pictures of a film on another thread, one ahead of what is shown.</summary>
sealed class FilmReader(Film film)
{
    readonly SKCodec codec = film.Open();
    readonly byte[] picture = new byte[film.Width * film.Height * 4];
    TextureWrite[] copies = [];   // the picture as the card takes it
    Task decoding = Task.CompletedTask;
    int held = -1, wanted;

    /// <summary>Whether the picture can be shown; otherwise it soon will be.</summary>
    public bool IsReady(int frame)
    {
        if (Assets.Steady) decoding.Wait();
        if (!decoding.IsCompleted) return false;
        if (held == frame) return true;
        wanted = frame;
        decoding = Task.Run(Decode);
        return false;
    }

    /// <summary>Puts the picture that is ready on the texture.</summary>
    public void Show(Texture texture)
    {
        if (!Card.IsMissing) texture.Write(copies);
    }

    /// <summary>For how long a picture is to be seen.</summary>
    public float Seconds(int frame) => film.Pictures[frame].Duration / 1000f;

    unsafe void Decode()
    {
        var needed = film.Pictures[wanted].RequiredFrame;   // some films only tell what has changed
        var options = needed >= 0 && needed == held ? new SKCodecOptions(wanted, needed) : new SKCodecOptions(wanted);
        fixed (byte* pixels = picture) codec.GetPixels(new SKImageInfo(film.Width, film.Height, SKColorType.Bgra8888, SKAlphaType.Premul), (nint)pixels, options);
        var rows = new PixelBlock(picture.Length);
        picture.CopyTo(rows.Bytes);
        rows.Flip(film.Width * 4);
        copies = new TextureWrite(0, 0, film.Width, film.Height, rows).WithSmallerCopies();
        held = wanted;
    }
}
