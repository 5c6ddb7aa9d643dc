using coremsg;
using VX.Core.QmCore.Common;
using static coremsg.QmEnumProtocal;

namespace VX.Game.CoreMsgcalHandler;

/// <summary>What shows each core event on a board. A presenter is a static method and a line here.</summary>
/// <remarks>
/// A presenter looks its pieces up by number, sets what their next state reads, and asks for that state. An event and all within
/// it is used again when the presenter returns, so it copies what lasts longer. A piece that is no longer there is passed over.
/// <para>An event that the core has never told before needs more: a number in <see cref="MatchCore.EventKind"/> and a method of
/// <see cref="MatchCore.EventWriter"/>; a class with a line in <see cref="MsgBody"/> and, to be used again, in <c>QmProtoFactory</c>; and a name
/// in <see cref="QmEnumProtocal"/>, which <see cref="QmNativeCore.NativeCodeDispatcher"/> finds for it.</para>
/// </remarks>
public static class CoreMsgHandlers
{
    public static (QmEnumProtocal Id, ICoreMsgHandler Handler)[] For(IMapController board)
    {
        return
        [
            (ProtoInit, new CoreMsgSyncInitHandler(board)),

            // Moves of the player.
            On(ProtoStartSwap, static body => body.evt_swap, CoreMsgStartSwapHandler.OnAction),
            On(ProtoStopSwap, static body => body.evt_stop_swap, CoreMsgStopSwapHandler.OnAction),
            On(ProtoSwapEnable, static body => body.evt_swap_enable, CoreMsgSwapEnableHandler.OnAction),
            On(ProtoTurnMoveStartSwap, static body => body.evt_turn_move_start_swap, CoreMsgTurnMoveStartSwapHandler.DoAction),
            On(ProtoTurnMoveStopSwap, static body => body.evt_turn_move_stop_swap, CoreMsgTurnMoveStopSwapHandler.DoAction),
            On(ProtoSwapList, static body => body.evt_swap_list, CoreMsgStartSwapListHandler.StartSwapList),
            On(ProtoDropHintList, static body => body.evt_drop_hint_list, CoreMsgStartDropHintListHandler.StartDropHintList),
            On(ProtoSelect, static body => body.evt_select, CoreMsgSelectHandler.OnAction),
            On(ProtoUnselect, static body => body.evt_unselect, static (_, _) => QmInputManager.Instance?.UnSelectItem()),
            On(ProtoSelectFailed, static body => body.evt_select_fail, CoreMsgSelectFailedHandler.OnAction),

            // Falls and other ways to another cell.
            On(ProtoDrop, static body => body.evt_drop, CoreMsgDropHandler.Drop),
            On(ProtoSyncPos, static body => body.evt_sync_pos, CoreMsgSyncPosHandler.SyncPos),
            On(ProtoStopDrop, static body => body.evt_stop_drop, CoreMsgStopDropHandler.StopDrop),
            On(ProtoStartMove, static body => body.evt_start_move, CoreMsgStartMoveHandler.StartMove),
            On(ProtoStopMove, static body => body.evt_stop_move, CoreMsgStopMoveHandler.StopMove),
            On(ProtoStartMovePath, static body => body.evt_start_move_path, CoreMsgStartMovePathHandler.StartMove),
            On(ProtoStopMovePath, static body => body.evt_stop_move_path, CoreMsgStopMovePathHandler.StopMove),
            On(ProtoSimpleMove, static body => body.evt_simple_move, CoreMsgSimpleMoveHandler.OnAction),
            On(ProtoStopSimpleMove, static body => body.evt_stop_simple_move, CoreMsgStopSimpleMoveHandler.DoAction),
            On(ProtoStartDrift, static body => body.evt_drift, CoreMsgStartDriftMoveHandler.StartDrift),
            On(ProtoUpdateEntityPos, static body => body.evt_update_entity_pos, CoreMsgUpdateEntityPosHandle.UpdateEntityPos),

            On(ProtoRotate, static body => body.evt_rotate, CoreMsgRotateHandler.DoRotate),

            // Ends.
            On(ProtoStartCrash, static body => body.evt_crash, CoreMsgStartCrashHandler.Crash),
            On(ProtoStartPieceCrash, static body => body.evt_piece_crash, CoreMsgStartPieceCrashHandler.PieceCrash),
            On(ProtoExplode, static body => body.evt_explode, CoreMsgExplodeHandler.PlayEffect),
            On(ProtoRocket, static body => body.evt_rocket, CoreMsgRocketHandler.Rocket),
            On(ProtoRainbow, static body => body.evt_rainbow, CoreMsgRainbowHandler.ProcessRainbowEffect),
            On(QmEnumProtocal.ProtoDualRainbow, static body => body.evt_dual_rainbow, CoreMsgDualRainbow.DoAction),
            On(ProtoHit, static body => body.evt_hit, CoreMsgHitHandler.Hit),
            On(ProtoHpSync, static body => body.evt_hp_sync, static (data, board) => CoreMsgHpHandler.Hp(ProtoHpSync, data, board)),
            On(ProtoHpInit, static body => body.evt_hp_init, static (data, board) => CoreMsgHpHandler.Hp(ProtoHpInit, data, board)),

            On(ProtoEntityBreak, static body => body.evt_entity_break, CoreMsgEntityBreakHandler.DoAction),

            // What only some kinds do.
            On(ProtoObstacleLine, static body => body.evt_obstacle_line, CoreMsgObstacleLineHandler.OnAction),
            On(ProtoShrink, static body => body.evt_shrink, CoreMsgShrinkHandler.OnAction),
            On(ProtoRouletteHpSync, static body => body.evt_roulette_hp_sync, CoreMsgRouletteHpHandler.DoAction),
            On(ProtoWallHpSync, static body => body.evt_wallhp_sync, CoreMsgWallHpHandler.DoAction),
            On(ProtoPipeDirSync, static body => body.evt_pipe_dir_sync, CoreMsgPipeDirSyncHandler.DoAction),
            On(ProtoConveyorMove, static body => body.evt_conveyor_move, CoreMsgConveyorMoveHandler.ConveyorMove),
            On(ProtoVacuumsMove, static body => body.evt_vacuums_move, CoreMsgVacuumsMoveHandler.VacuumsMove),
            On(ProtoVacuumsTargetChange, static body => body.evt_vacuums_target_change, CoreMsgVacuumsTargetChange.VacuumsTargetChange),
            On(ProtoWallpaper, static body => body.evt_switch_wallpaper, CoreMsgWallpaperHandler.WallpaperChange),
            On(ProtoDropMarkChange, static body => body.evt_drop_mark_change, CoreMsgDropMarkChangeHandler.DoAction),
            On(ProtoVariableAssign, static body => body.evt_variable_assign, CoreMsgVariableAssignHandler.Assign),

            // What flies.
            On(ProtoRubberBall, static body => body.evt_rubber_ball, CoreMsgRubberBallHandler.RubberBall),
            On(ProtoQuestionBoxFly, static body => body.eve_question_box_fly, CoreMsgQuestionBoxFlyHandler.QuestionBoxFly),
            On(ProtoPieceFly, static body => body.evt_create_piece_fly, CoreMsgPieceFlyHandler.CreatePieceFly),
            On(ProtoPuzzleEffect, static body => body.evt_puzzlefly_crash, CoreMsgPuzzleEffectFlyHandler.PuzzleFlyCrash),
            On(ProtoSimpleCollect, static body => body.evt_simple_collect, CoreMsgSimpleCollectHandler.DoAction),
            On(ProtoCurtainCollectItems, static body => body.evt_curtain_collect, CoreMsgSyncCurtainCollectHandler.OnCollect),
            On(ProtoVacuumsCollectItems, static body => body.evt_vacuums_collect, CoreMsgSyncVacuumsCollectHandler.OnCollect),

            // New pieces, and old ones in other places.
            On(ProtoCreate, static body => body.evt_create, CoreMsgCreateHandler.Create),
            On(ProtoDelete, static body => body.evt_replace, CoreMsgDeleteHandler.Delete),
            On(ProtoDeleteBlockItem, static body => body.evt_delete_block_item, CoreMsgDeleteBlockItemHandler.Delete),
            On(ProtoSimpleRemove, static body => body.evt_simple_remove, CoreMsgSimpleRemoveHandler.DoAction),
            On(ProtoNeedReload, static body => body.evt_need_reload, CoreMsgNeedReloadHandler.ShowTip),
            On(ProtoNewReload, static body => body.evt_new_reload, CoreMsgNewReloadHandler.OnAction),
            On(ProtoStartReload, static body => body.evt_start_reload, CoreMsgStartReloadHandler.StartReload),
            On(ProtoStopReload, static body => body.evt_stop_reload, CoreMsgEndReloadHandler.StopReload),
            On(ProtoInsideExchange, static body => body.evt_inside_exchange, CoreMsgInsideExchangeHandler.InsideExchange),

            // Items of the player.
            On(ProtoOperatable, static body => body.evt_pos_list, CoreMsgOperatableHandler.OnAction),
            On(ProtoRemoveTool, static body => body.evt_remove_tool, CoreMsgRemoveToolHandler.OnAction),
            On(ProtoShovel, static body => body.evt_shovel, static (data, board) => board.PlayShovel(QmVector2.Convert(data.pos!), ShovelType.Shovel)),

            // What the game around the board is told.
            On(ProtoCollectItems, static body => body.evt_collect, CoreMsgSyncCollectHandler.OnCollect),
            On(ProtoLeftOperates, static body => body.evt_left_operates, CoreMsgSyncStepCountHandler.OnSyncStepCount),
            On(ProtoComboAdd, static body => body.evt_combo_add, CoreMsgComboAddHandler.DoAction),
            On(ProtoComboFinish, static body => body.evt_combo_finish, CoreMsgComboFinish.OnAction),
            On(ProtoExplodeComboFinish, static body => body.evt_explode_combo_finish, CoreMsgBoomComboFinishHandler.OnAction),
            On(ProtoGoldLevelSuccess, static body => body.evt_gold_level_success, CoreMsgGoldLevelSuccessHandler.OnAction),
            On(ProtoEnergy, static body => body.evt_energy, CoreMsgEnergyHandler.HandleEnergy),
            On(ProtoCollectTargetChange, static body => body.evt_collect_target_change, CoreMsgCollectTargetChangeHandler.OnAction),
            On(ProtoCrashInfo, static body => body.evt_crash_info, CoreMsgCrashInfoHandler.OnAction),
            On(ProtoCoin, static body => body.evt_coin, CoreMsgCoinHandler.OnAction),
            On(ProtoInitCoin, static body => body.evt_init_coin, CoreMsgInitCoinHandler.OnAction),
            On(ProtoResult, static body => body.evt_result, CoreMsgBattleResultHandler.OnAction),
        ];

        (QmEnumProtocal, ICoreMsgHandler) On<T>(QmEnumProtocal id, Func<MsgBody, T?> record, Action<T, IMapController> show) where T : class =>
            (id, new CoreMsgHandler<T>(board, record, show));
    }
}
