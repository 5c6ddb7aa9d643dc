/*
 * Shows swaps from the first drag to the end, and the refusal when one is not allowed. The
 * movement itself is left to QmEntityUtil; the handlers add sound, a bump against the neighbour
 * and a streak of light. Swaps that happen without the player go through the same two calls but
 * get none of these extras. The streak takes its side from the piece's Direction and its sign from
 * the caller.
 */
using System.Numerics;
using coremsg;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using static coremsg.QMEnumDirection;
using static coremsg.QmEnumSwapCond;
using static QmCore.Data.QmAnimationStateDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>Two pieces begin to change places.</summary>
public static class CoreMsgStartSwapHandler
{
    [RowOf(typeof(AudioEventBase))] const int SwapAudio = 40101;

    public static void OnAction(MsgSwap data, IMapController controller)
    {
        QmEntityUtil.StartSwap(data, controller, data.is_tool);
        var piece = controller.GetEntity(data.src_id);
        // Swaps made with a tool are silent, and so is one whose source piece is missing. The
        // streak below still appears in both cases, on the target piece if need be.
        if (piece is not null && !data.is_tool) AudioManager.Instance.PlayAudio(SwapAudio);
        piece ??= controller.GetEntity(data.trg_id);
        if (piece is not null) SwapStreak.Play(piece, -1);   // its direction is the side that it comes from
    }
}

/// <summary>They have changed places.</summary>
public static class CoreMsgStopSwapHandler
{
    public static void OnAction(MsgStopSwap data, IMapController controller)
    {
        QmInputManager.Instance?.ResetTarget();
        QmEntityUtil.StopSwap(data, controller);
    }
}

/// <summary>They may, or may not: then the piece runs against its neighbour and back.</summary>
public static class CoreMsgSwapEnableHandler
{
    [RowOf(typeof(AudioEventBase))] const int RefusalAudio = 40102;

    public static void OnAction(MsgSwap data, IMapController controller)
    {
        var (piece, target) = (controller.GetEntity(data.src_id), controller.GetEntity(data.trg_id));
        // Only these three results start the run against the neighbour; the sound below answers
        // every result but EN_SUCCESS.
        if (data.result is EN_COLLIDE or EN_CANT_MATCH or EN_WALL_STOP) QmEntityUtil.SwapCantMatch(piece, target, data.result);
        if (data.result == EN_SUCCESS) QmInputManager.Instance?.ResetTarget();
        else if (piece is not null) AudioManager.Instance.PlayAudio(RefusalAudio);
        // From here on both pieces are needed. With one missing there is no bump or streak, and
        // the hints are not resumed.
        if (piece is null || target is null) return;

        // The bump is for a wall or a neighbour of a firm kind; an ordinary neighbour that merely
        // makes no match gets none.
        if (data.result == EN_WALL_STOP || IsFirm(target)) GameHelper.EntityPlayAnimation(piece, BumpTo(piece.Direction));
        SwapStreak.Play(piece, 1);
        QmInputManager.Instance?.ResumeHint();
    }

    static bool IsFirm(QMEntityController piece) =>
        piece.IsObstacol || piece.IsColorObstacol || piece.IsRope || piece.IsCrashCollect || piece.IsJelly || piece.IsWall;

    static State BumpTo(QMEnumDirection side) => side switch
    {
        EN_DIRECTION_UP => State.SingleMoveFailed_Up,
        EN_DIRECTION_RIGHT => State.SingleMoveFailed_Right,
        EN_DIRECTION_DOWN => State.SingleMoveFailed_Down,
        EN_DIRECTION_LEFT => State.SingleMoveFailed_Left,
        _ => State.None,
    };
}

/// <summary>Pieces change places without the player.</summary>
public static class CoreMsgTurnMoveStartSwapHandler
{
    public static void DoAction(MsgSwap data, IMapController controller) => QmEntityUtil.StartSwap(data, controller, data.is_tool);
}

public static class CoreMsgTurnMoveStopSwapHandler
{
    public static void DoAction(MsgStopSwap data, IMapController controller) => QmEntityUtil.StopSwap(data, controller);
}

/// <summary>The flash of light between a piece and the neighbour that it is dragged to.</summary>
static class SwapStreak
{
    const int Order = 202;
    [RowOf(typeof(QmEffectInfo))] const int Level = 1063, Upright = 1064;
    const float Edge = 0.5f;

    /// <param name="towards">1 when the piece faces its neighbour, -1 when it faces away.</param>
    public static void Play(QMEntityController piece, int towards)
    {
        // Up is positive Y and right is positive X. Any other direction leaves the zero vector,
        // which ends the method without an effect.
        var side = piece.Direction switch
        {
            EN_DIRECTION_UP => Vector3.UnitY,
            EN_DIRECTION_RIGHT => Vector3.UnitX,
            EN_DIRECTION_DOWN => -Vector3.UnitY,
            EN_DIRECTION_LEFT => -Vector3.UnitX,
            _ => Vector3.Zero,
        };
        if (side == Vector3.Zero) return;
        // For a piece that faces right, -1 gives (1, 0, 0) * -0.5, so the streak lies half a unit
        // to the left and uses Level, as Y is 0. A piece of order 41 gets its streak at 243.
        EffectItem.Play(new EffectParams(side.Y != 0 ? Upright : Level, piece.GameObject, piece.RenderOrder + Order, piece.Controller!) { DeltaPosition = side * (Edge * towards) });
    }
}
