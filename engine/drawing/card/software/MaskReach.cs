using System.Numerics;

namespace Engine.Drawing;

/// <summary>Where the shapes of masks may cover pixels. Most holes are small in what they are cut out of, and asking the masks for each pixel of a window is dear.</summary>
sealed class MaskReach
{
    Vector2 min, max;

    public PixelBox On(RenderTexture target) => PixelBox.On(target, min, max);

    public void Clear() => (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));

    public void Add(in DrawCommand shape, DrawList list, RenderTexture target)
    {
        var size = new Vector2(target.Width, target.Height);
        if (shape.Mesh is not null || Shader.Find(shape.Material.Shader).Moves || list.Camera is not { IsFlat: true })
        {
            (min, max) = (Vector2.Zero, size);   // only the card knows where it comes to lie
            return;
        }
        foreach (var corner in list.Indices.Slice(shape.First, shape.Count))
        {
            var at = Vector3.Transform(list.Vertices[corner].Position, list.Values.ViewProjection);
            var pixel = (new Vector2(at.X, at.Y) + Vector2.One) / 2 * size;
            (min, max) = (Vector2.Min(min, pixel - Vector2.One), Vector2.Max(max, pixel + Vector2.One));
        }
    }
}
