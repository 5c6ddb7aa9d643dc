namespace Engine.Drawing;

/// <summary>A texture that cameras draw into, with a depth buffer of its own. It begins clear.</summary>
public sealed class RenderTexture(int width, int height, string name = "RenderTexture") : Texture(width, height, name)
{
    internal CardTarget? Target;

    /// <summary>What is on it now; empty pixels where there is no graphics card.</summary>
    public Pixels Read() => Card.Current?.Targets.Read(this) ?? new Pixels(Width, Height);

    /// <summary>Covers all of it with another texture, seen through a material.</summary>
    public void Paint(Texture source, Material? material = null) => Card.Current?.Painter.Cover(this, source, material ?? Material.Flat);

    public override void Destroy()
    {
        base.Destroy();
        Target?.Release();
        Target = null;
    }
}
