/*
 * Row types for levels, for scoring how players fare, for the curves of flying things and for the
 * effects of breaking pieces. Each row type is closed over by a table type, and an accessor ties
 * row and table to an int key. A RowOf mark says which row type a number points to, so a change of
 * ids in one table reaches the rows that name them. Lists have no setter: they start empty rather
 * than null, and are filled in place.
 */
using System.ComponentModel.DataAnnotations;
using QmCore.Data;
using Wire;

#nullable disable   // a new row has no texts; the build writes them all

namespace tbl;

/// <summary>The levels in the order of play.</summary>
public sealed class NormalMapSequenceBase
{
    /// <summary>
    /// This is not the number of the map. TableOutsideLevelGuide shows the difference: its
    /// check_id_list points to this table for check_type 1 and to QmMapInfo for check_type 5.
    /// </summary>
    [Column(1)] public int sequence { get; set; }   // from 1, without a gap
    [Column(2), RowOf(typeof(QmMapInfo)), Required] public int mapid { get; set; }
    /// <summary>
    /// Text, because a level may show a word here; take the order of play from sequence, not from
    /// this.
    /// </summary>
    [Column(3), Required] public string mapName { get; set; }   // the number shown, or Bonus
    /// <summary>
    /// Read in pairs, so the length must be even: 5, 2, 9, 1 gives two of item 5 and one of item 9.
    /// Half the values are counts, so a RowOf on the list would take those for item ids too.
    /// </summary>
    [Column(4)] public List<int> rewardid { get; } = [];   // item, count, item, count
    /// <summary>
    /// Despite the name, these are ids of ItemBase, not of BuffListTable.
    /// </summary>
    [Column(5), RowOf(typeof(ItemBase))] public List<int> buff_list { get; } = [];   // boosters without limit here: 6, 7, 8
    [Column(6)] public int level_default_gold { get; set; }   // coins that a player is expected to spend
    [Column(7), Asset(typeof(SceneObject))] public string map_bg_name { get; set; }   // the place behind the board
    [Column(8)] public int open_drop { get; set; }   // above 0 = drops follow how the player fares
    /// <summary>
    /// The smaller value must come first. With 0.2, 0.5 a reading of 0.4 is danger, 0.1 is the last
    /// chance and 0.5 is neither; the other way round, whatever is below the second is also below
    /// the first, and no room is left for danger.
    /// </summary>
    [Column(9)] public List<float> drop_section { get; } = [];   // below the second value danger, below the first the last chance
    /// <summary>
    /// The position in the list picks the colour, so a colour that shouldn't drop keeps its place
    /// with a weight of 0; leaving it out would shift the later weights to other colours.
    /// </summary>
    [Column(10)] public List<float> danger_stage_drops { get; } = [];   // weight of each colour
    /// <summary>
    /// Goes with the first value of drop_section, and lists its colours by position too.
    /// </summary>
    [Column(11)] public List<float> agonal_stage_drops { get; } = [];   // weight of each colour
}

public sealed class NormalMapSequenceBase_Tbl : GameTable<NormalMapSequenceBase>;
/// <summary>
/// Naming itself as the first type argument gives this accessor a base type of its own, so static
/// state in that base isn't shared with the accessors of other tables.
/// </summary>
public sealed class NormalMapSequenceBaseUtility : TableAccessor<NormalMapSequenceBaseUtility, int, NormalMapSequenceBase, NormalMapSequenceBase_Tbl>;

/// <summary>How results make a player weak, normal or strong, for a hundred levels; the last digit of a column is the difficulty.</summary>
public sealed class TableGamertagScore
{
    /// <summary>
    /// A level belongs to the row at the next full hundred: level 100 to row 100, level 101 to row
    /// 200.
    /// </summary>
    [Column(1)] public int id { get; set; }   // 100 to 500, the last level it counts for
    /// <summary>
    /// This and tag_supper have no digit at the end, so one value serves all three difficulties.
    /// </summary>
    [Column(2)] public int tag_common { get; set; }
    [Column(3)] public int tag_supper { get; set; }
    /// <summary>
    /// From here eight columns repeat for each difficulty in the same order, each 8 numbers further
    /// on: win_score1 is 5, win_score2 is 13, win_score3 is 21. A new measure needs one column per
    /// difficulty.
    /// </summary>
    [Column(4)] public int tag_max_failed_times1 { get; set; }
    [Column(5)] public int win_score1 { get; set; }
    [Column(6)] public int win_left_step1 { get; set; }
    [Column(7)] public int win_max_left_step1 { get; set; }
    [Column(8)] public int failed_score1 { get; set; }
    [Column(9)] public int failed_max_times1 { get; set; }
    [Column(10)] public int failed_left_progress1 { get; set; }
    [Column(11)] public int failed_min_progress1 { get; set; }
    [Column(12)] public int tag_max_failed_times2 { get; set; }
    [Column(13)] public int win_score2 { get; set; }
    [Column(14)] public int win_left_step2 { get; set; }
    [Column(15)] public int win_max_left_step2 { get; set; }
    [Column(16)] public int failed_score2 { get; set; }
    [Column(17)] public int failed_max_times2 { get; set; }
    [Column(18)] public int failed_left_progress2 { get; set; }
    [Column(19)] public int failed_min_progress2 { get; set; }
    [Column(20)] public int tag_max_failed_times3 { get; set; }
    [Column(21)] public int win_score3 { get; set; }
    [Column(22)] public int win_left_step3 { get; set; }
    [Column(23)] public int win_max_left_step3 { get; set; }
    [Column(24)] public int failed_score3 { get; set; }
    [Column(25)] public int failed_max_times3 { get; set; }
    [Column(26)] public int failed_left_progress3 { get; set; }
    [Column(27)] public int failed_min_progress3 { get; set; }
}

