using Silk.NET.OpenGL;

namespace Engine.Drawing;

sealed class CardTexture(Card card, uint id) : CardThing(card)
{
    public readonly uint Id = id;

    /// <summary>Mipmaps, smaller copies of the picture that are shown in its place where they suffice.</summary>
    public int SmallerCopies;

    public override void Free(GL gl)
    {
        Card.Textures.Unbind(Id);
        gl.DeleteTexture(Id);
    }
}

/// <summary>The textures on the card, and what is bound where.</summary>
sealed unsafe class CardTextures(Card card)
{
    const int Units = 16;
    const int Spare = Units - 1;   // for writing: the others may hold what the next draw call shows

    readonly GL gl = card.Gl;
    readonly uint[] bound = new uint[Units];
    int active = -1;

    /// <summary>Binds the texture, with all that was written to it, to one of the shader's texture units.</summary>
    public void Bind(Texture texture, int unit)
    {
        if (texture.IsDestroyed || texture is RenderTexture && texture.OnCard?.Card != card) texture = Texture.Clear;   // nothing was drawn into it
        Ready(texture);
        if (bound[unit] != texture.OnCard!.Id) Bind(texture.OnCard.Id, unit);
    }

    /// <summary>All that was written to the texture is on the card.</summary>
    public void Ready(Texture texture)
    {
        if (texture.OnCard?.Card != card) Create(texture);
        if (texture.Pending.Count > 0) Upload(texture);
    }

    public CardTexture Create(Texture texture)
    {
        var onCard = texture.OnCard = new CardTexture(card, gl.GenTexture());
        Bind(onCard.Id, Spare);
        // What a card puts there by itself may be anything.
        using var first = new PixelBlock(texture.Pending.TryPeek(out var write) && Covers(write, texture) ? 0 : texture.Width * texture.Height * 4);
        first.Bytes.Fill(texture == Texture.White ? byte.MaxValue : byte.MinValue);
        fixed (byte* pixels = first.Bytes)   // null where there are none
            gl.TexImage2D(TextureTarget.Texture2D, 0, Format(texture), (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        Set(TextureParameterName.TextureMinFilter, texture.Crisp ? GLEnum.Nearest : GLEnum.Linear);
        Set(TextureParameterName.TextureMagFilter, texture.Crisp ? GLEnum.Nearest : GLEnum.Linear);
        Set(TextureParameterName.TextureWrapS, texture.Repeats ? GLEnum.Repeat : GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, texture.Repeats ? GLEnum.Repeat : GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
        return onCard;
    }

    public CardTexture CreateDepth(Texture texture)
    {
        var onCard = texture.OnCard = new CardTexture(card, gl.GenTexture());
        Bind(onCard.Id, Spare);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Depth24Stencil8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.DepthStencil, PixelType.UnsignedInt248, null);
        Set(TextureParameterName.TextureMinFilter, GLEnum.Nearest);
        Set(TextureParameterName.TextureMagFilter, GLEnum.Nearest);
        return onCard;
    }

    public void Unbind(uint id)
    {
        for (var unit = 0; unit < Units; unit++)
            if (bound[unit] == id) bound[unit] = 0;
    }

    void Upload(Texture texture)
    {
        var onCard = texture.OnCard!;
        Bind(onCard.Id, Spare);
        var copies = 0;   // what comes after them changes only the picture itself
        while (texture.Pending.TryDequeue(out var write))
        {
            copies = write.Halvings;
            var (width, height) = ((uint)write.Width, (uint)write.Height);
            using (write.Pixels)
            {
                var pixels = (void*)write.Pixels.Start;
                if (copies == 0) gl.TexSubImage2D(TextureTarget.Texture2D, 0, write.X, write.Y, width, height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
                else gl.TexImage2D(TextureTarget.Texture2D, copies, InternalFormat.Rgba8, width, height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            }
        }
        if (copies == onCard.SmallerCopies) return;
        onCard.SmallerCopies = copies;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, copies);
        Set(TextureParameterName.TextureMinFilter, copies > 0 ? GLEnum.LinearMipmapNearest : GLEnum.Linear);
    }

    public static InternalFormat Format(Texture texture) => texture is RenderTexture { HoldsNumbers: true } ? InternalFormat.RG32f : InternalFormat.Rgba8;

    static bool Covers(TextureWrite write, Texture texture) => write.Width == texture.Width && write.Height == texture.Height;

    void Bind(uint id, int unit)
    {
        if (active != unit) gl.ActiveTexture(TextureUnit.Texture0 + unit);
        active = unit;
        gl.BindTexture(TextureTarget.Texture2D, id);
        bound[unit] = id;
    }

    void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
}
