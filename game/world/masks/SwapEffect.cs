using Engine.Drawing;

/// <summary>While it is on, things below it show another material, whose shader knows a ball: where it is and how big.</summary>
public sealed class SwapEffect : Component
{
    List<SwapEffectObj> swapEffectObjs = [];

    /// <summary>The middle of the ball; its own place without it.</summary>
    [Authored] public Transform? orignPos;
    [Authored] public float radius;

    protected override void OnCreate() => swapEffectObjs = Object.GetAllBelow<SwapEffectObj>();

    protected override void OnEnable() => swapEffectObjs.ForEach(static one => one.ChangeToEffect());

    protected override void OnDisable() => swapEffectObjs.ForEach(static one => one.ChangeToOrigin());

    protected override void OnUpdate()
    {
        Material.Common.Set("Radius", radius);
        Material.Common.Set("OrignPos", new System.Numerics.Vector4((orignPos ?? Transform).Position, 0));
    }
}

/// <summary>A thing that <see cref="SwapEffect"/> changes.</summary>
public sealed class SwapEffectObj : Component
{
    Material? oMaterial;

    [Authored] public Material? effectMt;

    public void ChangeToEffect()
    {
        if (Get<MeshRenderer>() is not { } shown || effectMt is null)
        {
            VXDebug.LogWarning($"{Object.Name} has no material to change, or none to change to");
            return;
        }
        oMaterial ??= shown.Material;
        shown.Material = effectMt;
    }

    public void ChangeToOrigin()
    {
        if (oMaterial is null) VXDebug.LogWarning("oMaterial is null " + Object.Name);
        else Get<MeshRenderer>()?.Material = oMaterial;
    }
}
