/*
 * Shows how pieces are dealt out anew, in two forms, and how an item exchanges two of them. One
 * form uses a single message with a type for start and stop and gives each piece its own cell; the
 * other uses two messages whose ids come in pairs that change places. The exchange borrows the
 * NewReload state of the first form and marks it with insideExchange. In the first form and in the
 * exchange, target cell and position must be set before NewReload is entered.
 */
using System.Numerics;
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using static EEntityState;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>No move is left.</summary>
public static class CoreMsgNeedReloadHandler
{
    [RowOf(typeof(AudioEventBase))] const int NoMovesAudio = 10017;

    public static void ShowTip(MsgNeedReload data, IMapController controller)
    {
        AudioManager.Instance.PlayAudio(NoMovesAudio);
        Boards.Screen?.ShowReloadTip();
    }
}

/// <summary>The pieces of the board fly to other cells.</summary>
public static class CoreMsgNewReloadHandler
{
    const int Start = 1, Stop = 2;

    /// <summary>
    /// Only types 1 and 2 start or stop anything; another value just resets the input target.
    /// </summary>
    public static void OnAction(MsgNewReloadMsg data, IMapController controller)
    {
        QmInputManager.Instance?.ResetTarget();
        if (data.type == Start) StartReload(data, controller);
        else if (data.type == Stop) StopReload(data, controller);
    }

    public static void StartReload(MsgNewReloadMsg data, IMapController controller)
    {
        for (var i = 0; i < data.ids.Count; i++)
        {
            // The log text says that the reshuffle has no piece with this id. The loop ends here:
            // pieces earlier in the list already fly, later ones stay as they are.
            if (controller.GetEntity(data.ids[i]) is not { } piece)
            {
                VXDebug.LogError("重随没有棋子id：" + data.ids[i]);
                return;
            }
            piece.TargetVec2 = QmVector2.Convert(data.new_pos_list[i]);
            piece.TargetPos = controller.GetLayoutPosition(piece.TargetVec2);
            // Passing through Idle means that the flight begins from the same state, whatever the
            // piece was doing.
            piece.ChangeState(Idle);
            piece.ChangeState(NewReload);
        }
    }

    /// <summary>Each piece is on its new cell now, however far its flight was.</summary>
    public static void StopReload(MsgNewReloadMsg data, IMapController controller)
    {
        for (var i = 0; i < data.ids.Count; i++)
        {
            if (controller.GetEntity(data.ids[i]) is not { } piece) continue;
            // The cell in the message wins. If the list is shorter, a piece still in flight takes
            // the target it was given at the start, and another stays on its own cell: with 3 ids
            // and 2 cells, the third piece (i = 2) comes to that choice. It has to be made before
            // the targets are cleared below.
            var cell = i < data.new_pos_list.Count ? QmVector2.Convert(data.new_pos_list[i]) : piece.CurrentState == NewReload ? piece.TargetVec2 : piece.Pos;
            QmEntityUtil.LeaveReload(piece, controller.GetLayoutPosition(cell), cell);
            (piece.TargetVec2, piece.TargetPos) = (QmVector2.Zero, Vector3.Zero);
        }
    }
}

/// <summary>Pairs of pieces begin to change places; others fly up and come back.</summary>
public static class CoreMsgStartReloadHandler
{
    public static void StartReload(MsgStartReload data, IMapController controller)
    {
        QmInputManager.Instance?.ResetTarget();
        // Ids 7, 9, 4, 2 give the pairs 7 with 9 and 4 with 2; an odd one at the end is left out.
        for (var i = 0; i + 1 < data.ids.Count; i += 2) QmEntityUtil.StartReload(controller.GetEntity(data.ids[i]), controller.GetEntity(data.ids[i + 1]));
        // These pieces get their present position as the target, which is why they come back to
        // where they were.
        foreach (var id in data.stay_ids)
            if (controller.GetEntity(id) is { } piece) QmEntityUtil.EnterReload(piece, piece.PositionV3, piece.Center);
        GameEventManager.Instance.RaiseEvent(GAME_RELOAD_START, new ReloadArg());
        GameEventManager.Instance.RaiseEvent(GAME_ENABLE_SETTING, new EnableSettingArg { bEnable = false });
    }
}

/// <summary>They have.</summary>
public static class CoreMsgEndReloadHandler
{
    public static void StopReload(MsgStopReload data, IMapController controller)
    {
        controller.ResetAllHintState();
        QmInputManager.Instance?.ResetTarget();
        for (var i = 0; i + 1 < data.ids.Count; i += 2) QmEntityUtil.StopReload(controller.GetEntity(data.ids[i]), controller.GetEntity(data.ids[i + 1]), controller);
        // The place is worked out from the cell, not from where the piece is seen, so it ends
        // exactly on its cell.
        foreach (var id in data.stay_ids)
            if (controller.GetEntity(id) is { } piece) QmEntityUtil.LeaveReload(piece, controller.GetLayoutPosition(piece.Pos), piece.Pos);
        GameEventManager.Instance.RaiseEvent(GAME_RELOAD_END, new ReloadArg());
        GameEventManager.Instance.RaiseEvent(GAME_ENABLE_SETTING, new EnableSettingArg());
    }
}

/// <summary>An item lets two pieces fly to each other's cell.</summary>
public static class CoreMsgInsideExchangeHandler
{
    public static void InsideExchange(MsgInsideExchange data, IMapController controller)
    {
        controller.ResetAllHintState();
        QmInputManager.Instance?.ResetTarget();
        // Hints and input target are reset even when this is no start or a piece is missing; the
        // flight needs both pieces.
        if (!data.is_start || controller.GetEntity((int)data.start_piece_id) is not { } first || controller.GetEntity((int)data.end_piece_id) is not { } second) return;
        // The cells are crossed: the first piece goes to the target cell, the second to the source
        // cell.
        Fly(first, QmVector2.Convert(data.trg_pos!));
        Fly(second, QmVector2.Convert(data.src_pos!));

        void Fly(QMEntityController piece, QmVector2 cell)
        {
            (piece.TargetPos, piece.TargetVec2, piece.insideExchange) = (controller.GetLayoutPosition(cell), cell, true);
            piece.ChangeState(NewReload);
        }
    }
}
