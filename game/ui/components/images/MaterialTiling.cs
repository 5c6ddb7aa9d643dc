using System.Numerics;
using Engine.Drawing;

/// <summary>Which part of its picture the material of a mesh shows, the whole being 1 wide and high.</summary>
static class MaterialTiling
{
    const string Name = "_Tiling";

    public static Vector2 Offset(this Material material) => new(material.Value(Name).Z, material.Value(Name).W);

    public static void SetOffset(this Material material, Vector2 offset) => material.Set(Name, new Vector4(Scale(material), offset.X, offset.Y));

    public static void SetScale(this Material material, Vector2 scale) => material.Set(Name, new Vector4(scale, material.Offset().X, material.Offset().Y));

    static Vector2 Scale(Material material) => material.Value(Name) is { X: not 0 } tiling ? new Vector2(tiling.X, tiling.Y) : Vector2.One;
}
