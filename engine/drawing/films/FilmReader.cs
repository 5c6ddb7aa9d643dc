using Engine.Content;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>Decodes the pictures of a film on another thread, one ahead of what is shown.</summary>
sealed class FilmReader(Film film) : IDisposable
{
    readonly SKCodec codec = film.Open();
    readonly PixelBlock picture = NewPicture(film);
    readonly PixelBlock[] turned = [NewPicture(film), NewPicture(film)];   // as the card takes them: one is shown while the other is written
    int shown;
    TextureWrite[] copies = [];
    Task decoding = Task.CompletedTask;
    int held = -1, wanted;

    static PixelBlock NewPicture(Film film) => new(film.Width * film.Height * 4) { IsKept = true };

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
        if (Card.IsMissing) return;
        texture.Write(copies);
        shown = 1 - shown;
    }

    /// <summary>For how long a picture is to be seen.</summary>
    public float Seconds(int frame) => film.Pictures[frame].Duration / 1000f;

    /// <summary>Frees at once what would else wait for a collection: it is as much as many pictures of the game. No texture may be waiting for a picture any more.</summary>
    public void Dispose() => decoding.ContinueWith(_ =>
    {
        codec.Dispose();
        picture.Free();
        Array.ForEach(turned, static rows => rows.Free());
    }, TaskScheduler.Default);

    void Decode()
    {
        var needed = film.Pictures[wanted].RequiredFrame;   // some films only tell what has changed
        var options = needed >= 0 && needed == held ? new SKCodecOptions(wanted, needed) : new SKCodecOptions(wanted);
        codec.GetPixels(new SKImageInfo(film.Width, film.Height, SKColorType.Bgra8888, SKAlphaType.Premul), picture.Start, options);
        var (rows, length) = (turned[1 - shown], film.Width * 4);
        for (var row = 0; row < film.Height; row++) picture.Bytes.Slice(row * length, length).CopyTo(rows.Bytes[((film.Height - 1 - row) * length)..]);
        copies = new TextureWrite(0, 0, film.Width, film.Height, rows).WithSmallerCopies();
        held = wanted;
    }
}
