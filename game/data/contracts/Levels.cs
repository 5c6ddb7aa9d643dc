/*
 * Describes a player's progress through levels as messages for the wire codec, with no logic of
 * its own. UserLevelData is the root: it holds the states of single levels, the statistics,
 * energy, the skip pool and the results of checks. Nested messages are null when absent, while
 * lists start empty and can only be filled in place. The tag identifies a field in encoded data,
 * so a property may be moved, but a changed tag no longer matches data written before.
 */
using Wire;

namespace NetProto;

/// <summary>A mode of play.</summary>
public enum LevelType
{
    /// <summary>
    /// Main is 0, so a level type that was never set reads as the main mode, not as
    /// LevelType_Invalid.
    /// </summary>
    LevelType_Main = 0,
    LevelType_Guide = 1,
    LevelType_Invalid = 9999,
}

/// <summary>How hard the current level is made.</summary>
public enum LevelDifficulty
{
    LevelDifficulty_Default = 0,
    LevelDifficulty_Easy = 30,
}

/// <summary>How a level went.</summary>
public enum LevelState
{
    /// <summary>
    /// The numbers have holes (1, 2 and 4), and a C# enum can hold a number without a name, so a
    /// switch over the state needs a default branch.
    /// </summary>
    LevelState_NA = 0,
    LevelState_Start = 3,
    LevelState_Finish = 5,
    LevelState_Failed = 6,
}

/// <summary>An item that a level gives.</summary>
public sealed class UserLevelRandomRewardItem : Extensible
{
    /// <summary>
    /// Zigzag coding maps small negative numbers to short values: 0, -1, 1, -2 become 0, 1, 2, 3.
    /// Both ends must agree on it, as a count of 3 is written as 6 and a plain reader would take it
    /// for 6. LevelVerifyItems, which has the same shape, is coded without it.
    /// </summary>
    [Tag(1, zigZag: true)] public int item_id { get; set; }
    [Tag(2, zigZag: true)] public int item_cnt { get; set; }
}

/// <summary>How far a player has come.</summary>
public sealed class UserLevelData : Extensible
{
    [Tag(1)] public int last_succ_level_id { get; set; }
    [Tag(2)] public uint reach_level_time { get; set; }
    [Tag(3)] public int last_play_level_id { get; set; }
    [Tag(4)] public UserLevelBaseInfo? baseinfo { get; set; }
    [Tag(6)] public UserNormalLevelStats? normal_stats { get; set; }
    /// <summary>
    /// A sequence number, whereas last_succ_level_id is an id. Both are plain ints, so the compiler
    /// won't notice if they are mixed up.
    /// </summary>
    [Tag(7)] public int last_max_level_seq { get; set; }
    [Tag(10)] public List<LevelItem> levels { get; } = [];
    [Tag(11)] public int last_start_level_id { get; set; }
    /// <summary>
    /// Stored as an int, not as LevelType, so it needs a cast, and nothing limits it to the named
    /// values.
    /// </summary>
    [Tag(12)] public int last_start_level_type { get; set; }
    [Tag(14)] public UserEnergy? curr_energy { get; set; }
    [Tag(15)] public UserLevelSkipPool? skip_pool { get; set; }
    [Tag(31)] public UserLevelVerifyInfo? verify_info { get; set; }
}

/// <summary>The state of one level.</summary>
public sealed class LevelItem : Extensible
{
    [Tag(1)] public int level_id { get; set; }
    [Tag(4)] public LevelState state { get; set; }
    /// <summary>
    /// Times in these messages are unsigned. Subtracting a later one from an earlier one wraps
    /// around to a huge number instead of going negative, so compare them before taking a
    /// difference.
    /// </summary>
    [Tag(5)] public uint state_modify_time { get; set; }
}

/// <summary>What a player did in levels today and altogether.</summary>
public sealed class UserLevelBaseInfo : Extensible
{
    [Tag(1)] public uint last_play_level_time { get; set; }
    [Tag(2)] public int today_play_level_total_times { get; set; }
    [Tag(3)] public int today_play_level_succ_times { get; set; }
    [Tag(4)] public int total_succ_level_count { get; set; }
    [Tag(5)] public int cur_level_fail_times { get; set; }
    [Tag(6)] public int free_steps_level { get; set; }
    [Tag(7)] public int last_taken_reach_level_reward_levle_id { get; set; }
    [Tag(8)] public int next_normal_level_reward_bomb_probability { get; set; }
}

