using System.Numerics;
using Engine.Drawing;

namespace Engine.Ui;

/// <summary>Shows any texture, or nothing while it has none.</summary>
public class RawImage : Graphic
{
    [Authored] public Texture? Texture { get; set => Change(ref field, value); }

    /// <summary>The part that shows: its lower left corner, width and height, the whole texture being 1 wide and high.</summary>
    [Authored] public Vector4 UvRect { get; set => Change(ref field, value); } = new(0, 0, 1, 1);

    protected override Texture? Surface => Texture;

    protected override void Fill(Shape shape)
    {
        var corner = new Vector2(UvRect.X, UvRect.Y);
        shape.AddQuad(Rect.Min, Rect.Max, corner, corner + new Vector2(UvRect.Z, UvRect.W));
    }
}
