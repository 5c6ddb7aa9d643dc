/*
 * Raises the plane in the sorting order, changes its skin and starts its shadow with the times of
 * the flight; OnLeave takes back effect, shadow and rotation.
 */
using System.Numerics;
using VX.Core.QmCore.Data;
using VX.Game.Effect;

/// <summary>A plane out of a rainbow lifts off. Its shadow and effects show the flight.</summary>
public sealed class QmEntityRocketRainbowState : QmEntityState
{
    const int Order = 101;

    ShadowController? shadow;

    public override void OnEnter()
    {
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + Order);
        controller.SetSkin("plane/plane_empty");
        shadow = controller.GameObject?.GetBelow<ShadowController>(inactiveToo: true);
        if (shadow is null) return;
        var config = QmConfig.Instance.RocketConfig;
        // The other two times are shares of this one: of 2 seconds, a share of 0.25 is 0.5. They
        // are all set before Fly starts the shadow.
        shadow.TotalTime = QmConfig.Instance.LogicConfig.RocketTime * Time.FixedStep;
        (shadow.LiftTime, shadow.AroundTime) = (shadow.TotalTime * config.LiftTimePercent, shadow.TotalTime * config.AroundTimePercent);
        shadow.Fly();
    }

    public override void OnLeave()
    {
        controller.SelectEffect?.Recycle();
        controller.SelectEffect = null;
        shadow?.Reset();
        // The next entry looks for the shadow anew.
        shadow = null;
        controller.SetRotation(Quaternion.Identity);
    }
}
