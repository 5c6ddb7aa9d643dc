using Engine.Drawing;

/// <summary>The paper on a wall of the home: the player's own, or that of somebody who is visited.</summary>
public sealed class HomeWall : Component
{
    Material? own;

    /// <param name="visited">Null for the player's own.</param>
    public void Show(Material? visited)
    {
        if (Get<MeshRenderer>() is not { } wall) return;
        own ??= wall.Material;
        wall.Material = visited ?? own;
    }
}
