using System.Numerics;
using Engine.Drawing;

/// <summary>Everything below it that has a <see cref="SwapEffectObj"/> shows its second material while this is on. Shaders hear of a circle around a point, in which they may do it.</summary>
public sealed class SwapEffect : Component
{
    const string OrignPosID = "OrignPos", RadiusID = "Radius";

    List<SwapEffectObj> swapEffectObjs = [];

    /// <summary>The middle of the circle; here unless set.</summary>
    [Authored] public Transform? orignPos;
    [Authored] public float radius { get; set; }

    protected override void OnCreate() => swapEffectObjs = Object.GetAllBelow<SwapEffectObj>();

    protected override void OnEnable()
    {
        foreach (var part in swapEffectObjs) part.OrNone()?.ChangeToEffect();
    }

    protected override void OnDisable()
    {
        foreach (var part in swapEffectObjs) part.OrNone()?.ChangeToOrigin();
    }

    protected override void OnUpdate()
    {
        Material.Common.Set(RadiusID, radius);
        Material.Common.Set(OrignPosID, new Vector4((orignPos.OrNone() ?? Transform).Position, 0));
    }
}

/// <summary>A shape with a second look.</summary>
public sealed class SwapEffectObj : Component
{
    Material? oMaterial;

    [Authored] public Material? effectMt;

    public void ChangeToEffect()
    {
        if (effectMt is null || Get<MeshRenderer>() is not { } rd)
        {
            VXDebug.LogWarning("effectMt or oMaterial is null " + Object.Name);
            return;
        }
        oMaterial ??= rd.Material;
        rd.Material = effectMt;
    }

    public void ChangeToOrigin()
    {
        if (oMaterial is null) VXDebug.LogWarning("oMaterial is null " + Object.Name);
        else Get<MeshRenderer>()?.Material = oMaterial;
    }
}
