/*
 * Discs gathered by Add are kept in a list, and Draw builds each one anew as a fan of triangles.
 * They stay until Clear, so a disc that moves needs a Clear before it is added again. Pixels
 * become world positions through the camera that is drawing.
 */
using System.Numerics;
using Engine.Drawing;

/// <summary>Draws discs over the interface, at pixels of the screen.</summary>
public sealed class GLDrawScreenCircle : Renderer
{
    const int Corners = 90;
    readonly List<(Vector2 pos, Color color, float radius)> screenCircles = [];

    public GLDrawScreenCircle() => SortingOrder = int.MaxValue;

    /// <param name="pos">In pixels from the lower left, as the radius.</param>
    public void Add(Vector2 pos, Color color, float radius) => screenCircles.Add((pos, color, radius));

    public void Clear() => screenCircles.Clear();

    protected override void Draw(DrawList list)
    {
        var eye = list.Camera;
        // Other cameras would map the same pixels to other places.
        if (eye != CameraUtil.uiCamera) return;
        // Just beyond the near plane, so that the discs aren't clipped.
        var distance = eye.Near + 0.01f;
        foreach (var (pos, color, radius) in screenCircles)
        {
            // The centre and 90 rim corners make 90 triangles; the last, at i = 89, joins rim
            // corner 90 to corner 1 and closes the disc.
            var corners = list.AddTriangles(Texture.White, Corners + 1, Corners * 3, out var triangles);
            corners[0] = new Vertex(eye.ScreenToWorld(new Vector3(pos, distance)), Vector2.Zero, color.Pack());
            for (var i = 0; i < Corners; i++)
            {
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / Corners);
                corners[i + 1] = corners[0] with { Position = eye.ScreenToWorld(new Vector3(pos + new Vector2(cos, sin) * radius, distance)) };
                (triangles.Corners[i * 3], triangles.Corners[i * 3 + 1], triangles.Corners[i * 3 + 2]) =
                    (triangles.First, triangles.First + 1 + i, triangles.First + 1 + (i + 1) % Corners);
            }
        }
    }
}
