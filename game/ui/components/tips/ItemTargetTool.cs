using System.Numerics;
using Engine.Ui;

/// <summary>Marks where collected items of one kind fly to. The place stays known when the marker is gone.</summary>
public sealed class ItemTargetTool : Component
{
    [Authored] public int itemId;

    /// <summary>The places in the world, by item.</summary>
    public static Dictionary<int, Vector3> itemPoss => PerWorld<Dictionary<int, Vector3>>.Current;

    /// <summary>The place in the coordinates of a rectangle. Items without a marker fly to that of -1, else to that of 0.</summary>
    public static Vector3 GetItemTargetUIPoint(int itemId, RectTransform tf)
    {
        if (!itemPoss.TryGetValue(itemId, out var place) && !itemPoss.TryGetValue(-1, out place)) itemPoss.TryGetValue(0, out place);
        if (PanelService.GetUICamera() is not { } eye) return Vector3.Zero;
        var pixel = eye.WorldToScreen(place);
        return new Vector3(tf.FromScreen(new Vector2(pixel.X, pixel.Y), eye), 0);
    }

    protected override void OnEnable() => itemPoss[itemId] = Transform.Position;

    protected override void OnUpdate()
    {
        var isHidden = Object.GetAbove<Canvas>()?.Object.Layer == LayerUtil.UICulling;
        if (!isHidden) itemPoss[itemId] = Transform.Position;
    }
}
