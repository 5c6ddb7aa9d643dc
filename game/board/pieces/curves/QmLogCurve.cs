/*
 * Fits LogarithmicSpiral to IFlyCurve; the length is the straight distance between the ends, not
 * that of the winding way.
 */
using System.Numerics;
using VX.Common.Curve;

/// <summary>Winds into the target.</summary>
public sealed class QmLogCurve : IFlyCurve
{
    readonly LogarithmicSpiral curve = new();

    public void Init(List<Vector3> Positions, List<float> Params)
    {
        if (!QmFlyCurveHelper.Check("QmLogCurve", Positions, Params, 0)) return;
        (curve.Source, curve.Target) = (Positions[0], Positions[1]);
        // Without a value a new curve keeps 0, with which GetPos goes straight.
        if (Params.Count > 0) curve.ParamA = Params[0];
    }

    public Vector3 GetPosition(float percent) => curve.GetPos(percent);
    public float GetLength() => Vector3.Distance(curve.Source, curve.Target);
}
