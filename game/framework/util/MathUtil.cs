using System.Numerics;

public static class MathUtil
{
    /// <param name="angles">Degrees.</param>
    public static Vector3 RotateAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) =>
        pivot + Vector3.Transform(point - pivot, Turns.Euler(angles));
}
