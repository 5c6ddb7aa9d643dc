using System.Numerics;
using Engine.Drawing;

/// <summary>What a wall of the home has: paper, or a door or window with cloth. Some people have their own, and some carpets bring theirs.</summary>
public sealed class HomeWall : Component
{
    Material? own;

    [Authored] public bool IsCloth { get; set; }

    public Vector3 Middle => Get<MeshRenderer>() is { LocalBounds.Center: var middle } ? Transform.ToWorld(middle) : Transform.Position;

    /// <param name="theirs">None for what the wall has by itself.</param>
    public void Show(Material? theirs)
    {
        if (Get<MeshRenderer>() is { } wall) wall.Material = theirs ?? (own ??= wall.Material);
    }
}
