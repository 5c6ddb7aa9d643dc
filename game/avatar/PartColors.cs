using System.Numerics;
using Engine.Drawing;

namespace Vxf;

/// <summary>How the corners of a person's parts say where their colours come from: from 0 to 1 their texture coordinates lie on the picture of the part's look, else they are one of these.</summary>
public static class PartColors
{
    public static readonly Vector2 Own = new(-1, 0), Skin = new(-2, 0);

    /// <summary>What stands in the way of the coordinates where both skin and picture show, as on faces.</summary>
    public static readonly Vector2 Face = new(10, 0);

    /// <summary>The corners with the colour of the skin where there is skin, and with coordinates on the texture where there is a picture.</summary>
    /// <param name="picture">The corners of the picture on its texture.</param>
    public static MeshVertex[] Lay(ReadOnlySpan<MeshVertex> part, Color skin, (Vector2 Min, Vector2 Max)? picture)
    {
        var corners = part.ToArray();
        foreach (ref var corner in corners.AsSpan())
        {
            if (corner.Uv == Own) continue;
            var isFace = corner.Uv.X >= Face.X;
            if (corner.Uv == Skin || isFace) corner.Color = (Color.Unpack(corner.Color) * skin).Pack();
            if (isFace) corner.Uv -= Face;
            corner.Uv = picture is not var (min, max) || corner.Uv == Skin ? Own : min + Vector2.Clamp(corner.Uv, Vector2.Zero, Vector2.One) * (max - min);
        }
        return corners;
    }
}
