using System.Numerics;

namespace Engine.Drawing;

/// <summary>Finds pictures in their own colours that are shown about as large as they are, as most of an interface.</summary>
/// <remarks>To a shader that only copies from a texture without smaller copies, a processor that plays the graphics card has a short way: it takes a quarter of the time.</remarks>
static class CloseUp
{
    const float Smallest = 0.51f;   // where they are smaller, the card takes a smaller copy; at half their size rounding would decide, for each part anew
    const float Worth = 10000;     // pixels that pay for a draw call of their own

    /// <summary>Whether a command may have any.</summary>
    public static bool MayBe(in DrawCommand command, DrawList list) =>
        command.IsPlain && command.Material.Shader == Material.Flat.Shader && command.Mask == default
        && command.Textures[0] is { Crisp: false, IsWhite: false } texture && texture != Texture.White && list.Camera is null or { IsFlat: true };

    /// <summary>The next corner numbers of a command that show such pictures, from one up to another; where there are no more, both are the command's end.</summary>
    public static (int From, int To) Next(in DrawCommand command, int start, DrawList list, RenderTexture target)
    {
        var end = command.First + command.Count;
        var texture = command.Textures[0]!;
        var texels = new Vector2(texture.Columns.Width, texture.Height) / (1 << texture.LeftOut) * Smallest;
        var (from, pixels) = (start, 0f);
        for (var i = start; i < end; i += 3)
        {
            if (IsOne(i, ref pixels)) continue;
            if (pixels > Worth) return (from, i);
            (from, pixels) = (i + 3, 0);
        }
        return pixels > Worth ? (from, end) : (end, end);

        bool IsOne(int triangle, ref float pixels)
        {
            ref readonly var a = ref list.Vertices[list.Indices[triangle]];
            ref readonly var b = ref list.Vertices[list.Indices[triangle + 1]];
            ref readonly var c = ref list.Vertices[list.Indices[triangle + 2]];
            if (!a.HasOwnColors || !b.HasOwnColors || !c.HasOwnColors) return false;
            var (first, second) = (Way(a, b), Way(b, c));
            if (IsSmall(a, b, first) || IsSmall(b, c, second) || IsSmall(a, c, first + second)) return false;
            pixels += MathF.Abs(first.X * second.Y - first.Y * second.X) / 2;
            return true;
        }

        bool IsSmall(in Vertex from, in Vertex to, Vector2 way) => ((to.Uv - from.Uv) * texels).LengthSquared() > way.LengthSquared();

        Vector2 Way(in Vertex from, in Vertex to)
        {
            var way = Vector3.TransformNormal(to.Position - from.Position, list.Values.ViewProjection);
            return new Vector2(way.X * target.Width, way.Y * target.Height) / 2;
        }
    }
}
