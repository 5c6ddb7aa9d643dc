using System.Numerics;
using Engine.Drawing;

namespace Engine.Effects;

/// <summary>The soft shadow of something that moves: a picture on the ground below it, which the sun draws out.</summary>
public sealed class GroundShadow : Renderer
{
    const float Longest = 2.5f, Above = 0.02f;

    [Authored(Required = true)] public Sprite? Sprite { get; set; }

    /// <summary>How wide the thing is, and how high.</summary>
    [Authored] public Vector2 Size { get; set; } = Vector2.One;
    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>The lowest <see cref="Screen.Quality"/> that has it.</summary>
    [Authored] public int FromQuality { get; set; }

    /// <summary>All shadows follow the solid things and come before whatever is see-through: so they are drawn together.</summary>
    internal override bool IsSolid => true;
    internal override int Likeness => OnSolid;

    protected internal override void Draw(DrawList list)
    {
        if (!Sprite.Alive() || Screen.Quality < FromQuality) return;
        var sun = list.Values.SunWay.AsVector3();   // as the camera sees it: a picture may have a light of its own
        var away = new Vector2(sun.X, sun.Z);
        var steep = Math.Max(-sun.Y, 0.1f);
        var length = Math.Min(away.Length() / steep, Longest) * Size.Y;
        var along = away.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(new Vector3(away.X, 0, away.Y));
        var side = new Vector3(along.Z, 0, -along.X) * (Size.X / 2);
        var near = Transform.Position + new Vector3(0, Above, 0) - along * (Size.X / 2);
        var far = near + along * (Size.X + length);

        var color = Color.Pack();
        var quad = list.AddQuads(Sprite.Texture, 1);
        quad[0] = new Vertex(near - side, Sprite.UvMin, color);
        quad[1] = new Vertex(near + side, new Vector2(Sprite.UvMin.X, Sprite.UvMax.Y), color);
        quad[2] = new Vertex(far + side, Sprite.UvMax, color);
        quad[3] = new Vertex(far - side, new Vector2(Sprite.UvMax.X, Sprite.UvMin.Y), color);
    }
}
