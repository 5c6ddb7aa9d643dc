using System.Numerics;
using VX.Common;
using VX.Core.QmCore.Data;

/// <summary>The level is over, and what is left of the board flies to who gathers it. Each piece starts when it likes.</summary>
public sealed class QmEntityGameEndCollectState : QmEntityState
{
    const int FlightOrder = 102;
    const float Smallest = 0.35f, Bend = 0.5f;

    readonly Bezier curve = new();
    Vector3 scale;
    float time;   // less than 0 before the start

    static float Delays => Math.Max(QmConfig.Instance.AnimationConfig.GameEndCollectDelta - 1, 0) * QmConfig.Instance.ReloadConfig.DeltaTime;

    public override void OnEnter()
    {
        if (!controller.CollectTarget.Alive())
        {
            controller.ChangeState(EEntityState.Idle);
            return;
        }
        GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
        time = -Delays * Random.Shared.NextSingle();
        scale = controller.Transform!.LocalScale;
        (curve.Start, curve.End) = (controller.PositionV3, controller.CollectTarget.Position);
        curve.CreateMiddle(Bend, curve.Start.X < curve.End.X ? 0 : 180, Vector3.UnitZ);
    }

    public override void Update()
    {
        time += Time.Delta;
        var way = Math.Clamp(time / (QmConfig.Instance.AnimationConfig.GameEndCollect - Delays), 0, 1);
        controller.PositionV3 = curve.GetPointValue(way * way);
        controller.Transform!.LocalScale = scale * float.Lerp(1, Smallest, way);
        if (way >= 1) controller.Remove();
    }
}
