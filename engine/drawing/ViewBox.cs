using System.Numerics;

namespace Engine.Drawing;

/// <summary>The part of the world that a camera can see: its view frustum, by which what is out of sight is culled.</summary>
readonly struct ViewBox(in Matrix4x4 viewProjection)
{
    readonly Matrix4x4 viewProjection = viewProjection;

    /// <summary>A box is out of view when all its corners lie beyond the same side.</summary>
    public bool Sees(Vector3 min, Vector3 max, in Matrix4x4 placement)
    {
        var toView = placement * viewProjection;
        var middle = Vector4.Transform((min + max) / 2, toView);
        var half = (max - min) / 2;
        var (x, y, z) = (Row(toView, 0) * half.X, Row(toView, 1) * half.Y, Row(toView, 2) * half.Z);
        for (var axis = 0; axis < 3; axis++)
        {
            // How far inside the sides at -w and +w the middle lies, and how far the corners can reach out from there.
            if (middle.W + middle[axis] + Reach(x, y, z, axis, 1) < 0) return false;
            if (middle.W - middle[axis] + Reach(x, y, z, axis, -1) < 0) return false;
        }
        return true;
    }

    /// <summary>How many units a place lies ahead of the camera. All places do by 1 where there is no perspective.</summary>
    public float Ahead(Vector3 place) => Vector4.Transform(place, viewProjection).W;

    static float Reach(Vector4 x, Vector4 y, Vector4 z, int axis, float side) =>
        MathF.Abs(x.W + side * x[axis]) + MathF.Abs(y.W + side * y[axis]) + MathF.Abs(z.W + side * z[axis]);

    static Vector4 Row(in Matrix4x4 matrix, int row) => new(matrix[row, 0], matrix[row, 1], matrix[row, 2], matrix[row, 3]);
}
