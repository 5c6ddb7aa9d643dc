using System.Numerics;
using tbl;
using static FlyCurveDefine;

/// <summary>Makes flight curves from the rows of the curve table.</summary>
/// <remarks>The lists that it returns are shared: a curve copies them in its Init, before the next call.</remarks>
public static class QmFlyCurveHelper
{
    static readonly List<float> _floatParam = new(10);
    static readonly List<Vector3> _vector3Param = new(10);

    /// <summary>A curve of the row's type, still without a shape; null without such a row.</summary>
    public static IFlyCurve? CreateCurveByID(int id) => CurveConfigBaseUtility.Instance.Get(id) is { } row ? CreateCurve((FlyType)row.type) : null;

    public static IFlyCurve? CreateCurve(FlyType type) => type switch
    {
        FlyType.Bezier => new FlyBezierCurve(),
        FlyType.Line => new QmFlyLine(),
        FlyType.SegmentBezier => new QmSegmentBezierCurve(),
        FlyType.LogarithmicSpiral => new QmLogCurve(),
        FlyType.Bezier3 => new Bezier3Curve(),
        _ => null,
    };

    /// <summary>The start and the end, as a curve takes them.</summary>
    public static List<Vector3> InitCurveVector3Params(Vector3 vec1, Vector3 vec2)
    {
        _vector3Param.Clear();
        _vector3Param.Add(vec1);
        _vector3Param.Add(vec2);
        return _vector3Param;
    }

    /// <summary>What a curve of the row's type takes. Where the row leaves room, chance decides anew on each call.</summary>
    public static List<float> InitCurveParamWithID(int id)
    {
        _floatParam.Clear();
        if (CurveConfigBaseUtility.Instance.Get(id) is not { } row) return _floatParam;
        switch ((FlyType)row.type)
        {
            case FlyType.Bezier:
                AddArc(row);
                break;
            case FlyType.SegmentBezier:
                _floatParam.AddRange(row.param1, row.param2);
                if (PartOf(row.param3) is { } first && PartOf(row.param4) is { } second)
                {
                    AddArc(first);
                    AddArc(second);
                }
                break;
            case FlyType.LogarithmicSpiral:
                _floatParam.Add(row.param1);
                break;
            case FlyType.Bezier3:
                _floatParam.AddRange(row.param1, row.param2, row.param3, row.param4);
                break;
        }
        return _floatParam;
    }

    static CurveConfigBase? PartOf(float id) => CurveConfigBaseUtility.Instance.Get((int)MathF.Round(id));

    static void AddArc(CurveConfigBase row) =>
        _floatParam.AddRange(Between(row.param1, row.param2), Between(row.param3, row.param4), row.param5);

    static float Between(float low, float high) => float.Lerp(low, high, Random.Shared.NextSingle());

    /// <summary>To which side an arc bends.</summary>
    internal static Vector3 Up(float selector) => selector > 1 ? Vector3.UnitZ : -Vector3.UnitZ;

    /// <summary>Whether a curve has got what it needs.</summary>
    internal static bool Check(string curve, List<Vector3> Positions, List<float> Params, int needed)
    {
        if (Positions.Count < 2) VXDebug.LogError($"{curve} invalid input posistion count {Positions.Count}");
        else if (Params.Count < needed) VXDebug.LogError($"{curve} invalid input params count {Params.Count}");
        else return true;
        return false;
    }
}

/// <summary>The types of the curve table. Those without a curve of their own are worked out by who flies.</summary>
public static class FlyCurveDefine
{
    public enum FlyType { None, Bezier, Rocket, Line, SegmentBezier, LogarithmicSpiral, Bezier3, Max }
}
