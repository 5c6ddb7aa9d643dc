using System.Numerics;

namespace Engine.Drawing;

/// <summary>Shows a sprite in the world, in the size that it has in the interface.</summary>
public sealed class SpriteRenderer : Renderer, IShowsSprite, IColored
{
    [Authored] public Sprite? Sprite { get; set; }
    [Authored] public Color Color { get; set; } = Color.White;
    [Authored] public Material Material { get; set; } = Material.Flat;
    [Authored] public bool FlipX { get; set; }
    [Authored] public bool FlipY { get; set; }

    /// <summary>Width and height in world units instead of the sprite's own; zero leaves them.</summary>
    [Authored] public Vector2 Size { get; set; }

    /// <summary>It lies on something solid, as a shadow or a picture on a wall does (a decal): all such come together, before whatever else is see-through.</summary>
    [Authored] public bool IsDecal { get; set; }

    public override Bounds LocalBounds
    {
        get
        {
            if (Sprite is null) return default;
            var size = Size == Vector2.Zero ? Sprite.WorldSize : Size;
            return new Bounds(new Vector3(-Sprite.Pivot * size, 0), new Vector3((Vector2.One - Sprite.Pivot) * size, 0));
        }
    }

    internal override bool IsSolid => IsDecal;
    internal override int Likeness => Material.Likeness + (IsDecal ? OnSolid : 0);

    protected internal override void Draw(DrawList list)
    {
        if (!Sprite.Alive() || Color.A <= 0) return;
        var (shape, placement) = (LocalBounds, Transform.WorldMatrix);
        var size = shape.Size;
        var corner = Vector3.Transform(shape.Min, placement);
        var across = new Vector3(placement.M11, placement.M12, placement.M13) * size.X;
        var up = new Vector3(placement.M21, placement.M22, placement.M23) * size.Y;

        var (left, bottom) = (Sprite.UvMin.X, Sprite.UvMin.Y);
        var (right, top) = (Sprite.UvMax.X, Sprite.UvMax.Y);
        if (FlipX) (left, right) = (right, left);
        if (FlipY) (bottom, top) = (top, bottom);

        var color = Color.Pack();
        var quad = list.AddQuads(Sprite.Texture, 1, Material);
        quad[0] = new Vertex(corner, new Vector2(left, bottom), color);
        quad[1] = new Vertex(corner + up, new Vector2(left, top), color);
        quad[2] = new Vertex(corner + up + across, new Vector2(right, top), color);
        quad[3] = new Vertex(corner + across, new Vector2(right, bottom), color);
    }
}
