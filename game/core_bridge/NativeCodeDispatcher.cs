using coremsg;
using VX.Game.CoreMsgcalHandler;
using static coremsg.QmEnumProtocal;

namespace QmNativeCore;

/// <summary>Brings each core event to its presenter. Every board has one.</summary>
public sealed class NativeCodeDispatcher
{
    readonly Dictionary<QmEnumProtocal, ICoreMsgHandler> handlers = [];

    /// <summary>Puts these presenters in the place of all others.</summary>
    public void RegistHandlers(IEnumerable<(QmEnumProtocal Id, ICoreMsgHandler Handler)> presenters)
    {
        UnregistHandlers();
        foreach (var (id, handler) in presenters) RegistProtoHandle(id, handler);
    }

    public void RegistProtoHandle(QmEnumProtocal id, ICoreMsgHandler handler) => handlers.Add(id, handler);

    public void UnregistHandlers() => handlers.Clear();

    /// <summary>An event that nobody presents is dropped.</summary>
    public void DispatchProto(CoreMsg msg)
    {
        if (msg.body is not { } body) return;
        var id = IdOf(body);
        if (handlers.TryGetValue(id, out var handler)) handler.Handle(id, msg);
        else if (body.evt_outside_complete is not null) LevelSurroundings.Current.OnBoostersPlaced();
        else if (body.evt_repeatwin_complete is not null) LevelSurroundings.Current.OnGiftsPlaced();
    }

    /// <summary>The first of these that is set. <c>evt_explode_combo_add</c> is missing: only the end of such a chain is shown.</summary>
    static QmEnumProtocal IdOf(MsgBody body) => body switch
    {
        { evt_sync_pos: not null } => ProtoSyncPos,
        { evt_update_entity_pos: not null } => ProtoUpdateEntityPos,
        { evt_create: not null } => ProtoCreate,
        { evt_init: not null } => ProtoInit,
        { evt_obstacle_line: not null } => ProtoObstacleLine,
        { evt_shrink: not null } => ProtoShrink,
        { evt_collect: not null } => ProtoCollectItems,
        { evt_curtain_collect: not null } => ProtoCurtainCollectItems,
        { evt_vacuums_collect: not null } => ProtoVacuumsCollectItems,
        { evt_left_operates: not null } => ProtoLeftOperates,
        { evt_remove_tool: not null } => ProtoRemoveTool,
        { evt_unselect: not null } => ProtoUnselect,
        { evt_use_tool: not null } => ProtoTool,
        { evt_select: not null } => ProtoSelect,
        { evt_button_down: not null } => ProtoButtonDown,
        { evt_swap: not null } => ProtoStartSwap,
        { evt_drift: not null } => ProtoStartDrift,
        { evt_shovel: not null } => ProtoShovel,
        { evt_cross: not null } => ProtoCross,
        { evt_vacuums_target_change: not null } => ProtoVacuumsTargetChange,
        { evt_stop_swap: not null } => ProtoStopSwap,
        { evt_swap_enable: not null } => ProtoSwapEnable,
        { evt_crash: not null } => ProtoStartCrash,
        { evt_piece_crash: not null } => ProtoStartPieceCrash,
        { evt_drop: not null } => ProtoDrop,
        { evt_stop_drop: not null } => ProtoStopDrop,
        { evt_new_reload: not null } => ProtoNewReload,
        { evt_start_reload: not null } => ProtoStartReload,
        { evt_stop_reload: not null } => ProtoStopReload,
        { evt_inside_exchange: not null } => ProtoInsideExchange,
        { evt_swap_list: not null } => ProtoSwapList,
        { evt_drop_hint_list: not null } => ProtoDropHintList,
        { evt_result: not null } => ProtoResult,
        { evt_crash_info: not null } => ProtoCrashInfo,
        { evt_gold_level_success: not null } => ProtoGoldLevelSuccess,
        { evt_flash: not null } => ProtoFlash,
        { evt_energy: not null } => ProtoEnergy,
        { evt_replace: not null } => ProtoDelete,
        { evt_coin: not null } => ProtoCoin,
        { evt_puzzlefly_crash: not null } => ProtoPuzzleEffect,
        { evt_init_coin: not null } => ProtoInitCoin,
        { evt_start_move: not null } => ProtoStartMove,
        { evt_stop_move: not null } => ProtoStopMove,
        { evt_vacuums_move: not null } => ProtoVacuumsMove,
        { evt_start_move_path: not null } => ProtoStartMovePath,
        { evt_stop_move_path: not null } => ProtoStopMovePath,
        { evt_vanilla_hit: not null } => ProtoVanillaHit,
        { evt_hit: not null } => ProtoHit,
        { evt_rainbow: not null } => ProtoRainbow,
        { evt_combo_add: not null } => ProtoComboAdd,
        { evt_combo_finish: not null } => ProtoComboFinish,
        { evt_hp_sync: not null } => ProtoHpSync,
        { evt_hp_init: not null } => ProtoHpInit,
        { evt_rocket: not null } => ProtoRocket,
        { evt_rubber_ball: not null } => ProtoRubberBall,
        { eve_question_box_fly: not null } => ProtoQuestionBoxFly,
        { evt_create_piece_fly: not null } => ProtoPieceFly,
        { evt_conveyor_move: not null } => ProtoConveyorMove,
        { evt_switch_wallpaper: not null } => ProtoWallpaper,
        { evt_select_fail: not null } => ProtoSelectFailed,
        { evt_explode_combo_finish: not null } => ProtoExplodeComboFinish,
        { evt_pos_list: not null } => ProtoOperatable,
        { evt_lotus_move: not null } => ProtoLotusMove,
        { evt_delete_block_item: not null } => ProtoDeleteBlockItem,
        { evt_explode: not null } => ProtoExplode,
        { evt_drop_mark_change: not null } => ProtoDropMarkChange,
        { evt_entity_break: not null } => ProtoEntityBreak,
        { evt_need_reload: not null } => ProtoNeedReload,
        { evt_variable_assign: not null } => ProtoVariableAssign,
        { evt_simple_move: not null } => ProtoSimpleMove,
        { evt_stop_simple_move: not null } => ProtoStopSimpleMove,
        { evt_rotate: not null } => ProtoRotate,
        { evt_simple_remove: not null } => ProtoSimpleRemove,
        { evt_block_light: not null } => ProtoBlockLight,
        { evt_simple_collect: not null } => ProtoSimpleCollect,
        { evt_force_sync_statics: not null } => ProtoForceSyncStatics,
        { evt_turn_move_start_swap: not null } => ProtoTurnMoveStartSwap,
        { evt_turn_move_stop_swap: not null } => ProtoTurnMoveStopSwap,
        { evt_dual_rainbow: not null } => QmEnumProtocal.ProtoDualRainbow,   // also the name of its message
        { evt_roulette_hp_sync: not null } => ProtoRouletteHpSync,
        { evt_wallhp_sync: not null } => ProtoWallHpSync,
        { evt_pipe_dir_sync: not null } => ProtoPipeDirSync,
        { evt_collect_target_change: not null } => ProtoCollectTargetChange,
        _ => ProtoUnkown,
    };
}
