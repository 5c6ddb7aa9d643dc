using System.Numerics;
using Engine.Drawing;

namespace Engine.Effects;

/// <summary>Fills what a camera sees behind everything else; the material paints it by direction.</summary>
public sealed class Sky : Renderer
{
    const float Below = 0.1f;   // how much of it is also painted under the horizon, where hills may leave gaps

    [Authored(Required = true)] public Material Material { get; set; } = Material.Flat;

    /// <summary>The lowest <see cref="Screen.Quality"/> that has it; below there is the camera's background.</summary>
    [Authored] public int FromQuality { get; set; } = 1;

    protected internal override void Draw(DrawList list)
    {
        if (Screen.Quality < FromQuality) return;
        var camera = list.Camera;
        var far = camera.Far * 0.9f;
        if (!camera.Orthographic && Up(1) < 0) return;   // it looks at the ground alone
        var low = Math.Clamp(Up(0) / (Up(0) - Up(1)) - Below, 0, 1);
        var quad = list.AddQuads(Texture.White, 1, Material);
        quad[0] = Corner(0, low);
        quad[1] = Corner(0, 1);
        quad[2] = Corner(1, 1);
        quad[3] = Corner(1, low);

        // How steeply the eye looks up at some height of the picture.
        float Up(float y) => camera.ViewToWorld(new Vector3(0.5f, y, 1)).Y - camera.Transform.Position.Y;

        Vertex Corner(float x, float y) => new(camera.ViewToWorld(new Vector3(x, y, far)), new Vector2(x, y), uint.MaxValue);
    }
}
