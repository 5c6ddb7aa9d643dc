using Silk.NET.OpenGL;

namespace Engine.Drawing;

sealed class CardTexture(Card card, uint id) : CardThing(card)
{
    public readonly uint Id = id;

    /// <summary>Mipmaps, smaller copies of the picture that are shown in its place where they suffice.</summary>
    public int SmallerCopies = -1;

    public override void Free(GL gl)
    {
        Card.Textures.Unbind(Id);
        gl.DeleteTexture(Id);
    }
}

/// <summary>The textures on the card, and what is bound where.</summary>
sealed unsafe class CardTextures(Card card)
{
    /// <summary>As windows have it. A driver takes over the order in which pixels come, and one that draws with the processor has short ways for this one.</summary>
    const PixelFormat Order = PixelFormat.Bgra;

    const int Units = 16;
    const int Spare = Units - 1;   // for writing: the others may hold what the next draw call shows
    const int Part = 1 << 19;   // pixels that a frame can take on beside its own work

    const float Finer = -0.5f;   // of two copies always the larger one, which stays sharp down to half its size

    readonly GL gl = card.Gl;
    readonly uint[] bound = new uint[Units];
    readonly uint closeUp = WithoutCopies(card.Gl, TextureWrapMode.ClampToEdge), closeUpOfMany = WithoutCopies(card.Gl, TextureWrapMode.Repeat);
    int active = -1;

    /// <summary>What is drawn now is kept, so every picture on it has to be whole.</summary>
    public bool IsForGood { get; set; }

    /// <summary>What is drawn next needs no smaller copies of this picture, which comes onto the first unit; null ends that.</summary>
    public void ShowCloseUp(Texture? texture) => gl.BindSampler(0, texture is null ? 0 : texture.Repeats ? closeUpOfMany : closeUp);

    /// <summary>Binds the texture, with all that was written to it, to one of the shader's texture units.</summary>
    public void Bind(Texture texture, int unit)
    {
        if (texture.IsDestroyed || texture is RenderTexture && texture.OnCard?.Card != card) texture = Texture.Clear;   // nothing was drawn into it
        texture.Seen = RestingPictures.Pictures + (IsForGood ? RestingPictures.Waiting : 0);   // such pictures are often made one after the other
        if (texture.IsResting) RestingPictures.Wake(texture, card, atOnce: IsForGood);
        if (texture is { IsResting: true, IsOutline: true }) texture = Texture.Clear;
        Ready(texture);
        if (bound[unit] != texture.OnCard!.Id) Bind(texture.OnCard.Id, unit);
    }

    /// <summary>Brings all that was written to the texture onto the card.</summary>
    public void Ready(Texture texture)
    {
        if (texture.OnCard?.Card != card) Create(texture);
        while (texture.Pending.Count > 0) Upload(texture, int.MaxValue);
    }

    /// <summary>Brings the next part of it onto the card, and tells whether more is to come.</summary>
    public bool Advance(Texture texture)
    {
        if (texture.IsResting) RestingPictures.Wake(texture, card, atOnce: false);
        else if (texture.OnCard?.Card != card) Create(texture);
        else if (texture.Pending.Count > 0) Upload(texture, Part);
        return texture.Pending.Count > 0 || texture.IsResting;
    }

    public CardTexture Create(Texture texture)
    {
        var onCard = texture.OnCard = new CardTexture(card, gl.GenTexture());
        texture.RowsOnCard = 0;
        texture.LeaveOut(RestingPictures.NeverSeen(texture));
        Bind(onCard.Id, Spare);
        UseCopies(onCard, texture.Pending.LastOrDefault().Halvings - (texture.Pending.Count > 0 ? texture.LeftOut : 0));   // said before, a card makes room for all at once
        var isWhole = texture.Pending.TryPeek(out var write) && write.IsWhole(texture);
        var (width, height) = isWhole ? (write.Width, write.Height) : (texture.Width, texture.Height);
        onCard.Size = width * height * (long)PixelSize(Format(texture)) * (onCard.SmallerCopies > 0 ? 4 : 3) / 3;
        // What a card puts there by itself may be anything. What is drawn into is wiped as such: that is quicker.
        using var first = new PixelBlock(isWhole || texture is RenderTexture ? 0 : width * height * 4, isClear: true);
        if (texture == Texture.White) first.Bytes.Fill(byte.MaxValue);
        fixed (byte* pixels = first.Bytes)   // null where there are none
            gl.TexImage2D(TextureTarget.Texture2D, 0, Format(texture), (uint)width, (uint)height, 0, Order, PixelType.UnsignedByte, pixels);
        if (onCard.SmallerCopies == 0) Set(TextureParameterName.TextureMinFilter, texture.Crisp ? GLEnum.Nearest : GLEnum.Linear);
        Set(TextureParameterName.TextureMagFilter, texture.Crisp ? GLEnum.Nearest : GLEnum.Linear);
        if (texture.IsWhite)
            for (var channel = TextureParameterName.TextureSwizzleR; channel <= TextureParameterName.TextureSwizzleA; channel++) Set(channel, GLEnum.Red);
        Set(TextureParameterName.TextureWrapS, texture.Repeats ? GLEnum.Repeat : GLEnum.ClampToEdge);
        Set(TextureParameterName.TextureWrapT, texture.Repeats ? GLEnum.Repeat : GLEnum.ClampToEdge);
        return onCard;
    }

