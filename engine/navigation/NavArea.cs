using System.Numerics;

namespace Engine.Navigation;

/// <summary>A piece of the bare ground that is closed or of another kind, such as water. What stands on the ground, such as a bridge, leads over it.</summary>
public sealed class NavArea : Component
{
    public const int Closed = -1;

    /// <summary>The corners, x and z, seen from the object.</summary>
    [Authored(Required = true)] public Vector2[] Outline { get; set; } = [];

    /// <summary>The kind of ground, from 0, which is all plain ground, to 30; or closed.</summary>
    [Authored] public int Number { get; set; } = Closed;
}
