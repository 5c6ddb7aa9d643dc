using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Rotations from angles and directions, in degrees.</summary>
public static class Turns
{
    const float Radians = MathF.PI / 180;

    /// <summary>Turns about z, then x, then y.</summary>
    public static Quaternion Euler(Vector3 degrees) =>
        Quaternion.CreateFromYawPitchRoll(degrees.Y * Radians, degrees.X * Radians, degrees.Z * Radians);

    public static Quaternion Euler(float x, float y, float z) => Euler(new Vector3(x, y, z));

    /// <summary>The angles of a rotation, each from 0 to below 360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var sinPitch = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sinPitch) > 0.99999f)
            return Wrap(new Vector3(MathF.CopySign(90, sinPitch), 2 * MathF.Atan2(q.Y, q.W) / Radians, 0));
        return Wrap(new Vector3(
            MathF.Asin(sinPitch),
            MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y)),
            MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z))) / Radians);
    }

    /// <summary>Where a rotation brings a vector.</summary>
    /// <remarks>Always a call of its own: how .NET works this out depends on the processor, so nothing that has it inside is compiled beforehand, and frames would wait for that.</remarks>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static Vector3 Apply(Quaternion rotation, Vector3 vector) => Vector3.Transform(vector, rotation);

    /// <summary>The rotation that points z along the direction and keeps y as close to up as it can.</summary>
    public static Quaternion Look(Vector3 direction, Vector3 up)
    {
        if (direction.LengthSquared() < 1e-12f) return Quaternion.Identity;
        var forward = Vector3.Normalize(direction);
        var right = Vector3.Cross(up, forward);
        right = right.LengthSquared() < 1e-10f ? Vector3.UnitX : Vector3.Normalize(right);
        var trueUp = Vector3.Cross(forward, right);
        return Quaternion.CreateFromRotationMatrix(new Matrix4x4(
            right.X, right.Y, right.Z, 0,
            trueUp.X, trueUp.Y, trueUp.Z, 0,
            forward.X, forward.Y, forward.Z, 0,
            0, 0, 0, 1));
    }

    static Vector3 Wrap(Vector3 angles) => new(Wrap(angles.X), Wrap(angles.Y), Wrap(angles.Z));

    static float Wrap(float angle) => angle < -0.0001f ? angle + 360 : MathF.Max(angle, 0);
}
