using Engine.Drawing;

/// <summary>Lets taps through those walls of its object that are hidden or faded.</summary>
public sealed class WallHandle : Component
{
    PrefabMultBoxCollider? preMultBox;

    /// <summary>The walls in the order of the boxes beside this component; a box without a wall has an empty place.</summary>
    [Authored] public List<Renderer?> render2MultCollider = [];

    protected override void OnStart()
    {
        preMultBox = Get<PrefabMultBoxCollider>();
        if (preMultBox is not null && render2MultCollider.Count == 0) VXDebug.LogWarning("render2MultCollider is null" + Object.Name);
    }

    protected override void OnUpdate()
    {
        if (preMultBox is null) return;
        for (var i = 0; i < Math.Min(render2MultCollider.Count, preMultBox.disableCollider.Length); i++)
            if (render2MultCollider[i].OrNone() is { } wall) preMultBox.disableCollider[i] = !wall.Enabled || isDithering(wall);
    }

    static bool isDithering(Renderer wall) => wall.Object.Tag == LayerUtil.TagDithering;
}
