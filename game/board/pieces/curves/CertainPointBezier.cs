using System.Numerics;

namespace VX.Common.Curve;

/// <summary>A curve that passes through a given point on its way.</summary>
public sealed class CertainPointBezier
{
    readonly Bezier Curve1 = new(), Curve2 = new();
    float _time1, _time2;   // the share of the flight that each piece takes

    /// <param name="srcLen">How far the first piece bends, as a share of its length.</param>
    /// <param name="trgLen">The same of the second piece.</param>
    /// <param name="dir">Where the curve runs to at the middle point.</param>
    public void Init(Vector3 src, Vector3 trg, Vector3 middle, float srcLen, float trgLen, Vector3 dir)
    {
        dir = Bezier.Normalize(dir);
        var half = (trg - src) * 0.5f;
        if (!IsSameSide(Bezier.Normalize(middle - half), Bezier.Normalize(src - half), dir)) dir = -dir;
        _InitCurve(Curve1, src, middle, middle + dir * srcLen * Vector3.Distance(src, middle));
        _InitCurve(Curve2, middle, trg, middle - dir * trgLen * Vector3.Distance(middle, trg));

        var length = GetLength();
        _time1 = length > 0 ? Curve1.Get2ArcLength() / length : 1;
        _time2 = 1 - _time1;
    }

    public Vector3 GetPoint(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t < _time1 || _time2 <= 0 ? Curve1.GetPointValue(t / _time1) : Curve2.GetPointValue((t - _time1) / _time2);
    }

    public float GetLength() => Curve1.Get2ArcLength() + Curve2.Get2ArcLength();

    static void _InitCurve(Bezier curve, Vector3 src, Vector3 trg, Vector3 middle) => (curve.Start, curve.End, curve.P1) = (src, trg, middle);

    /// <summary>Whether both directions point to the same side of the axis, seen from the front.</summary>
    static bool IsSameSide(Vector3 axis, Vector3 dir1, Vector3 dir2) =>
        Vector3.Cross(axis, dir1).Z * Vector3.Cross(axis, dir2).Z > 0;
}
