/*
 * Wraps commands to the core and events from it in one envelope, CoreMsg, whose MsgBody has a
 * nullable member for each kind of message it can carry. The member that is set tells the kind, so
 * one payload class, such as MsgSwap or MsgPos, can serve several events. Commands sit in members
 * with a plain Tag, while an event that is to be presented sits in a member with Event, which adds
 * a QmEnumProtocal id to the field number. A new event of that sort therefore needs a name in the
 * enum and a member in MsgBody whose attribute ties the two together.
 */
using Wire;
using static coremsg.QmEnumProtocal;

namespace coremsg;

/// <summary>A member that holds an event, and the id under which that finds its presenter.</summary>
public sealed class EventAttribute(int number, QmEnumProtocal id) : TagAttribute(number)
{
    /// <summary>
    /// Comes from the constructor's second argument; the first goes on to TagAttribute as the field
    /// number. The two numbers are independent: evt_init has field number 201, but its id ProtoInit
    /// has the value 1, so neither can be worked out from the other.
    /// </summary>
    public QmEnumProtocal Id => id;
}

/// <summary>A command to the core or an event from it.</summary>
public sealed class CoreMsg : Extensible
{
    /// <summary>
    /// Null where there is no tick. Test for null rather than for tick 0, because a new MsgHead
    /// also starts with tick and sequence at 0.
    /// </summary>
    [Tag(1)] public MsgHead? head { get; set; }   // only on commands of a match record
    /// <summary>
    /// Nullable, as are the members inside it, so a reader can meet null twice: here, and at each
    /// member that is not the one set.
    /// </summary>
    [Tag(2)] public MsgBody? body { get; set; }
}

/// <summary>The tick at which a command was given.</summary>
public sealed class MsgHead : Extensible
{
    [Tag(1)] public long tick { get; set; }
    [Tag(2)] public long sequence { get; set; }
}

/// <summary>What the message says: exactly one member is set. It is searched for events in the order in which they stand here.</summary>
public sealed class MsgBody : Extensible
{
    /// <summary>
    /// Commands have field numbers from 101 to 127, with 116, 117, 124 and 125 left out. They carry
    /// no presenter id, so a search for Event attributes passes over them.
    /// </summary>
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

