using System.Numerics;
using Engine.Drawing;

/// <summary>Closes a curtain of one picture over what its camera shows, from the edges to the middle.</summary>
/// <remarks>The picture covers the view as a backdrop does. So one that is the backdrop already seems to be all that is left.</remarks>
public sealed class FadeByMask : Renderer
{
    const int Sectors = 48;
    const float Softness = 0.25f;   // of the way from the middle to the corners

    /// <summary>How far the curtain is closed, from 0 to 1.</summary>
    public float Percent;

    /// <summary>Fades in everywhere at once, which is less to draw.</summary>
    public bool SimpleFade;

    public Texture? BGTexture;

    public FadeByMask() => SortingOrder = int.MaxValue;

    protected override void Draw(DrawList list)
    {
        if (BGTexture is not { } picture || Percent <= 0 || list.Camera != Get<Camera>()) return;
        var half = list.Camera.PixelSize / 2;
        var hole = SimpleFade ? 0 : (1 - Percent) * (1 + Softness);
        var alpha = SimpleFade ? Percent : 1;
        var corners = list.AddTriangles(picture, (Sectors + 1) * 3, Sectors * 12, out var triangles);
        for (var i = 0; i <= Sectors; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / Sectors);
            var way = new Vector2(cos, sin) * half.Length();
            corners[i * 3] = Corner(way * MathF.Max(hole - Softness, 0), SimpleFade ? alpha : MathF.Max(Softness - hole, 0) / Softness);
            corners[i * 3 + 1] = Corner(way * hole, alpha);
            corners[i * 3 + 2] = Corner(way * (1 + Softness), alpha);
        }
        for (var i = 0; i < Sectors * 2; i++)
        {
            var first = triangles.First + i / 2 * 3 + i % 2;
            ReadOnlySpan<int> quad = [first, first + 1, first + 4, first, first + 4, first + 3];
            quad.CopyTo(triangles.Corners[(i * 6)..]);
        }

        Vertex Corner(Vector2 place, float opacity)
        {
            var size = new Vector2(picture.Width, picture.Height);
            size *= MathF.Max(half.X * 2 / size.X, half.Y * 2 / size.Y);
            var point = list.Camera.ScreenToWorld(new Vector3(half + place, list.Camera.Near + 0.01f));
            return new Vertex(point, new Vector2(0.5f) + place / size, Color.White.WithAlpha(opacity).Pack());
        }
    }
}
