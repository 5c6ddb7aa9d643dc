using System.Numerics;
using Engine.Drawing;

namespace Engine.Effects;

/// <summary>Fills what a camera sees behind everything else; the material paints it by direction.</summary>
public sealed class Sky : Renderer
{
    [Authored(Required = true)] public Material Material { get; set; } = Material.Flat;

    /// <summary>The lowest <see cref="Screen.Quality"/> that has it; below there is the camera's background.</summary>
    [Authored] public int FromQuality { get; set; } = 1;

    protected internal override void Draw(DrawList list)
    {
        if (Screen.Quality < FromQuality) return;
        var camera = list.Camera;
        var far = camera.Far * 0.9f;
        var quad = list.AddQuads(Texture.White, 1, Material);
        quad[0] = Corner(0, 0);
        quad[1] = Corner(0, 1);
        quad[2] = Corner(1, 1);
        quad[3] = Corner(1, 0);

        Vertex Corner(float x, float y) => new(camera.ViewToWorld(new Vector3(x, y, far)), new Vector2(x, y), uint.MaxValue);
    }
}
