namespace Engine.Drawing;

/// <summary>A texture that cameras draw into, with a depth buffer of its own. It begins clear.</summary>
public sealed class RenderTexture(int width, int height, string name = "RenderTexture") : Texture(width, height, name)
{
    static readonly Material Copying = new("Flat") { Name = "Copying", Blend = Blend.Opaque };

    internal CardTarget? Target;

    public override Pixels Read() => Usable?.Targets.Read(this) ?? new Pixels(Width, Height);

    /// <summary>Draws another texture over all of it. Without a material it becomes a copy; a material may also mix the two.</summary>
    public void Paint(Texture source, Material? material = null) => Usable?.Painter.Cover(this, source, material ?? Copying, Color.White);

    /// <summary>Lays a colour over all of it, as far as the colour covers.</summary>
    public void Paint(Color color) => Usable?.Painter.Cover(this, White, Material.Flat, color);

    Card? Usable => IsDestroyed ? null : Card.Current;

    public override void Destroy()
    {
        base.Destroy();
        Target?.Release();
        Target = null;
    }
}
