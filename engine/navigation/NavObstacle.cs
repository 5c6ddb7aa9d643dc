using System.Numerics;

namespace Engine.Navigation;

/// <summary>Something on a <see cref="NavSurface"/> that agents walk around. It may come, go and move at any time.</summary>
public sealed class NavObstacle : Component
{
    [Authored] public Vector3 Center { get; set; }

    /// <summary>A box that turns with the object.</summary>
    [Authored] public Vector3 Size { get; set; } = Vector3.One;

    /// <summary>Cuts a hole into the surface, so that paths lead around it. Otherwise agents only avoid it when they come near.</summary>
    [Authored] public bool Carves { get; set; } = true;

    /// <summary>Cuts the hole only when it has stood still for a moment; for things that move much.</summary>
    [Authored] public bool CarvesAtRest { get; set; } = true;
}
