/*
 * Carries a new piece along a curve to its cell in three timed steps: an empty one, the flight,
 * and half a second for the landing. InitParam aims the curve and sets the flight time,
 * OnStateChange dresses the piece for the flight and undoes that on landing, and
 * OnAllStateFinished settles it on the board and makes it idle. OnLeave resets scale and sorting
 * order once more, for a flight that is broken off.
 */
using System.Numerics;
using QmCore.Data;
using tbl;
using VX.Game.Effect;

/// <summary>A new piece flies to its cell.</summary>
public sealed class QmEntityCreatePieceFly : QmMoveableState
{
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 21;
    [RowOf(typeof(QmEffectInfo))] const int FlightEffect = 1104, Landing = 1105, FoodLanding = 1226, StackLanding = 1224, LyingStackLanding = 1225;
    const int FlightOrder = 1000, EffectOrder = 900, LandingOrder = 40;
    const int Enter = 1, Exit = 2;
    const float StackScale = 0.9f, ExitTime = 0.5f;

    readonly IFlyCurve? flight = QmFlyCurveHelper.CreateCurveByID(CurveID);
    EffectItem _effectObj;

    /// <summary>
    /// The place in this list is the step number, so the order must match Enter = 1 and Exit = 2.
    /// </summary>
    public QmEntityCreatePieceFly() => states.AddRange(default, new(0, Moveable: true, flight), new(ExitTime));

    bool IsStack => controller.IsCatFoodStackH || controller.IsCatFoodStackV;

    protected override void InitParam()
    {
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.TargetPos), QmFlyCurveHelper.InitCurveParamWithID(CurveID));
        states[Enter] = states[Enter].ChangeLifeTime(controller.pieceflytick * Time.FixedStep);
        _effectObj = default;
    }

    protected override void OnStateChange(int step)
    {
        if (step == Enter)
        {
            GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
            // A stack flies a little smaller and without the flight effect, so _effectObj then
            // stays at the default from InitParam.
            if (IsStack) controller.Transform?.LocalScale = new Vector3(StackScale);
            else _effectObj = EffectItem.Play(new EffectParams(FlightEffect, controller.GameObject, EffectOrder, controller.Controller!));
        }
        if (step != Exit) return;
        controller.PositionV3 = controller.TargetPos;
        controller.Transform?.LocalScale = Vector3.One;
        controller.SetSortingOrder(controller.RenderOrder);
        // The first match wins, and a piece that is neither food nor a stack gets the plain
        // Landing.
        var landing = controller.IsCatFood ? FoodLanding : controller.IsCatFoodStackV ? StackLanding : controller.IsCatFoodStackH ? LyingStackLanding : Landing;
        EffectItem.Play(new EffectParams(landing, controller.GameObject, LandingOrder, controller.Controller!));
    }

    protected override void OnAllStateFinished()
    {
        controller.Pos = controller.TargetVec2;
        // Pos has to be set before this, because the layout position is worked out from it.
        controller.PositionV3 = controller.Controller!.GetLayoutPosition(controller.Pos);   // the board may have shaken when it was thrown
        controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave()
    {
        base.OnLeave();
        _effectObj.ForceRecycle();
        controller.Transform?.LocalScale = Vector3.One;
        controller.SetSortingOrder(controller.RenderOrder);
    }
}
