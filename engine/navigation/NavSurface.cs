using System.Numerics;

namespace Engine.Navigation;

/// <summary>The ground of a scene on which agents walk (a navigation mesh). The content build works out where, from all that stands there.</summary>
public sealed class NavSurface : Component
{
    /// <summary>The surface on which agents walk: the one that was switched on last.</summary>
    public static NavSurface? Current => null;

    /// <summary>What the build has made of the scene. It has the scene's own address.</summary>
    [Authored(Required = true)] public NavMap? Map { get; set; }

    /// <summary>How far the plain ground reaches along x and z, around the object and at its height.</summary>
    [Authored(Required = true)] public Vector2 Size { get; set; }

    /// <summary>The width of the squares in which the ground is divided.</summary>
    [Authored] public float Cell { get; set; } = 0.25f;

    /// <summary>How far the middle of whoever walks stays away from things.</summary>
    [Authored] public float Clearance { get; set; } = 0.35f;

    /// <summary>What hangs higher above the ground can be walked under.</summary>
    [Authored] public float Headroom { get; set; } = 2;

    /// <summary>The height of a step that can be taken.</summary>
    [Authored] public float Step { get; set; } = 0.3f;

    /// <summary>The steepest slope to walk on, in degrees.</summary>
    [Authored] public float Slope { get; set; } = 45;

    /// <summary>The layers of the shapes that stand in the way or can be walked on.</summary>
    [Authored] public LayerMask Mask { get; set; } = -1;

    /// <summary>The walkable place nearest to a point, no farther away than the reach.</summary>
    public bool Nearest(Vector3 point, out Vector3 place, float reach = float.MaxValue, int areas = -1)
    {
        place = point;
        return false;
    }

    /// <summary>Whether one can walk from one place straight to the other.</summary>
    public bool IsStraight(Vector3 from, Vector3 to, int areas = -1) => false;
}
