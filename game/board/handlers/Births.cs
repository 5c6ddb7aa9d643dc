/*
 * Shows pieces coming and going on the board as core events tell of it. Creation adds the piece to
 * the map, dresses it, then plays what its origin calls for. Replacement and cell clearing find
 * existing pieces, by number or by cell, and send them to the Replace state, whose fields must be
 * set before the state is asked for. Simple removal is passed on whole to QmEntityUtil.
 */
using coremsg;
using QmCore.Data;
using tbl;
using VX.Core.QmCore.Common;
using VX.Game.Effect;
using static coremsg.QmEnumCreateDataType;
using static EEntityState;
using static GameEventDefine;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>A new object appears.</summary>
public static class CoreMsgCreateHandler
{
    const int RainbowOrder = 101;
    [RowOf(typeof(AudioEventBase))] const int RainbowAudio = 30002;
    [RowOf(typeof(QmEffectInfo))] const int RainbowEffect = 70;

    public static void Create(MsgCreate data, IMapController controller)
    {
        var map = controller.GetMap();
        // When the map yields no piece, everything below is skipped, the rainbow event and the
        // sounds too.
        if (map.AddItem(data.obj!, QmVector2.Convert(data.pos!)) is not { } piece) return;
        // The points complete the skin's name: a prefix "a" with 3 points gives "a3". Zero points
        // or an empty prefix leave the skin alone.
        if (piece.GetPieceInfo() is { PropHp.IntValue: > 0 and var points, SkinPrePath: not "" and var skin }) piece.SetSkin(skin + points);
        piece.ShowPermanentEffect();
        QmEntityUtil.Create(piece, data, controller);
        if (data.create_data_type == EN_CDT_RAINBOW) LeaveInterface(controller);
        if (data.create_data_type == EN_CDT_BOMB_RESULT) map.PlayBombResultAudio();
        map.RollingDrop(QmVector2.Convert(data.pos!) - QmVector2.Up, data.obj!.type_id);
    }

    /// <summary>A rainbow flies in from its place in the interface.</summary>
    static void LeaveInterface(IMapController controller)
    {
        AudioManager.Instance.PlayAudio(RainbowAudio);
        if (controller.GetRainbowDummy() is { } place)
            EffectItem.Play(new EffectParams(RainbowEffect, place.Object, RainbowOrder, 1, 1, 0, null, controller.GetBaseOrder(), controller.CameraLayer));
        // Raised even when the interface has no place for the rainbow and no effect was played.
        GameEventManager.Instance.RaiseEvent(CREATE_RAINBOW, new CreateRainbowArg());
    }
}

/// <summary>An object makes way for another. It waits for that one unless it is there already.</summary>
public static class CoreMsgDeleteHandler
{
    public static void Delete(MsgReplace data, IMapController controller)
    {
        // A piece already in SimpleCollect is left to finish that state.
        if (controller.GetEntity(data.id) is { CurrentState: not SimpleCollect } piece)
        {
            if (controller.GetEntity(data.new_id) is not null) piece.Remove();
            else
            {
                (piece.ReplacedBy, piece.needReplaceAnim, piece.replaceSkin, piece.replaceTick) = (data.new_id, data.needReplaceAnim, data.replaceSkin, data.replaceTick);
                piece.ChangeState(Replace);
            }
        }
        // Outside the check above, so the shovel plays even if the piece is gone.
        if (data.needShovel) controller.PlayShovel(QmVector2.Convert(data.pos!), ShovelType.GoldTouch);
    }
}

/// <summary>A cell is cleared.</summary>
public static class CoreMsgDeleteBlockItemHandler
{
    public static void Delete(MsgPos data, IMapController controller)
    {
        foreach (var piece in controller.GetItemByPos(QmVector2.Convert(data.pos!)))
        {
            piece.needReplaceAnim = false;
            piece.ChangeStateForce(Replace);
        }
    }
}

/// <summary>Objects vanish.</summary>
public static class CoreMsgSimpleRemoveHandler
{
    public static void DoAction(MsgSimpleRemove data, IMapController controller) => QmEntityUtil.SimpleRemoveAllPiece(data, controller);
}
