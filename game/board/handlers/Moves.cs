/*
 * Turns messages of the game core about movement into fields and states of the pieces on the
 * board. Each handler looks its pieces up through the controller, converts the core's cells, fills
 * in what the movement needs and only then calls ChangeState, so the new state finds its data in
 * place. Start and stop come as separate messages: the first sets a piece going, the second puts
 * it on its final cell and back to Idle. Swaps, simple moves and drifts are handed on to
 * QmEntityUtil. A piece that is not found is skipped.
 */
using coremsg;
using QmCore.Data;
using VX.Core.QmCore.Common;
using static EEntityState;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Objects move to a cell, next to them or through a tube.</summary>
public static class CoreMsgStartMoveHandler
{
    public static void StartMove(MsgMove data, IMapController controller)
    {
        foreach (var id in data.ids)
        {
            if (MovingPieces.Find(id, controller) is not { } piece) continue;
            piece.TubeMove!.Init((int)data.time, PlaceOf(data.pos), data.is_neighbour, PlaceOf(data.f_src_pos), PlaceOf(data.l_trg_pos));
            piece.ChangeState(Move);
        }

        // A cell that the message leaves out becomes the zero vector, so Init gets a value for
        // each place in either case.
        System.Numerics.Vector3 PlaceOf(VectorI2? cell) => cell is null ? default : controller.GetLayoutPosition(QmVector2.Convert(cell));
    }
}

/// <summary>They have arrived.</summary>
public static class CoreMsgStopMoveHandler
{
    public static void StopMove(MsgMove data, IMapController controller)
    {
        // One cell serves all the ids: everything that this message lists has arrived at the same
        // place.
        var cell = QmVector2.Convert(data.pos!);
        foreach (var id in data.ids)
        {
            if (MovingPieces.Find(id, controller) is not { } piece) continue;
            piece.Pos = cell;
            // Layers below LayerPiece are drawn in the Base group whatever their own row says;
            // from LayerPiece upwards the row's DrawGroup decides. Without a row the object is not
            // added again, but it still gets its cell and goes Idle.
            if (piece.GetPieceInfo() is { } info)
                controller.AddObject(piece.Transform!, cell, info.Layer < QmPieceInfo.QmEnumLayer.LayerPiece ? QmPieceInfo.DrawGroupType.Base : info.DrawGroup);
            piece.ChangeState(Idle);
        }
    }
}

/// <summary>An object moves along cells.</summary>
public static class CoreMsgStartMovePathHandler
{
    public static void StartMove(MsgMovePath data, IMapController controller)
    {
        if (controller.GetEntity(data.move_id) is not { } piece || data.move_id_path.Count == 0) return;
        piece.onceMoveTime = (int)data.once_move_time;
        // The time is per cell, so 10 steps for each of 3 cells make 30 steps, half a second.
        piece.TickDuration = piece.onceMoveTime * data.move_id_path.Count;
        // The list belongs to the piece and is used again for each path; old points would
        // otherwise come before the new ones.
        piece.movePath.Clear();
        foreach (var cell in data.move_id_path)
            piece.movePath.Add(controller.GetMap().Grid.GetBasePosition(QmVector2.Convert(cell)) with { Z = piece.PositionV3.Z });
        piece.ChangeState(MovePath);
    }
}

/// <summary>It has reached the last of them.</summary>
public static class CoreMsgStopMovePathHandler
{
    public static void StopMove(MsgMovePath data, IMapController controller)
    {
        // The check for an empty path also protects the index [^1] below, which throws on an empty
        // list.
        if (controller.GetEntity(data.move_id) is not { } piece || data.move_id_path.Count == 0) return;
        controller.ResetObjectTransform(piece.Transform!, QmVector2.Convert(data.move_id_path[^1]), AttachType.AttachTypeNormal);
        piece.ChangeState(Idle);
    }
}

/// <summary>A special goes to its neighbour, or both go into each other.</summary>
public static class CoreMsgSimpleMoveHandler
{
    public static void OnAction(MsgSimpleMove data, IMapController controller)
    {
        if (!data.IsMerge)
        {
            DoAction(data, controller);
            return;
        }
        // A merge needs both partners; if one is missing, neither moves.
        if (controller.GetEntity(data.src_id) is not { } piece || controller.GetEntity(data.trg_id) is not { } partner) return;
        (piece.SwapState, partner.SwapState) = (0, 1);
        // Both places are read before the first call, so the two flights mirror each other even if
        // that call already moves the piece.
        var (from, to) = (piece.PositionV3, partner.PositionV3);
        QmEntityUtil._SwapCantMatch(piece, from, to, Merger);
        QmEntityUtil._SwapCantMatch(partner, to, from, Merger);
    }

    public static void DoAction(MsgSimpleMove data, IMapController controller) => QmEntityUtil.SimpleMove(data, controller);
}

public static class CoreMsgStopSimpleMoveHandler
{
    public static void DoAction(MsgSimpleMove data, IMapController controller) => QmEntityUtil.StopSimpleMove(data, controller);
}

/// <summary>Objects drift to a cell.</summary>
public static class CoreMsgStartDriftMoveHandler
{
    public static void StartDrift(MsgDriftBoardMov data, IMapController controller)
    {
        var cell = QmVector2.Convert(data.src_pos!);
        foreach (var id in data.src_id)
            if (controller.GetEntity(id) is { } piece) QmEntityUtil._EnterSwap(piece, (int)data.time, controller.GetLayoutPosition(cell), cell, is_force: false);
    }
}

/// <summary>An object belongs to another cell.</summary>
public static class CoreMsgUpdateEntityPosHandle
{
    public static void UpdateEntityPos(MsgPosList data, IMapController controller)
    {
        // Only the first cell of the list counts. An empty list or an unknown id changes nothing.
        if (data.pos_list.Count > 0) controller.GetEntity(data.item_id)?.Pos = QmVector2.Convert(data.pos_list[0]);
    }
}

static class MovingPieces
{
    /// <summary>
    /// Logs an id that the board does not know and returns null; the callers then go on with the
    /// next id.
    /// </summary>
    public static QMEntityController? Find(uint id, IMapController controller)
    {
        var piece = controller.GetEntity((int)id);
        if (piece is null) VXDebug.LogError("CoreMsgHandlerInvalid Entity " + id);
        return piece;
    }
}
