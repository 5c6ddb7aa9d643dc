/*
 * Answers the player's touches and the use of items by changing the piece's state and the input
 * manager's hints. Selecting a piece resumes the hints. Readying an item pauses them until the
 * item is put away, so these two messages belong together.
 */
using coremsg;
using VX.Core.QmCore.Common;
using static EEntityState;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>The player holds a piece.</summary>
public static class CoreMsgSelectHandler
{
    public static void OnAction(MsgSelect data, IMapController controller)
    {
        // The cell is selected even if no piece has this id; only the Click state depends on the
        // piece.
        QmInputManager.Instance?.SelectItem(QmVector2.Convert(data.pos!));
        controller.GetEntity(data.id)?.ChangeState(Click);
        QmInputManager.Instance?.ResumeHint();
    }
}

/// <summary>The player has touched something that cannot be moved.</summary>
public static class CoreMsgSelectFailedHandler
{
    public static void OnAction(MsgSelect data, IMapController controller)
    {
        if (controller.GetEntity(data.id) is not { } piece) return;
        // The list pattern takes the first sound and fails on an empty list. Other kinds of piece
        // make no sound here but still go to Click.
        if (piece.IsCrashCollect && piece.GetPieceInfo() is { ClickAudio: [var audio, ..] }) AudioManager.Instance.PlayAudio(audio);
        piece.ChangeState(Click);
    }
}

/// <summary>An item is ready to be used on one of these cells.</summary>
public static class CoreMsgOperatableHandler
{
    public static void OnAction(MsgPosList data, IMapController controller)
    {
        GameEventManager.Instance.RaiseEvent(USE_GAME_ITEM);
        controller.OnOperateMap([.. data.pos_list.Select(QmVector2.Convert)], data.item_id);
        // Clears the hints already shown; the pause that follows holds back further ones.
        controller.ResetAllHintState();
        QmInputManager.Instance?.PauseHint();
    }
}

/// <summary>It is put away.</summary>
public static class CoreMsgRemoveToolHandler
{
    public static void OnAction(MsgRemoveTool data, IMapController controller)
    {
        GameEventManager.Instance.RaiseEvent(GAME_OPERATE_REMOVE);
        controller.ClearOperate();
        QmInputManager.Instance?.ResumeHint();
    }
}
