/*
 * Blends four corner colours over a graphic's shape; Graphic calls Apply whenever it has filled
 * that shape anew, so the setters, Enlist and Delist only ask for a refill.
 */
using System.Numerics;

namespace Engine.Ui;

/// <summary>Colours the graphic on the same object from corner to corner; its own colour is multiplied in.</summary>
public sealed class Gradient : Component
{
    readonly Color[] corners = [Color.White, Color.White, Color.White, Color.White];

    [Authored] public Color TopLeft { get => corners[0]; set => Set(0, value); }
    [Authored] public Color TopRight { get => corners[1]; set => Set(1, value); }
    [Authored] public Color BottomLeft { get => corners[2]; set => Set(2, value); }
    [Authored] public Color BottomRight { get => corners[3]; set => Set(3, value); }

    public Color Top { get => TopLeft; set => TopLeft = TopRight = value; }
    public Color Bottom { get => BottomLeft; set => BottomLeft = BottomRight = value; }

    internal override void Enlist() => Get<Graphic>()?.Refill();

    internal override void Delist() => Get<Graphic>()?.Refill();

    internal void Apply(Shape shape)
    {
        if (!IsRunning) return;
        var face = shape.Corners[shape.FaceFrom..];
        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        // The bounds come from the corners, not the rectangle: an image filled to half runs
        // through the whole gradient within that half.
        foreach (ref var corner in face) (min, max) = (Vector3.Min(min, corner.Position), Vector3.Max(max, corner.Position));
        // Keeps a face without width or height from dividing 0 by 0; 0 / 0.001 gives it the left
        // or bottom colours.
        var span = Vector3.Max(max - min, new Vector3(1e-3f));
        foreach (ref var corner in face)
        {
            var at = (corner.Position - min) / span;
            // At (0.5, 1) this is the even mix of TopLeft and TopRight.
            var color = Color.Lerp(Color.Lerp(BottomLeft, BottomRight, at.X), Color.Lerp(TopLeft, TopRight, at.X), at.Y);
            corner.Color = (Color.Unpack(corner.Color) * color).Pack();
        }
    }

    void Set(int corner, Color color)
    {
        if (corners[corner] == color) return;
        corners[corner] = color;
        // Without an object there is no graphic to look up yet; Enlist asks for the refill.
        if (Object is not null) Get<Graphic>()?.Refill();
    }
}