    /// <summary>
    /// From here on the order is not that of the field numbers, and sorting the members would
    /// change the order of the search. With one member set, the order only decides how many nulls
    /// are passed first; if two were set, the upper one would be met first.
    /// </summary>
    [Event(211, ProtoSyncPos)] public MsgSyncPos? evt_sync_pos { get; set; }
    /// <summary>
    /// Shares MsgPosList with evt_pos_list. Here item_id is the object that has a new cell; there
    /// it is the item that may act on the listed cells.
    /// </summary>
    [Event(340, ProtoUpdateEntityPos)] public MsgPosList? evt_update_entity_pos { get; set; }
    [Event(251, ProtoCreate)] public MsgCreate? evt_create { get; set; }
    [Event(201, ProtoInit)] public MsgInit? evt_init { get; set; }
    [Event(331, ProtoObstacleLine)] public MsgObstacleLine? evt_obstacle_line { get; set; }
    [Event(335, ProtoShrink)] public MsgShrinkData? evt_shrink { get; set; }
    [Event(202, ProtoCollectItems)] public MsgCollect? evt_collect { get; set; }
    [Event(334, ProtoCurtainCollectItems)] public MsgCurtainTargetCollect? evt_curtain_collect { get; set; }
    /// <summary>
    /// Same payload as evt_curtain_collect, but index means something else: here it is the vacuum's
    /// object id, there the number of the curtain.
    /// </summary>
    [Event(347, ProtoVacuumsCollectItems)] public MsgCurtainTargetCollect? evt_vacuums_collect { get; set; }
    [Event(203, ProtoLeftOperates)] public MsgLeftOperates? evt_left_operates { get; set; }
    [Event(204, ProtoRemoveTool)] public MsgRemoveTool? evt_remove_tool { get; set; }
    [Event(205, ProtoUnselect)] public MsgUnselect? evt_unselect { get; set; }
    [Event(206, ProtoTool)] public MsgUseTool? evt_use_tool { get; set; }
    [Event(207, ProtoSelect)] public MsgSelect? evt_select { get; set; }
    [Event(208, ProtoButtonDown)] public MsgButtonDown? evt_button_down { get; set; }
    /// <summary>
    /// Also arrives for a swap that is refused, so read result before moving anything. Only
    /// EN_SUCCESS, value 3, stands for success; a result left unset is 0, which reads as
    /// EN_MOVE_ILLEGAL.
    /// </summary>
    [Event(213, ProtoStartSwap)] public MsgSwap? evt_swap { get; set; }
    [Event(332, ProtoStartDrift)] public MsgDriftBoardMov? evt_drift { get; set; }
    [Event(253, ProtoShovel)] public MsgPos? evt_shovel { get; set; }
    [Event(267, ProtoCross)] public MsgPos? evt_cross { get; set; }
    [Event(348, ProtoVacuumsTargetChange)] public MsgVacuumsTargetChange? evt_vacuums_target_change { get; set; }
    [Event(214, ProtoStopSwap)] public MsgStopSwap? evt_stop_swap { get; set; }
    [Event(235, ProtoSwapEnable)] public MsgSwap? evt_swap_enable { get; set; }
    [Event(223, ProtoStartCrash)] public MsgCrash? evt_crash { get; set; }
    [Event(352, ProtoStartPieceCrash)] public MsgPieceCrash? evt_piece_crash { get; set; }
    [Event(209, ProtoDrop)] public MsgDrop? evt_drop { get; set; }
    /// <summary>
    /// Its drop_dir counts differently from the one in evt_drop and evt_sync_pos. A 1 here is
    /// right, but there it is the bottom side of a portal; a 2 is down here and the left side
    /// there. Code shared between these events must translate the value.
    /// </summary>
    [Event(210, ProtoStopDrop)] public MsgStopDrop? evt_stop_drop { get; set; }
    /// <summary>
    /// One member serves both ends of a shuffle, with type 1 for the beginning and 2 for the end.
    /// The pairwise reload below has a member for each end instead.
    /// </summary>
    [Event(341, ProtoNewReload)] public MsgNewReloadMsg? evt_new_reload { get; set; }
    [Event(215, ProtoStartReload)] public MsgStartReload? evt_start_reload { get; set; }
    [Event(216, ProtoStopReload)] public MsgStopReload? evt_stop_reload { get; set; }
    [Event(351, ProtoInsideExchange)] public MsgInsideExchange? evt_inside_exchange { get; set; }
    [Event(234, ProtoSwapList)] public MsgSwapList? evt_swap_list { get; set; }
    [Event(237, ProtoDropHintList)] public MsgDataDropHintList? evt_drop_hint_list { get; set; }
    [Event(212, ProtoResult)] public MsgResult? evt_result { get; set; }
    /// <summary>
    /// The two lists belong together by index: piece_list 3, 5 with piece_number 4, 6 means four
    /// pieces of kind 3 and six of kind 5.
    /// </summary>
    [Event(342, ProtoCrashInfo)] public MsgCrashInfodMsg? evt_crash_info { get; set; }
    [Event(343, ProtoGoldLevelSuccess)] public MsgGoldLevelSuccessMsg? evt_gold_level_success { get; set; }
    [Event(221, ProtoFlash)] public MsgFlash? evt_flash { get; set; }
    /// <summary>
    /// Both amounts are in hundredths, so a current of 250 is shown as 2.5.
    /// </summary>
    [Event(244, ProtoEnergy)] public MsgEnergy? evt_energy { get; set; }
    [Event(252, ProtoDelete)] public MsgReplace? evt_replace { get; set; }
    [Event(218, ProtoCoin)] public MsgCoin? evt_coin { get; set; }
    [Event(345, ProtoPuzzleEffect)] public MsgPuzzleFlyCrash? evt_puzzlefly_crash { get; set; }
    [Event(217, ProtoInitCoin)] public MsgInitCoin? evt_init_coin { get; set; }
    [Event(232, ProtoStartMove)] public MsgMove? evt_start_move { get; set; }
    [Event(233, ProtoStopMove)] public MsgMove? evt_stop_move { get; set; }
    [Event(349, ProtoVacuumsMove)] public MsgVacuumsMove? evt_vacuums_move { get; set; }
    [Event(254, ProtoStartMovePath)] public MsgMovePath? evt_start_move_path { get; set; }
    [Event(255, ProtoStopMovePath)] public MsgMovePath? evt_stop_move_path { get; set; }
    [Event(256, ProtoVanillaHit)] public MsgVanillaHit? evt_vanilla_hit { get; set; }
    [Event(236, ProtoHit)] public MsgCrash? evt_hit { get; set; }
    [Event(228, ProtoRainbow)] public MsgRainbow? evt_rainbow { get; set; }
    [Event(224, ProtoComboAdd)] public MsgCrashCombo? evt_combo_add { get; set; }
    [Event(225, ProtoComboFinish)] public MsgCrashCombo? evt_combo_finish { get; set; }
    [Event(241, ProtoHpSync)] public MsgHp? evt_hp_sync { get; set; }
    [Event(242, ProtoHpInit)] public MsgHp? evt_hp_init { get; set; }
    /// <summary>
    /// Each target has its type at the same index: with types 0, 1 the second target is aimed at
    /// its cell's top left corner.
    /// </summary>
    [Event(220, ProtoRocket)] public MsgRocket? evt_rocket { get; set; }
    [Event(330, ProtoRubberBall)] public MsgRubberBall? evt_rubber_ball { get; set; }
    /// <summary>
    /// The name begins with eve_, not evt_, so a search of the code for the usual prefix misses it.
    /// </summary>
    [Event(337, ProtoQuestionBoxFly)] public MsgQuestionBoxFly? eve_question_box_fly { get; set; }
    [Event(350, ProtoPieceFly)] public MsgCreatePieceFly? evt_create_piece_fly { get; set; }
    [Event(339, ProtoConveyorMove)] public MsgConveyorMoveInfoDatas? evt_conveyor_move { get; set; }
    [Event(333, ProtoWallpaper)] public MsgWallpaper? evt_switch_wallpaper { get; set; }
    [Event(231, ProtoSelectFailed)] public MsgSelect? evt_select_fail { get; set; }
    [Event(227, ProtoExplodeComboFinish)] public MsgCrashCombo? evt_explode_combo_finish { get; set; }
    [Event(219, ProtoOperatable)] public MsgPosList? evt_pos_list { get; set; }
    [Event(257, ProtoLotusMove)] public MsgLotusMove? evt_lotus_move { get; set; }
    [Event(245, ProtoDeleteBlockItem)] public MsgPos? evt_delete_block_item { get; set; }
    [Event(222, ProtoExplode)] public MsgExplode? evt_explode { get; set; }
    [Event(266, ProtoDropMarkChange)] public MsgDropMarkChange? evt_drop_mark_change { get; set; }
    [Event(313, ProtoEntityBreak)] public MsgEntityBreak? evt_entity_break { get; set; }
    /// <summary>
    /// The payload has no fields of its own, so the member being set is the whole message. Send an
    /// empty object, not null.
    /// </summary>
    [Event(289, ProtoNeedReload)] public MsgNeedReload? evt_need_reload { get; set; }
    [Event(290, ProtoVariableAssign)] public MsgVariableAssign? evt_variable_assign { get; set; }
    [Event(291, ProtoSimpleMove)] public MsgSimpleMove? evt_simple_move { get; set; }
    [Event(292, ProtoStopSimpleMove)] public MsgSimpleMove? evt_stop_simple_move { get; set; }
    /// <summary>
    /// dir is a QMEnumDirection, where 0 is none and right is 2. In evt_stop_drop right is 1, so
    /// the numbers cannot be passed from one to the other.
    /// </summary>
    [Event(293, ProtoRotate)] public MsgRotate? evt_rotate { get; set; }
    [Event(310, ProtoSimpleRemove)] public MsgSimpleRemove? evt_simple_remove { get; set; }
    [Event(311, ProtoBlockLight)] public MsgBlockLight? evt_block_light { get; set; }
    [Event(312, ProtoSimpleCollect)] public MsgSimpleCollect? evt_simple_collect { get; set; }
    [Event(305, ProtoForceSyncStatics)] public MsgForceSyncStatics? evt_force_sync_statics { get; set; }
    [Event(324, ProtoTurnMoveStartSwap)] public MsgSwap? evt_turn_move_start_swap { get; set; }
    [Event(325, ProtoTurnMoveStopSwap)] public MsgStopSwap? evt_turn_move_stop_swap { get; set; }
    /// <summary>
    /// The enum's name is written out because the payload class is also called ProtoDualRainbow.
    /// The bare name would find that class in this namespace before the enum member brought in by
    /// the static using.
    /// </summary>
    [Event(229, QmEnumProtocal.ProtoDualRainbow)] public ProtoDualRainbow? evt_dual_rainbow { get; set; }
    [Event(338, ProtoRouletteHpSync)] public MsgRouletteHp? evt_roulette_hp_sync { get; set; }
    [Event(336, ProtoWallHpSync)] public MsgDataWallInfo? evt_wallhp_sync { get; set; }
    [Event(344, ProtoPipeDirSync)] public MsgDataPipeAll? evt_pipe_dir_sync { get; set; }
    [Event(346, ProtoCollectTargetChange)] public MsgDataCollectTargetChange? evt_collect_target_change { get; set; }

    /// <summary>
    /// This member and the two after it have a plain Tag despite their evt_ names. They keep their
    /// field numbers but have no id, so the search for events does not find them, and code that
    /// wants them must read them by name.
    /// </summary>
    [Tag(226)] public MsgCrashCombo? evt_explode_combo_add { get; set; }   // only the end of such a chain is shown
    [Tag(238)] public MsgOutsideItemComplete? evt_outside_complete { get; set; }
    [Tag(239)] public MsgRepeatWinItemComplete? evt_repeatwin_complete { get; set; }
}

/// <summary>The kinds of core events, by which they find their presenters.</summary>
public enum QmEnumProtocal
{
    /// <summary>
    /// Values follow from position, starting at 0, so a name put in the middle shifts those after
    /// it. Nothing in these messages carries the enum as a field; the field number in MsgBody marks
    /// the kind there. ProtoUnkown is 0 and thus what an unset id reads as, so keep it first.
    /// </summary>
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
