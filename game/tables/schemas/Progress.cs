/*
 * Declares the rows that describe a player's progress: fame levels, unlock conditions, hidden
 * garden things and hall events, along with rank and rally data. Each property has a column
 * number, and RowOf names the table whose key it holds, in some places only while a neighbouring
 * column has a given value. A _Tbl class makes a table of a row type, and a Utility class binds
 * that table to its key type. The rows hold data only, so rewards, tasks, maps and plots are
 * reached by id through their own tables.
 */
using Engine.Drawing;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>A level of fame.</summary>
public sealed class PopularityLevel
{
    /// <summary>
    /// Serves as the key, and since the levels have no gap, the one after level 4 is found under 5;
    /// the last level has no such row.
    /// </summary>
    [Column(1)] public int level { get; set; }   // from 1, without a gap
    [Column(2), Asset(typeof(Sprite))] public string icon { get; set; }
    [Column(3)] public string name { get; set; }
    /// <summary>
    /// The threshold stands on the row being left, not on the one being entered: 500 on level 3
    /// means that 500 fans lead on to level 4.
    /// </summary>
    [Column(4)] public int needExp { get; set; }   // the fans at which it is left
    [Column(5)] public int type { get; set; }   // 1 = with a reward
    /// <summary>
    /// Holds the id of a reward group, not of an item; type tells whether the level comes with one.
    /// </summary>
    [Column(6), RowOf(typeof(TableRewardGroup))] public int itemid { get; set; }
    [Column(7)] public string BigTitle { get; set; }
    [Column(8)] public string littleTitle { get; set; }
}

public sealed class PopularityLevel_Tbl : GameTable<PopularityLevel>;
/// <summary>
/// The second type argument is the key type and has to agree with the first column, here the int
/// level.
/// </summary>
public sealed class PopularityLevelUtility : TableAccessor<PopularityLevelUtility, int, PopularityLevel, PopularityLevel_Tbl>;

/// <summary>When a part of the game opens.</summary>
public sealed class TableSystemUnlock
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int check_type { get; set; }   // 1 level done, 2 task done, 3 its scene playing, 4 both, 5 map done, 6 fame
    /// <summary>
    /// The same number means different rows under different check types: 7 is a task under 2 or 3,
    /// a map under 5 and a fame level under 6. Change check_type and this list together. The list
    /// has no setter, so it is filled in place.
    /// </summary>
    [Column(3)]
    [RowOf(typeof(NormalMapSequenceBase), When = nameof(check_type), Is = 1)]
    [RowOf(typeof(TableTask), When = nameof(check_type), Is = 2)]
    [RowOf(typeof(TableTask), When = nameof(check_type), Is = 3)]
    [RowOf(typeof(QmMapInfo), When = nameof(check_type), Is = 5)]
    [RowOf(typeof(PopularityLevel), When = nameof(check_type), Is = 6)]
    public List<int> check_id_list { get; } = [];
    [Column(4), RowOf(typeof(TableRewardGroup))] public int reward_id { get; set; }
}

public sealed class TableSystemUnlock_Tbl : GameTable<TableSystemUnlock>;
public sealed class TableSystemUnlockUtility : TableAccessor<TableSystemUnlockUtility, int, TableSystemUnlock, TableSystemUnlock_Tbl>;

/// <summary>A hidden thing in a garden that leads to a level of its own.</summary>
public sealed class TableEasterEggs
{
    [Column(1)] public int id { get; set; }
    [Column(2), RowOf(typeof(TableCinematicInfo))] public int pre_plot { get; set; }
    [Column(3), RowOf(typeof(TableCinematicInfo))] public int last_plot { get; set; }
    [Column(4), RowOf(typeof(TableRewardGroup))] public int reward_id { get; set; }
    /// <summary>
    /// A key of QmMapInfo, unlike the level ids of check_type 1 in TableSystemUnlock, which are
    /// keys of NormalMapSequenceBase; the two are not interchangeable.
    /// </summary>
    [Column(5), RowOf(typeof(QmMapInfo))] public int level { get; set; }
    [Column(6), RowOf(typeof(TableTask))] public int check_task { get; set; }
    [Column(7)] public string ani_name { get; set; }
    [Column(8)] public bool hide { get; set; }
    /// <summary>
    /// Half widths, so 1.5 and 2 describe an area 3 wide in x and 4 wide in z.
    /// </summary>
    [Column(9)] public List<float> effect_rect { get; } = [];   // half of its width in x and z
    [Column(10)] public string effect_name { get; set; }
    [Column(11)] public string hint_effect_name { get; set; }
    [Column(12)] public string hint_path { get; set; }
    /// <summary>
    /// Text here, while TableTask holds its garden_id as an int; comparing the two needs a
    /// conversion.
    /// </summary>
    [Column(13), RowOf(typeof(TableGarden))] public string garden_id { get; set; }
    [Column(14), RowOf(typeof(TableRewardGroup))] public int garden_reward_id { get; set; }
}

