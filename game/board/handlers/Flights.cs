/*
 * Sends pieces and effects flying to a cell or into another object. The handlers look up entities
 * by id, write the destination into the piece and only then change its state, so that the new
 * state finds its target ready. Boxes are the exception: their flights go to the map's Flights
 * without an entity. The field curtain_index holds a different number for each kind of flight: a
 * curtain's index, or the InstanceID of a picture or a cleaner.
 */
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static EEntityState;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>A rubber ball is thrown to another cell.</summary>
public static class CoreMsgRubberBallHandler
{
    [RowOf(typeof(QmCore.Data.QmEffectInfo))] const int TargetEffect = 1006;
    const int TargetOrder = 101;

    public static void RubberBall(MsgRubberBall data, IMapController controller)
    {
        if (controller.GetEntity((int)data.id) is not { } ball) return;
        var cell = QmVector2.Convert(data.target!);
        (ball.TargetPos, ball.TargetVec2, ball.rubber_type) = (controller.GetLayoutPosition(cell), cell, (int)data.type);
        // Without a block there is no mark, but the ball still flies.
        if (controller.GetLayoutBlock(cell) is { } block) ball.SelectEffect = EffectItem.Play(new EffectParams(TargetEffect, block.Object, TargetOrder, controller));
        ball.ChangeState(RubberBallFly, force: true);
    }
}

/// <summary>Boxes throw things out.</summary>
public static class CoreMsgQuestionBoxFlyHandler
{
    /// <summary>
    /// Each target cell gets its own flight from the same centre and with the same duration, which
    /// is the ticks times the fixed step.
    /// </summary>
    public static void QuestionBoxFly(MsgQuestionBoxFly data, IMapController controller)
    {
        foreach (var cell in data.target_pos_list)
            controller.GetMap().Flights.AddQuestionBoxFly(QmVector2.Convert(data.center_pos!), data.fly_tick * Time.FixedStep, QmVector2.Convert(cell), data.fly_type);
    }
}

/// <summary>A new piece flies to its cell.</summary>
public static class CoreMsgPieceFlyHandler
{
    /// <summary>
    /// The fly_tick stays in ticks here, unlike in QuestionBoxFly.
    /// </summary>
    public static void CreatePieceFly(MsgCreatePieceFly data, IMapController controller)
    {
        if (controller.GetEntity((int)data.piece_id) is not { } piece) return;
        var cell = QmVector2.Convert(data.trg_pos!);
        (piece.pieceflytick, piece.TargetPos, piece.TargetVec2) = (data.fly_tick, controller.GetLayoutPosition(cell), cell);
        piece.ChangeState(PieceFly);
    }
}

/// <summary>A broken piece of a picture flies to its place there.</summary>
public static class CoreMsgPuzzleEffectFlyHandler
{
    public static void PuzzleFlyCrash(MsgPuzzleFlyCrash data, IMapController controller)
    {
        // The pattern fails for a missing entity as well as for one of the wrong kind, so either
        // is logged and nothing flies.
        if (controller.GetEntity((int)data.target_piece_id) is not { IsPuzzle: true } picture) VXDebug.LogError("没有拼图棋子！！！！！");
        else if (controller.GetEntity((int)data.cur_piece_id) is not { IsPuzzleDebris: true } fragment) VXDebug.LogError("没有拼图碎片棋子！！！！！");
        else
        {
            (fragment.TargetPos, fragment.TargetVec2, fragment.curtain_index) = (controller.GetLayoutPosition(picture.Pos), picture.Pos, picture.InstanceID);
            // Written in full because the method of the same name hides the imported state.
            fragment.ChangeState(EEntityState.PuzzleFlyCrash);
        }
    }
}

/// <summary>An object flies into another.</summary>
public static class CoreMsgSimpleCollectHandler
{
    public static void DoAction(MsgSimpleCollect data, IMapController controller)
    {
        if (controller.GetEntity((int)data.src_obj_id) is not { } piece || controller.GetEntity((int)data.trg_obj_id) is not { } target) return;
        // Holding the Transform instead of a position lets the flight follow a target that moves.
        // With it set, a later crash could mean Collect, but OnStartCrashOne does not switch a
        // piece from SimpleCollect to that.
        piece.CollectTarget = target.Transform;
        piece.ChangeState(SimpleCollect);
    }
}

/// <summary>Pieces fly to the curtain that wants them.</summary>
public static class CoreMsgSyncCurtainCollectHandler
{
    public static void OnCollect(MsgCurtainTargetCollect data, IMapController controller)
    {
        if (controller.GetMap().GetCurtain((int)data.index) is not { } curtain) return;
        foreach (var id in data.piece_list)
        {
            if (controller.GetEntity((int)id) is not { } piece) continue;
            (piece.CollectTarget, piece.curtain_index) = (curtain.CollectTargetPos, (int)data.index);
            if (piece.IsCrashCollect) piece.CrashCollectNum++;
            if (piece.IsPhonoGraph) piece.PhonoGraphEffectNum++;
            // Big obstacles are given the target but keep their state; a later crash makes them
            // burst instead of fly.
            if (!piece.IsBigObstacol) piece.ChangeState(CurtainCollect);
        }
        // A finished curtain keeps its count, though the pieces above are still sent to it.
        if (!curtain.ISOver) curtain.SetCurCount((int)data.piece_id, (int)data.cur_count);
    }
}

/// <summary>A vacuum cleaner takes pieces in.</summary>
public static class CoreMsgSyncVacuumsCollectHandler
{
    public static void OnCollect(MsgCurtainTargetCollect data, IMapController controller)
    {
        // The message type is that of the curtains, but here its index is the entity id of the
        // cleaner.
        if (controller.GetEntity((int)data.index) is not { } cleaner)
        {
            VXDebug.LogError("找不到扫地机器人 " + data.index);
            return;
        }
        foreach (var id in data.piece_list)
        {
            if (controller.GetEntity((int)id) is not { } piece) continue;
            (piece.CollectTarget, piece.curtain_index) = (cleaner.Transform, cleaner.InstanceID);
            piece.ChangeState(VacuumsCollect);
        }
    }
}
