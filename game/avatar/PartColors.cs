using System.Numerics;

namespace Vxf;

/// <summary>How the corners of a person's parts say where their colours come from: from 0 to 1 their texture coordinates lie on the picture of the part's look, else they are one of these.</summary>
public static class PartColors
{
    public static readonly Vector2 Own = new(-1, 0), Skin = new(-2, 0);

    /// <summary>What stands in the way of the coordinates where both skin and picture show, as on faces.</summary>
    public static readonly Vector2 Face = new(10, 0);
}