public sealed class TableEasterEggs_Tbl : GameTable<TableEasterEggs>;
public sealed class TableEasterEggsUtility : TableAccessor<TableEasterEggsUtility, int, TableEasterEggs, TableEasterEggs_Tbl>;

/// <summary>An event at the side of the hall.</summary>
public sealed class TableActivity
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string ActivityName { get; set; }
    [Column(3)] public int ActivityType { get; set; }
    [Column(4)] public int ActivityPosition { get; set; }   // 1 left, 2 right
    [Column(5)] public int Sort { get; set; }
    [Column(6)] public int OpenMode { get; set; }   // 1, 2 always; 3, 4 after a level; 5 after the first defeat; 6 after a task
    /// <summary>
    /// Read it only together with OpenMode: "12" is a row of NormalMapSequenceBase under 3 and 4,
    /// but task 12 under 6. The other modes tie it to no table.
    /// </summary>
    [Column(7)]
    [RowOf(typeof(NormalMapSequenceBase), When = nameof(OpenMode), Is = 3)]
    [RowOf(typeof(NormalMapSequenceBase), When = nameof(OpenMode), Is = 4)]
    [RowOf(typeof(TableTask), When = nameof(OpenMode), Is = 6)]
    public string OpenParameter { get; set; }
    [Column(8)] public int TagType { get; set; }
    [Column(9)] public string TagContent { get; set; }
    /// <summary>
    /// Names a reward group only while ActivityType is 1; for other types the text is not declared
    /// as a reference.
    /// </summary>
    [Column(10), RowOf(typeof(TableRewardGroup), When = nameof(ActivityType), Is = 1)] public string ActivityParameter { get; set; }
    [Column(11), Asset(typeof(Sprite))] public string Imgae { get; set; }
    [Column(12)] public string ActivityContent { get; set; }
    [Column(13)] public int TimeLimitType { get; set; }
    [Column(14)] public string TimeLimitParameter { get; set; }
    [Column(15)] public int ActivityIcon { get; set; }
}

public sealed class TableActivity_Tbl : GameTable<TableActivity>;
public sealed class TableActivityUtility : TableAccessor<TableActivityUtility, int, TableActivity, TableActivity_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class DanRankConfig
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
}

/// <summary>
/// A table without an accessor, as are Rally_Tbl and RallyLevel_Tbl.
/// </summary>
public sealed class DanRankConfig_Tbl : GameTable<DanRankConfig>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class Rally
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// The costs lie inside the rally's own row; RallyRetryCost has no table, and its column
    /// numbers start again at 1.
    /// </summary>
    [Column(2)] public List<RallyRetryCost> retry_costs { get; } = [];
    [Column(3)] public List<RallyStableReward> reward_stable_items { get; } = [];
    [Column(4)] public int random_pool_id { get; set; }
}

public sealed class Rally_Tbl : GameTable<Rally>;

/// <summary>What another try costs.</summary>
public sealed class RallyRetryCost
{
    [Column(1)] public int item_id { get; set; }
    [Column(2)] public int item_cnt { get; set; }
}

/// <summary>What is won for sure.</summary>
public sealed class RallyStableReward
{
    [Column(1)] public int item_id { get; set; }
    [Column(2)] public int item_cnt { get; set; }
}

/// <summary>Carried along; nothing reads it.</summary>
public sealed class RallyLevel
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public int process_id { get; set; }
    [Column(3)] public int level_id { get; set; }
}

public sealed class RallyLevel_Tbl : GameTable<RallyLevel>;
