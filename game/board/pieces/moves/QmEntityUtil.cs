/*
 * Carries out the core's messages about swaps, moves, falls, births and shuffles on the views they
 * name. Most movements come in pairs: the start stores target, duration and direction on the view
 * and then changes its state, and the stop puts the view on its final cell and lets it rest,
 * however far the animation has come. The data goes onto the view before the state change, because
 * states read it on entry. Views or messages that are null are mostly passed over, so a piece that
 * is already gone does no harm to its partner in a swap.
 */
using System.Numerics;
using coremsg;
using VX.Core.QmCore.Common;
using static coremsg.QMEnumDirection;
using static EEntityState;

/// <summary>Turns what the core tells of movements into what views need to know, and starts their states.</summary>
public static class QmEntityUtil
{
    public static void StartSwap(MsgSwap? data, IMapController controller, bool is_force)
    {
        if (data is null) return;
        var (src, trg) = (QmVector2.Convert(data.src_pos!), QmVector2.Convert(data.trg_pos!));
        // Crosswise: the source piece gets the target's cell and the target piece the source's.
        // StopSwap settles them the same way.
        _EnterSwap(controller.GetEntity(data.src_id), (int)data.time, controller.GetLayoutPosition(trg), trg, is_force);
        _EnterSwap(controller.GetEntity(data.trg_id), (int)data.time, controller.GetLayoutPosition(src), src, is_force);
    }

    public static void _EnterSwap(QMEntityController? ent, int time, Vector3 pos, QmVector2 posv2, bool is_force)
    {
        if (ent is null) return;
        (ent.TickDuration, ent.TargetPos, ent.TargetVec2, ent.AudioEnable) = (time, pos, posv2, true);
        // Taken from where the view is now, not from its cell, so it also fits a piece that is
        // between two places.
        ent.Direction = GameHelper.ConvertDirection(ent.PositionV3, pos);
        ent.ChangeState(is_force ? ForceMove : Move);
    }

    public static void StopSwap(MsgStopSwap? data, IMapController controller)
    {
        if (data is null) return;
        var (src, trg) = (QmVector2.Convert(data.src_pos!), QmVector2.Convert(data.trg_pos!));
        // After a double rainbow both pieces keep still in DoubleRainbowHide instead of going back
        // to Idle.
        var next = data.is_doublerainbow ? DoubleRainbowHide : Idle;
        Settle(controller.GetEntity(data.src_id), controller.GetLayoutPosition(trg), trg, next);
        Settle(controller.GetEntity(data.trg_id), controller.GetLayoutPosition(src), src, next);
    }

    static void Settle(QMEntityController? ent, Vector3 posV3, QmVector2 pos, EEntityState next = Idle)
    {
        if (ent is null) return;
        (ent.Pos, ent.PositionV3) = (pos, posV3);
        ent.ChangeState(next);
    }

    /// <summary>A swap that the core refuses: the pieces start towards each other, and return.</summary>
    public static void SwapCantMatch(QMEntityController? src, QMEntityController? trg, QmEnumSwapCond cond)
    {
        if (src is null || trg is null) return;
        // Against an obstacle or a wall only the source piece moves. Without a match both do, and
        // SwapState tells them apart: 0 for the source, 1 for the target. Other conditions change
        // nothing.
        switch (cond)
        {
            case QmEnumSwapCond.EN_COLLIDE or QmEnumSwapCond.EN_WALL_STOP:
                _SwapCantMatch(src, src.PositionV3, trg.PositionV3, Block);
                break;
            case QmEnumSwapCond.EN_CANT_MATCH:
                (src.SwapState, trg.SwapState) = (0, 1);
                _SwapCantMatch(src, src.PositionV3, trg.PositionV3, Switch);
                _SwapCantMatch(trg, trg.PositionV3, src.PositionV3, Switch);
                break;
        }
    }

    /// <summary>Turns a piece to another place and starts a state; what is no piece stays as it is.</summary>
    public static void _SwapCantMatch(QMEntityController ent, Vector3 posSrc, Vector3 posTrg, EEntityState state)
    {
        // A missing piece info compares as unequal too, so such a view also stays as it is.
        if (ent.GetPieceInfo()?.Layer != QmCore.Data.QmPieceInfo.QmEnumLayer.LayerPiece) return;
        ent.Direction = GameHelper.ConvertDirection(posTrg, posSrc);
        ent.ChangeState(state);
    }

    public static void SimpleMove(MsgSimpleMove? data, IMapController controller)
    {
        if (data is null || controller.GetEntity(data.src_id) is not { } ent) return;
        var target = QmVector2.Convert(data.trg_pos!);
        // Needs the old cell, which ent.Pos still holds here; only StopSimpleMove writes the new
        // one.
        ent.idleDirection = GameHelper.ConvertIdleDirection(ent.Pos, target);
        _EnterSwap(ent, (int)data.time, controller.GetLayoutPosition(target), target, is_force: false);
    }

    public static void StopSimpleMove(MsgSimpleMove? data, IMapController controller)
    {
        if (data is null) return;
        var target = QmVector2.Convert(data.trg_pos!);
        Settle(controller.GetEntity(data.src_id), controller.GetLayoutPosition(target), target);
    }

