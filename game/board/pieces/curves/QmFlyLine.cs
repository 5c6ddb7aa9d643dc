/*
 * Flies evenly along the straight line between the two points that Init stores; without a
 * successful Init, GetPosition logs an error and returns the zero vector.
 */
using System.Numerics;

/// <summary>The straight way.</summary>
public sealed class QmFlyLine : IFlyCurve
{
    Vector3 StartPoint, EndPoint;
    bool inited;

    public void Init(List<Vector3> Positions, List<float> Params)
    {
        // A failed call also locks out the points of an earlier one.
        inited = QmFlyCurveHelper.Check("QmFlyLine", Positions, Params, 0);
        if (inited) (StartPoint, EndPoint) = (Positions[0], Positions[1]);
    }

    public Vector3 GetPosition(float percent)
    {
        if (inited) return Vector3.Lerp(StartPoint, EndPoint, Math.Clamp(percent, 0, 1));
        VXDebug.LogError("QmFlyLine uninited");
        return default;
    }

    public float GetLength() => Vector3.Distance(StartPoint, EndPoint);
}
