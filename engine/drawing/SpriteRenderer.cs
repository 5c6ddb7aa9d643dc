using System.Numerics;

namespace Engine.Drawing;

/// <summary>Shows a sprite in the world, in the size that it has in the interface.</summary>
public sealed class SpriteRenderer : Renderer
{
    [Authored] public Sprite? Sprite { get; set; }
    [Authored] public Color Color { get; set; } = Color.White;

    protected internal override void Draw(DrawList list)
    {
        if (Sprite is not { } sprite) return;
        var placement = Transform.WorldMatrix;
        var min = -sprite.Pivot * sprite.WorldSize;
        var max = min + sprite.WorldSize;
        var color = Color.Pack();
        var quad = list.AddQuads(sprite.Texture, 1);
        quad[0] = new Vertex(Vector3.Transform(new Vector3(min, 0), placement), sprite.UvMin, color);
        quad[1] = new Vertex(Vector3.Transform(new Vector3(min.X, max.Y, 0), placement), new Vector2(sprite.UvMin.X, sprite.UvMax.Y), color);
        quad[2] = new Vertex(Vector3.Transform(new Vector3(max, 0), placement), sprite.UvMax, color);
        quad[3] = new Vertex(Vector3.Transform(new Vector3(max.X, min.Y, 0), placement), new Vector2(sprite.UvMax.X, sprite.UvMin.Y), color);
    }
}
