using System.Numerics;

namespace Engine.Navigation;

/// <summary>A piece of ground that is closed, such as water or a flower bed, or of a kind of its own.</summary>
/// <remarks>It reaches a step up from its object: bridges lead over it where they are higher.</remarks>
public sealed class NavArea : Component
{
    public const int Closed = -1;

    /// <summary>The corners, x and z, seen from the object.</summary>
    [Authored(Required = true)] public Vector2[] Outline { get; set; } = [];

    /// <summary>The kind of ground, from 0, which is all plain ground, to 30; or closed.</summary>
    [Authored] public int Number { get; set; } = Closed;
}
