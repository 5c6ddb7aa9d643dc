using System.Numerics;
using Engine.Drawing;

namespace VX.Common;

/// <summary>A curve from a start to an end, drawn towards one point between them or towards two.</summary>
public sealed class Bezier
{
    const int OnScreenTries = 20, OnScreenSamples = 100;
    const float ScreenMargin = 56;   // pixels that a cubic curve keeps from the edge

    public Vector3 Start, End, P1, P2;

    /// <summary>The point of the curve that only P1 draws.</summary>
    public Vector3 GetPointValue(float t) => (1 - t) * (1 - t) * Start + 2 * (1 - t) * t * P1 + t * t * End;

    /// <summary>The point of the curve that P1 and P2 draw.</summary>
    public Vector3 Get3PointValue(float t) =>
        (1 - t) * (1 - t) * (1 - t) * Start + 3 * (1 - t) * (1 - t) * t * P1 + 3 * (1 - t) * t * t * P2 + t * t * t * End;

    /// <summary>The length by way of the control points, which is a little more than the curve's own.</summary>
    public float Get2ArcLength() => Vector3.Distance(Start, P1) + Vector3.Distance(P1, End);

    public float Get3ArcLength() => Vector3.Distance(Start, P1) + Vector3.Distance(P1, P2) + Vector3.Distance(P2, End);

    // Where P1 lies seen from the start and P2 seen from the end: degrees from the straight way, and share of its length.
    public float Angle1 => AngleBetween(End - Start, P1 - Start);
    public float Angle2 => AngleBetween(Start - End, P2 - End);
    public float Length1 => Vector3.Distance(Start, P1) / Vector3.Distance(Start, End);
    public float Length2 => Vector3.Distance(End, P2) / Vector3.Distance(Start, End);

    /// <summary>Puts the middle point beside the way.</summary>
    /// <param name="ratio">How far beside, in halves of the way; 0 makes it straight.</param>
    /// <param name="angle">Turns the side about the way, in degrees.</param>
    public void CreateMiddle(float ratio, float angle, Vector3 up)
    {
        P1 = (Start + End) / 2;
        if (MathF.Abs(ratio) >= 0.001f) P1 += Side(angle, up) * (ratio * Vector3.Distance(Start, End) * 0.5f);
    }

    /// <summary>The same, but nearer to the way when the point would lie off the screen.</summary>
    public void CreateMiddleEntity(float ratio, float angle, Vector3 up)
    {
        for (var i = 0; i < OnScreenTries; i++, ratio /= 2)
        {
            CreateMiddle(ratio, angle, up);
            if (IsOnScreen(P1, margin: 0)) return;
        }
        P1 = (Start + End) / 2;
    }

    /// <summary>Puts P1 and P2 by an angle from the straight way and a share of its length, and draws the curve in until it lies on the screen.</summary>
    public void CreateMiddles(float angle1, float length1, float angle2, float length2)
    {
        (Start.Z, End.Z) = (0, 0);
        var (way, along) = (Vector3.Distance(Start, End), Normalize(End - Start));
        P1 = ParsePoint(Start, along, angle1, way * length1);
        P2 = ParsePoint(End, -along, angle2, way * length2);
        if (!CheckOutScreen()) return;

        var base1 = P1 + along * Vector3.Dot(P1 - Start, along);
        var base2 = P2 + along * Vector3.Dot(P2 - End, along);
        for (var tenths = 9; tenths > 0 && CheckOutScreen(); tenths--)
        {
            P1 = Vector3.Lerp(base1, P1, tenths / 10f);
            P2 = Vector3.Lerp(base2, P2, tenths / 10f);
        }
    }

    /// <summary>Whether a part of the curve that P1 and P2 draw lies off the screen or close to its edge.</summary>
    public bool CheckOutScreen()
    {
        for (var i = 0; i <= OnScreenSamples; i++)
            if (!IsOnScreen(Get3PointValue((float)i / OnScreenSamples), ScreenMargin)) return true;
        return false;
    }

    /// <param name="margin">In pixels, from the screen's edge.</param>
    public static bool IsOnScreen(Vector3 point, float margin)
    {
        if (Camera.Main is not { } camera) return true;
        var (at, size) = (camera.WorldToScreen(point), camera.PixelSize);
        return at.X >= margin && at.Y >= margin && at.X <= size.X - margin && at.Y <= size.Y - margin;
    }

    Vector3 Side(float angle, Vector3 up)
    {
        var along = Normalize(End - Start);
        var side = Normalize(Vector3.Cross(up, along));
        return _Rotate(side, angle, Normalize(Vector3.Cross(along, side)));
    }

    public static Vector3 _Rotate(Vector3 src, float angle, Vector3 axis) =>
        Vector3.Transform(src, Quaternion.CreateFromAxisAngle(axis, float.DegreesToRadians(angle)));

    /// <summary>A point so far from another, turned from a direction.</summary>
    public static Vector3 ParsePoint(Vector3 point, Vector3 dir, float angle, float length) =>
        point + _Rotate(dir with { Z = 0 }, angle, Vector3.UnitZ) * length;

    static float AngleBetween(Vector3 a, Vector3 b)
    {
        var lengths = a.Length() * b.Length();
        if (lengths < 1e-15f) return 0;
        var angle = float.RadiansToDegrees(MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)));
        return NormalizeDegree(Vector3.Cross(a, b).Z < 0 ? -angle : angle);
    }

    /// <summary>The same angle from 0 to below 360.</summary>
    public static float NormalizeDegree(float deg) => deg - 360 * MathF.Floor(deg / 360);

    internal static Vector3 Normalize(Vector3 v) => v.Length() > 1e-5f ? Vector3.Normalize(v) : Vector3.Zero;
}
