using System.Numerics;
using VX.Core.QmCore.Common;

namespace VX.Common.Curve;

/// <summary>A way that winds into its target, ever faster.</summary>
public sealed class LogarithmicSpiral
{
    public Vector3 Source, Target;

    /// <summary>How wide it winds.</summary>
    public float ParamA;

    public Vector3 GetPos(float t)
    {
        t = Math.Clamp(t, 0, 1);
        if (QmAlgorithm.FloatEqual(t * t, 1)) return Target;
        var from = Source - Target;
        var start = MathF.Atan2(from.Y, from.X);
        var back = start < 0 ? MathF.PI : 0;
        var (far, near) = (new Vector2(from.X, from.Y).Length(), new Vector2(from.X, from.Y).Length() * (1 - t * t));

        var turns = MathF.Log(ParamA * near) / MathF.Log(ParamA * far);
        if (!float.IsFinite(turns)) turns = 1;   // too small a spiral to wind: it goes straight
        var (sin, cos) = MathF.SinCos((start + back) * turns - back);
        return new Vector3(Target.X + near * cos, Target.Y + near * sin, Source.Z);
    }
}