public sealed class TableGamertagScore_Tbl : GameTable<TableGamertagScore>;
public sealed class TableGamertagScoreUtility : TableAccessor<TableGamertagScoreUtility, int, TableGamertagScore, TableGamertagScore_Tbl>;

/// <summary>A curve that things fly along.</summary>
public sealed class CurveConfigBase
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// A new row holds 0, which is outside the range, so a kind must be chosen.
    /// </summary>
    [Column(2), Required, Range(1, 6)] public int type { get; set; }   // 1 Bezier, 3 line, 4 two Beziers, 5 spiral, 6 Bezier by four values
    /// <summary>
    /// The meaning of these numbers hangs on type, so a change of type calls for new values in
    /// them.
    /// </summary>
    [Column(3)] public float param1 { get; set; }   // types 1, 4, 5 and 6 read them each in their own way
    [Column(4)] public float param2 { get; set; }
    [Column(5)] public float param3 { get; set; }
    [Column(6)] public float param4 { get; set; }
    [Column(7)] public float param5 { get; set; }
    [Column(8)] public float param6 { get; set; }
}

public sealed class CurveConfigBase_Tbl : GameTable<CurveConfigBase>;
public sealed class CurveConfigBaseUtility : TableAccessor<CurveConfigBaseUtility, int, CurveConfigBase, CurveConfigBase_Tbl>;

/// <summary>The effects of a piece that breaks, by what broke it.</summary>
public sealed class CrashEffectConfig
{
    /// <summary>
    /// The row has no id of its own; the piece's id stands in its place.
    /// </summary>
    [Column(1), RowOf(typeof(QmPieceInfo))] public int piece_id { get; set; }
    [Column(2)] public string name { get; set; }
    /// <summary>
    /// Each list from here on belongs to one cause and can name several effects.
    /// </summary>
    [Column(3), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_THREE_V { get; } = [];
    [Column(4), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_THREE_H { get; } = [];
    [Column(5), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_FOUR_V { get; } = [];
    [Column(6), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_FOUR_H { get; } = [];
    [Column(7), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_FIVE_M { get; } = [];
    [Column(8), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_FIVE_L { get; } = [];
    [Column(9), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_WINDOW { get; } = [];
    [Column(10), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_NEIGHBOUR { get; } = [];
    [Column(11), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_BOMB_V { get; } = [];
    [Column(12), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_BOMB_H { get; } = [];
    [Column(13), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_BOMB_B { get; } = [];
    [Column(14), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_BOMB_BB { get; } = [];
    [Column(15), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_RAINBOW { get; } = [];
    [Column(16), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_AVION { get; } = [];
    [Column(17), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_RELATE { get; } = [];
    [Column(18), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_SHOVEL { get; } = [];
    [Column(19), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_ROCKET { get; } = [];
    [Column(20), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_DWARF { get; } = [];
    [Column(21), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_BOMB_X { get; } = [];
    [Column(22), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_AVIONAVION { get; } = [];
    /// <summary>
    /// The numbers run to 23 without a gap; a further cause needs one not yet used in this class.
    /// </summary>
    [Column(23), RowOf(typeof(QmEffectInfo))] public List<int> EN_CT_RUBBERBALL { get; } = [];
}

public sealed class CrashEffectConfig_Tbl : GameTable<CrashEffectConfig>;
public sealed class CrashEffectConfigUtility : TableAccessor<CrashEffectConfigUtility, int, CrashEffectConfig, CrashEffectConfig_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableLevelEditor
{
    [Column(1)] public int id { get; set; }
    [Column(2)] public string name { get; set; }
    [Column(3)] public int Layer { get; set; }
    /// <summary>
    /// Plain text without an Asset mark, unlike the icon of ItemBase.
    /// </summary>
    [Column(4)] public string icon { get; set; }
    [Column(5)] public int parameter { get; set; }
}

public sealed class TableLevelEditor_Tbl : GameTable<TableLevelEditor>;
public sealed class TableLevelEditorUtility : TableAccessor<TableLevelEditorUtility, int, TableLevelEditor, TableLevelEditor_Tbl>;

/// <summary>Carried along; nothing reads it.</summary>
public sealed class TableSprog
{
    [Column(1)] public int id { get; set; }
    /// <summary>
    /// A bare number: it has no RowOf, unlike piece_id in CrashEffectConfig, so no link to a piece
    /// is declared.
    /// </summary>
    [Column(2)] public int piece_drop { get; set; }
    [Column(3)] public int trigger_steps { get; set; }
    [Column(4)] public int trigger_interval { get; set; }
    [Column(5)] public int piece_drop_times { get; set; }
}

public sealed class TableSprog_Tbl : GameTable<TableSprog>;
public sealed class TableSprogUtility : TableAccessor<TableSprogUtility, int, TableSprog, TableSprog_Tbl>;
