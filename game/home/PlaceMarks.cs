using System.Numerics;
using Engine.Effects;

/// <summary>Lets cells glow: one way those on which the selected piece of furniture will stand, another those where it is, but can't.</summary>
public sealed class PlaceMarks : Component
{
    /// <summary>A picture as large as a cell for each one that the piece covers.</summary>
    [Authored(Required = true)] public SpriteField Place { get; set; } = null!;
    [Authored(Required = true)] public SpriteField UnPlace { get; set; } = null!;

    /// <param name="good">Where it will stand.</param>
    /// <param name="bad">Where it is, but can't stand.</param>
    public void Show(Spot? good, Spot? bad = null)
    {
        Object.ActiveSelf = true;
        Lay(Place, good, 0.09f);   // above carpets, and the good cells above the bad
        Lay(UnPlace, bad, 0.07f);
    }

    static void Lay(SpriteField mark, Spot? spot, float height)
    {
        mark.Object.ActiveSelf = spot is not null;
        if (spot is not var ((_, _, width, depth), middle)) return;
        mark.Transform.Position = middle + new Vector3(0, height, 0);
        if (mark.Points.Count == width * depth && mark.Area == new Vector2(width, depth)) return;
        mark.Area = new Vector2(width, depth);
        mark.Points.Clear();
        for (var y = 0; y < depth; y++)
            for (var x = 0; x < width; x++) mark.Points.Add(new Vector2(x - (width - 1) / 2f, y - (depth - 1) / 2f) * HomeScene.girdsize);
        mark.Strew();
    }

    public void Hide() => Object.ActiveSelf = false;
}
