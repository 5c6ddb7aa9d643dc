using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine.Drawing;

/// <summary>A rectangle around all pixels that the shapes of masks may cover. Most holes are small in what they are cut out of, and asking the masks for each pixel of a window is dear.</summary>
sealed class MaskReach(GL gl)
{
    /// <summary>The rectangle itself, and the four sides around it.</summary>
    public const int Parts = 5;

    Vector2 min, max;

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

    /// <summary>Lets the next draw calls reach only one of the parts (scissor), of which the first is the rectangle itself.</summary>
    /// <returns>Whether it has any pixels.</returns>
    public bool Open(int part, RenderTexture target)
    {
        var (width, height) = (target.Width, target.Height);
        var (left, right) = ((int)Math.Clamp(min.X, 0, width), (int)Math.Clamp(max.X, 0, width));
        var (bottom, top) = ((int)Math.Clamp(min.Y, 0, height), (int)Math.Clamp(max.Y, 0, height));
        if (left >= right || bottom >= top) left = right = bottom = top = 0;
        var (fromX, fromY, toX, toY) = part switch
        {
            0 => (left, bottom, right, top),
            1 => (0, 0, width, bottom),
            2 => (0, top, width, height),
            3 => (0, bottom, left, top),
            _ => (right, bottom, width, top),
        };
        if (fromX >= toX || fromY >= toY) return false;
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(fromX, fromY, (uint)(toX - fromX), (uint)(toY - fromY));
        return true;
    }

    public void Close() => gl.Disable(EnableCap.ScissorTest);
}
