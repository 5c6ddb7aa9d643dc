/*
 * Stores the timing of play as plain values, without checks or conversion. Most entries are
 * unsigned tick counts, but a few floats among them are measured in seconds or world units, so
 * read the type and the note on a line before using its value. Tags run from 1 to 62, one to a
 * property, and must stay with their properties. The mixed naming styles carry no difference in
 * unit.
 */
using Wire;

namespace QmCore.Data;

/// <summary>How long the steps of a move take, in ticks.</summary>
public sealed class QmConfigLogicConfig : Extensible
{
    /// <summary>
    /// An unset uint is 0, so the notes of the form "0 = 20" also cover a value that was left out.
    /// Zero therefore can't be used to ask for no delay at all on such a line; the smallest delay
    /// that can be written is 1.
    /// </summary>
    [Tag(1)] public uint tick_born_tickcount { get; set; }   // 0 = 20
    [Tag(2)] public uint tick_hint_wait_time { get; set; }   // 0 = 200
    [Tag(3)] public uint tick_swap_duration_time { get; set; }
    [Tag(4)] public uint tick_move_start_duration_time { get; set; }
    [Tag(5)] public uint tick_crash_hit_duration_time { get; set; }
    [Tag(6)] public uint tick_drop_stop_duration { get; set; }   // 0 = 20
    /// <summary>
    /// The one distance among the entries. It is a float and must not be added to or compared with
    /// the tick counts around it.
    /// </summary>
    [Tag(7)] public float param_drag_delta { get; set; }   // world units
    [Tag(8)] public uint tick_lotus_move { get; set; }
    [Tag(9)] public uint dwarf_collect { get; set; }
    [Tag(10)] public uint miel_born_time { get; set; }
    [Tag(11)] public uint RocketTime { get; set; }
    [Tag(12)] public uint GlowwormCreateTime { get; set; }
    [Tag(13)] public uint ShovelTime { get; set; }
    [Tag(14)] public uint DragonflyTime { get; set; }
    [Tag(15)] public uint tick_vanillaDoll_move { get; set; }
    [Tag(16)] public uint IdleOcc_Inv { get; set; }
    [Tag(17)] public uint tick_magicCandy_crash { get; set; }
    /// <summary>
    /// The lower end of a span in seconds, with its upper end on the next line. Convert before
    /// combining either with a tick count.
    /// </summary>
    [Tag(18)] public float IdleRandomAnim_Min { get; set; }   // seconds
    [Tag(19)] public float IdleRandomAnim_Max { get; set; }   // seconds
    [Tag(20)] public uint tick_rabbit_move { get; set; }
    [Tag(21)] public uint tick_rabbit_dash { get; set; }
    [Tag(22)] public uint tick_rabbit_hit { get; set; }
    [Tag(23)] public uint tick_wolf_move { get; set; }
    [Tag(24)] public uint tick_wolfhouse_born { get; set; }
    [Tag(25)] public uint tick_rrh_win { get; set; }
    [Tag(26)] public uint tick_rabbit_hit_delay { get; set; }
    [Tag(27)] public uint tick_rrh_fright { get; set; }
    [Tag(28)] public uint GoldTouchTime { get; set; }
    [Tag(29)] public uint CrossWaitTime { get; set; }
    [Tag(30)] public uint CrossInv { get; set; }
    [Tag(31)] public uint tick_boss_hp_inv { get; set; }
    [Tag(32)] public uint elevator_step_tick { get; set; }
    [Tag(33)] public uint tick_chain_barrier_step_tick { get; set; }
    [Tag(34)] public uint tick_boss_hp_delta { get; set; }
    [Tag(35)] public uint tick_bubble_change { get; set; }
    [Tag(36)] public uint tick_lock_step { get; set; }
    [Tag(37)] public uint tick_cannon_charge { get; set; }
    [Tag(38)] public uint tick_cannon_rotate { get; set; }
    [Tag(39)] public uint tick_cannon_fire_wait { get; set; }
    [Tag(40)] public uint tick_cannon_fire_interval { get; set; }
    [Tag(41)] public uint tick_boss_road_obj_move { get; set; }
    [Tag(42)] public uint tick_boss_road_obj_hit_delay { get; set; }
    [Tag(43)] public uint tick_boss_road_obj_tele_begin { get; set; }
    [Tag(44)] public uint tick_boss_road_obj_tele_doing { get; set; }
    [Tag(45)] public uint tick_boss_road_obj_tele_end { get; set; }
    [Tag(46)] public uint tick_boss_road_obj_crash_delay { get; set; }
    [Tag(47)] public uint single_switch_tick { get; set; }
    [Tag(48)] public uint double_switch_tick { get; set; }
    [Tag(49)] public uint tool_lock_tick { get; set; }
    [Tag(50)] public uint tick_simple_collect_wait { get; set; }
    /// <summary>
    /// Named for a grid and not for a tick or time, unlike its neighbours. Check how it is read
    /// before treating it as a delay.
    /// </summary>
    [Tag(51)] public uint tick_simple_collect_fly { get; set; }
    [Tag(52)] public uint tick_simple_collect_end { get; set; }
    [Tag(53)] public uint tick_block_light_min { get; set; }
    [Tag(54)] public uint steam_wave_interval_grid { get; set; }
    [Tag(55)] public uint puzzle_crash_tick { get; set; }
    [Tag(56)] public uint tick_turn_move { get; set; }
    /// <summary>
    /// Separate from tick_hint_wait_time, tag 5, which has a different fallback: 180 here against
    /// 200 there.
    /// </summary>
    [Tag(57)] public uint tick_drop_hint_wait_time { get; set; }   // 0 = 180
    [Tag(58)] public uint DropHintInterval { get; set; }
    [Tag(59)] public uint DropHintEffect { get; set; }
}
