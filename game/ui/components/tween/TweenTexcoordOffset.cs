using System.Numerics;
using Engine.Drawing;

namespace Vxf.UI;

/// <summary>Moves the picture along the surface of its object's mesh, as water flows.</summary>
public sealed class TweenTexcoordOffset : Tweener
{
    MeshRenderer? mRenderer;
    Material? own;

    [Authored] public float FromTexcoordS;
    [Authored] public float FromTexcoordT;
    [Authored] public float ToTexcoordS;
    [Authored] public float ToTexcoordT;

    /// <summary>A material of its own, so that others with the same one stand still.</summary>
    Material? Own
    {
        get
        {
            mRenderer ??= Get<MeshRenderer>();
            if (mRenderer is not null && (own is null || mRenderer.Material != own)) mRenderer.Material = own = mRenderer.Material.Copy();
            return own;
        }
    }

    public override void SetStartToCurrentValue() => (FromTexcoordS, FromTexcoordT) = (Own?.Offset().X ?? 0, Own?.Offset().Y ?? 0);

    public override void SetEndToCurrentValue() => (ToTexcoordS, ToTexcoordT) = (Own?.Offset().X ?? 0, Own?.Offset().Y ?? 0);

    protected override void OnUpdate(float factor, bool isFinished) =>
        Own?.SetOffset(Vector2.Lerp(new(FromTexcoordS, FromTexcoordT), new(ToTexcoordS, ToTexcoordT), Math.Clamp(factor, 0, 1)));
}