    public CardTexture CreateDepth(Texture texture)
    {
        var onCard = texture.OnCard = new CardTexture(card, gl.GenTexture()) { Size = texture.Width * texture.Height * 4L };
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

    /// <summary>Brings what was written first, or a part of so many pixels.</summary>
    void Upload(Texture texture, int most)
    {
        Bind(texture.OnCard!.Id, Spare);
        var write = texture.Pending.Peek();
        var (width, done) = ((uint)write.Width, texture.RowsOnCard);
        var pixels = (byte*)write.Pixels.Start + (nint)done * write.Width * 4;
        if (write.Halvings == texture.LeftOut)
        {
            var rows = Math.Min(write.Height - done, Math.Max(most / write.Width, 1));
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, write.X, write.Y + done, width, (uint)rows, Order, PixelType.UnsignedByte, pixels);
            texture.RowsOnCard += rows;
            if (texture.RowsOnCard < write.Height) return;
        }
        else gl.TexImage2D(TextureTarget.Texture2D, write.Halvings - texture.LeftOut, Format(texture), width, (uint)write.Height, 0, Order, PixelType.UnsignedByte, pixels);
        texture.RowsOnCard = 0;
        texture.Pending.Dequeue().Pixels.Dispose();
        if (!texture.Pending.TryPeek(out var next) || next.Halvings == 0) UseCopies(texture.OnCard, write.Halvings - texture.LeftOut);
    }

    /// <summary>What is written after the smaller copies changes only the picture itself, so they are out of date.</summary>
    void UseCopies(CardTexture onCard, int copies)
    {
        if (copies == onCard.SmallerCopies) return;
        onCard.SmallerCopies = copies;
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, copies);
        Set(TextureParameterName.TextureMinFilter, copies > 0 ? GLEnum.LinearMipmapNearest : GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureLodBias, Finer);
    }

    public static InternalFormat Format(Texture texture) =>
        texture is RenderTexture { HoldsNumbers: true } ? InternalFormat.RG32f
        : texture.IsWhite ? InternalFormat.R8
        : Device.DrawsBySoftware ? InternalFormat.Rgba   // which leaves the order of the bytes to the driver
        : InternalFormat.Rgba8;

    /// <summary>In bytes.</summary>
    public static int PixelSize(InternalFormat format) => format switch { InternalFormat.RG32f => 8, InternalFormat.R8 => 1, _ => 4 };

    /// <summary>A way to read textures (a sampler) that heeds no smaller copies.</summary>
    static uint WithoutCopies(GL gl, TextureWrapMode wrap)
    {
        var sampler = gl.GenSampler();
        gl.SamplerParameter(sampler, SamplerParameterI.MinFilter, (int)GLEnum.Linear);
        gl.SamplerParameter(sampler, SamplerParameterI.MagFilter, (int)GLEnum.Linear);
        gl.SamplerParameter(sampler, SamplerParameterI.WrapS, (int)wrap);
        gl.SamplerParameter(sampler, SamplerParameterI.WrapT, (int)wrap);
        return sampler;
    }

    void Bind(uint id, int unit)
    {
        if (active != unit) gl.ActiveTexture(TextureUnit.Texture0 + unit);
        active = unit;
        gl.BindTexture(TextureTarget.Texture2D, id);
        bound[unit] = id;
    }

    void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
}
