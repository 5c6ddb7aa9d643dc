/// <summary>Keeps its element over the thing of the garden that is marked.</summary>
public sealed class OnClickAiPanel : Component
{
    /// <summary>The element moves in this one.</summary>
    [Authored(Required = true)] public RectTransform ParentRectTransform = null!;

    protected override void OnLateUpdate()
    {
        if (GardenService.Instance.currentSelectItem is { } marked && CameraUtil.ToInterface(marked.PointPos) is { } place) Transform.LocalPosition = ParentRectTransform.ToLocal(place) with { Z = 0 };
    }
}
