using System.Numerics;
using VX.Common;

/// <summary>Two arcs that meet at a point of the straight way.</summary>
public sealed class QmSegmentBezierCurve : IFlyCurve
{
    readonly Bezier curve = new(), curve2 = new();
    float curveOnePercent = 0.5f;   // the share of the flight that the first takes

    /// <param name="Params">The first arc's share of the flight, where it ends on the way, then width, tilt and side of each.</param>
    public void Init(List<Vector3> Positions, List<float> Params)
    {
        if (!QmFlyCurveHelper.Check("QmSegmentBezierCurve", Positions, Params, 8)) return;
        curveOnePercent = Params[0];
        var joint = Vector3.Lerp(Positions[0], Positions[1], Math.Clamp(Params[1], 0, 1));
        (curve.Start, curve.End, curve2.Start, curve2.End) = (Positions[0], joint, joint, Positions[1]);
        curve.CreateMiddle(Params[2], Params[3], QmFlyCurveHelper.Up(Params[4]));
        curve2.CreateMiddle(Params[5], Params[6], QmFlyCurveHelper.Up(Params[7]));
    }

    public Vector3 GetPosition(float percent) =>
        percent <= curveOnePercent && curveOnePercent > 0
            ? curve.GetPointValue(percent / curveOnePercent)
            : curve2.GetPointValue((percent - curveOnePercent) / (1 - curveOnePercent));

    public float GetLength() => curve.Get2ArcLength() + curve2.Get2ArcLength();
}
