using System.Numerics;

namespace ContentBuild;

/// <summary>The surface of a cube as a grid: stretched onto a round shape, its faces are far more even than those of a globe with poles.</summary>
static class Cube
{
    /// <param name="cells">How many there are along an edge.</param>
    /// <param name="place">Where a crossing of the grid goes, its lines counted from 0 in each direction.</param>
    /// <param name="isOpen">Without the face at the end of z.</param>
    public static Solid Cover(int cells, Func<int, int, int, Vector3> place, bool isOpen = false)
    {
        var solid = new Solid();
        for (var axis = 0; axis < 3; axis++)
            for (var u = 0; u < cells; u++)
                for (var v = 0; v < cells; v++)
                {
                    if (axis < 2 || !isOpen) solid.Add(At(axis, cells, u, v), At(axis, cells, u + 1, v), At(axis, cells, u + 1, v + 1), At(axis, cells, u, v + 1));
                    solid.Add(At(axis, 0, u, v), At(axis, 0, u, v + 1), At(axis, 0, u + 1, v + 1), At(axis, 0, u + 1, v));
                }
        return solid;

        Vector3 At(int axis, int side, int u, int v) => axis switch
        {
            0 => place(side, u, v),
            1 => place(v, side, u),
            _ => place(u, v, side),
        };
    }

    /// <summary>The direction from the middle to a crossing, spread evenly over all directions.</summary>
    public static Vector3 Way(int cells, int x, int y, int z) => Vector3.Normalize(new Vector3(Spread(x, cells), Spread(y, cells), Spread(z, cells)));

    static float Spread(int line, int cells) => MathF.Tan((2f * line / cells - 1) * MathF.PI / 4);
}
