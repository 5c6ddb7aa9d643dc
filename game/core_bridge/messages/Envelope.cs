using Wire;

namespace coremsg;

/// <summary>A command to the core or an event from it.</summary>
public sealed class CoreMsg : Extensible
{
    [Tag(1)] public MsgHead? head { get; set; }   // only on commands of a match record
    [Tag(2)] public MsgBody? body { get; set; }
}

/// <summary>The tick at which a command was given.</summary>
public sealed class MsgHead : Extensible
{
    [Tag(1)] public long tick { get; set; }
    [Tag(2)] public long sequence { get; set; }
}

/// <summary>What the message says: exactly one member is set.</summary>
public sealed class MsgBody : Extensible
{
    [Tag(101)] public MsgStartReq? start_req { get; set; }
    [Tag(102)] public MsgCollectAllReq? collect_all_req { get; set; }
    [Tag(103)] public MsgLoadFinishReq? load_finished_req { get; set; }
    [Tag(104)] public MsgReloadReq? reload_req { get; set; }
    [Tag(105)] public MsgShovelReq? shovel_req { get; set; }
    [Tag(106)] public MsgMoveReq? move_req { get; set; }
    [Tag(107)] public MsgSwapReq? swap_req { get; set; }
    [Tag(108)] public MsgButtonMoveReq? button_move_req { get; set; }
    [Tag(109)] public MsgButtonUpReq? button_up_req { get; set; }
    [Tag(110)] public MsgButtonDownReq? button_down_req { get; set; }
    [Tag(111)] public MsgGetSwapListReq? get_swap_list_req { get; set; }
    [Tag(112)] public MsgTriggerReq? trigger_req { get; set; }
    [Tag(113)] public MsgUseToolReq? use_tool_req { get; set; }
    [Tag(114)] public MsgForceWinReq? force_win_req { get; set; }
    [Tag(115)] public MsgButtonClearReq? button_clear_req { get; set; }
    [Tag(118)] public MsgManualReloadReq? manual_reload_req { get; set; }
    [Tag(119)] public MsgGetDropHintReq? get_drop_hint_list_req { get; set; }
    [Tag(120)] public MsgOutsideItemReq? outside_item_req { get; set; }
    [Tag(121)] public MsgAddStepsReq? add_step_req { get; set; }
    [Tag(122)] public MsgInsideItemReq? inside_item_req { get; set; }
    [Tag(123)] public MsgPieceCollectReq? piece_collect_req { get; set; }
    [Tag(126)] public MsgJumpSuccess? jump_success_req { get; set; }
    [Tag(127)] public MsgRepeatWinItemReq? repeatwin_item_req { get; set; }
    [Tag(201)] public MsgInit? evt_init { get; set; }
    [Tag(202)] public MsgCollect? evt_collect { get; set; }
    [Tag(203)] public MsgLeftOperates? evt_left_operates { get; set; }
    [Tag(204)] public MsgRemoveTool? evt_remove_tool { get; set; }
    [Tag(205)] public MsgUnselect? evt_unselect { get; set; }
    [Tag(206)] public MsgUseTool? evt_use_tool { get; set; }
    [Tag(207)] public MsgSelect? evt_select { get; set; }
    [Tag(208)] public MsgButtonDown? evt_button_down { get; set; }
    [Tag(209)] public MsgDrop? evt_drop { get; set; }
    [Tag(210)] public MsgStopDrop? evt_stop_drop { get; set; }
    [Tag(211)] public MsgSyncPos? evt_sync_pos { get; set; }
    [Tag(212)] public MsgResult? evt_result { get; set; }
    [Tag(213)] public MsgSwap? evt_swap { get; set; }
    [Tag(214)] public MsgStopSwap? evt_stop_swap { get; set; }
    [Tag(215)] public MsgStartReload? evt_start_reload { get; set; }
    [Tag(216)] public MsgStopReload? evt_stop_reload { get; set; }
    [Tag(217)] public MsgInitCoin? evt_init_coin { get; set; }
    [Tag(218)] public MsgCoin? evt_coin { get; set; }
    [Tag(219)] public MsgPosList? evt_pos_list { get; set; }
    [Tag(220)] public MsgRocket? evt_rocket { get; set; }
    [Tag(221)] public MsgFlash? evt_flash { get; set; }
    [Tag(222)] public MsgExplode? evt_explode { get; set; }
    [Tag(223)] public MsgCrash? evt_crash { get; set; }
    [Tag(224)] public MsgCrashCombo? evt_combo_add { get; set; }
    [Tag(225)] public MsgCrashCombo? evt_combo_finish { get; set; }
    [Tag(226)] public MsgCrashCombo? evt_explode_combo_add { get; set; }
    [Tag(227)] public MsgCrashCombo? evt_explode_combo_finish { get; set; }
    [Tag(228)] public MsgRainbow? evt_rainbow { get; set; }
    [Tag(229)] public ProtoDualRainbow? evt_dual_rainbow { get; set; }
    [Tag(231)] public MsgSelect? evt_select_fail { get; set; }
    [Tag(232)] public MsgMove? evt_start_move { get; set; }
    [Tag(233)] public MsgMove? evt_stop_move { get; set; }
    [Tag(234)] public MsgSwapList? evt_swap_list { get; set; }
    [Tag(235)] public MsgSwap? evt_swap_enable { get; set; }
    [Tag(236)] public MsgCrash? evt_hit { get; set; }
    [Tag(237)] public MsgDataDropHintList? evt_drop_hint_list { get; set; }
    [Tag(238)] public MsgOutsideItemComplete? evt_outside_complete { get; set; }
    [Tag(239)] public MsgRepeatWinItemComplete? evt_repeatwin_complete { get; set; }
    [Tag(241)] public MsgHp? evt_hp_sync { get; set; }
    [Tag(242)] public MsgHp? evt_hp_init { get; set; }
    [Tag(244)] public MsgEnergy? evt_energy { get; set; }
    [Tag(245)] public MsgPos? evt_delete_block_item { get; set; }
    [Tag(251)] public MsgCreate? evt_create { get; set; }
    [Tag(252)] public MsgReplace? evt_replace { get; set; }
    [Tag(253)] public MsgPos? evt_shovel { get; set; }
    [Tag(254)] public MsgMovePath? evt_start_move_path { get; set; }
    [Tag(255)] public MsgMovePath? evt_stop_move_path { get; set; }
    [Tag(256)] public MsgVanillaHit? evt_vanilla_hit { get; set; }
    [Tag(257)] public MsgLotusMove? evt_lotus_move { get; set; }
    [Tag(266)] public MsgDropMarkChange? evt_drop_mark_change { get; set; }
    [Tag(267)] public MsgPos? evt_cross { get; set; }
    [Tag(289)] public MsgNeedReload? evt_need_reload { get; set; }
    [Tag(290)] public MsgVariableAssign? evt_variable_assign { get; set; }
    [Tag(291)] public MsgSimpleMove? evt_simple_move { get; set; }
    [Tag(292)] public MsgSimpleMove? evt_stop_simple_move { get; set; }
    [Tag(293)] public MsgRotate? evt_rotate { get; set; }
    [Tag(305)] public MsgForceSyncStatics? evt_force_sync_statics { get; set; }
    [Tag(310)] public MsgSimpleRemove? evt_simple_remove { get; set; }
    [Tag(311)] public MsgBlockLight? evt_block_light { get; set; }
    [Tag(312)] public MsgSimpleCollect? evt_simple_collect { get; set; }
    [Tag(313)] public MsgEntityBreak? evt_entity_break { get; set; }
    [Tag(324)] public MsgSwap? evt_turn_move_start_swap { get; set; }
    [Tag(325)] public MsgStopSwap? evt_turn_move_stop_swap { get; set; }
    [Tag(330)] public MsgRubberBall? evt_rubber_ball { get; set; }
    [Tag(331)] public MsgObstacleLine? evt_obstacle_line { get; set; }
    [Tag(332)] public MsgDriftBoardMov? evt_drift { get; set; }
    [Tag(333)] public MsgWallpaper? evt_switch_wallpaper { get; set; }
    [Tag(334)] public MsgCurtainTargetCollect? evt_curtain_collect { get; set; }
    [Tag(335)] public MsgShrinkData? evt_shrink { get; set; }
    [Tag(336)] public MsgDataWallInfo? evt_wallhp_sync { get; set; }
    [Tag(337)] public MsgQuestionBoxFly? eve_question_box_fly { get; set; }
    [Tag(338)] public MsgRouletteHp? evt_roulette_hp_sync { get; set; }
    [Tag(339)] public MsgConveyorMoveInfoDatas? evt_conveyor_move { get; set; }
    [Tag(340)] public MsgPosList? evt_update_entity_pos { get; set; }
    [Tag(341)] public MsgNewReloadMsg? evt_new_reload { get; set; }
    [Tag(342)] public MsgCrashInfodMsg? evt_crash_info { get; set; }
    [Tag(343)] public MsgGoldLevelSuccessMsg? evt_gold_level_success { get; set; }
    [Tag(344)] public MsgDataPipeAll? evt_pipe_dir_sync { get; set; }
    [Tag(345)] public MsgPuzzleFlyCrash? evt_puzzlefly_crash { get; set; }
    [Tag(346)] public MsgDataCollectTargetChange? evt_collect_target_change { get; set; }
    [Tag(347)] public MsgCurtainTargetCollect? evt_vacuums_collect { get; set; }
    [Tag(348)] public MsgVacuumsTargetChange? evt_vacuums_target_change { get; set; }
    [Tag(349)] public MsgVacuumsMove? evt_vacuums_move { get; set; }
    [Tag(350)] public MsgCreatePieceFly? evt_create_piece_fly { get; set; }
    [Tag(351)] public MsgInsideExchange? evt_inside_exchange { get; set; }
    [Tag(352)] public MsgPieceCrash? evt_piece_crash { get; set; }
}

