using Engine.Drawing;

/// <summary>Keeps its element over the thing of the garden that is marked.</summary>
public sealed class OnClickAiPanel : Component
{
    /// <summary>The element moves in this one.</summary>
    [Authored(Required = true)] public RectTransform ParentRectTransform = null!;

    protected override void OnLateUpdate()
    {
        if (GardenService.Instance.currentSelectItem is not { } marked || Camera.Main is not { } world || PanelService.GetUICamera() is not { } eye) return;
        Transform.LocalPosition = ParentRectTransform.ToLocal(eye.ScreenToWorld(world.WorldToScreen(marked.PointPos))) with { Z = 0 };
    }
}