/// <summary>How levels went by day, by week and altogether.</summary>
public sealed class UserNormalLevelStats : Extensible
{
    [Tag(1)] public uint next_daily_timepoint { get; set; }
    [Tag(2)] public uint next_weekly_timepoint { get; set; }
    [Tag(3)] public int last_play_level_id { get; set; }
    [Tag(4)] public int last_play_level_seq { get; set; }
    [Tag(5)] public int last_level_failed_times { get; set; }
    /// <summary>
    /// The fields with last_ and lastest_ are separate values: last_level_failed_times has tag 5
    /// and lastest_level_failed_times tag 8. Picking the wrong one still compiles.
    /// </summary>
    [Tag(6)] public int lastest_pass_level_seq { get; set; }
    [Tag(7)] public int lastest_level_start_times { get; set; }
    [Tag(8)] public int lastest_level_failed_times { get; set; }
    /// <summary>
    /// From here the counts come in threes, daily, weekly and sum, for starts, passes, bought steps
    /// and failures. They are stored independently, so code that counts an event has to update each
    /// of the three itself.
    /// </summary>
    [Tag(11)] public int daily_start_level_times { get; set; }
    [Tag(12)] public int weekly_start_level_times { get; set; }
    [Tag(13)] public int sum_start_level_times { get; set; }
    [Tag(14)] public int daily_pass_level_times { get; set; }
    [Tag(15)] public int weekly_pass_level_times { get; set; }
    [Tag(16)] public int sum_pass_level_times { get; set; }
    [Tag(17)] public int daily_buy_step_times { get; set; }
    [Tag(18)] public int weekly_buy_step_times { get; set; }
    [Tag(19)] public int sum_buy_step_times { get; set; }
    [Tag(30)] public int daily_level_fail_times { get; set; }
    [Tag(31)] public int weekly_level_fail_times { get; set; }
    [Tag(32)] public int sum_level_fail_times { get; set; }
}

/// <summary>Strength for levels.</summary>
public sealed class UserEnergy : Extensible
{
    [Tag(1)] public uint reset_time_s { get; set; }
    [Tag(2)] public int energy { get; set; }
}

/// <summary>Levels that may be skipped.</summary>
public sealed class UserLevelSkipPool : Extensible
{
    [Tag(1)] public int max_slot_number { get; set; }
    /// <summary>
    /// Nothing in the class ties this to max_slot_number or to the length of normal_levels; whoever
    /// changes one has to keep the others in step.
    /// </summary>
    [Tag(2)] public int current_slot_number { get; set; }
    [Tag(3)] public List<UserLevelSkipLevel> normal_levels { get; } = [];
}

/// <summary>A level that may be skipped.</summary>
public sealed class UserLevelSkipLevel : Extensible
{
    [Tag(1)] public int level_id { get; set; }
    [Tag(2)] public int level_seq { get; set; }
}

/// <summary>How checks of played levels came out.</summary>
public sealed class UserLevelVerifyInfo : Extensible
{
    [Tag(1)] public List<LevelVerifyItems> punish_items { get; } = [];
    [Tag(2)] public LevelPlayerProcess? playing_info { get; set; }
    /// <summary>
    /// Holds single outcomes, where the fields after it hold only counts and times. The class sets
    /// no limit on its length.
    /// </summary>
    [Tag(30)] public List<bool> stat_last_verify_result { get; } = [];
    [Tag(31)] public uint stat_total_verify_req_times { get; set; }
    [Tag(32)] public uint stat_total_verify_failed_times { get; set; }
    [Tag(33)] public uint stat_total_verify_success_times { get; set; }
    [Tag(34)] public uint stat_continue_verify_failed_times { get; set; }
    [Tag(35)] public uint stat_continue_verify_success_times { get; set; }
    /// <summary>
    /// The daily, weekly and monthly counts each stand beside a reset time of their own. Reading
    /// them doesn't reset anything, so an old count stays until some code clears it.
    /// </summary>
    [Tag(36)] public uint stat_daily_verify_failed_times { get; set; }
    [Tag(37)] public uint stat_daily_verify_success_times { get; set; }
    [Tag(38)] public uint stat_daily_reset_time { get; set; }
    [Tag(39)] public uint stat_weekly_verify_failed_times { get; set; }
    [Tag(40)] public uint stat_weekly_verify_success_times { get; set; }
    [Tag(41)] public uint stat_weekly_reset_time { get; set; }
    [Tag(42)] public uint stat_month_verify_failed_times { get; set; }
    [Tag(43)] public uint stat_month_verify_success_times { get; set; }
    [Tag(44)] public uint stat_month_reset_time { get; set; }
}

/// <summary>What was used in the level that is being played.</summary>
public sealed class LevelPlayerProcess : Extensible
{
    [Tag(1)] public List<LevelVerifyItems> usage_items { get; } = [];
    [Tag(2)] public int usage_gold { get; set; }
    [Tag(3)] public int usage_diamond { get; set; }
    /// <summary>
    /// These are whole BuffItem messages with their start and end times, unlike usage_items, which
    /// holds only ids and counts.
    /// </summary>
    [Tag(4)] public List<BuffItem> usage_buffs { get; } = [];
    [Tag(5)] public int level_id { get; set; }
    [Tag(6)] public int level_type { get; set; }
    [Tag(11)] public int buy_step_times { get; set; }
    [Tag(12)] public int max_available_steps { get; set; }
    [Tag(13)] public ClientItemsData? item_rewards { get; set; }
    [Tag(15)] public int stamina_reason { get; set; }
}

/// <summary>Items used in a level.</summary>
public sealed class LevelVerifyItems : Extensible
{
    [Tag(1)] public int item_id { get; set; }
    [Tag(2)] public int item_cnt { get; set; }
}
