using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using tbl;

/// <summary>What a wall of the home has: paper, or a door or window with cloth. Somebody who is visited has their own.</summary>
public sealed class HomeWall : Component
{
    [Authored] public bool IsCloth { get; set; }

    /// <summary>Where one looks out, or through.</summary>
    public Vector3 Middle => Transform.ToWorld(Get<MeshRenderer>()!.LocalBounds.Center);

    Material? own;

    /// <param name="visited">Null in the player's own home.</param>
    public void Show(TableHomeOf? visited)
    {
        if (Get<MeshRenderer>() is not { } wall) return;
        own ??= wall.Material;
        wall.Material = (IsCloth ? visited?.cloth : visited?.wallpaper) is { Length: > 0 } theirs && Assets.Load<Material>(theirs) is { } material ? material : own;
    }
}