    /// <summary>
    /// Removes just the ids listed in the message, whatever else is on the board.
    /// </summary>
    public static void SimpleRemoveAllPiece(MsgSimpleRemove? data, IMapController controller)
    {
        if (data is null) return;
        foreach (var id in data.remove_ids) controller.RemoveEntity(controller.GetEntity((int)id));
    }

    /// <summary>A piece begins to fall: it is on no cell until it lands.</summary>
    public static void Drop(QMEntityController? ent, MsgDrop? data)
    {
        if (ent is null || data is null) return;
        ent.Pos = QmVector2.Invalid;
        (ent.Direction, ent.Velocity) = (EN_DIRECTION_DOWN, data.velocity?.y ?? 0);
        // A sideways speed overrides the direction down: x = -2 gives left, x = 2 gives right.
        // Velocity keeps the y part in both cases.
        if (data.velocity is { x: not 0 and var sideways }) ent.Direction = sideways < 0 ? EN_DIRECTION_LEFT : EN_DIRECTION_RIGHT;
        ent.ChangeState(EEntityState.Drop);
    }

    /// <summary>
    /// The cell in the message becomes the piece's position, while gridIndex says where its
    /// transform is attached to the board.
    /// </summary>
    public static void StopDrop(QMEntityController? ent, IMapController controller, QmVector2 gridIndex, MsgStopDrop? data)
    {
        if (ent is not { Transform: { } transform } || data is null) return;
        ent.Pos = QmVector2.Convert(data.pos!);
        controller.AddObject(transform, gridIndex, ent.GetPieceInfo()!.DrawGroup);
        // A piece that is already breaking or being collected keeps that state, since DropEnd
        // would cut it short.
        if (ent.CurrentState is not (Crash or Collect)) ent.ChangeState(DropEnd);
    }

    public static void Create(QMEntityController? ent, MsgCreate? data, IMapController controller)
    {
        if (ent is null || data is null) return;
        (ent.BornType, ent.TickDuration) = (data.create_data_type, (int)data.time);
        // This one kind of creation skips the birth and rests at once.
        ent.ChangeState(data.create_data_type == QmEnumCreateDataType.EN_CDT_MIEL ? Idle : Born);
    }

    /// <summary>Two pieces trade their places when the board is shuffled.</summary>
    public static void StartReload(QMEntityController? src, QMEntityController? trg)
    {
        if (src is null || trg is null) return;
        // Read before the first EnterReload, so that the second piece gets the first one's place
        // from before its state changed.
        var (place, cell) = (src.PositionV3, src.Pos);
        EnterReload(src, trg.PositionV3, trg.Pos);
        EnterReload(trg, place, cell);
    }

    /// <summary>
    /// The targets are set between the two state changes, not before: leaving a state can clear
    /// them, as BoardingState.OnLeave does.
    /// </summary>
    public static void EnterReload(QMEntityController? ent, Vector3 pos, QmVector2 posv2)
    {
        if (ent is null) return;
        ent.ChangeState(Idle);   // one that flies already starts anew
        (ent.TargetVec2, ent.TargetPos) = (posv2, pos);
        ent.ChangeState(Reload);
    }

    public static void StopReload(QMEntityController? src, QMEntityController? trg, IMapController controller)
    {
        if (src is null || trg is null) return;
        // Both cells are read first, because the first LeaveReload overwrites src.Pos; otherwise
        // both pieces would end on the same cell.
        var (srcPos, trgPos) = (src.Pos, trg.Pos);
        LeaveReload(src, controller.GetLayoutPosition(trgPos), trgPos);
        LeaveReload(trg, controller.GetLayoutPosition(srcPos), srcPos);
    }

    /// <summary>Puts a piece on its new cell, wherever its flight has brought it.</summary>
    public static void LeaveReload(QMEntityController? ent, Vector3 posV3, QmVector2 pos)
    {
        if (ent is null) return;
        (ent.TargetPos, ent.Velocity) = (posV3, 0);
        Settle(ent, posV3, pos);
    }

    /// <summary>A blast close by shakes a piece that rests. Slower machines shake fewer, the slowest none.</summary>
    /// <param name="dist">Cells from the blast.</param>
    public static void Hit(QMEntityController? ent, Vector3 targetPosition, QmEnumCrashType type, QmVector2 center, int time, float dist)
    {
        if (ent is not { CurrentState: Idle, isCurtain: false, IsPuzzle: false }) return;   // those are one sheet over many cells
        // The doubled distance must stay below 1, so only pieces nearer than 0.5 shake, or nearer
        // than 0.25 at quality 1. A dist of 0.3 becomes 0.6 and is stored as Distance; at quality
        // 1 it becomes 1.2 and the piece rests on.
        dist *= 2;
        if (GameQualityLevel.IsCreated)
        {
            var quality = GameQualityLevel.Instance.GetQualityLevel();
            if (quality == 0) return;
            if (quality == 1) dist *= 2;
        }
        if (dist >= 1) return;
        ent.CrashType = type;
        ent.TickDuration = time;
        ent.Center = center;
        ent.TargetPos = targetPosition;
        ent.Distance = dist;
        ent.Direction = GameHelper.ConvertDirection(ent.PositionV3, targetPosition);
        ent.ChangeState(EEntityState.Hit);
    }
}
