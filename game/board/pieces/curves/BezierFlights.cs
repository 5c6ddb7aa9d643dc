using System.Numerics;
using VX.Common;

/// <summary>A flight along one Bezier curve. The kinds differ in how their parameters shape it.</summary>
public abstract class BezierFlight(string name, int parameters) : IFlyCurve
{
    readonly Bezier curve = new();
    bool isShaped;

    public void Init(List<Vector3> Positions, List<float> Params)
    {
        if (!QmFlyCurveHelper.Check(name, Positions, Params, parameters)) return;
        (curve.Start, curve.End, isShaped) = (Positions[0], Positions[1], true);
        Shape(curve, Params);
    }

    public Vector3 GetPosition(float percent) => isShaped ? Point(curve, percent) : default;
    public float GetLength() => isShaped ? Length(curve) : 0;

    protected abstract void Shape(Bezier curve, List<float> values);
    protected virtual Vector3 Point(Bezier curve, float percent) => curve.GetPointValue(percent);
    protected virtual float Length(Bezier curve) => curve.Get2ArcLength();
}

/// <summary>An arc to one side: how wide, how tilted, to which side.</summary>
public sealed class FlyBezierCurve() : BezierFlight("QmFlyBezierCurve", 3)
{
    protected override void Shape(Bezier curve, List<float> values) => curve.CreateMiddle(values[0], values[1], QmFlyCurveHelper.Up(values[2]));
}

/// <summary>The same arc, kept on the screen.</summary>
public sealed class EntityFlyBezierCurve() : BezierFlight("QmEntityFlyBezierCurve", 3)
{
    protected override void Shape(Bezier curve, List<float> values) => curve.CreateMiddleEntity(values[0], values[1], QmFlyCurveHelper.Up(values[2]));
}

/// <summary>Dips by so many cells of a size, then rises to the end.</summary>
public sealed class EntityCollectFlyBezierCurve() : BezierFlight("QmEntityCollectFlyBezierCurve", 2)
{
    protected override void Shape(Bezier curve, List<float> values)
    {
        var middle = (curve.Start + curve.End) / 2;
        var dip = new Vector3(0, curve.Start.Y - values[0] * values[1] - middle.Y, curve.Start.Z - middle.Z);
        curve.P1 = dip.Length() > 1e-5f ? middle + dip * 2 : middle;
    }
}

/// <summary>Comes from beside and above, a cell's size from the end.</summary>
public sealed class EntityRepeatWinFlyBezierCurve() : BezierFlight("QmEntityCollectFlyBezierCurve", 2)
{
    protected override void Shape(Bezier curve, List<float> values)
    {
        var (start, end, cell) = (curve.Start, curve.End, values[0]);
        var beside = new Vector3(end.X + (start.X > end.X ? cell : -cell), end.Y + cell, end.Z);
        if (start.Y < end.Y) curve.P1 = beside;
        else (curve.P1, curve.P2) = (new Vector3((start.X + end.X) / 2, start.Y + 2 * cell, 0), beside);
    }
}

/// <summary>Leaves and arrives at given angles.</summary>
public sealed class Bezier3Curve() : BezierFlight("QmBezier3Curve", 4)
{
    protected override void Shape(Bezier curve, List<float> values) => curve.CreateMiddles(values[0], values[1], values[2], values[3]);
    protected override Vector3 Point(Bezier curve, float percent) => curve.Get3PointValue(percent);
    protected override float Length(Bezier curve) => curve.Get3ArcLength();
}
