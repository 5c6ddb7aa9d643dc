namespace Engine.Drawing;

/// <summary>A texture that cameras draw into, with a depth buffer of its own. It begins clear.</summary>
public sealed class RenderTexture(int width, int height, string name = "RenderTexture") : Texture(width, height, name)
{
    internal static readonly Material Copying = new("Copy") { Name = "Copying", Blend = Blend.Opaque };

    internal CardTarget? Target;

    /// <summary>How many samples of a pixel are drawn and then joined (multisampling): more make smooth edges. With 0 there is nothing to join, and shaders can't read what was drawn before.</summary>
    public int Samples { get; init; } = 4;

    /// <summary>Red and green hold any number exactly, in place of four parts from 0 to 1.</summary>
    public bool HoldsNumbers { get; init; }

    public override Pixels Read() => Usable?.Targets.Read(this) ?? new Pixels(Width, Height);

    /// <summary>Draws another texture over all of it. Without a material it becomes a copy; a material may also mix the two.</summary>
    public void Paint(Texture source, Material? material = null) => Usable?.Painter.Cover(this, source, material ?? Copying, Color.White);

    /// <summary>Mixes another texture into all of it; 1 leaves nothing of what was there.</summary>
    public void Paint(Texture source, float share) => Usable?.Painter.Cover(this, source, Material.Flat, Color.White.WithAlpha(share));

    /// <summary>Lays a colour over all of it, as far as the colour covers.</summary>
    public void Paint(Color color) => Usable?.Painter.Cover(this, White, Material.Flat, color);

    /// <summary>Its depth can be read, too, as the red of another texture.</summary>
    public bool KeepsDepth
    {
        get => Depth is not null;
        init => Depth = value ? new Texture(Width, Height, "Depth") { Crisp = true } : null;
    }

    internal Texture? Depth { get; private init; }

    /// <summary>The old texture if it has the size of another one, or a new one in its place.</summary>
    internal static RenderTexture AsLargeAs(Texture other, RenderTexture? old, string name)
    {
        if (old?.Width == other.Width && old.Height == other.Height) return old;
        old?.Destroy();
        return new RenderTexture(other.Width, other.Height, name) { Samples = 0 };
    }

    Card? Usable => IsDestroyed ? null : Card.Current;

    public override void Destroy()
    {
        base.Destroy();
        Depth?.Destroy();
        Target?.Release();
        Target = null;
    }
}
