using Engine.Drawing;

/// <summary>Blurs everything that its camera shows, frame by frame.</summary>
public sealed class CameraBlur : Component, IPictureEffect
{
    RenderTexture? BlurTexture1, BlurTexture2;

    /// <summary>How many times smaller the picture is drawn on the way.</summary>
    [Authored] public int DeResolution = 8;

    /// <summary>How often it is drawn half as large once more.</summary>
    [Authored] public int BlurCout = 1;

    public void Apply(RenderTexture picture)
    {
        var divisor = Math.Max(DeResolution, 1);
        Fit(ref BlurTexture1, picture.Width / divisor, picture.Height / divisor);
        Fit(ref BlurTexture2, picture.Width / divisor / 2, picture.Height / divisor / 2);
        Blur.Mix(BlurTexture1!, picture);
        for (var i = 0; i < BlurCout; i++)
        {
            Blur.Mix(BlurTexture2!, BlurTexture1!);
            Blur.Mix(BlurTexture1!, BlurTexture2!);
        }
        Blur.Mix(picture, BlurTexture1!);
    }

    protected override void OnDisable()
    {
        BlurTexture1?.Destroy();
        BlurTexture2?.Destroy();
    }

    static void Fit(ref RenderTexture? texture, int width, int height)
    {
        if (texture.Alive() && texture.Width == Math.Max(width, 1) && texture.Height == Math.Max(height, 1)) return;
        texture?.Destroy();
        texture = new RenderTexture(width, height, nameof(CameraBlur));
    }
}
