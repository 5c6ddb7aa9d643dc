/*
 * Flies a piece to its target during a shuffle, in five steps of which just Enter moves it.
 * InitParam aims the curve and draws random times from ReloadConfig, so that pieces don't move in
 * unison. OnStateChange raises the piece for the flight and lowers it for the last wait; when all
 * steps are over, the piece goes to Idle.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;

/// <summary>One of a pair that trade places in a shuffle. Each piece starts and lands when it likes, within the phases that all share.</summary>
public sealed class QmEntityShuffleReloadState : QmMoveableState
{
    const int FlightOrder = 202;
    [RowOf(typeof(CurveConfigBase))] const int CurveID = 10;
    const int FirstWait = 0, Enter = 1, Full = 2, Exit = 3, LastWait = 4;

    readonly IFlyCurve? flight = QmFlyCurveHelper.CreateCurveByID(CurveID);

    public QmEntityShuffleReloadState() => states.AddRange(default, new(0, Moveable: true, flight), default, default, default);

    protected override void InitParam()
    {
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.TargetPos), QmFlyCurveHelper.InitCurveParamWithID(CurveID));
        var config = QmConfig.Instance.ReloadConfig;
        var inTime = Between(config.ReloadInMinPieceTime, config.ReloadInMaxPieceTime);
        var outTime = Between(config.ReloadOutMinPieceTime, config.ReloadOutMaxPieceTime);
        var maxIn = config.ReloadTime1 - inTime;
        // A piece that starts later waits less afterwards: with maxIn 10 and waitIn 4, the other 6
        // go into Full. In the same way waitOut is added to Full and taken off LastWait, so
        // neither random wait changes the total.
        var waitIn = Between(config.ReloadInWaitPieceTime, maxIn);
        var maxOut = config.ReloadTime3 - outTime - config.ReloadOutWaitPieceTime;
        var waitOut = Between(0, maxOut);
        SetTicks(FirstWait, waitIn);
        SetTicks(Enter, inTime + outTime);
        SetTicks(Full, waitOut + maxIn - waitIn + config.ReloadTime2);
        SetTicks(Exit, outTime);
        SetTicks(LastWait, maxOut - waitOut + config.ReloadOutWaitPieceTime);
    }

    void SetTicks(int step, float ticks) => states[step] = states[step].ChangeLifeTime(ticks * Time.FixedStep);

    static float Between(float low, float high) => float.Lerp(low, high, Random.Shared.NextSingle());

    protected override void OnStateChange(int step)
    {
        if (step == Enter) GameHelper.SetSortingOrder(controller.Transform, controller.Controller!.GetBaseOrder() + FlightOrder);
        if (step == LastWait) controller.SetSortingOrder(controller.RenderOrder);
    }

    protected override void OnAllStateFinished()
    {
        // Sets the exact end, wherever the curve's last update left the piece.
        controller.PositionV3 = controller.TargetPos;
        controller.ChangeState(EEntityState.Idle);
    }

    public override void OnLeave()
    {
        base.OnLeave();
        // Needed here too, for a piece that is stopped before LastWait.
        controller.SetSortingOrder(controller.RenderOrder);
    }
}
