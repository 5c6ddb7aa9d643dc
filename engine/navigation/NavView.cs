/*
 * Draws an overlay of the current surface: first its cells as flat coloured strips, row by row,
 * then a ribbon along each agent's path with a square at its end. Strips, ribbons and squares all
 * go through Quad into the draw list. Nothing is kept between draws, so a hole shows as soon as it
 * is cut.
 */
using System.Numerics;
using Engine.Drawing;

namespace Engine.Navigation;

/// <summary>Shows developers where one can walk, which holes are cut, and the paths that agents follow.</summary>
public sealed class NavView : Renderer
{
    const float Above = 0.06f, LineWidth = 0.1f;
    static readonly Color Open = new(0.2f, 0.6f, 1, 0.45f), Other = new(0.7f, 0.4f, 1, 0.45f), Hole = new(1, 0.3f, 0.2f, 0.6f), Way = new(1, 1, 1), End = new(1, 0.8f, 0);

    protected internal override void Draw(DrawList list)
    {
        if (NavSurface.Current is not { Map: { } map } surface) return;
        for (var z = 0; z < map.Grid.Depth; z++)
        {
            for (var x = 0; x < map.Grid.Width;)
            {
                // As many alike as lie side by side.
                var (first, color) = (map.Grid.At(x, z), ColorOf(surface, map.Grid.At(x, z)));
                // Heights are compared with the first cell of the strip, not the previous one, so
                // slopes break up: of 0, 0.006 and 0.012 the third starts anew.
                var count = 1;
                while (x + count < map.Grid.Width && ColorOf(surface, first + count) == color && MathF.Abs(map.Heights[first + count] - map.Heights[first]) < 0.01f) count++;
                if (color.A > 0) Fill(list, map.Grid.Middle(first), count * map.Grid.Cell, map.Grid.Cell, map.Heights[first], color);
                x += count;
            }
        }
        foreach (var agent in NavAgent.All) Draw(list, agent);
    }

    /// <summary>
    /// Closed must be tested first, since IsFree is false there too and the cell would show as a
    /// hole.
    /// </summary>
    static Color ColorOf(NavSurface surface, int cell) =>
        surface.Map!.Kinds[cell] is var kind && kind == NavMap.Closed ? default : !surface.IsFree(cell, -1) ? Hole : kind == 0 ? Open : Other;

    static void Fill(DrawList list, Vector2 middle, float length, float width, float height, Color color)
    {
        // The middle is that of the first cell only; the strip runs on from that cell's left edge.
        var (left, near) = (middle.X - width / 2, middle.Y - width / 2);
        Quad(list, new Vector3(left, height + Above, near), new Vector3(length, 0, 0), new Vector3(0, 0, width), color);
    }

    static void Draw(DrawList list, NavAgent agent)
    {
        var from = agent.Transform.Position;
        foreach (var to in agent.Path)
        {
            var side = Vector3.Cross(Vector3.UnitY, to - from);
            // A vertical or empty leg has no side, and dividing by its length would give NaN.
            if (side.LengthSquared() > 0) side *= LineWidth / side.Length();
            Quad(list, from - side / 2 + 2 * Above * Vector3.UnitY, side, to - from, Way);
            from = to;
        }
        // Subtracting the negative height lifts the square above the ribbons.
        if (agent.HasPath) Quad(list, from - new Vector3(LineWidth, -3 * Above, LineWidth), new Vector3(2 * LineWidth, 0, 0), new Vector3(0, 0, 2 * LineWidth), End);
    }

    static void Quad(DrawList list, Vector3 corner, Vector3 along, Vector3 up, Color color)
    {
        var tint = color.Pack();
        var quad = list.AddQuads(Texture.White, 1);
        quad[0] = new Vertex(corner, Vector2.Zero, tint);
        quad[1] = new Vertex(corner + up, Vector2.UnitY, tint);
        quad[2] = new Vertex(corner + up + along, Vector2.One, tint);
        quad[3] = new Vertex(corner + along, Vector2.UnitX, tint);
    }
}
