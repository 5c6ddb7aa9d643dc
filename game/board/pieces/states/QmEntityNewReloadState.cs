/*
 * Flies a piece to another cell in four steps: an empty one, the flight, a time to settle, and a
 * last one that gives back the sorting order. InitParam takes the times from the settings, with
 * insideExchange choosing between exchange and shuffle. OnStateChange plays the animations of an
 * exchange, and OnAllStateFinished puts the piece on its cell and makes it idle.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;
using static QmCore.Data.QmAnimationStateDefine.State;

/// <summary>The piece flies to another cell: in a shuffle, or because the player exchanges it.</summary>
public sealed class QmEntityNewReloadState : QmMoveableState
{
    const int FlightOrder = 1000;
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 10;
    const int Enter = 1, Exit = 2, LastExit = 3;

    readonly IFlyCurve? flight = QmFlyCurveHelper.CreateCurveByID(CurveID);

    public QmEntityNewReloadState() => states.AddRange(default, new(0, Moveable: true, flight), default, default);

    protected override void InitParam()
    {
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.TargetPos), QmFlyCurveHelper.InitCurveParamWithID(CurveID));
        var config = QmConfig.Instance.ReloadConfig;
        // A shuffle has no time to settle, so its Exit step gets 0 ticks.
        var (fly, settle) = controller.insideExchange ? (config.ExchangeMoveTick, config.ExchangeLastTick) : (config.ReloadTime1, 0u);
        states[Enter] = states[Enter].ChangeLifeTime(fly * Time.FixedStep);
        states[Exit] = states[Exit].ChangeLifeTime(settle * Time.FixedStep);
    }

    protected override void OnStateChange(int step)
    {
        if (step == Enter)
        {
            GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
            if (controller.insideExchange) GameHelper.EntityPlayAnimation(controller, Select_Idle03);
        }
        if (step == Exit && controller.insideExchange)
        {
            GameHelper.EntityPlayAnimation(controller, Deselect_prop3);
            // Cleared only now, because InitParam and the Enter step still read it.
            controller.insideExchange = false;
        }
        if (step == LastExit) controller.SetSortingOrder(controller.RenderOrder);
    }

    protected override void OnAllStateFinished()
    {
        // Read before TargetVec2 is cleared; the assignment below also reads its whole right side
        // first, so Pos gets the old target.
        var place = controller.Controller!.GetLayoutPosition(controller.TargetVec2);   // the board may have shaken when the flight began
        (controller.PositionV3, controller.Pos, controller.TargetVec2) = (place, controller.TargetVec2, default);
        controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave()
    {
        base.OnLeave();
        // Needed when the state is left before LastExit.
        controller.SetSortingOrder(controller.RenderOrder);
    }
}
