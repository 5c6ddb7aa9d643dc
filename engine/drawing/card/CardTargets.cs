using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The buffers behind a render texture: cameras draw with several samples a pixel (multisampling), which are joined (resolved) afterwards.</summary>
sealed class CardTarget(Card card, uint samples, uint joined, uint color, uint depth) : CardThing(card)
{
    /// <summary>The framebuffer that cameras draw into.</summary>
    public readonly uint Samples = samples;

    /// <summary>The framebuffer around the texture itself.</summary>
    public readonly uint Joined = joined;

    public override void Free(GL gl)
    {
        gl.DeleteFramebuffer(Samples);
        gl.DeleteFramebuffer(Joined);
        gl.DeleteRenderbuffer(color);
        gl.DeleteRenderbuffer(depth);
    }
}

/// <summary>The render textures on the card, and the picture that goes to the window.</summary>
sealed unsafe class CardTargets(Card card)
{
    const uint SamplesPerPixel = 4;
    readonly GL gl = card.Gl;
    RenderTexture? screen;

    /// <summary>What the window shows after this frame, in the window's present size.</summary>
    public RenderTexture Screen
    {
        get
        {
            if (screen is not null && screen.Width == Drawing.Screen.Width && screen.Height == Drawing.Screen.Height) return screen;
            screen?.Destroy();
            return screen = new RenderTexture(Drawing.Screen.Width, Drawing.Screen.Height, "Screen");
        }
    }

    public CardTarget Ready(RenderTexture texture) => texture.Target?.Card == card ? texture.Target : Create(texture);

    /// <summary>Brings what was drawn into the texture itself.</summary>
    public void Join(RenderTexture texture)
    {
        var target = Ready(texture);
        Copy(texture, target.Samples, target.Joined);
    }

    public void ShowInWindow()
    {
        var target = Ready(Screen);
        Copy(Screen, target.Samples, 0);
    }

    public Pixels Read(RenderTexture texture)
    {
        Join(texture);
        var upwards = new Pixels(texture.Width, texture.Height);
        var pixels = new Pixels(texture.Width, texture.Height);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, texture.Target!.Joined);
        fixed (byte* bytes = upwards.Bytes)
            gl.ReadPixels(0, 0, (uint)texture.Width, (uint)texture.Height, PixelFormat.Rgba, PixelType.UnsignedByte, bytes);
        var stride = texture.Width * 4;
        for (var row = 0; row < texture.Height; row++)
            upwards.Bytes.AsSpan(row * stride, stride).CopyTo(pixels.Bytes.AsSpan((texture.Height - 1 - row) * stride));
        return pixels;
    }

    CardTarget Create(RenderTexture texture)
    {
        var picture = texture.OnCard?.Card == card ? texture.OnCard : card.Textures.Create(texture);
        var joined = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, joined);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, picture.Id, 0);
        Clear();

        var samples = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, samples);
        var color = AddBuffer(texture, InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
        var depth = AddBuffer(texture, InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment);
        Clear();
        return texture.Target = new CardTarget(card, samples, joined, color, depth);
    }

    void Clear()
    {
        gl.ColorMask(true, true, true, true);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    uint AddBuffer(RenderTexture texture, InternalFormat format, FramebufferAttachment place)
    {
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, SamplesPerPixel, format, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        return buffer;
    }

    void Copy(RenderTexture texture, uint from, uint to)
    {
        var (width, height) = (texture.Width, texture.Height);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }
}
