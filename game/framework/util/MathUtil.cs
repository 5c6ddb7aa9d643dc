using System.Numerics;

public static class MathUtil
{
    /// <summary>Three numbers of a table; zero where there are fewer.</summary>
    public static Vector3 Vector(IReadOnlyList<float> numbers) => numbers is [var x, var y, var z, ..] ? new(x, y, z) : default;

    /// <param name="angles">Degrees.</param>
    public static Vector3 RotateAroundPivot(Vector3 point, Vector3 pivot, Vector3 angles) =>
        pivot + Vector3.Transform(point - pivot, Turns.Euler(angles));
}
