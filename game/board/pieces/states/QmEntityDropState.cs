using System.Numerics;

/// <summary>The object falls. The core says in each step how far it has come; the faster it is, the longer it gets.</summary>
public sealed class QmEntityDropState : QmEntityState
{
    const float MostStretch = 0.16f, FullSpeed = 14;   // world units a second
    const float Inertia = 0.75f;

    Vector3 before;
    float stretch;

    public override void OnEnter()
    {
        (before, stretch) = (controller.PositionV3, 0);
        controller.SetHpSkin();
    }

    public override void Update()
    {
        if (Time.Delta <= 0) return;
        var way = controller.PositionV3 - before;
        before = controller.PositionV3;
        var speed = (MathF.Abs(way.Y) - MathF.Abs(way.X)) / Time.Delta / FullSpeed;
        stretch = float.Lerp(Math.Clamp(speed, -1, 1) * MostStretch, stretch, Inertia);
        controller.Skeleton?.LocalScale = new Vector3(1 - stretch * 0.8f, 1 + stretch, 1);
    }

    /// <summary>On its way it may have been hidden above the board or below a hole.</summary>
    public override void OnLeave()
    {
        controller.Skeleton?.LocalScale = Vector3.One;
        EntityUtil.SetAlpha(controller, 1);
    }
}
