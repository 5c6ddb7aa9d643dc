/*
 * Moves a leftover piece along a curve to its collector, shrinks it on the way and removes it on
 * arrival.
 */
using System.Numerics;
using VX.Core.QmCore.Data;

/// <summary>The level is over, and what is left of the board flies to who gathers it.</summary>
public sealed class QmEntityGameEndCollectState : QmEntityState
{
    const int FlightOrder = 102;
    const float Smallest = 0.35f;

    ShuffleCurve curve = new();
    Vector3 scale;
    float time;

    public override void OnEnter()
    {
        // Without a living target or the shared flight data there is no curve to follow, so the
        // piece goes idle before its order or scale is touched.
        if (!controller.CollectTarget.Alive() || controller.Gathering is not { } shared)
        {
            controller.ChangeState(EEntityState.Idle);
            return;
        }
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
        (time, scale, curve) = (0, controller.Transform!.LocalScale, new ShuffleCurve());
        var middle = ShuffleCurve.CreateMiddle(controller.PositionV3, controller.Controller, shared.TopLeft, shared.BottomRight);
        curve.Init(controller.PositionV3, middle, controller.CollectTarget.Position, shared, QmConfig.Instance.AnimationConfig.GameEndCollect);
    }

    public override void Update()
    {
        time += Time.Delta;
        var way = curve.GetWay(time);
        controller.PositionV3 = curve.Curve.GetPoint(way);
        // Works from the scale at the start, since shrinking the current one would add up frame by
        // frame; halfway the factor is 0.675.
        controller.Transform!.LocalScale = scale * float.Lerp(1, Smallest, way);
        if (way >= 1) controller.Remove();
    }
}
