/*
 * Collects a piece in three timed steps, wait, flight and end, and then removes it. InitParam sets
 * everything anew at each use, since the curve depends on the piece.
 */
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Data;

/// <summary>The object waits a moment, flies to its target and is gone.</summary>
public sealed class QmEntitySimpleCollectState : QmMoveableState
{
    const int Order = 104;
    [RowOf(typeof(CurveConfigBase))] const int DefaultCurveID = 21;
    const int Wait = 0, Fly = 1, End = 2;

    public QmEntitySimpleCollectState() => states.AddRange(default, default, default);

    protected override void InitParam()
    {
        controller.SetSortingOrder(Order);
        var config = QmConfig.Instance.LogicConfig;
        SetTicks(Wait, config.tick_simple_collect_wait);
        SetTicks(Fly, config.tick_simple_collect_fly);
        SetTicks(End, config.tick_simple_collect_end);

        var id = controller.GetPieceInfo()?.CollectCurve ?? 0;
        var flight = id > 0 ? QmFlyCurveHelper.CreateCurveByID(id) : null;
        // id changes along with the curve, because the parameters below are looked up by it. This
        // covers both a piece without a curve of its own and an id for which none could be made.
        if (flight is null) flight = QmFlyCurveHelper.CreateCurveByID(id = DefaultCurveID);
        flight?.Init(QmFlyCurveHelper.InitCurveVector3Params(controller.PositionV3, controller.CollectTarget.OrNone()?.Position ?? default), QmFlyCurveHelper.InitCurveParamWithID(id));
        // The time that SetTicks gave to Fly is kept by the copy.
        states[Fly] = states[Fly] with { Moveable = true, Curve = flight };
    }

    void SetTicks(int step, uint ticks) => states[step] = states[step].ChangeLifeTime(ticks * Time.FixedStep);

    protected override void OnAllStateFinished() => controller.Remove();
}
