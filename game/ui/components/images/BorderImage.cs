using Engine.Ui;

/// <summary>A tiled image whose borders repeat while its middle stretches. As any other type it shows no sprite.</summary>
public sealed class BorderImage : Image
{
    protected override bool StretchesCenter => Sprite is not null && (Sprite.Border != default || !Sprite.Texture.Repeats);

    protected override void Fill(Shape shape)
    {
        if (Sprite is null || Type == ImageType.Tiled) base.Fill(shape);
    }
}
