using System.Numerics;

namespace VX.Common;

/// <summary>A curve from a start to an end that bends towards a point between them.</summary>
public sealed class Bezier
{
    public Vector3 Start, End, P1, P2;

    public Vector3 GetPointValue(float t) => (1 - t) * (1 - t) * Start + 2 * (1 - t) * t * P1 + t * t * End;

    /// <summary>Puts the middle point beside the way.</summary>
    /// <param name="ratio">How far beside, in halves of the way; 0 makes it straight.</param>
    /// <param name="angle">Turns the side about the way, in degrees.</param>
    public void CreateMiddle(float ratio, float angle, Vector3 up)
    {
        P1 = (Start + End) / 2;
        if (MathF.Abs(ratio) < 0.001f) return;
        var along = Normalize(End - Start);
        var side = Normalize(Vector3.Cross(up, along));
        var axis = Normalize(Vector3.Cross(along, side));
        var turned = Vector3.Transform(side, Quaternion.CreateFromAxisAngle(axis, angle * MathF.PI / 180));
        P1 += turned * (ratio * Vector3.Distance(Start, End) * 0.5f);
    }

    static Vector3 Normalize(Vector3 v) => v.Length() > 1e-5f ? Vector3.Normalize(v) : Vector3.Zero;
}
