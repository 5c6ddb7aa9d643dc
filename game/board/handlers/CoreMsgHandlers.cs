using coremsg;
using QmNativeCore;
using VX.Core.QmCore.Common;
using static coremsg.QmEnumProtocal;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>What shows each core event on a board. A presenter is a static method and a line here.</summary>
/// <remarks>
/// A presenter looks its pieces up by number, sets what their next state reads, and asks for that state. An event and all within
/// it is used again when the presenter returns, so it copies what lasts longer. A piece that is no longer there is passed over.
/// <para>An event that the core has never told before needs more: a number in <see cref="MatchCore.EventKind"/> and a method of
/// <see cref="MatchCore.EventWriter"/>; a name in <see cref="QmEnumProtocal"/>; and a class with a line in <see cref="MsgBody"/> and, to be
/// used again, in <c>QmProtoFactory</c>.</para>
/// </remarks>
public static class CoreMsgHandlers
{
    public static (QmEnumProtocal Id, ICoreMsgHandler Handler)[] For(IMapController board)
    {
        return
        [
            (ProtoInit, new CoreMsgSyncInitHandler(board)),

            // Moves of the player.
            On<MsgSwap>(ProtoStartSwap, CoreMsgStartSwapHandler.OnAction),
            On<MsgStopSwap>(ProtoStopSwap, CoreMsgStopSwapHandler.OnAction),
            On<MsgSwap>(ProtoSwapEnable, CoreMsgSwapEnableHandler.OnAction),
            On<MsgSwap>(ProtoTurnMoveStartSwap, CoreMsgTurnMoveStartSwapHandler.DoAction),
            On<MsgStopSwap>(ProtoTurnMoveStopSwap, CoreMsgTurnMoveStopSwapHandler.DoAction),
            On<MsgSwapList>(ProtoSwapList, CoreMsgStartSwapListHandler.StartSwapList),
            On<MsgDataDropHintList>(ProtoDropHintList, CoreMsgStartDropHintListHandler.StartDropHintList),
            On<MsgSelect>(ProtoSelect, CoreMsgSelectHandler.OnAction),
            On<MsgUnselect>(ProtoUnselect, static (_, _) => QmInputManager.Instance?.UnSelectItem()),
            On<MsgSelect>(ProtoSelectFailed, CoreMsgSelectFailedHandler.OnAction),

            // Falls and other ways to another cell.
            On<MsgDrop>(ProtoDrop, CoreMsgDropHandler.Drop),
            On<MsgSyncPos>(ProtoSyncPos, CoreMsgSyncPosHandler.SyncPos),
            On<MsgStopDrop>(ProtoStopDrop, CoreMsgStopDropHandler.StopDrop),
            On<MsgMove>(ProtoStartMove, CoreMsgStartMoveHandler.StartMove),
            On<MsgMove>(ProtoStopMove, CoreMsgStopMoveHandler.StopMove),
            On<MsgMovePath>(ProtoStartMovePath, CoreMsgStartMovePathHandler.StartMove),
            On<MsgMovePath>(ProtoStopMovePath, CoreMsgStopMovePathHandler.StopMove),
            On<MsgSimpleMove>(ProtoSimpleMove, CoreMsgSimpleMoveHandler.OnAction),
            On<MsgSimpleMove>(ProtoStopSimpleMove, CoreMsgStopSimpleMoveHandler.DoAction),
            On<MsgDriftBoardMov>(ProtoStartDrift, CoreMsgStartDriftMoveHandler.StartDrift),
            On<MsgPosList>(ProtoUpdateEntityPos, CoreMsgUpdateEntityPosHandle.UpdateEntityPos),

            On<MsgRotate>(ProtoRotate, CoreMsgRotateHandler.DoRotate),

            // Ends.
            On<MsgCrash>(ProtoStartCrash, CoreMsgStartCrashHandler.Crash),
            On<MsgPieceCrash>(ProtoStartPieceCrash, CoreMsgStartPieceCrashHandler.PieceCrash),
            On<MsgExplode>(ProtoExplode, CoreMsgExplodeHandler.PlayEffect),
            On<MsgRocket>(ProtoRocket, CoreMsgRocketHandler.Rocket),
            On<MsgRainbow>(ProtoRainbow, CoreMsgRainbowHandler.ProcessRainbowEffect),
            On<ProtoDualRainbow>(QmEnumProtocal.ProtoDualRainbow, CoreMsgDualRainbow.DoAction),
            On<MsgCrash>(ProtoHit, CoreMsgHitHandler.Hit),
            On<MsgHp>(ProtoHpSync, static (data, board) => CoreMsgHpHandler.Hp(ProtoHpSync, data, board)),
            On<MsgHp>(ProtoHpInit, static (data, board) => CoreMsgHpHandler.Hp(ProtoHpInit, data, board)),

            On<MsgEntityBreak>(ProtoEntityBreak, CoreMsgEntityBreakHandler.DoAction),

            // What only some kinds do.
            On<MsgObstacleLine>(ProtoObstacleLine, CoreMsgObstacleLineHandler.OnAction),
            On<MsgShrinkData>(ProtoShrink, CoreMsgShrinkHandler.OnAction),
            On<MsgRouletteHp>(ProtoRouletteHpSync, CoreMsgRouletteHpHandler.DoAction),
            On<MsgDataWallInfo>(ProtoWallHpSync, CoreMsgWallHpHandler.DoAction),
            On<MsgDataPipeAll>(ProtoPipeDirSync, CoreMsgPipeDirSyncHandler.DoAction),
            On<MsgConveyorMoveInfoDatas>(ProtoConveyorMove, CoreMsgConveyorMoveHandler.ConveyorMove),
            On<MsgVacuumsMove>(ProtoVacuumsMove, CoreMsgVacuumsMoveHandler.VacuumsMove),
            On<MsgVacuumsTargetChange>(ProtoVacuumsTargetChange, CoreMsgVacuumsTargetChange.VacuumsTargetChange),
            On<MsgWallpaper>(ProtoWallpaper, CoreMsgWallpaperHandler.WallpaperChange),
            On<MsgDropMarkChange>(ProtoDropMarkChange, CoreMsgDropMarkChangeHandler.DoAction),
            On<MsgVariableAssign>(ProtoVariableAssign, CoreMsgVariableAssignHandler.Assign),

            // What flies.
            On<MsgRubberBall>(ProtoRubberBall, CoreMsgRubberBallHandler.RubberBall),
            On<MsgQuestionBoxFly>(ProtoQuestionBoxFly, CoreMsgQuestionBoxFlyHandler.QuestionBoxFly),
            On<MsgCreatePieceFly>(ProtoPieceFly, CoreMsgPieceFlyHandler.CreatePieceFly),
            On<MsgPuzzleFlyCrash>(ProtoPuzzleEffect, CoreMsgPuzzleEffectFlyHandler.PuzzleFlyCrash),
            On<MsgSimpleCollect>(ProtoSimpleCollect, CoreMsgSimpleCollectHandler.DoAction),
            On<MsgCurtainTargetCollect>(ProtoCurtainCollectItems, CoreMsgSyncCurtainCollectHandler.OnCollect),
            On<MsgCurtainTargetCollect>(ProtoVacuumsCollectItems, CoreMsgSyncVacuumsCollectHandler.OnCollect),

            // New pieces, and old ones in other places.
            On<MsgCreate>(ProtoCreate, CoreMsgCreateHandler.Create),
            On<MsgReplace>(ProtoDelete, CoreMsgDeleteHandler.Delete),
            On<MsgPos>(ProtoDeleteBlockItem, CoreMsgDeleteBlockItemHandler.Delete),
            On<MsgSimpleRemove>(ProtoSimpleRemove, CoreMsgSimpleRemoveHandler.DoAction),
            On<MsgNeedReload>(ProtoNeedReload, CoreMsgNeedReloadHandler.ShowTip),
            On<MsgNewReloadMsg>(ProtoNewReload, CoreMsgNewReloadHandler.OnAction),
            On<MsgStartReload>(ProtoStartReload, CoreMsgStartReloadHandler.StartReload),
            On<MsgStopReload>(ProtoStopReload, CoreMsgEndReloadHandler.StopReload),
            On<MsgInsideExchange>(ProtoInsideExchange, CoreMsgInsideExchangeHandler.InsideExchange),

            // Items of the player.
            On<MsgPosList>(ProtoOperatable, CoreMsgOperatableHandler.OnAction),
            On<MsgRemoveTool>(ProtoRemoveTool, CoreMsgRemoveToolHandler.OnAction),
            On<MsgPos>(ProtoShovel, static (data, board) => board.PlayShovel(QmVector2.Convert(data.pos!), ShovelType.Shovel)),

            // What the game around the board is told.
            On<MsgCollect>(ProtoCollectItems, CoreMsgSyncCollectHandler.OnCollect),
            On<MsgLeftOperates>(ProtoLeftOperates, CoreMsgSyncStepCountHandler.OnSyncStepCount),
            On<MsgCrashCombo>(ProtoComboAdd, CoreMsgComboAddHandler.DoAction),
            On<MsgCrashCombo>(ProtoComboFinish, CoreMsgComboFinish.OnAction),
            On<MsgCrashCombo>(ProtoExplodeComboFinish, CoreMsgBoomComboFinishHandler.OnAction),
            On<MsgGoldLevelSuccessMsg>(ProtoGoldLevelSuccess, CoreMsgGoldLevelSuccessHandler.OnAction),
            On<MsgEnergy>(ProtoEnergy, CoreMsgEnergyHandler.HandleEnergy),
            On<MsgDataCollectTargetChange>(ProtoCollectTargetChange, CoreMsgCollectTargetChangeHandler.OnAction),
            On<MsgCrashInfodMsg>(ProtoCrashInfo, CoreMsgCrashInfoHandler.OnAction),
            On<MsgCoin>(ProtoCoin, CoreMsgCoinHandler.OnAction),
            On<MsgInitCoin>(ProtoInitCoin, CoreMsgInitCoinHandler.OnAction),
            On<MsgResult>(ProtoResult, CoreMsgBattleResultHandler.OnAction),
        ];

        (QmEnumProtocal, ICoreMsgHandler) On<T>(QmEnumProtocal id, Action<T, IMapController> show) where T : class =>
            (id, new CoreMsgHandler<T>(board, NativeCodeDispatcher.Record<T>(id), show));
    }
}
