using System.Numerics;
using Engine.Ui;

/// <summary>Repeats its texture at its natural size. The texture's picture needs data-page="repeat".</summary>
public sealed class TiledImage : RawImage
{
    /// <summary>Upwards; otherwise the texture stretches.</summary>
    [Authored] public bool LengthTiled { get; set => Change(ref field, value); } = true;
    [Authored] public bool WidthTiled { get; set => Change(ref field, value); } = true;

    protected override void Fill(Shape shape)
    {
        if (Texture is null)
        {
            VXDebug.LogError("TiledImage Has no Texture!Name:" + Object.Name);
            return;
        }
        var corner = new Vector2(UvRect.X, UvRect.Y);
        var part = new Vector2(WidthTiled ? Rect.Width / Texture.Width : 1, LengthTiled ? Rect.Height / Texture.Height : 1);
        shape.AddQuad(Rect.Min, Rect.Max, corner, corner + part);
    }
}
