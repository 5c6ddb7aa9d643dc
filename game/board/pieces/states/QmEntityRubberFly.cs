/*
 * Throws a piece along a curve to its target cell in three steps: a first one, the flight and the
 * landing. InitParam times and aims the flight, OnStateChange starts its animation, sound and
 * trail, UpdateMove turns the piece along its way, and OnAllStateFinished picks the state that
 * follows. From InitParam on, controller.Pos is the target cell, so Land can put the piece there
 * at any moment.
 */
using System.Numerics;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using VX.Game.Effect;
using static coremsg.QmEnumCrashType;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>A rubber ball is thrown to another cell.</summary>
public sealed class QmEntityRubberFly : QmMoveableState
{
    const int FlightOrder = 303, Fly = 1, Landing = 2;
    [RowOf(typeof(QmEffectInfo))] const int TrailEffect = 1026;
    [RowOf(typeof(AudioEventBase))] const int JumpAudio = 40401;

    readonly IFlyCurve? flight = QmFlyCurveHelper.CreateCurveByID(QmConfig.Instance.RocketConfig.BoomerangCurveIdUpLevel1);
    readonly List<float> straight = [0, 0, 0, 0];

    public QmEntityRubberFly() => states.AddRange(default, new(0, Moveable: true, flight), default);

    protected override void InitParam()
    {
        var config = QmConfig.Instance.RocketConfig;
        // At least 1, because the ticks below are divided by it.
        var shortest = Math.Max((int)config.RubberBallBaseLength, 1);
        var length = Math.Max((int)MathF.Sqrt(controller.Pos.Distance2(controller.TargetVec2)), shortest);
        // Whole ticks that grow with distance: a base length of 2, a base tick of 10 and a
        // distance of 5 give 5 * 10 / 2 = 25, which is then held between the minimum and the
        // maximum.
        var ticks = Math.Min(Math.Max(length * (int)config.RubberBallBaseTick / shortest, (int)config.RubberBallMinTick), (int)config.RubberBallMaxTick);
        states[Fly] = states[Fly].ChangeLifeTime(ticks * Time.FixedStep);
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.TargetPos), straight);
        // Must follow the measuring of the length, which starts from the old cell.
        controller.Pos = controller.TargetVec2;
    }

    protected override void OnStateChange(int step)
    {
        if (step == Landing) Land();
        else GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
        if (step != Fly) return;
        GameHelper.EntityPlayAnimation(controller, Idle2);
        AudioManager.Instance.PlayAudio(JumpAudio);
        EffectItem.Play(new EffectParams(TrailEffect, controller.GameObject, 202, controller.Controller!));
    }

    protected override void UpdateMove(float elapsed)
    {
        var before = controller.PositionV3;
        base.UpdateMove(elapsed);
        var way = controller.PositionV3 - before;
        // The piece's upper side leads: a move straight up gives 0, one to the right -90 degrees.
        // Without a move it stands upright.
        controller.Transform?.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, way == Vector3.Zero ? 0 : MathF.Atan2(-way.X, way.Y));
    }

    protected override void OnAllStateFinished()
    {
        (controller.TickDuration, controller.AnimArg, controller.CrashType) = (1, 0, EN_CT_RUBBERBALL);
        controller.ChangeState(controller.rubber_type != 1 ? EEntityState.Idle : controller.CollectTarget is null ? EEntityState.Crash : EEntityState.Collect);
    }

    void Land()
    {
        controller.Transform?.LocalRotation = Quaternion.Identity;
        controller.PositionV3 = controller.Controller!.GetLayoutPosition(controller.Pos);
    }

    /// <summary>
    /// A flight that is cut short also ends in its cell, upright and in its usual order.
    /// </summary>
    public override void OnLeave()
    {
        base.OnLeave();
        Land();
        controller.SetSortingOrder(controller.RenderOrder);
        controller.SelectEffect?.ForceRecycle();
        controller.SelectEffect = null;
    }
}
