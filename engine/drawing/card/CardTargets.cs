using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>The framebuffers behind a render texture: one around the texture itself, and one with depth and several samples a pixel (multisampling), which are joined (resolved) afterwards.</summary>
sealed class CardTarget(Card card, uint joined) : CardThing(card)
{
    public readonly uint Joined = joined;

    /// <summary>Made when it is first needed, for it takes eight times the memory.</summary>
    public uint Samples, Color, Depth;

    /// <summary>In place of a buffer of colours where a pixel has one sample: of the texture's own format, so that copies are plain.</summary>
    public CardTexture? Single;

    /// <summary>The picture lies in the samples now.</summary>
    public bool IsSmooth;

    /// <summary>The last frame in which it did.</summary>
    public int SmoothAt;

    public uint Present => IsSmooth ? Samples : Joined;

    public override void Free(GL gl)
    {
        gl.DeleteFramebuffer(Joined);
        FreeSamples(gl);
    }

    public void FreeSamples(GL gl)
    {
        if (Samples != Joined) gl.DeleteFramebuffer(Samples);
        gl.DeleteRenderbuffer(Color);
        Single?.Release();
        gl.DeleteRenderbuffer(Depth);
        Samples = Color = Depth = 0;
        Single = null;
        Size = 0;
    }
}

/// <summary>The render textures on the card, and the picture that goes to the window.</summary>
sealed unsafe class CardTargets(Card card)
{
    const int Patience = 600;   // frames

    readonly GL gl = card.Gl;
    readonly List<WeakReference<CardTarget>> withSamples = [];   // whatever nobody holds leaves as a whole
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

    /// <summary>Lets the next draw calls go to the texture. What is on it stays, unless it is covered anyway.</summary>
    /// <param name="isSmooth">With depth, masks, and several samples a pixel for the edges of solid shapes.</param>
    public void Open(RenderTexture texture, bool isSmooth, bool isCovered)
    {
        var target = Ready(texture);
        if (isSmooth && target.Samples == 0) AddSamples(texture, target);
        var before = target.Present;
        target.IsSmooth = isSmooth;
        if (before != target.Present && !isCovered) Copy(texture, before, target.Present);
        if (isSmooth) target.SmoothAt = Time.Frame;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Present);
    }

    /// <summary>Brings what was drawn into the texture itself.</summary>
    public void Join(RenderTexture texture) => Open(texture, isSmooth: false, isCovered: false);

    /// <summary>Nothing will be drawn into the texture for a while: it does without what only drawing needs.</summary>
    public void Finish(RenderTexture texture)
    {
        Join(texture);
        texture.Target!.FreeSamples(gl);
    }

    /// <summary>Once a frame: textures into which nothing was drawn for a while do without it, too. Many are drawn once and then only shown.</summary>
    public void LeaveUnused()
    {
        for (var i = withSamples.Count - 1; i >= 0; i--)
        {
            if (withSamples[i].TryGetTarget(out var target) && target.Samples != 0 && (target.IsSmooth || Time.Frame - target.SmoothAt <= Patience)) continue;
            target?.FreeSamples(gl);
            withSamples.RemoveAt(i);
        }
    }

    /// <summary>Lets shaders read what was drawn so far while drawing goes on: a grab pass.</summary>
    public void Share(RenderTexture texture)
    {
        var target = Ready(texture);
        if (target.IsSmooth) Copy(texture, target.Samples, target.Joined);
        GoOn(texture);
    }

    /// <summary>Lets the next draw calls go to a texture again that was open before.</summary>
    public void GoOn(RenderTexture texture) => gl.BindFramebuffer(FramebufferTarget.Framebuffer, Ready(texture).Present);

    /// <summary>Makes a texture the copy of another of its size.</summary>
    public void Copy(RenderTexture from, RenderTexture to)
    {
        Open(to, isSmooth: false, isCovered: true);
        Copy(from, Ready(from).Present, to.Target!.Joined);
    }

    /// <summary>Draws over a part of a picture what lies elsewhere on another of its size, and leaves it open.</summary>
    /// <param name="right">How far it is moved, in pixels.</param>
    public void Copy(RenderTexture from, RenderTexture to, PixelBox part, int right, int up)
    {
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, Ready(from).Present);
        gl.BlitFramebuffer(
            part.Left - right, part.Bottom - up, part.Right - right, part.Top - up,
            part.Left, part.Bottom, part.Right, part.Top,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        GoOn(to);
    }

    /// <summary>Gives a picture in the making the colours of one and the depths of another of its size, and leaves it open.</summary>
    public void Compose(RenderTexture colors, RenderTexture depths, RenderTexture to)
    {
        Open(to, isSmooth: true, isCovered: true);
        Take(Ready(colors).Present, ClearBufferMask.ColorBufferBit);
        Take(Ready(depths).Samples, ClearBufferMask.DepthBufferBit);

        void Take(uint from, ClearBufferMask what)
        {
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
            gl.BlitFramebuffer(0, 0, to.Width, to.Height, 0, 0, to.Width, to.Height, what, BlitFramebufferFilter.Nearest);
        }
    }

    /// <summary>One colour for all of the window, as long as nobody knows how large it has become.</summary>
    public void FillWindow(Color color)
    {
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, 0);
        gl.ClearColor(color.R, color.G, color.B, 1);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    public void ShowInWindow() => Copy(Screen, Ready(Screen).Present, 0);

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

    CardTarget Ready(RenderTexture texture) => texture.Target?.Card == card ? texture.Target : Create(texture);

    CardTarget Create(RenderTexture texture)
    {
        var isNew = texture.OnCard?.Card != card;
        var picture = isNew ? card.Textures.Create(texture) : texture.OnCard!;
        var joined = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, joined);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, picture.Id, 0);
        if (texture.Depth is { } depth)
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, TextureTarget.Texture2D, card.Textures.CreateDepth(depth).Id, 0);
        if (isNew) Wipe();
        return texture.Target = new CardTarget(card, joined);
    }

    void Wipe()
    {
        gl.ColorMask(true, true, true, true);
        gl.ClearColor(0, 0, 0, 0);
        gl.Clear(ClearBufferMask.ColorBufferBit);
    }

    void AddSamples(RenderTexture texture, CardTarget target)
    {
        withSamples.Add(new WeakReference<CardTarget>(target));
        target.Samples = texture.Samples > 0 ? gl.GenFramebuffer() : target.Joined;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Samples);
        if (texture.Samples > 1) target.Color = AddBuffer(texture, target, CardTextures.Format(texture), FramebufferAttachment.ColorAttachment0);
        else if (texture.Samples == 1)
        {
            target.Single = card.Textures.Create(new RenderTexture(texture.Width, texture.Height, "Single") { HoldsNumbers = texture.HoldsNumbers });
            gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, target.Single.Id, 0);
        }
        target.Depth = AddBuffer(texture, target, InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment);
    }

    uint AddBuffer(RenderTexture texture, CardTarget target, InternalFormat format, FramebufferAttachment place)
    {
        var buffer = gl.GenRenderbuffer();
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, buffer);
        gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)(texture.Samples > 1 ? texture.Samples : 0), format, (uint)texture.Width, (uint)texture.Height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, place, RenderbufferTarget.Renderbuffer, buffer);
        target.Size += texture.Width * texture.Height * (long)CardTextures.PixelSize(format) * Math.Max(texture.Samples, 1);
        return buffer;
    }

    void Copy(RenderTexture texture, uint from, uint to)
    {
        var (width, height) = (texture.Width, texture.Height);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        if (texture.Depth is not null && to != 0) gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height, ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
    }
}