/// <summary>The kinds of core events, by which they find their presenters.</summary>
public enum QmEnumProtocal
{
    ProtoUnkown, ProtoInit, ProtoObstacleLine, ProtoShrink, ProtoCreate, ProtoSwapList, ProtoSwapEnable,
    ProtoTriggerEnable, ProtoStartSwap, ProtoStopSwap, ProtoStartCrash, ProtoStartPieceCrash, ProtoDrop,
    ProtoStopDrop, ProtoState, ProtoNewReload, ProtoStartReload, ProtoStopReload, ProtoInsideExchange,
    ProtoSyncPos, ProtoUpdateEntityPos, ProtoCollectItems, ProtoCurtainCollectItems, ProtoVacuumsCollectItems,
    ProtoLeftOperates, ProtoResult, ProtoCrashInfo, ProtoGoldLevelSuccess, ProtoHit, ProtoFlash, ProtoEnergy,
    ProtoDelete, ProtoInitCoin, ProtoCoin, ProtoPuzzleEffect, ProtoSelect, ProtoSelectFailed, ProtoUnselect,
    ProtoTool, ProtoOperatable, ProtoRemoveTool, ProtoExplode, ProtoDropHintList, ProtoStartDrift,
    ProtoStartMove, ProtoStopMove, ProtoVacuumsMove, ProtoButtonDown, ProtoParterre, ProtoDualRainbow,
    ProtoRainbow, ProtoComboAdd, ProtoComboFinish, ProtoExplodeComboAdd, ProtoExplodeComboFinish, ProtoHpSync,
    ProtoHpInit, ProtoRocket, ProtoRubberBall, ProtoQuestionBoxFly, ProtoPieceFly, ProtoConveyorMove,
    ProtoWallpaper, ProtoShovel, ProtoStartMovePath, ProtoStopMovePath, ProtoRocketRainbow, ProtoVanillaHit,
    ProtoLotusMove, ProtoRRHStartSwap, ProtoRRHStopSwap, ProtoRRHRabbitStartHit, ProtoRRHRabbitStopHit,
    ProtoRRHTarget, ProtoRRHWin, ProtoRRHFright, ProtoDeleteBlockItem, ProtoDropMarkChange, ProtoCross,
    ProtoVacuumsTargetChange, ProtoBossHit, ProtoBossStateChange, ProtoBossSkill, ProtoBossSkillTarget,
    ProtoBossSkillTargetEffect, ProtoBossSkillMoveEffect, ProtoBossHPReset, ProtoBossHPDelta,
    ProtoBossRoadObjHit, ProtoBossRoadTeleport, ProtoBossRoadTeleportStart, ProtoEntityBreak,
    ProtoElevatorMoveBegin, ProtoElevatorMoveEnd, ProtoChainBarrierCreate, ProtoChainBarrierCrash,
    ProtoLockInit, ProtoBottleInit, ProtoCollectAreaInit, ProtoLockCollect, ProtoBottleLevelUp,
    ProtoCollectAreaLevelUp, ProtoNeedReload, ProtoVariableAssign, ProtoSimpleMove, ProtoStopSimpleMove,
    ProtoBoard, ProtoGetOnTrain, ProtoGetOffTrain, ProtoStopGetOnTrain, ProtoStopGetOffTrain,
    ProtoSimpleRemove, ProtoShowTrainMoveEffect, ProtoHideTrainMoveEffect, ProtoTrainHit, ProtoTrainBeHit,
    ProtoRotate, ProtoCannonFire, ProtoSingleSwitchInit, ProtoSingleSwitchFlip, ProtoSingleSwitchStep,
    ProtoBlockLight, ProtoSimpleCollect, ProtoPuzzleInit, ProtoPuzzleChange, ProtoPuzzleRemoveStart,
    ProtoPuzzleRemoveEnd, ProtoDoubleSwitchInit, ProtoDoubleSwitchFlip, ProtoDoubleSwitchStep,
    ProtoTurnMoveStartSwap, ProtoTurnMoveStopSwap, ProtoForceSyncStatics, ProtoRouletteHpSync,
    ProtoWallHpSync, ProtoPipeDirSync, ProtoCollectTargetChange,
}
