using Engine.Ui;

/// <summary>Puts its object and all below it among the characters, for cameras and fingers.</summary>
public sealed class RunLayerForNPC : Component
{
    protected override void OnStart() => TransformUtil.SetLayerRecursively(Transform, LayerUtil.NPC);
}

/// <summary>Notes clicks on a drawn thing.</summary>
public sealed class Skeleton2DPropController : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => VXDebug.Log("2020-10-28 点击了：：" + Object.Name);
}
