namespace Engine.Drawing;

/// <summary>Shows a solid shape.</summary>
public sealed class MeshRenderer : Renderer, IColored
{
    [Authored] public Mesh? Mesh { get; set; }

    /// <summary>What it is made of; the lit material of the shape's own colours unless set.</summary>
    [Authored] public Material Material { get; set; } = Material.Lit;

    /// <summary>Multiplies the shape's colours; with a lower alpha it fades.</summary>
    [Authored] public Color Color { get; set; } = Color.White;

    public override Bounds LocalBounds => Mesh is { } mesh ? new Bounds(mesh.Min, mesh.Max) : default;

    internal override bool IsSolid => Color.A >= 1 && HasBody;

    internal override bool HasBody => Material is { Depth: Depth.Natural or Depth.TestAndWrite, Blend: Blend.Cover or Blend.Opaque };

    internal override int Likeness => !IsSolid ? 0 : HashCode.Combine(Mesh, Material) & int.MaxValue | (Material.Blend == Blend.Opaque ? int.MinValue : 0);

    protected internal override void Draw(DrawList list)
    {
        if (!Mesh.Alive() || (Color.A <= 0 && list.Camera.Surface is null)) return;
        var placement = Transform.WorldMatrix;
        if (list.Sees(Mesh.Min, Mesh.Max, placement)) list.AddMesh(list.Fit(Mesh, placement.Translation), Material, placement, Color);
    }
}
